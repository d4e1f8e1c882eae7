/*
 * Keeps photos that lie over both pages of a spread in step while they are edited. Such a photo is
 * two objects, one on each page, linked by index; a change to one half is copied to the other, and
 * halves are added or removed as the photo moves on or off the gutter. What has no second half and
 * lies wholly beyond the gutter is moved to the facing page. Adding, sorting and deleting can
 * shift indexes, so objects are looked up again by pointer where that matters.
 */
#include "engine/editing/spans.h"

#include "engine/editing/selecting.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/photoorder.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

namespace Ov {

bool liesOnPageAlone(const OvDoc& document, int page, const OvPageObject& object) {
    constexpr double slip = 1;  // mm; a few arrow keys don't make it a photo over two pages
    const OvRect edges = document.getPageRectRelative(page);
    const OvRect untilted = object.getQuarterTurnBounds(true);
    const bool isAsHighAsPage = untilted.y <= edges.y && untilted.y + untilted.h >= edges.y + edges.h;
    // Only a photo as high as its page is measured without its tilt; a lower one counts with all
    // that it covers.
    const OvRect bounds = isAsHighAsPage ? untilted : object.getBoundsAt({});
    const double edge = document.isLeftPage(page) ? edges.x + edges.w : edges.x;
    const double beyond = document.isLeftPage(page) ? bounds.x + bounds.w - edge : edge - bounds.x;
    if (beyond <= 0) return true;
    // If the edge lay on the gutter and the bleed were 3, the strip would be 4: a photo reaching 4
    // over the edge counts as alone on its page if it is wider than 8.
    const double strip = std::abs(edge - gutterOn(document, page)) + bleed + slip;
    return beyond <= bleed + slip && bounds.w > 2 * strip;
}

namespace {

/// Of photos that go there together, by their pages and indexes.
std::map<int, std::vector<long>> getNumbersOnFacingPages(const EditedSpread& spread) {
    std::map<int, std::vector<long>> numbers;
    for (const int page : spread.getShownPages()) {
        const int facing = facingPage(spread.getDocument(), page);
        numbers[page] = getPhotoNumbersOn(spread.getPage(facing), spread.getPage(page));
    }
    return numbers;
}

}  // namespace

std::vector<PlacedObject> getSelectedOnce(const EditedSpread& spread) {
    std::vector<PlacedObject> selected = spread.getSelected();
    std::erase_if(selected, [&](const PlacedObject& placed) {
        // Direction left marks a right half, whose partner is on the page before. It is dropped
        // only if that partner is selected as well, so a right half selected alone stays.
        const SpanRecord& span = placed.object->getSpan();
        return span.direction == SpanRecord::left &&
               spread.getSelection(placed.page - 1).contains(span.pointsToIndex);
    });
    return selected;
}

std::vector<PlacedObject> getSelectedWithPartners(const EditedSpread& spread) {
    std::vector<PlacedObject> all;
    for (const PlacedObject& placed : getSelectedOnce(spread)) {
        all.push_back(placed);
        const SpanRecord& span = placed.object->getSpan();
        if (OvPageObject* partner = spread.getDocument().getSpanPartnerOf(placed.page, *placed.object))
            all.push_back({span.getNeighbourPage(placed.page), span.pointsToIndex, partner});
    }
    return all;
}

void matchSpanPartner(OvDoc& document, int page, const OvPageObject& object) {
    OvPageObject* partner = document.getSpanPartnerOf(page, object);
    if (!partner) return;
    // Each page has its own coordinates, so the place is shifted sideways into those of the
    // neighbour; the height on the page stays the same.
    const double way = shiftAcrossGutter(document, page, object.getSpan().getNeighbourPage(page));
    partner->setStoredRect(movedBy(object.getStoredRect(), way, 0));
    partner->setSize(object.getLocalRect());
    partner->setQuarterRotation(object.getQuarterRotation());
    partner->setFineRotation(object.getFineRotation());
    partner->setBoundingRect(object.getBoundingRect());  // the height of the caption
}

void spanSelectionInSpread(EditedSpread& spread) {
    if (!spread.isCurrentPageSpread()) return;
    OvDoc& document = spread.getDocument();
    // Taken before the first half is added, since the numbers are listed by the indexes that the
    // photos have now.
    const auto numbers = getNumbersOnFacingPages(spread);
    for (const auto& [page, index, object] : spread.getSelected()) {
        if (!object->canSpan() || isSpanned(*object)) continue;
        // Adding earlier halves may have moved this photo, so its index is looked up afresh.
        document.spanObject(page, indexOf(spread.getPage(page), object), false, false);
        if (OvPageObject* half = document.getSpanPartnerOf(page, *object))
            setPhotoNumber(*half, numbers.at(page).at(index));
    }
    // Photos that were already spanned before this call get their other half selected here, too.
    selectSpanPartners(spread);
}

void unspanObjectsOffGutter(EditedSpread& spread, int page) {
    OvDoc& document = spread.getDocument();
    for (const PlacedObject& placed : spread.getSelected(page)) {
        if (isSpanned(*placed.object) && liesOnPageAlone(document, page, *placed.object))
            document.unSpanPicture(page, placed.index, true);
    }
}

void unspanObjectsOffGutter(EditedSpread& spread) {
    if (!spread.isCurrentPageSpread()) return;
    for (const int page : spread.getShownPages()) unspanObjectsOffGutter(spread, page);
}

void handOverToFacingPage(EditedSpread& spread) {
    if (!spread.isCurrentPageSpread()) return;
    OvDoc& document = spread.getDocument();
    const auto numbers = getNumbersOnFacingPages(spread);
    for (const auto& [page, index, object] : spread.getSelected()) {
        const OvRect bounds = object->getBoundsAt({});
        const double gutter = gutterOn(document, page);
        // Touching is enough: on a left page with the gutter at 200, an object that begins at 200
        // lies beyond, one at 199 doesn't.
        const bool isBeyond = document.isLeftPage(page) ? bounds.x >= gutter : bounds.x + bounds.w <= gutter;
        if (!isBeyond || isSpanned(*object) || object->isBackground()) continue;

        const int facing = facingPage(document, page);
        // The place is put into the facing page's coordinates before the object is added there.
        // The original is deleted last, because the new one is made from it.
        object->setRect(movedBy(object->getRect(), shiftAcrossGutter(document, page, facing), 0));
        setPhotoNumber(*object, numbers.at(page).at(index));
        spread.selectIndex(facing, spread.getPage(facing).addObject(*object));
        sortObjectsByKind(spread, facing);
        document.deleteObjectWithPartner(page, indexOf(spread.getPage(page), object));
    }
}

void respanSelection(EditedSpread& spread) {
    spanSelectionInSpread(spread);
    unspanObjectsOffGutter(spread);
}

}  // namespace Ov
