// Filling a document with the photos of folders. The new pages are made aside and handed over at the end,
// since the window may draw the document meanwhile.
#include <functional>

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
#include "engine/settings/translate.h"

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
    runWithProgress(translate("Adding photos"), [&](Progress& progress) {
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

void appendPages(PageList& pages, const PhotoShares& shares, const PageFormat& format) {
    const unsigned first = pages.getPageCount();
    for (size_t i = 0; i < shares.size(); ++i) pages.push_back(OvPage());
    putPhotosOnPages(pages, first, shares, format);
}

/// Blank pages at the end. An album that grows by two pages could never get rid of an odd one.
void completeSheets(PageList& pages, const Base& product) {
    const int count = roundUpToSheets(countInnerPages(pages), product);
    while (countInnerPages(pages) < count) pages.push_back(OvPage());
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

/// The user's preference says whether `pageCount` counts, or the photos on each page; then it is the least.
void Base::addPhotos(PageList& pages, const Texts& photos, int pageCount, int minPerPage,
                     int maxPerPage) const {
    const bool perPage = AppSettings::getInstance().getStartTabPicsPerPage();
    const int count = static_cast<int>(photos.size());
    const PhotoPages plan = planPhotoPages(count, {perPage, pageCount, minPerPage, maxPerPage}, *this);
    appendPages(pages, shareOut(photos, shareOver(plan.count, count, plan.fewest, plan.most)),
                getPageFormat());
}

void Base::addPhotosFixed(PageList& pages, const Texts& photos, int perPage) const {
    const int count = static_cast<int>(photos.size());
    const PhotoPages plan = planPhotoPages(count, {true, 0, perPage, perPage}, *this);
    appendPages(pages, shareOut(photos, shareOver(plan.count, count, perPage, perPage)), getPageFormat());
}

void Base::autoFill(const Texts& folders) const {
    // Whatever order the user chose: this filling is for books that tell a story page by page.
    const PhotoFolderList photos(folders, PhotoSortOrder::byName);
    const FullPages plan = planFullPages(photos, *this);
    fill(photos, *this, [&](PageList& pages) { appendPages(pages, plan.photos, getPageFormat()); });
    if (plan.blank > 0 && canAddPages())
        postNotice(translate("One or more blank pages were inserted to correctly place spans."),
                   translate("Information"));
    photos.reportLeftOut();
}

void Base::addPhotosToDocument(const Texts& folders, int pageCount, int minPerPage, int maxPerPage) const {
    const PhotoFolderList photos(folders, getPhotoSortOrder());
    fill(photos, *this,
         [&](PageList& pages) { addPhotos(pages, photos.files, pageCount, minPerPage, maxPerPage); });
    photos.reportLeftOut();
}

}  // namespace Ov::DocType
