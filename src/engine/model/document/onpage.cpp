/*
 * Tells how an object lies to what can be seen of its page. getVisibleArea gives that part from
 * the margin origin, as objects count, and isOnPage and reachesGutter hold the object's box
 * against it. isCloseToEdge asks the object itself instead, and then the window in the cover's
 * board.
 */
#include "engine/model/document/onpage.h"

#include <optional>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/textheight.h"
#include "engine/values/point.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

/// Older projects don't tell how a photo lies in its file. While that is missing, it may as well lie across.
bool mayLieAcross(const OvPageObject& object) {
    const auto* picture = dynamic_cast<const OvPicture*>(&object);
    return picture && !picture->isUpright();
}

/// Asks the question of what the object covers.
template <class Question>
bool mayHold(const OvPageObject& object, const OvRect& bounds, Question question) {
    // A box that isn't finite counts as a yes, so an object with broken measures is not taken for
    // one beside the page. A photo of 30 by 20 that may lie across is also tried as 20 by 30 about
    // the same middle.
    return !isFinite(bounds) || question(bounds) ||
           (mayLieAcross(object) && question(bounds.swapSizeAboutCentre()));
}

/// Its words must be seen whole; a photo may reach under the board, as it does over the page's edge.
bool isHiddenByBoard(const OvDoc& document, int page, const OvPageObject& object) {
    const std::optional<OvRect> window = findWindowRelative(document, page);
    if (!window) return false;
    const bool hasWords = object.canHaveText() && !object.getText().empty();
    return (hasWords && !encloses(*window, findDrawnWords(object))) ||
           (object.isPicture() && !overlaps(object.getBoundsAt({}), *window));
}

}  // namespace

OvRect getVisibleArea(const OvDoc& document, int page) {
    if (page == 0 && hasPermanentMask(document) && document.getDocType().getMask(page).valid) {
        const Point origin = document.getMarginOrigin(page);
        return movedBy(document.getMaskRect(page, true), -origin.x, -origin.y);
    }
    return withoutOverlap(
        document, page,
        page > 0 ? document.getFullPageRectRelative(page) : document.getPageRectRelative(page));
}

bool isCloseToEdge(const OvDoc& document, int page, const OvPageObject& object) {
    return object.checksPageEdge() && !object.isEmbellishment() &&
           (object.isCloseToPageEdge(document, document.getMarginOrigin(page), page, 1) ||
            isHiddenByBoard(document, page, object));
}

bool isOnPage(const OvDoc& document, int page, const OvPageObject& object) {
    const OvRect area = getVisibleArea(document, page);
    const auto isSeen = [&](const OvRect& bounds) { return overlaps(bounds, area); };
    // The frame may reach onto the page where the object's own box doesn't, and the other way
    // round; either is enough.
    return mayHold(object, object.getFrameAreaOutline().getBounds(), isSeen) ||
           mayHold(object, object.getBoundsAt({}), isSeen);
}

bool isGuideOnPage(const OvDoc& document, int page, double position) {
    // With the margin origin at 10 the page begins at -10: a guide at -5 is on it, one at -12 is
    // not.
    return page < 0 ? position < 0 : position > -document.getMarginOrigin(page).x;
}

bool reachesGutter(const OvDoc& document, int page, const OvPageObject& object) {
    const OvRect area = getVisibleArea(document, page);
    return mayHold(object, object.getBoundsAt({}), [&](const OvRect& bounds) {
        // The gutter is at the right edge of a left page and at the left edge of a right one.
        // Merely touching it is not enough.
        return document.isLeftPage(page) ? bounds.x + bounds.w > area.x + area.w : bounds.x < area.x;
    });
}

}  // namespace Ov
