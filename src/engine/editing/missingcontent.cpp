#include "engine/editing/missingcontent.h"

#include <wx/filefn.h>

#include "engine/media/photofolder.h"
#include "engine/media/photoheaderstore.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/coveredplace.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/spanned.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

using Media::Store;
using PageObjects::PicturePlaceHolder;

PageSpan allPages(const OvDoc& document) {
    return {0, document.getNrPages()};
}

/// From the top of each page, so that the visitor may take out the one it is given.
template <class Document, class Visit>
void forEachPicture(Document& document, PageSpan pages, const std::set<wxString>& photos, Visit visit) {
    for (int page = pages.first; page <= pages.last; ++page) {
        for (int index = document.getPage(page).getObjectCount() - 1; index >= 0; --index) {
            auto* picture = asExactly<OvPicture>(*document.getPage(page).getObject(index));
            if (picture && photos.contains(picture->getImageReference().location))
                visit(*picture, page, index);
        }
    }
}

/// Cameras write capitals, and copying may have changed them.
std::optional<wxString> findFile(const wxString& folder, const wxString& name) {
    const wxString exact = "file://" + folder + (folder.EndsWith("/") ? "" : "/") + name;
    if (Store::instance().hasItem(exact)) return exact;
    for (const wxString& path : Media::listPhotos(folder).value_or(std::vector<wxString>())) {
        if (path.AfterLast('/').IsSameAs(name, false)) return "file://" + path;
    }
    return {};
}

/// Whether one of the photo's pictures has what is asked for.
template <class Condition>
bool isAnyPicture(const OvDoc& document, const wxString& photo, Condition condition) {
    bool isAny = false;
    forEachPicture(document, allPages(document), {photo},
                   [&](const OvPicture& picture, int, int) { isAny |= condition(picture); });
    return isAny;
}

bool hasStoredTime(const OvDoc& document, const wxString& photo, const wxString& location) {
    constexpr time_t coarse = 2;  // memory cards tell no single seconds
    const wxDateTime time = Store::instance().getImageItem(location)->getModificationTime();
    return time.IsValid() && isAnyPicture(document, photo, [&](const OvPicture& picture) {
               const wxDateTime& stored = picture.getTimestamp();
               return stored.IsValid() && std::abs(stored.GetTicks() - time.GetTicks()) <= coarse;
           });
}

bool hasStoredShape(const OvDoc& document, const wxString& photo, const wxString& location) {
    const auto pixels = Store::instance().getImageItem(location)->getPixelSize(Media::Resolution::print);
    if (!pixels || pixels->height <= 0) return false;
    const double shape = double(pixels->width) / pixels->height;
    constexpr double similar = 0.1;  // as far as a picture keeps its place
    return isAnyPicture(document, photo, [&](const OvPicture& picture) {
        const OvRect whole = picture.getStoredRect();
        const double stored = whole.w / whole.h;
        return std::abs(stored - shape) <= similar ||
               (!picture.isUpright() && std::abs(1 / stored - shape) <= similar);
    });
}

/// The turn of a missing photo isn't known, so the one that took its place may lie across the page.
void coverPageAgain(OvDoc& document, int page, const OvPicture& background) {
    const OvRect bounds = background.getQuarterTurnBounds(true);
    const int half =
        isCoverHalf(document, page) && centreOf(bounds).x < -document.getMarginOrigin(0).x ? -1 : page;
    const OvRect area = document.getPageRectRelative(half);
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
            if (const ImageReference image(frame.path); image.isPackage()) packages.insert(image.package);
        }
    }
    return packages;
}

bool isReadablePhoto(const wxString& location) {
    return Media::PhotoHeaderStore::instance().get(ImageReference(location).path).width > 0;
}

LocatedFolder describeFolder(const OvDoc& document, const wxString& photo, const wxString& location) {
    return {wxPathOnly(ImageReference(location).path), hasStoredTime(document, photo, location)};
}

std::optional<wxString> findMovedPhoto(const OvDoc& document, const wxString& photo,
                                       const LocatedFolders& folders) {
    const ImageReference missing(photo);
    std::set<wxString> searched;
    for (const auto& [formerFolder, folder] : folders) {
        if (!searched.insert(folder.path).second) continue;
        const auto found = findFile(folder.path, missing.name);
        if (found && hasStoredTime(document, photo, *found) && isReadablePhoto(*found)) return found;
    }
    const auto own = folders.find(missing.directory);
    if (own == folders.end() || own->second.keepsTimes) return {};
    const auto found = findFile(own->second.path, missing.name);
    const auto isTaken = [&] {
        return isAnyPicture(document, *found, [](const OvPicture&) { return true; });
    };
    return found && hasStoredShape(document, photo, *found) && !isTaken() ? found : std::nullopt;
}

std::optional<int> relinkPhoto(OvDoc& document, const wxString& photo, const wxString& location) {
    const WorkingDocument working(document);  // its format says how large photos are, and what a page takes
    std::optional<int> reshaped;
    forEachPicture(document, allPages(document), {photo}, [&](OvPicture& picture, int page, int) {
        const bool staysInPlace = getCoveredPlace(picture).has_value();
        const bool isReshaped = picture.replacePhoto(location);
        if (picture.isBackground()) coverPageAgain(document, page, picture);
        if (!isReshaped) return;
        if (!reshaped) reshaped = page;
        if (!isSpanned(picture) || staysInPlace) return;
        // In its new size it may no longer reach the other page.
        OvRect rect = picture.getRect();
        rect.x = gutterOn(document, page) - rect.w / 2;
        picture.setRect(rect);
    });
    document.setModified(true);
    return reshaped;
}

void replaceWithPlaceholders(OvDoc& document, PageSpan pages, const wxString& photo, bool keepObjectType) {
    forEachPicture(document, pages, {photo}, [&](OvPicture& picture, int page, int index) {
        if (isSpanned(picture)) document.unSpanPicture(page, index, true);
        PicturePlaceHolder place(picture, keepObjectType ? picture.getObjectType() : ObjectType::free);
        if (!keepObjectType) place.fileName = picture.getImageReference().name;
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

std::set<int> readPhotoTurns(OvDoc& document, const std::set<wxString>& photos) {
    std::set<int> pages;
    forEachPicture(document, allPages(document), photos, [&](OvPicture& picture, int page, int) {
        picture.applyPhotoRotation();
        pages.insert(page);
    });
    return pages;
}

}  // namespace Ov
