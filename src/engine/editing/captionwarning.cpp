/*
 * Judges a copy of the picture without its words, so the real object keeps its text.
 */
#include "engine/editing/captionwarning.h"

#include "engine/model/document/onpage.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

bool isOnlyCaptionClose(const OvDoc& document, const OvPageObject& object, int page) {
    if (!object.isPicture() || object.getText().empty()) return false;
    const auto photo = object.clone();
    photo->clearText();
    // The caller must know already that the picture with its words is too close; this only tests
    // the photo alone.
    return !isCloseToEdge(document, page, *photo);
}

}  // namespace Ov
