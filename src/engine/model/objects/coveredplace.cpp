/*
 * Keeps a picture's rectangle when its quarter-turned bounds span page 1 in either direction;
 * without a current document only backgrounds qualify.
 */
#include "engine/model/objects/coveredplace.h"

#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"

namespace Ov {

std::optional<OvRect> getCoveredPlace(const OvPicture& picture) {
    if (picture.isBackground()) return picture.getRect();
    const auto document = currentDocument();
    if (!document || picture.isEmbellishment()) return {};
    const OvRect page = document->getPageRect(1);
    const OvRect bounds = picture.getQuarterTurnBounds(true);
    // On a 200 by 200 page, 200 by 150 counts, 199 by 199 doesn't.
    if (bounds.w < page.w && bounds.h < page.h) return {};
    return picture.getRect();
}

}  // namespace Ov
