/*
 * Turns a press into the drag that fits what was hit, and holds the geometry that drags reckon
 * from. makeDrag captures the pressed object once. Drags of a single object then work out a new
 * rectangle and crop from that and hand both to HeldObject::place, which writes them and updates
 * the other half.
 */
#include "engine/editing/drags/drag.h"

#include "engine/editing/drags/cropdrags.h"
#include "engine/editing/drags/movedrag.h"
#include "engine/editing/drags/resizedrags.h"
#include "engine/editing/drags/rotatedrag.h"
#include "engine/editing/spans.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"

namespace Ov {

std::unique_ptr<Drag> makeDrag(EditedSpread& spread, const DragStart& start) {
    const Hit& hit = start.hit;
    const HeldObject held({hit.page, hit.object, spread.getPage(hit.page).getObject(hit.object)});
    OvDoc& document = spread.getDocument();
    switch (hit.kind) {
        case Hit::Kind::resizeHandle:
            return std::make_unique<ResizeDrag>(document, held, hit.handle, start.point);
        case Hit::Kind::photoHandle:
            return std::make_unique<PhotoHandleDrag>(document, held, hit.handle, start.point);
        case Hit::Kind::cropHandle:
            return std::make_unique<CropDrag>(document, held, hit.handle, start.point);
        case Hit::Kind::croppedArea:
            return std::make_unique<PanDrag>(document, held, start.point);
        case Hit::Kind::rotateHandle:
            return std::make_unique<RotateDrag>(spread, held, start.point);
        default:
            // Whatever isn't a handle or a cropped area moves the selection, so this drag gets the
            // whole start rather than the held object.
            return std::make_unique<MoveDrag>(spread, start);
    }
}

// The geometry is read through the member object, so that must stay declared before the others.
HeldObject::HeldObject(const PlacedObject& placed)
    : page(placed.page),
      object(placed.object),
      rect(object->getStoredRect()),
      crop(object->getLocalRect()),
      fineRotation(object->getFineRotation()) {}

void HeldObject::place(OvDoc& document, const OvRect& newRect, const OvRect& newCrop) const {
    object->setStoredRect(newRect);
    // A crop that is unchanged isn't set again. The partner is matched last, when both rectangle
    // and crop are final.
    if (newCrop != object->getLocalRect()) object->setSize(newCrop);
    matchSpanPartner(document, page, *object);
}

}  // namespace Ov
