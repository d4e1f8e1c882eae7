#include "engine/model/document/framing.h"

#include "engine/media/picframe.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double rounding = 0.01;  // millimetres

/// Of a cover all around both halves, and of a spread both pages where the photo lies on them.
OvRect paperAround(const OvDoc& document, int page, const OvPageObject& photo) {
    if (isCoverHalf(document, page)) return document.getCoverSpreadRect(page);
    OvRect paper = findSeenPart(document, page);
    if (const int facing = isSpanned(photo) ? facingPage(document, page) : 0) {
        const double way = shiftAcrossGutter(document, facing, page);
        paper = unite(paper, movedBy(findSeenPart(document, facing), way, 0));
    }
    return paper;
}

/// The page ends there, or something lies there that doesn't touch the photo yet. Both halves of one over two
/// pages get the same answer.
bool isTaken(const OvDoc& document, int page, const OvPageObject& photo, const OvRect& room,
             const OvRect& before) {
    const OvRect inside = grown(room, -rounding);
    const OvRect paper = paperAround(document, page, photo);
    if (encloses(paper, before) && !encloses(paper, inside)) return true;
    return !isSpanned(photo) &&
           std::ranges::any_of(document.getPage(page).objects(), [&](const OvPageObject& other) {
               return &other != &photo && !other.isBackground() && !other.isProductStamp() &&
                      overlaps(roomOf(other), inside) && !overlaps(roomOf(other), before);
           });
}

}  // namespace

void frameOnPage(const OvDoc& document, int page, OvPageObject& photo, const FrameType& frame) {
    const OvRect room = roomOf(photo);
    const bool reachesEdge =
        photo.isRightAngleRotation() && !encloses(paperAround(document, page, photo), grown(room, rounding));
    if (frame.style == FrameType::image && !PicFrame::isFrameReference(frame.path)) return;
    const OvRect framed = photo.getFramedRect();
    // Each has proportions of its own: fitted into one another, they would get smaller and smaller.
    photo.setFrameType({});
    photo.applyFrameType(frame, false);
    if (reachesEdge) {
        const auto* picture = dynamic_cast<const OvPicture*>(&photo);
        picture && picture->hasKritterFrame() ? photo.fillRect(room) : reshape(photo, room);
    } else if (isTaken(document, page, photo, roomOf(photo), room)) {
        photo.resizeTo(framed.rotatedSize(photo.getFramedRect(), 0));
    }
}

}  // namespace Ov
