/*
 * Finds pages whose photo files have changed on disk and brings the document, the image caches and
 * the user up to date. `findChangedPhotos` just looks; the two public functions that take changes
 * over, for one page or for all, both go through `takeOver`. That refreshes the objects, drops
 * outdated pictures from the caches and gathers the reshaped photos, which are reported together
 * at the end.
 */
#include "app/layout/changedphotos.h"

#include <map>
#include <utility>

#include "app/widgets/mainwindow.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/progress.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

/// Undo brings old shapes back, but of each change on a page the user is told just once.
void forgetTold(int page, std::set<wxString>& reshaped) {
    // Lasts as long as the program runs. The page is part of the key, so a photo on two pages is
    // told for each of them.
    static std::map<std::pair<int, wxString>, int64_t> told;  // times and sizes of the files
    std::erase_if(reshaped, [page](const wxString& photo) {
        const Media::PhotoFile file = Media::findPhotoFile(ImageReference(photo).path);
        const int64_t state = file.time + file.size;  // some programs keep the date
        // Stores the new state and compares the old one. With time 1000 and size 50, the first
        // call finds 0 and keeps the photo; the next finds 1050 and erases it. A size of 60 makes
        // 1060, and the photo is told again.
        return std::exchange(told[{page, photo}], state) == state;
    });
}

bool takeOver(int pageIndex, std::set<wxString>& allReshaped) {
    const auto document = windowDocument();
    OvPage& page = document->getPage(pageIndex);
    const Media::KnownPhotoFiles known(findPhotoFilesOf(*document, pageIndex, pageIndex));
    std::set<wxString> reshaped;
    bool changed = page.collectChangedPhotos(nullptr, reshaped);
    if (changed) {
        document->setModified(true);
        // Both halves of a photo go together, also while one page is shown alone.
        for (const OvPageObject& object : std::as_const(page).objects()) {
            if (!document->getSpanPartnerOf(pageIndex, object)) continue;
            // The result is not needed, as `changed` is true already. A photo found on both pages
            // is still one entry in the set.
            document->getPage(object.getSpan().getNeighbourPage(pageIndex))
                .collectChangedPhotos(nullptr, reshaped);
        }
    }
    for (const OvPageObject& object : std::as_const(page).objects()) {
        const auto* picture = asExactly<OvPicture>(object);
        if (!picture) continue;
        // Asked before the test below, so that the canvas cache is checked for every picture, even
        // when `changed` is already true.
        const bool isOutdated = CanvasImageCache::instance().invalidatePicture(*picture);
        // The canvas may never have shown this page, but the strip has.
        if (!isOutdated && !changed) continue;
        PictureCache::instance().removePicture(*picture);
        changed = true;
    }
    // Has to come before the merge, which loses track of the page that a photo was found on.
    forgetTold(pageIndex, reshaped);
    allReshaped.merge(reshaped);
    return changed;
}

}  // namespace

std::set<int> findChangedPhotos(const OvDoc& document) {
    std::set<int> pages;
    // The last index is `getNrPages()` itself: with 20 there are 21 pages to look at, 0 to 20.
    for (int page = 0; page <= document.getNrPages(); ++page) {
        for (const OvPageObject& object : document.getPage(page).objects()) {
            const auto* picture = asExactly<const OvPicture>(object);
            if (!picture || !picture->getImageReference().isFile()) continue;
            // Works on a copy. The picture in the document keeps its old timestamp, so `takeOver`
            // can still see the change.
            if (OvPicture(*picture).updateTimestamp()) pages.insert(page);
        }
    }
    return pages;
}

bool takeOverChangedPhotos(int page) {
    std::set<wxString> reshaped;
    const bool changed = takeOver(page, reshaped);
    OvDoc::reportReshapedPhotos(reshaped);
    return changed;
}

bool takeOverAllChangedPhotos() {
    const auto document = windowDocument();
    Media::PhotoFiles files;
    runWithProgress(translate("Checking photos"),
                    [&](Progress&) { files = findPhotoFilesOf(*document, 0, document->getNrPages()); });
    // Has to stand before the search below, which would otherwise ask the disk again on this
    // thread.
    const Media::KnownPhotoFiles known(std::move(files));
    bool changed = false;
    std::set<wxString> reshaped;
    // `|=` does not short-circuit, so every page found is taken over, not just the first that
    // changed.
    for (const int page : findChangedPhotos(*document)) changed |= takeOver(page, reshaped);
    OvDoc::reportReshapedPhotos(reshaped);
    if (changed) MainWindow::get()->refreshAllPages();
    return changed;
}

}  // namespace Ov
