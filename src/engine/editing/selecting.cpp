/*
 * Adds objects to the selection of a spread and keeps that selection right when a page is put in
 * another order. A selection is a set of indexes for each page, so a sort has to carry it along,
 * and the links between the halves of a photo, which hold indexes too, are renewed afterwards. In
 * a spread, selecting one half selects the other as well.
 */
#include "engine/editing/selecting.h"

#include "engine/dibrenderer/pagegeometry.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/spinetext.h"

namespace Ov {

bool isObjectShown(const EditedSpread& spread, int page, const OvPageObject& object) {
    // Inside pages are answered without building the geometry, which is needed for pages 0 and
    // below only.
    return page > 0 || PageGeometry(spread.getDocument(), page).shows(object);
}

void selectAllSelectable(EditedSpread& spread) {
    spread.clearSelection();
    for (const int page : spread.getShownPages()) {
        for (int index = 0; const OvPageObject* object = spread.getObject(page, index); ++index) {
            if (object->canSelect() && !object->isBackground() && isObjectShown(spread, page, *object) &&
                !isExactly<PageObjects::SpineText>(*object))
                spread.selectIndex(page, index);
        }
    }
}

bool selectObject(EditedSpread& spread, int page, int index) {
    const OvPageObject* object = spread.getObject(page, index);
    if (!object) return false;
    spread.selectIndex(page, index);
    const SpanRecord& span = object->getSpan();
    // The object itself stays selected even when this answers false; only the second half is
    // missing.
    if (span.direction == SpanRecord::none || !spread.isCurrentPageSpread()) return false;
    spread.selectIndex(span.getNeighbourPage(page), span.pointsToIndex);
    return true;
}

void selectSpanPartners(EditedSpread& spread) {
    for (const PlacedObject& placed : spread.getSelected()) selectObject(spread, placed.page, placed.index);
}

void sortObjectsByKind(EditedSpread& spread, int page) {
    // Read before the sort, since these are the old indexes that its answer maps to the new ones.
    IndexSet selection = spread.getSelection(page);
    selection.remap(spread.getPage(page).sortByItemKind());
    spread.setSelection(page, selection);
    spread.getDocument().relinkSpans(page, -1);
}

void sortObjectsByKind(EditedSpread& spread) {
    for (const int page : spread.getShownPages()) sortObjectsByKind(spread, page);
}

int indexOf(const OvPage& page, const OvPageObject* object) {
    for (int index = 0; index < page.getObjectCount(); ++index) {
        if (page.getObject(index) == object) return index;
    }
    return -1;
}

}  // namespace Ov
