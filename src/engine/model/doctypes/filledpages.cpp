/*
 * Plans how many pages a set of photos takes up. One plan shares photos out over pages by a
 * minimum and maximum for each, the other gives each photo a page and a panorama two. Both stop at
 * the room the product has left after its cover pages, so photos can remain unplaced.
 */
#include "engine/model/doctypes/filledpages.h"

#include <algorithm>
#include <climits>

#include "engine/media/panorama.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/settings/appsettings.h"

namespace Ov::DocType {

namespace {

/// 1 where any number of pages can be printed.
int getPagesPerSheet(const Base& product) {
    int multiple = 1;
    return product.preventsExportForPageCount(multiple) ? multiple : 1;
}

/// The most pages that can be appended for photos.
int getRoom(const Base& product) {
    // A negative capacity means no limit.
    const int capacity = product.getPhotoPageCapacity();
    return capacity < 0 ? INT_MAX : std::max(0, capacity - countCoverPages(product));
}

int divideUp(int number, int divisor) {
    return (number + divisor - 1) / divisor;
}

/// With the middle of both limits on each page.
int countUsualPages(int photos, int fewest, int most) {
    // For 20 photos at 2 to 4 a page this is 40 / 6, rounded up to 7, which lies between the 5
    // pages needed at most and the 10 possible at least.
    const int usual = divideUp(2 * photos, fewest + most);
    return std::max(divideUp(photos, most), std::min(usual, photos / fewest));
}

/// Rather fewer photos on a page than a book too thin to be bound, or blank pages in its last sheet; and
/// rather more than one sheet with too few for it.
int fillSheets(int pages, int photos, int most, const Base& product) {
    const int before = countCoverPages(product);
    const int whole = roundUpToSheets(pages + before, product);
    const int full = std::min(whole, limitToPhotos(whole, photos, product));
    // With 6 photos, 2 a page at most, sheets of 4, one cover page and no minimum, 5 pages round
    // up to 8, but 4 suffice as 3 * 2 holds them all; the result is 3.
    return ((full - before) * most < photos ? whole : full) - before;
}

}  // namespace

PhotoPages planPhotoPages(int photos, const Sharing& sharing, const Base& product) {
    const int limit = AppSettings::getInstance().getMaxPhotosPerPage();
    const int wished = sharing.pages - countCoverPages(product);
    PhotoPages pages{.most = limit};
    if (sharing.perPage) {
        pages.most = std::clamp(sharing.maximum, 1, limit);
        pages.fewest = std::clamp(sharing.minimum, 1, pages.most);
        pages.count = std::max(wished, countUsualPages(photos, pages.fewest, pages.most));
        if (pages.fewest < pages.most) pages.count = fillSheets(pages.count, photos, pages.most, product);
        pages.count = std::min(pages.count, photos);
    } else {
        pages.count = std::max(wished, 0);
    }
    pages.count = std::min(pages.count, getRoom(product));
    // Multiplied in 64 bits, as the product of the two could overflow an int.
    pages.photos = static_cast<int>(std::min(int64_t(pages.count) * pages.most, int64_t(photos)));
    return pages;
}

int FullPages::countPhotos() const {
    return static_cast<int>(
        std::ranges::count_if(photos, [](const auto& ofPage) { return !ofPage.empty(); }));
}

FullPages planFullPages(const PhotoFolderList& photos, const Base& product) {
    const int first = countCoverPages(product) + 1;
    const size_t room = getRoom(product);
    const bool mayTakeTwo = !product.hasNonPhotoPages();
    FullPages pages;
    for (size_t i = 0; i < photos.files.size(); ++i) {
        const bool isWide = mayTakeTwo && Media::isPanorama(photos.proportions[i], product.getPageFormat());
        const bool isOnRight = !product.isLeftPage(first + static_cast<int>(pages.photos.size()));
        const bool needsBlank = isWide && isOnRight;
        // The flags count as 1: a panorama that would start on the right needs three pages, a
        // blank one and its own two.
        if (pages.photos.size() + needsBlank + 1 + isWide > room) continue;  // a narrower one may still fit
        if (needsBlank) pages.photos.emplace_back();
        pages.photos.push_back({photos.files[i]});
        // The empty entry keeps the index in step with the page number; countPhotos skips it.
        if (isWide) pages.photos.emplace_back();
        pages.blank += needsBlank;
    }
    return pages;
}

int getLeastPages(const Base& product) {
    const bool grows =
        product.canAddPages() && !product.hasNonPhotoPages() && product.isMinMaxPageCountEnabled();
    return grows ? std::max(0, product.getMinPageCount()) : 0;
}

int roundUpToSheets(int pages, const Base& product) {
    const int whole = divideUp(pages, getPagesPerSheet(product)) * getPagesPerSheet(product);
    const int most = product.getMaxPageCount();
    // If the last sheet would pass the maximum, 21 pages in sheets of 4 with a maximum of 22 give
    // 22, not 24.
    return most < 0 || whole <= most ? whole : std::max(pages, most);
}

int limitToPhotos(int wished, int photos, const Base& product) {
    const int fillable = photos + countCoverPages(product);
    const int sheet = getPagesPerSheet(product);
    // Rounds down to sheets that the photos can fill, but never below one sheet.
    const int whole = std::max(fillable / sheet, 1) * sheet;
    return std::max(getLeastPages(product), std::min(wished, whole));
}

}  // namespace Ov::DocType
