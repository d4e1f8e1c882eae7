/*
 * Works out which photo an object laid over it, such as a sticker or a text, belongs to, and keeps
 * the answer as a tag on the object. The tag joins the object's rectangle and the photo's
 * location, so it counts only while both still match. Otherwise overlap and stacking order decide.
 */
#include "engine/model/document/ownphoto.h"

#include <ranges>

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

OvRect findSeenRoom(const OvPageObject& object) {
    return isWritten(object) ? findDrawnWords(object) : object.getRotatedBounds();
}

}  // namespace

// Goes from the top down, starting at the object itself. The first photo with a share of 0.5 wins
// at once; failing that, the largest share above 0.15 does. Of 0.2 and a deeper 0.4 the deeper is
// taken, and 0.1 alone gives null.
const OvPageObject* findPhotoBelow(const OvPageObject& object, const OvPage& page) {
    constexpr double mostly = 0.5;
    const OvRect room = findSeenRoom(object);
    const OvPageObject* photo = nullptr;
    double most = 0.15;  // less than a tape has on a photo over whose corner it lies
    bool isBelow = false;
    for (const OvPageObject& each : page.objects() | std::views::reverse) {
        isBelow = isBelow || &each == &object;
        if (!isBelow || !(isPhotoOrPlace(each) || each.isUserPhoto())) continue;  // also one over both pages
        const double share = hiddenShare(room, roomOf(each));
        if (share >= mostly) return &each;
        const bool reachesOver = room.w > roomOf(each).w;  // a ribbon above several photos
        if (share <= most || reachesOver) continue;
        most = share;
        photo = &each;
    }
    return photo;
}

const OvPageObject* findOwnPhoto(const OvPageObject& object, const OvPage& page) {
    // A valid note of no photo ends the search, even if one lies beneath.
    if (hasOwnPhoto(object, nullptr)) return nullptr;
    // On a small photo a sticker reaches over the next one, and would go on with that.
    for (const OvPageObject& photo : page.objects()) {
        if (hasOwnPhoto(object, &photo) && overlaps(roomOf(photo), findSeenRoom(object))) return &photo;
    }
    return findPhotoBelow(object, page);
}

void noteOwnPhoto(OvPageObject& object, const OvPageObject* photo) {
    object.setTag(photoTag, describe(object.getRect(), photo));
}

bool hasOwnPhoto(const OvPageObject& object, const OvPageObject* photo) {
    const TagEntry* tag = object.getTagTable().find(photoTag);
    return tag && tag->value == describe(object.getRect(), photo);
}

// Call it once the object has its new rectangle, with the former one as `before`. StartsWith
// leaves the location in `photo`; a note that doesn't match `before` is left as it is.
void keepOwnPhoto(OvPageObject& object, const OvRect& before) {
    const TagEntry* tag = object.getTagTable().find(photoTag);
    wxString photo;
    if (tag && tag->value.StartsWith(describe(before, nullptr), &photo))
        object.setTag(photoTag, describe(object.getRect(), nullptr) + photo);
}

}  // namespace Ov
