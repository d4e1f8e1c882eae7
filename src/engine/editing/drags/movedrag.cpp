/*
 * Moves the selected objects with the pointer and lets them snap to lines. The constructor records
 * what moves, where it lay, and one leader per page; each step then works out the whole way since
 * the press, lets snap adjust it by the leaders, and places all objects by that same way. As
 * nothing builds on the step before, rounding and snapping don't add up.
 */
#include "engine/editing/drags/movedrag.h"

#include "engine/editing/spans.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/values/rects.h"

namespace Ov {

MoveDrag::MoveDrag(EditedSpread& spread, const DragStart& start)
    : m_document(spread.getDocument()), m_start(start) {
    for (const PlacedObject& placed : getSelectedOnce(spread)) {
        if (placed.object->canMove()) m_objects.emplace_back(placed);
    }
    // Without leaders, snap returns the way unchanged.
    if (!start.snaps) return;
    m_lines = SnapLines(spread, start.guidesShown, false);
    for (const int page : spread.getShownPages()) {
        const auto& selected = spread.getSelection(page).members();
        const OvPageObject* topmost = selected.empty() ? nullptr : spread.getObject(page, *selected.rbegin());
        // If the topmost selected object doesn't qualify, its page gets no leader; those below
        // aren't tried.
        if (!topmost || !topmost->canMove() || !topmost->canSetAsBackground() ||
            !topmost->isRightAngleRotation())
            continue;
        m_leaders.insert(page == start.hit.page ? m_leaders.begin() : m_leaders.end(),
                         {page, topmost->getQuarterTurnBounds(true)});
    }
}

/// In each direction the first page that has a line near decides for both.
Point MoveDrag::snap(Point way) {
    // Kept apart, so that a second leader is tested where the pointer put it, not where the first
    // one snapped.
    const Point free = way;
    std::optional<CanvasGuide> vertical, horizontal;
    for (const auto& [page, bounds] : m_leaders) {
        const OvRect moved = movedBy(bounds, free);
        if (!overlaps(moved, m_document.getPageRectRelative(page, true))) continue;  // a half that isn't seen
        const SnapLines::Snapped snapped = m_lines.snapToGuides(page, moved, m_start.zoom);
        // A leader at 10, moved by 7 and snapped to 20, makes the way 10.
        if (!vertical && (vertical = snapped.vertical)) way.x = snapped.x - bounds.x;
        if (!horizontal && (horizontal = snapped.horizontal)) way.y = snapped.y - bounds.y;
    }
    m_snapped.clear();
    if (vertical) m_snapped.push_back(*vertical);
    if (horizontal) m_snapped.push_back(*horizontal);
    return way;
}

void MoveDrag::step(const Point& point) {
    const Point way = snap({point.x - m_start.point.x, point.y - m_start.point.y});
    for (const HeldObject& held : m_objects) held.place(m_document, movedBy(held.rect, way), held.crop);
}

}  // namespace Ov
