/*
 * Finds the photos that can't be read before an export starts its work, and reports them in a
 * single failure. preCheck gathers the photos page by page in the order of printing and has
 * canBeRead asked about them through askPhotos. The answers are looked up by the photo's location,
 * and the failure is put together from its path and page.
 */
#include "engine/export/photocheck.h"

#include "engine/export/askphotos.h"
#include "engine/export/pipeline.h"
#include "engine/export/renderfailure.h"
#include "engine/image/magickimage.h"
#include "engine/media/photoheaderstore.h"
#include "engine/media/readpicture.h"
#include "engine/media/store.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/shortlist.h"

namespace Ov::Export {

namespace {

bool canBeRead(const ImageReference& photo) {
    // The header settles most of it cheaply: without a width there is no picture to decode.
    if (Media::PhotoHeaderStore::instance().get(photo.path).width <= 0) return false;
    if (!Media::isPhotoCutShort(photo.path)) return true;
    // Most of a cut JPEG can still be printed, so only trying it tells.
    const auto item = Media::Store::instance().getImageItem(photo.location);
    MagickImage image;
    // A trial needs no full size, so the target is kept to that of a preview.
    image.setTargetSize({Media::previewSide, Media::previewSide});
    return item && item->readImage(image, Media::Resolution::print);
}

}  // namespace

PageProcessor::Answer PhotoCheck::preCheck() {
    std::vector<const ImageReference*> photos;
    std::vector<int> pages;  // those of the photos
    for (const int page : getExportOrder(m_context.document)) {
        // Starts anew on each page: a photo that is twice on page 2 and once on page 5 is listed
        // once for each page.
        std::set<wxString> seen;
        for (const OvPageObject& object : m_context.document.getPage(page).objects()) {
            const auto* picture = asExactly<OvPicture>(object);
            if (!picture || !picture->getImageReference().isFile()) continue;
            if (!seen.insert(picture->getImageReference().path).second) continue;
            // These point into the document's objects, which must stay as they are until the list
            // is made.
            photos.push_back(&picture->getImageReference());
            pages.push_back(page);
        }
    }
    const auto isReadable = askPhotos(m_context, photos, canBeRead);
    std::vector<wxString> unreadable;
    // Both lists were filled together, so one index serves the photo and its page.
    for (size_t i = 0; i < photos.size(); ++i) {
        if (!isReadable.at(photos[i]->location))
            unreadable.push_back(photos[i]->path + pageLine(m_context.document, pages[i]));
    }
    if (unreadable.empty()) return Answer::Continue;
    throw unreadablePhotos("\n" + listShortly(unreadable));
}

}  // namespace Ov::Export
