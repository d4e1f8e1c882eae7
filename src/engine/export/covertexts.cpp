#include "engine/export/covertexts.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov::Export {

bool hasPrintedText(const OvPageObject& object) {
    // Pictures in these slots of a product never show their captions.
    const bool isInSlot = object.isPicture() && isCalendarSlot(object.getObjectType());
    return object.isDrawnInTextPass() && !isInSlot && !object.getText().empty();
}

bool isTextOnFront(const OvPageObject& object, const OvDoc& document) {
    const OvRect box = object.getBoundingRect();
    const double left = box.x + document.getMarginOrigin(0).x;
    const TextAlignment alignment = object.getTextAlignment();
    if (alignment == TextAlignment::left) return left >= 0;
    return left + (alignment == TextAlignment::right ? box.w : box.w / 2) > 0;
}

}  // namespace Ov::Export
