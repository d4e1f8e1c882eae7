// Filling a document with the photos of folders. The new pages are made aside and handed over at the end,
// since the window may draw the document meanwhile.
#include <algorithm>
#include <climits>
#include <functional>

#include "engine/media/panorama.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/filledpages.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/photoplace.h"
#include "engine/model/progress.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov::DocType {

namespace {

void putPhotos(OvPage& page, const std::vector<wxString>& photos, const PageFormat& format,
               Progress& progress) {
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
void putPhotosOnPages(PageList& pages, unsigned first, const PhotoShares& photos, const PageFormat& format) {
    const auto document = currentDocument();
    size_t count = 0;
    for (const auto& ofPage : photos) count += ofPage.size();
    runWithProgress(PartnerTextVariables::translate("Adding photos"), [&](Progress& progress) {
        progress.setRange(static_cast<int>(count));
        // The headers of all photos have been read: there is too little left to do for other threads.
        const WorkingDocument working(*document);
        for (size_t i = 0; i < photos.size(); ++i)
            putPhotos(pages.at(first + i), photos[i], format, progress);
    });
}

int countInnerPages(const PageList& pages) {
    return std::max(0, static_cast<int>(pages.getPageCount()) - 1);
}

/// How many more pages with photos the list can take.
int roomIn(const PageList& pages, const Base& product) {
    const int capacity = product.getPhotoPageCapacity();
    return capacity < 0 ? INT_MAX : std::max(0, capacity - countInnerPages(pages));
}

void appendPages(PageList& pages, const PhotoShares& shares, const PageFormat& format) {
    const unsigned first = pages.getPageCount();
    for (size_t i = 0; i < shares.size(); ++i) pages.push_back(OvPage());
    putPhotosOnPages(pages, first, shares, format);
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
        std::min(roomIn(pages, product), countPhotoSlots(panoramas, product, countInnerPages(pages)));
    const int first = static_cast<int>(pages.getPageCount());
    const int end = first + count;
    bool hasBlankPage = false;
    PhotoShares shares(count);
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

/// Blank pages at the end. An album that grows by two pages could never get rid of an odd one.
void completeSheets(PageList& pages, const Base& product) {
    const int count = roundUpToSheets(countInnerPages(pages), product);
    while (countInnerPages(pages) < count && roomIn(pages, product) > 0) pages.push_back(OvPage());
}

/// The pages that come before the photos, in place of those that a new document begins with.
PageList makeFirstPages(const OvDoc& document) {
    OvDoc copy(document);
    copy.removeInitialPages();
    PageList pages = copy.getPages();
    for (int i = countCoverPages(document.getDocType()); i > 0; --i) pages.push_back(OvPage());
    return pages;
}

/// Products that come with all their pages keep them, and fill their places.
void fill(const PhotoFolderList& photos, const Base& product,
          const std::function<void(PageList&)>& appendPhotoPages) {
    const auto document = currentDocument();
    if (!document || photos.files.empty()) return;
    PageList pages;
    if (product.canAddPages()) {
        pages = makeFirstPages(*document);
        appendPhotoPages(pages);
        completeSheets(pages, product);
    } else {
        pages = document->getPages();
        const unsigned first = product.getStartPageIndex();
        putPhotosOnPages(pages, first, sharePlaces(pages, first, photos), product.getPageFormat());
    }
    document->setPages(pages, false);
    document->checkSpineAndMargins();
    document->setModified(true);
}

}  // namespace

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
    const int wantedPages = std::clamp(pageCount - countInnerPages(pages), 0, room);
    std::vector<int> counts;
    if (!settings.getStartTabPicsPerPage()) {
        counts = shareByPages(count, wantedPages, limit);
    } else {
        counts = minimum == maximum ? shareEvenly(count, room, minimum)
                                    : shareByLimits(count, room, minimum, maximum);
        // Rather fewer photos on a page than a book too thin to be bound, or blank pages in its last sheet;
        // and rather more than one sheet with too few for it.
        const int before = countInnerPages(pages);
        int wanted = std::max(wantedPages, static_cast<int>(counts.size()));
        if (minimum < maximum) {
            const int whole = roundUpToSheets(wanted + before, *this);
            const int full = std::min(whole, limitToPhotos(whole, count, *this));
            wanted = ((full - before) * maximum < count ? whole : full) - before;
        }
        wanted = std::min({wanted, count, room});
        if (static_cast<int>(counts.size()) != wanted) counts = shareByPages(count, wanted, maximum);
    }
    appendPages(pages, shareOut(photos, counts), getPageFormat());
}

void Base::autoFill(const Texts& folders) const {
    // Whatever order the user chose: this filling is for books that tell a story page by page.
    const PhotoFolderList photos(folders, PhotoSortOrder::byName);
    bool hasBlankPage = false;
    fill(photos, *this, [&](PageList& pages) { hasBlankPage = autoFillPages(pages, photos, *this); });
    if (hasBlankPage)
        postNotice(PartnerTextVariables::translate(
                       "One or more blank pages were inserted to correctly place spans."),
                   PartnerTextVariables::translate("Information"));
    photos.reportLeftOut();
}

void Base::addPhotosToDocument(const Texts& folders, int pageCount, int minPerPage, int maxPerPage) const {
    const PhotoFolderList photos(folders, getPhotoSortOrder());
    fill(photos, *this,
         [&](PageList& pages) { addPhotos(pages, photos.files, pageCount, minPerPage, maxPerPage); });
    photos.reportLeftOut();
}

int Base::countPhotoSlotsInFolder(const Texts& folders) const {
    const PhotoFolderList photos(folders, getPhotoSortOrder());
    return countPhotoSlots(findPanoramas(photos, getPageFormat()), *this, countCoverPages(*this));
}

}  // namespace Ov::DocType
