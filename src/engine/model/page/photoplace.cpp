/*
 * Sorts objects into photos and places, empty places, those that stay and those that may be
 * arranged, and puts a photo into a place. The tests build on isPhotoOrPlace, so text, product
 * stamps, backgrounds and embellishments are never arranged.
 */
#include "engine/model/page/photoplace.h"

#include "engine/core/textexception.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/ovpage.h"

namespace Ov {

bool isPhotoOrPlace(const OvPageObject& object) {
    return !object.isText() && !object.isProductStamp() && !object.isBackground() &&
           !object.isEmbellishment() && (object.isPlaceholder() || object.canBePlaceholder());
}

bool isEmptyPlace(const OvPageObject& object) {
    return isPhotoOrPlace(object) && object.isPlaceholder() && !object.placeholderFlag();
}

bool isStaying(const OvPageObject& object) {
    // A spanned object stays whatever its kind; a lock on moving counts only for photos and their
    // places.
    return isSpanned(object) || (object.lockMove && isPhotoOrPlace(object));
}

bool isArranged(const OvPageObject& object) {
    return isPhotoOrPlace(object) && !isEmptyPlace(object) && !isStaying(object);
}

bool showSamePhoto(const OvPageObject& a, const OvPageObject& b) {
    // The cast also accepts classes derived from OvPicture. If either object is no picture, the
    // answer is false.
    const auto* first = dynamic_cast<const OvPicture*>(&a);
    const auto* second = dynamic_cast<const OvPicture*>(&b);
    return first && second && first->getImageReference() == second->getImageReference();
}

void putPhotoInPlace(OvPage& page, int index, const OvPicture& photo) {
    // A clone, because the place is replaced in the next step while its locks, type, frame and
    // rectangle are still needed.
    const std::unique_ptr<OvPageObject> place = page.getObject(index)->clone();
    page.replaceObject(index, photo, true);
    auto& placed = static_cast<OvPicture&>(*page.getObject(index));
    placed.copyLocks(*place);
    placed.setObjectType(place->getObjectType());
    // Runs after the frame has been set, and a second time if that fails. It measures the clone,
    // so both runs fill the same rectangle.
    const auto fill = [&] { placed.fillRectTrimmed(place->getFramedRect(), true); };
    try {
        if (place->hasFrame()) placed.setFrameType(place->getFrameType());
        fill();
    } catch (const TextException&) {  // the frame's image can't be loaded
        // The photo still gets into the place, just without a frame.
        placed.setFrameType({});
        fill();
    }
}

}  // namespace Ov
