#include "engine/editing/captionwarning.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/values/point.h"

namespace Ov {

bool isOnlyCaptionClose(const OvDoc& document, const OvPageObject& object, int page, double zoom) {
    if (!object.isPicture() || object.getText().empty()) return false;
    const auto photo = object.clone();
    photo->clearText();
    return !photo->isCloseToPageEdge(document, document.getMarginOrigin(page), page, zoom);
}

}  // namespace Ov
