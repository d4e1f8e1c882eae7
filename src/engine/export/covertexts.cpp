#include "engine/export/covertexts.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textheight.h"
#include "engine/values/rects.h"

namespace Ov::Export {

bool hasPrintedText(const OvPageObject& object) {
    // Pictures in these slots of a product never show their captions.
    const bool isInSlot = object.isPicture() && isCalendarSlot(object.getObjectType());
    return object.isDrawnInTextPass() && !isInSlot && !object.getText().empty();
}

bool isTextOnFront(const OvPageObject& object, const OvDoc& document) {
    return centreOf(findDrawnWords(object)).x + document.getMarginOrigin(0).x > 0;
}

}  // namespace Ov::Export
