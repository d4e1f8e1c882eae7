// Filling a document with the photos of folders. The new pages are made aside and handed over at the end,
// since the window may draw the document meanwhile.
#include <algorithm>
#include <climits>
#include <cstdlib>
#include <numeric>
#include <optional>

#include "engine/media/panorama.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/doctypes/sharedplace.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/page/photoplace.h"
#include "engine/model/progress.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov::DocType {

namespace {

using Photos = std::vector<wxString>;

void putPhotos(OvPage& page, const Photos& photos, const PageFormat& format, Progress& progress) {
    const std::vector<int> places = findPhotoPlaces(page);
    for (size_t i = 0; i < photos.size(); ++i, progress.step()) {
        OvPicture photo("file://" + photos[i], format);
        if (!photo.isSizeKnown()) continue;
        if (i < places.size()) {
            putPhotoInPlace(page, places[i], photo);
        } else {
            photo.needsLayout = true;
            page.insertObjectAtBottom(photo);
        }
    }
}

/// Puts each list of photos on one page, from the first given page on.
void putPhotosOnPages(PageList& pages, unsigned first, const std::vector<Photos>& photos,
                      const PageFormat& format) {
    const auto document = currentDocument();
    size_t count = 0;
    for (const Photos& ofPage : photos) count += ofPage.size();
    runWithProgress(PartnerTextVariables::translate("Adding photos"), [&](Progress& progress) {
        progress.setRange(static_cast<int>(count));
        // The headers of all photos have been read: there is too little left to do for other threads.
        const WorkingDocument working(*document);
        for (size_t i = 0; i < photos.size(); ++i)
            putPhotos(pages.at(first + i), photos[i], format, progress);
    });
}

int innerPagesOf(const PageList& pages) {
    return std::max(0, static_cast<int>(pages.getPageCount()) - 1);
}

/// How many more pages with photos the list can take.
int roomIn(const PageList& pages, const Base& product) {
    const int capacity = product.getPhotoPageCapacity();
    return capacity < 0 ? INT_MAX : std::max(0, capacity - innerPagesOf(pages));
}

/// A random number of photos for each page, within the limits; once all pages have theirs, they get more.
std::vector<int> shareByLimits(int photos, int room, int minimum, int maximum) {
    std::vector<int> counts;
    if (photos / maximum >= room) return std::vector<int>(room, maximum);
    for (size_t page = 0; photos > 0; ++page) {
        if (page == size_t(room)) page = 0;
        if (page == counts.size()) counts.push_back(0);
        const int wanted = minimum + std::rand() % (maximum - minimum + 1);
        const int added = std::min({wanted, photos, maximum - counts[page]});
        counts[page] += added;
        photos -= added;
    }
    return counts;
}

/// At least one photo on every page, as far as they go, and the others anywhere.
std::vector<int> shareByPages(int photos, int pages, int maximum) {
    std::vector<int> counts(pages);
    if (photos / maximum >= pages) return std::vector<int>(pages, maximum);
    std::fill_n(counts.begin(), std::min(pages, photos), 1);
    std::vector<int> open(pages);  // those that can take more
    for (int i = 0; i < pages; ++i) open[i] = i;
    for (int left = photos - pages; left > 0; --left) {
        int& page = open[std::rand() % open.size()];
        if (++counts[page] < maximum) continue;
        page = open.back();
        open.pop_back();
    }
    return counts;
}

void appendPages(PageList& pages, const std::vector<Photos>& shares, const PageFormat& format) {
    const unsigned first = pages.getPageCount();
    for (size_t i = 0; i < shares.size(); ++i) pages.push_back(OvPage());
    putPhotosOnPages(pages, first, shares, format);
}

/// The same number on each page.
std::vector<int> shareEvenly(int photos, int room, int perPage) {
    return std::vector<int>(std::min((photos + perPage - 1) / perPage, room), perPage);
}

/// The photos in their order, so many for each page; those left over are dropped.
std::vector<Photos> shareOut(const Photos& photos, const std::vector<int>& counts) {
    std::vector<Photos> shares;
    auto next = photos.begin();
    for (const int count : counts) {
        const auto end = next + std::min<ptrdiff_t>(count, photos.end() - next);
        shares.emplace_back(next, end);
        next = end;
    }
    return shares;
}

/// Which of the photos are so wide that they want two pages.
std::vector<bool> findPanoramas(const PhotoFolderList& photos, const PageFormat& format) {
    std::vector<bool> wide;
    for (const double proportion : photos.proportions) wide.push_back(Media::isPanorama(proportion, format));
    return wide;
}

/// How many pages the photos take behind those that there are.
int countPhotoSlots(const std::vector<bool>& panoramas, const Base& product, int pagesBefore) {
    int page = pagesBefore;
    for (const bool wide : panoramas) page += !wide ? 1 : product.isLeftPage(page + 1) ? 2 : 3;
    return page - pagesBefore;
}

/// One photo on each new page, but a panorama on a left page, and the next one stays free for it. True when
/// a page had to stay blank before a panorama.
bool autoFillPages(PageList& pages, const PhotoFolderList& photos, const Base& product) {
    const std::vector<bool> panoramas = findPanoramas(photos, product.getPageFormat());
    const int count =
        std::min(roomIn(pages, product), countPhotoSlots(panoramas, product, innerPagesOf(pages)));
    const int first = static_cast<int>(pages.getPageCount());
    const int end = first + count;
    bool hasBlankPage = false;
    std::vector<Photos> shares(count);
    int page = first;
    for (size_t i = 0; i < photos.files.size() && page < end; ++i) {
        if (panoramas[i] && !product.isLeftPage(page)) {
            hasBlankPage = true;
            ++page;
        }
        const int width = panoramas[i] ? 2 : 1;
        if (page + width > end) continue;
        shares[page - first].push_back(photos.files[i]);
        page += width;
    }
    appendPages(pages, shares, product.getPageFormat());
    return hasBlankPage;
}

/// What the pages come to where the product is printed in whole sheets only.
int roundUpToSheets(int pages, const Base& product) {
    int multiple = 1;
    if (!product.preventsExportForPageCount(multiple)) return pages;
    return (pages + multiple - 1) / multiple * multiple;
}

/// Blank pages at the end. An album that grows by two pages could never get rid of an odd one.
void completeSheets(PageList& pages, const Base& product) {
    const int count = roundUpToSheets(innerPagesOf(pages), product);
    while (innerPagesOf(pages) < count && roomIn(pages, product) > 0) pages.push_back(OvPage());
}

/// The places of each page, one at the least.
std::vector<int> countPlaces(const PageList& pages, unsigned first) {
    std::vector<int> counts;
    for (unsigned page = first; page < pages.getPageCount(); ++page)
        counts.push_back(std::max(1, static_cast<int>(findPhotoPlaces(pages.at(page)).size())));
    return counts;
}

/// The months of a calendar whose design has one place for photos on each. Photos that don't suit it share
/// it.
std::optional<std::vector<SharedPlace>> shareMonths(const PageList& pages, unsigned first,
                                                    const PhotoFolderList& photos) {
    std::optional<OvRect> place;
    for (unsigned page = first; page < pages.getPageCount(); ++page) {
        const std::vector<int> places = findPhotoPlaces(pages.at(page));
        if (places.size() != 1) return {};
        place = pages.at(page).getObject(places.front())->getRect();
    }
    if (!place) return {};
    std::vector<PhotoSize> sizes;
    for (size_t i = 0; i < photos.files.size(); ++i)
        sizes.push_back({photos.proportions[i], photos.widths[i]});
    return shareOverMonths(static_cast<int>(pages.getPageCount() - first), *place, sizes);
}

void dividePlace(OvPage& page, const std::vector<OvRect>& parts) {
    const int index = findPhotoPlaces(page).front();
    page.getObject(index)->setRect(parts.front());
    for (size_t i = 1; i < parts.size(); ++i) {
        PageObjects::PicturePlaceHolder part(parts[i]);
        part.lockDeletePlaceholder = page.getObject(index)->lockDeletePlaceholder;
        page.insertObject(index + static_cast<int>(i), part);
    }
}

/// Products that come with all their pages keep them: the photos go into their places, or one on a page that
/// has none.
void fillFixedPages(PageList& pages, const PhotoFolderList& photos, const Base& product) {
    const unsigned first = product.getStartPageIndex();
    std::vector<Photos> shares = shareOut(photos.files, countPlaces(pages, first));
    if (const auto months = shareMonths(pages, first, photos)) {
        shares.assign(months->size(), {});
        for (size_t i = 0; i < months->size(); ++i) {
            const auto& [firstPhoto, parts] = (*months)[i];
            if (parts.empty()) continue;
            dividePlace(pages.at(first + i), parts);
            const auto begin = photos.files.begin() + firstPhoto;
            shares[i].assign(begin, begin + parts.size());
        }
    }
    putPhotosOnPages(pages, first, shares, product.getPageFormat());
}

/// The pages that come before the photos, in place of those that a new document begins with.
PageList makeFirstPages(const OvDoc& document) {
    OvDoc copy(document);
    copy.removeInitialPages();
    PageList pages = copy.getPages();
    for (int i = countCoverPages(document.getDocType()); i > 0; --i) pages.push_back(OvPage());
    return pages;
}

void takeOver(OvDoc& document, const PageList& pages) {
    document.setPages(pages, false);
    document.checkSpineAndMargins();
    document.setModified(true);
}

}  // namespace

int countCoverPages(const Base& product) {
    return product.hasCoverAmongPages() ? frontCoverPage : 0;
}

bool sparesHeads(double photo, double place) {
    return nearestSparingHeads(photo, place) == place;
}

double nearestSparingHeads(double photo, double place) {
    constexpr double mostLossAtSides = 0.2;
    constexpr double mostLossInHeight = 0.1;  // people stand upright, and their heads are near the edge
    return std::clamp(place, photo * (1 - mostLossAtSides), photo / (1 - mostLossInHeight));
}

wxString askToLeaveOut(int photos) {
    const wxString most = PartnerTextVariables::translate(
        "There are too many photos to fit the available pages.\n\nCancel to edit the selected folders, or "
        "Proceed to fill the pages");
    return most + " " +
           (photos == 1 ? PartnerTextVariables::translate("(1 photo will not be used).")
                        : PartnerTextVariables::format("(%d photos will not be used).", photos));
}

int countPlacesFor(const PhotoFolderList& photos, const OvDoc& document) {
    const PageList& pages = document.getPages();
    const unsigned first = document.getDocType().getStartPageIndex();
    std::vector<int> counts = countPlaces(pages, first);
    if (const auto months = shareMonths(pages, first, photos)) {
        for (size_t i = 0; i < counts.size(); ++i)
            counts[i] = std::max(1, static_cast<int>((*months)[i].parts.size()));
    }
    return std::accumulate(counts.begin(), counts.end(), 0);
}

std::vector<int> findPhotoPlaces(const OvPage& page) {
    std::vector<int> places;
    for (int i = 0; i < page.getObjectCount(); ++i) {
        const OvPageObject& object = *page.getObject(i);
        if (dynamic_cast<const PageObjects::PicturePlaceHolder*>(&object) &&
            object.getObjectType() == ObjectType::free)
            places.push_back(i);
    }
    return places;
}

void Base::addPhotosFixed(PageList& pages, const Texts& photos, int perPage) const {
    const auto counts = shareEvenly(static_cast<int>(photos.size()), roomIn(pages, *this), perPage);
    appendPages(pages, shareOut(photos, counts), getPageFormat());
}

/// The user's preference says whether `pageCount` counts, or the photos on each page; then it is the least.
void Base::addPhotos(PageList& pages, const Texts& photos, int pageCount, int minPerPage,
                     int maxPerPage) const {
    const auto& settings = AppSettings::getInstance();
    const int limit = settings.getMaxPhotosPerPage();
    const int maximum = std::clamp(maxPerPage, 1, limit);
    const int minimum = std::clamp(minPerPage, 1, maximum);
    const int room = roomIn(pages, *this);
    const int count = static_cast<int>(photos.size());
    const int wantedPages = std::clamp(pageCount - innerPagesOf(pages), 0, room);
    std::vector<int> counts;
    if (!settings.getStartTabPicsPerPage()) {
        counts = shareByPages(count, wantedPages, limit);
    } else {
        counts = minimum == maximum ? shareEvenly(count, room, minimum)
                                    : shareByLimits(count, room, minimum, maximum);
        // Rather fewer photos on a page than a book too thin to be bound, or blank pages in its last sheet.
        int wanted = std::max(wantedPages, static_cast<int>(counts.size()));
        if (minimum < maximum)
            wanted = roundUpToSheets(wanted + innerPagesOf(pages), *this) - innerPagesOf(pages);
        wanted = std::min({wanted, count, room});
        if (static_cast<int>(counts.size()) < wanted) counts = shareByPages(count, wanted, maximum);
    }
    appendPages(pages, shareOut(photos, counts), getPageFormat());
}

void Base::autoFill(const Texts& folders) const {
    const auto document = currentDocument();
    // Whatever order the user chose: this filling is for books that tell a story page by page.
    const PhotoFolderList photos(folders, PhotoSortOrder::byName);
    if (document && !photos.files.empty()) {
        PageList pages = canAddPages() ? makeFirstPages(*document) : document->getPages();
        bool hasBlankPage = false;
        if (canAddPages()) {
            hasBlankPage = autoFillPages(pages, photos, *this);
            completeSheets(pages, *this);
        } else {
            fillFixedPages(pages, photos, *this);
        }
        takeOver(*document, pages);
        if (hasBlankPage)
            postNotice(PartnerTextVariables::translate(
                           "One or more blank pages were inserted to correctly place spans."),
                       PartnerTextVariables::translate("Information"));
    }
    photos.reportLeftOut();
}

void Base::addPhotosToDocument(const Texts& folders, int pageCount, int minPerPage, int maxPerPage) const {
    const auto document = currentDocument();
    const PhotoFolderList photos(folders, getPhotoSortOrder());
    if (document && !photos.files.empty()) {
        PageList pages = canAddPages() ? makeFirstPages(*document) : document->getPages();
        if (canAddPages()) {
            addPhotos(pages, photos.files, pageCount, minPerPage, maxPerPage);
            completeSheets(pages, *this);
        } else {
            fillFixedPages(pages, photos, *this);
        }
        takeOver(*document, pages);
    }
    photos.reportLeftOut();
}

int Base::countPhotoSlotsInFolder(const Texts& folders) const {
    const PhotoFolderList photos(folders, getPhotoSortOrder());
    return countPhotoSlots(findPanoramas(photos, getPageFormat()), *this, countCoverPages(*this));
}

}  // namespace Ov::DocType
