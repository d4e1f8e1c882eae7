#include "engine/model/document/framing.h"

#include "engine/media/picframe.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/movewithphotos.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/ownphoto.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/document/wordblocks.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/objects/textheight.h"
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

/// Those on the picture. Light ones need it, however little of them lies there. All others that touch the
/// photo stay, such as a name on its frame's strip: the next frame may leave more of the picture.
std::vector<OvPageObject*> findWordsOn(const OvPageObject& photo, OvPage& page) {
    constexpr double mostly = 0.5;
    std::vector<OvPageObject*> found;
    for (OvPageObject& text : page.objects()) {
        if (!isWritten(text) || text.lockMove || findSticker(text, page)) continue;
        const OvRect words = findDrawnWords(text);
        const OvPageObject* own = findOwnPhoto(text, page);
        if (!overlaps(roomOf(photo), words) || (own && own != &photo)) continue;
        const double least = areLight(text) ? leastOnPhoto : mostly;
        if (own && (hasOwnPhoto(text, &photo) || hiddenShare(words, pictureOf(photo)) > least))
            found.push_back(&text);
        else
            noteOwnPhoto(text, nullptr);
    }
    return found;
}

}  // namespace

void frameOnPage(OvDoc& document, int page, OvPageObject& photo, const FrameType& frame) {
    const OvRect room = roomOf(photo);
    const bool reachesEdge =
        photo.isRightAngleRotation() && !encloses(paperAround(document, page, photo), grown(room, rounding));
    if (frame.style == FrameType::image && !PicFrame::isFrameReference(frame.path)) return;
    const OvRect framed = photo.getFramedRect();
    const std::vector<OvPageObject*> words = findWordsOn(photo, document.getPage(page));
    const OvPage before = document.getPage(page);
    const OvRect safe = document.getSafeRect(page);
    OvRect area = safe;
    for (const OvPageObject* text : words) {
        // Another frame may have brought them from the margin.
        const bool hasMoved = hasOwnPhoto(*text, &photo);
        area = unite(area, hasMoved ? document.getPageRectRelative(page) : findDrawnWords(*text));
    }
    // Each has proportions of its own: fitted into one another, they would get smaller and smaller.
    photo.setFrameType({});
    photo.applyFrameType(frame, false);
    if (reachesEdge) {
        const auto* picture = dynamic_cast<const OvPicture*>(&photo);
        picture && picture->hasKritterFrame() ? photo.fillRect(room) : reshape(photo, room);
    } else if (isTaken(document, page, photo, roomOf(photo), room)) {
        photo.resizeTo(framed.rotatedSize(photo.getFramedRect(), 0));
    }
    moveWithPhotos(words, document.getPage(page), before, safe, area);
}

}  // namespace Ov
