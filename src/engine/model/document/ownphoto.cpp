#include "engine/model/document/ownphoto.h"

#include <ranges>
#include <utility>

#include "engine/model/document/covering.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr char photoTag[] = "photoBelow";

wxString describe(const OvRect& place, const OvPageObject* photo) {
    const auto* picture = dynamic_cast<const OvPicture*>(photo);
    return place.toDisplayText() + ": " + (picture ? picture->getImageReference().location : wxString());
}

}  // namespace

const OvPageObject* findPhotoBelow(const OvPage& page, const OvRect& part) {
    constexpr double mostly = 0.5;
    const OvPageObject* photo = nullptr;
    double most = 0.15, covered = 0;  // less than a tape has on a photo over whose corner it lies
    std::vector<OvRect> photos;
    for (const OvPageObject& each : page.objects() | std::views::reverse) {
        const OvRect room = roomOf(each);
        if (!isPhotoOrPlace(each) && !each.isUserPhoto()) continue;  // such as one over both pages
        photos.push_back(room);
        const double before = std::exchange(covered, coveredShare(part, photos));
        const double shown = covered - before;
        const bool reachesOver = shown < mostly && part.w > room.w;  // such as a ribbon above several photos
        if (shown <= most || reachesOver) continue;
        most = shown;
        photo = &each;
    }
    return photo;
}

const OvPageObject* findOwnPhoto(const OvPageObject& object, const OvPage& page) {
    if (hasOwnPhoto(object, nullptr)) return nullptr;
    const OvRect room = isWritten(object) ? findDrawnWords(object) : object.getRotatedBounds();
    // On a small photo a sticker reaches over the next one, and would go on with that.
    for (const OvPageObject& photo : page.objects()) {
        if (hasOwnPhoto(object, &photo) && overlaps(roomOf(photo), room)) return &photo;
    }
    return findPhotoBelow(page, room);
}

void noteOwnPhoto(OvPageObject& object, const OvPageObject* photo) {
    object.setTag(photoTag, describe(object.getRect(), photo));
}

bool hasOwnPhoto(const OvPageObject& object, const OvPageObject* photo) {
    const TagEntry* tag = object.getTagTable().find(photoTag);
    return tag && tag->value == describe(object.getRect(), photo);
}

void keepOwnPhoto(OvPageObject& object, const OvRect& before) {
    const TagEntry* tag = object.getTagTable().find(photoTag);
    wxString photo;
    if (tag && tag->value.StartsWith(describe(before, nullptr), &photo))
        object.setTag(photoTag, describe(object.getRect(), nullptr) + photo);
}

}  // namespace Ov
