#include "engine/model/document/framing.h"

#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

/// Of a cover all around both halves, and of a spread both pages where the photo lies on them.
OvRect paperAround(const OvDoc& document, int page, const OvPageObject& photo) {
    if (isCoverHalf(document, page)) return document.getCoverSpreadRect(page);
    OvRect paper = findSeenPart(document, page);
    if (const int facing = isSpanned(photo) ? facingPage(document, page) : 0) {
        OvRect other = findSeenPart(document, facing);
        other.x += shiftAcrossGutter(document, facing, page);
        paper = unite(paper, other);
    }
    return paper;
}

}  // namespace

void frameOnPage(const OvDoc& document, int page, OvPageObject& photo, const FrameType& frame) {
    const OvRect room = roomOf(photo);
    const bool reachesEdge =
        photo.isRightAngleRotation() && !encloses(paperAround(document, page, photo), room);
    photo.applyFrameType(frame, false);
    if (!reachesEdge) return;
    const auto* picture = dynamic_cast<const OvPicture*>(&photo);
    const bool keepsProportions = picture && picture->hasKritterFrame();
    keepsProportions ? photo.fillRect(room) : giveRoom(photo, room);
}

}  // namespace Ov
