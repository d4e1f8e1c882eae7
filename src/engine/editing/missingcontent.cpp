/*
 * Finds the photos and packages that a document names but the store lacks, and relinks, empties or
 * deletes the pictures concerned. The collecting functions only read. The others walk the pages
 * through forEachPicture, which picks out pictures by the location of their photo, and change each
 * one in place or by its index. Relinking also gives a photo of another shape its room and lets
 * backgrounds cover their page again.
 */
#include "engine/editing/missingcontent.h"

#include "engine/media/store.h"
#include "engine/model/calendar/monthlayout.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/spanned.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

using Media::Store;
using PageObjects::PicturePlaceHolder;

// The last page is included, so 20 pages make 21 turns with the cover.
PageSpan allPages(const OvDoc& document) {
    return {0, document.getNrPages()};
}

/// From the top of each page, so that the visitor may take out the one it is given.
template <class Document, class Visit>
void forEachPicture(Document& document, PageSpan pages, const std::set<wxString>& photos, Visit visit) {
    for (int page = pages.first; page <= pages.last; ++page) {
        // Going down, a removal leaves the indexes still to come as they are. The count is read
        // when a page is reached, so a partner that was deleted along with its other half isn't
        // looked for on a later page.
        for (int index = document.getPage(page).getObjectCount() - 1; index >= 0; --index) {
            auto* picture = asExactly<OvPicture>(*document.getPage(page).getObject(index));
            if (picture && photos.contains(picture->getImageReference().location))
                visit(*picture, page, index);
        }
    }
}

/// The turn of a missing photo isn't known, so the one that took its place may lie across the page.
void coverPageAgain(OvDoc& document, int page, const OvPicture& background) {
    const OvRect bounds = background.getQuarterTurnBounds(true);
    const int half = findCoverHalf(document, page, bounds);
    const OvRect area = document.getPageRectRelative(half);
    // The union is larger than the picture only where the picture leaves some of the area bare. A
    // picture of 100 x 200 over an area of 200 x 100 gives a union of 200 x 200, wider than 100,
    // so the page is laid out again. A gap of 0.05 stays within the rounding.
    const OvRect both = unite(bounds, area);
    constexpr double rounding = 0.1;
    if (both.w > bounds.w + rounding || both.h > bounds.h + rounding)
        document.relayoutPage(half, document.getPage(page));
}

}  // namespace

MissingImages collectMissingImages(const OvDoc& document, PageSpan pages) {
    MissingImages missing;
    std::set<wxString> seen;
    for (int page = pages.first; page <= pages.last; ++page) {
        for (const OvPageObject& object : document.getPage(page).objects()) {
            const auto* picture = asExactly<OvPicture>(object);
            if (!picture) continue;
            const ImageReference& image = picture->getImageReference();
            // The insertion comes first, so a photo used ten times is looked up in the store once
            // and listed once.
            if (!seen.insert(image.location).second || Store::instance().hasItem(image.location)) continue;
            if (image.isPackage()) {
                missing.packages.insert(image.package);
            } else {
                missing.photos.push_back(image.location);
            }
        }
    }
    return missing;
}

std::set<wxString> collectMissingFrames(const OvDoc& document, PageSpan pages) {
    std::set<wxString> packages;
    for (int page = pages.first; page <= pages.last; ++page) {
        for (const OvPageObject& object : document.getPage(page).objects()) {
            if (!isExactly<OvPicture>(object) && !isExactly<PicturePlaceHolder>(object)) continue;
            const FrameType frame = object.getFrameType();
            if (frame.style != FrameType::image || Store::instance().getFrameItem(frame.path)) continue;
            // A missing frame whose path names no package isn't reported, as there would be no
            // package to name.
            if (const ImageReference image(frame.path); image.isPackage()) packages.insert(image.package);
        }
    }
    return packages;
}

std::optional<int> relinkPhoto(OvDoc& document, const wxString& photo, const wxString& location) {
    const WorkingDocument working(document);  // its format says how large photos are, and what a page takes
    std::optional<int> reshaped;
    forEachPicture(document, allPages(document), {photo}, [&](OvPicture& picture, int page, int) {
        // Copied before the replacement, since the room and the frame are worked out from what the
        // picture was.
        const OvPicture former = picture;
        if (picture.replacePhoto(location)) {
            // Pages are walked upwards, so the first one noted is the lowest.
            if (!reshaped) reshaped = page;
            // Without such room the picture stays as replacePhoto left it.
            if (const auto next = findRoomForNext(document, document.getPage(page), former, picture))
                giveRoomWithFrame(picture, *next, former.getFrameType());
        }
        if (picture.isBackground()) coverPageAgain(document, page, picture);
    });
    document.setModified(true);
    return reshaped;
}

void replaceWithPlaceholders(OvDoc& document, PageSpan pages, const wxString& photo, bool keepObjectType) {
    forEachPicture(document, pages, {photo}, [&](OvPicture& picture, int page, int index) {
        // Done before the place is made, which is then built from this half alone. The other half
        // has the same location and gets its own turn if its page is in the range.
        if (isSpanned(picture)) document.unSpanPicture(page, index, true);
        PicturePlaceHolder place(picture, keepObjectType ? picture.getObjectType() : ObjectType::free);
        if (!keepObjectType) place.fileName = picture.getImageReference().name;
        // Must come before replaceObject, which takes the picture off the page.
        place.keepPhoto(picture);
        document.getPage(page).replaceObject(index, place, true);
    });
    document.setModified(true);
}

void removePhoto(OvDoc& document, PageSpan pages, const wxString& photo) {
    if (!document.getDocType().canApplyAceLayouts()) {  // which would close the gap
        replaceWithPlaceholders(document, pages, photo, true);
        return;
    }
    forEachPicture(document, pages, {photo},
                   [&](OvPicture&, int page, int index) { document.deleteObjectWithPartner(page, index); });
    document.setModified(true);
}

// Unlike the functions that relink or remove, this one leaves the document's modified mark alone.
std::set<int> readPhotoTurns(OvDoc& document, const std::set<wxString>& photos) {
    std::set<int> pages;
    forEachPicture(document, allPages(document), photos, [&](OvPicture& picture, int page, int) {
        picture.applyPhotoRotation();
        pages.insert(page);
    });
    return pages;
}

}  // namespace Ov
