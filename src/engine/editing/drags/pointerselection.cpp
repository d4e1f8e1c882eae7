/*
 * Turns a press of the pointer or a drawn band into a selection on the EditedSpread. A press goes
 * through selectAtPress, which changes the selection at once and returns what a later drag would
 * act on. Letting go of an object pressed with Shift is only noted in the Press, so the caller has
 * to carry it out on release. A band is different: each update throws the selection away and
 * builds it anew from the pages the band touches.
 */
#include "engine/editing/drags/pointerselection.h"

#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"
#include "engine/settings/translate.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

// Only the object selected last on the page counts. A background selected before other objects
// gives null, and so does an index that the page lacks.
const OvPageObject* findSelectedBackground(const EditedSpread& spread, int page) {
    const OvPageObject* last = spread.getObject(page, spread.getSelection(page).last());
    return last && last->isBackground() ? last : nullptr;
}

}  // namespace

Press selectAtPress(EditedSpread& spread, Hit hit, int object, bool shiftDown, bool spaceDown) {
    Press press;
    const Hit body{object < 0 ? Hit::Kind::none : Hit::Kind::body, hit.page, object};
    if (shiftDown) {
        hit = body;
        if (spread.getSelection(hit.page).contains(object)) {
            press.deselectOnRelease = object;
        } else if (object >= 0) {
            // Nothing is cleared first, unlike in selectUnlessSelected, so the object joins those
            // selected already.
            selectObject(spread, hit.page, object);
        }
    } else {
        // Clearing first makes selectUnlessSelected choose afresh: with 2 and 4 selected and 4
        // under the pointer, only 4 remains.
        if (hit.kind == Hit::Kind::none) {
            spread.clearSelection();
            hit = body;
        }
        if (hit.kind == Hit::Kind::textArea) hit.kind = Hit::Kind::body;
        selectUnlessSelected(spread, hit.page, hit.object);
        // Reached with an empty selection only. The selection is kept as indexes, so a new order
        // of the objects has nothing here to mislead.
        if (!spread.hasSelection()) sortObjectsByKind(spread, hit.page);
    }
    // A background stays where it is; only the photo slides under its crop.
    const OvPageObject* background = findSelectedBackground(spread, hit.page);
    // The page is kept although the kind becomes none, so that the drag draws a band. With the
    // space bar down and a cropped photo the hit stands.
    if (background && (!spaceDown || background->isUncropped())) hit = {Hit::Kind::none, hit.page};
    press.drag = hit;
    return press;
}

void selectUnlessSelected(EditedSpread& spread, int page, int object) {
    if (spread.getSelection(page).contains(object)) return;
    spread.clearSelection();
    if (object >= 0) selectObject(spread, page, object);
}

void deselectObject(EditedSpread& spread, int page, int object) {
    const OvPageObject* half = spread.getObject(page, object);
    spread.deselectIndex(page, object);
    if (half && isSpanned(*half))
        spread.deselectIndex(half->getSpan().getNeighbourPage(page), half->getSpan().pointsToIndex);
}

void updateBandSelection(EditedSpread& spread, const PageViews& pages, const OvRect& band) {
    spread.clearSelection();
    for (const PageView& page : pages) {
        if (!overlaps(band, page.getArea())) continue;
        const int pageIndex = page.getPageIndex();
        const OvRect area = page.toPage(band);
        // getObject returns null past the last index, which ends the loop.
        for (int index = 0; const OvPageObject* object = spread.getObject(pageIndex, index); ++index) {
            if (object->canSelect() && !object->isFixed() && !object->isBackground() &&
                overlaps(object->getQuarterTurnBounds(true), area) &&
                isObjectShown(spread, pageIndex, *object))
                spread.selectIndex(pageIndex, index);
        }
    }
    // The band may touch one half only of a photo across the gutter; this has to follow the loop
    // over all pages.
    selectSpanPartners(spread);
}

void remindOfSelectedBackground(const EditedSpread& spread, int page) {
    if (!findSelectedBackground(spread, page)) return;
    spread.getView().remind(
        translate("Backgrounds and Deselecting"), "/Canvas/SelectBackgroundDontAsk",
        translate("You have clicked on the background photo.\n\n"
                  "To alter the cropping of this photo, right-click and select 'Clear Background', make your "
                  "changes, then select 'Set as Background' again.\n\n"
                  "To change the visible part of a cropped photo, hold the space bar while dragging.\n\n"
                  "to deselect all photos, use 'Deselect' in the edit menu, press Ctrl+D on the keyboard or "
                  "click anywhere in the light-grey area around the page."));
}

}  // namespace Ov
