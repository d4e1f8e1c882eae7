/*
 * Applies simple changes to the selected objects and keeps photos over two pages in step. Moves,
 * turns and crop resets take such a photo once, change it and then have matchSpanPartner fit the
 * other half to it. Colour correction is set on both halves directly. Layers work by page and
 * index, so changeLayers reorders the pages shown first, and then the pages out of view that hold
 * other halves.
 */
#include "engine/editing/arranging.h"

#include <algorithm>
#include <array>

#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/captionalignment.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"
#include "engine/values/rects.h"

namespace Ov {

void moveBy(OvPageObject& object, double dx, double dy) {
    object.setRect(movedBy(object.getRect(), dx, dy));
}

// The partner is fitted to the object as it stands at that moment, so the move has to come first.
void moveObjectBy(EditedSpread& spread, const PlacedObject& placed, double dx, double dy) {
    moveBy(*placed.object, dx, dy);
    matchSpanPartner(spread.getDocument(), placed.page, *placed.object);
}

void nudge(EditedSpread& spread, double dx, double dy) {
    for (const PlacedObject& placed : getSelectedOnce(spread)) {
        if (placed.object->canMove()) moveObjectBy(spread, placed, dx, dy);
    }
}

void turnSelection(EditedSpread& spread, double degrees, bool relative) {
    for (const auto& [page, index, object] : getSelectedOnce(spread)) {
        if (object->isBackground() || !(object->canRotate() || object->canRotateObjectType3())) continue;
        // From a turn of 10, 15 degrees lead to 25 when relative and to 15 otherwise.
        object->setFineRotation(degrees + (relative ? object->getFineRotation() : 0));
        matchSpanPartner(spread.getDocument(), page, *object);
    }
    // Waits until the whole selection has its new turn, because a turn can change which pages an
    // object reaches.
    respanSelection(spread);
}

bool clearSelectionCropping(EditedSpread& spread) {
    bool found = false;
    for (const auto& [page, index, object] : getSelectedOnce(spread)) {
        // Pictures with a locked crop are passed over too, so the answer is also false when every
        // selected picture is locked.
        if (!isExactly<OvPicture>(*object) || object->lockCrop) continue;
        object->resetCrop();
        matchSpanPartner(spread.getDocument(), page, *object);
        found = true;
    }
    return found;
}

void setSelectionAutoColourCorrection(EditedSpread& spread, bool on) {
    for (const PlacedObject& placed : getSelectedWithPartners(spread)) {
        if (placed.object->canApplyEffects()) placed.object->setAutoColourCorrection(on);
    }
}

namespace {

/// What fills its page may leave out the strip in the binding, or the bleed that a cover lacks at the spine.
/// Moved this way it would leave out as much at the outer edge.
bool wouldUncover(const OvDoc& document, int page, const OvPageObject& object, double way) {
    const OvRect printed = withoutOverlap(document, page, document.getPageRectRelative(page, true));
    return std::ranges::any_of(std::array{findSeenPart(document, page), printed}, [&](const OvRect& part) {
        // Moving the part back asks the same as moving the object forward, but leaves the object
        // alone. With a part from 0 to 200 and an object from 0 to 205, a way of -5 still covers
        // it, while 5 would bare the strip from 0 to 5.
        return covers(object, part) && !covers(object, movedBy(part, -way, 0));
    });
}

}  // namespace

void mirrorLayout(EditedSpread& spread) {
    const OvDoc& document = spread.getDocument();
    const int page = spread.getCurrentPageIndex();
    const bool isHalf = page < 1 && document.getDocType().getFirstPageNumber() != 0;
    const OvRect safe = document.getSafeRect(page);
    for (int index = 0; OvPageObject* object = spread.getObject(page, index); ++index) {
        if (!object->canAlign() || isExactly<PageObjects::SpineText>(*object)) continue;
        if (PageObjects::liesInDays(spread.getPage(page), *object)) continue;
        if (isHalf && !overlaps(object->getBoundsAt({}), document.getPageRectNoFlapRelative(page))) continue;
        const OvRect rect = object->getFramedRect();
        // Swaps the distances to the two sides of the safe area. With a safe area from 10 to 200
        // and an object from 20 to 70, the way is 2 * (10 - 20) + 190 - 50 = 120, so the object
        // ends at 140 to 190, again 10 from a side.
        const double way = 2 * (safe.x - rect.x) + safe.w - rect.w;
        moveObjectBy(spread, {page, index, object}, wouldUncover(document, page, *object, way) ? 0 : way, 0);
        // The words are checked against the page after the move, since they depend on where the
        // object ended up, even if its way was 0.
        keepWordsOnPage(*object, document.getPageRectRelative(page));
        alignComingWords(*object, document.getPageRectRelative(page));
    }
}

void tidyShownPages(EditedSpread& spread) {
    spread.getDocument().tidyPages(spread.getLeftPageIndex(), spread.getLastShownPage(),
                                   spread.isCurrentPageSpread());
}

namespace {

void changeOrder(EditedSpread& spread, int page, IndexSet& selection, Layering step) {
    OvDoc& document = spread.getDocument();
    switch (step) {
        case Layering::bringToFront:
            document.bringToFront(page, selection);
            break;
        case Layering::bringForward:
            document.bringForward(page, selection);
            break;
        case Layering::sendToBack:
            document.sendToBack(page, selection);
            break;
        case Layering::sendBackward:
            document.sendBackward(page, selection);
            break;
    }
    // The set becomes the page's selection, also on a page that isn't shown. The sort by kind runs
    // last, so its order prevails over the step just taken.
    spread.setSelection(page, selection);
    sortObjectsByKind(spread, page);
}

}  // namespace

void changeLayer(EditedSpread& spread, int page, Layering step) {
    IndexSet selection = spread.getSelection(page);
    if (!selection.empty()) changeOrder(spread, page, selection, step);
}

void changeLayers(EditedSpread& spread, Layering step) {
    // Gathered before any page is reordered, and as pointers, because reordering shifts indexes.
    // The indexes are looked up only when the page's own turn comes.
    std::map<int, std::vector<const OvPageObject*>> outOfSight;  // other halves, in single-page view
    for (const PlacedObject& placed : getSelectedWithPartners(spread)) {
        if (!spread.isShown(placed.page)) outOfSight[placed.page].push_back(placed.object);
    }
    for (const int page : spread.getShownPages()) changeLayer(spread, page, step);
    for (const auto& [page, halves] : outOfSight) {
        IndexSet indexes;
        for (const OvPageObject* half : halves) indexes.insert(indexOf(spread.getPage(page), half));
        changeOrder(spread, page, indexes, step);
    }
}

}  // namespace Ov
