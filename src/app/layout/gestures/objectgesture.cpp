/*
 * Carries a press on an object through to a click or a drag. The first step beyond a click's slip
 * opens the edit and starts the drag in it; from then on `m_drag` tells the other methods which of
 * the two it is. On release the edit finishes on a target or in place, while a click may deselect.
 */
#include "app/layout/gestures/objectgesture.h"

#include "app/layout/canvaspanel.h"
#include "app/layout/selectionmarks.h"
#include "engine/settings/appsettings.h"

namespace Ov {

ObjectGesture::ObjectGesture(CanvasPanel& panel, const Press& press, const Point& pixel)
    : m_panel(panel),
      m_press(press),
      m_start(toPage(pixel)),
      m_pixel(pixel),
      m_objectsUnderPress(collectObjectsUnderPoint(panel.getSpread(), panel.getPageViews(), pixel)) {}

// Uses the pressed page even when the pointer is over another, so that all points of a drag share
// one origin.
Point ObjectGesture::toPage(const Point& pixel) const {
    return m_panel.getPageView(m_press.drag.page).toPage(pixel);
}

void ObjectGesture::step(const Point& pixel) {
    // Until the drag starts, `m_pixel` remains the press: from x = 100, 104 is still a click and
    // 105 starts the drag. As that begins at `m_start`, the slip is not lost.
    if (pixel == m_pixel || (!m_drag && isStillClick(m_pixel, pixel))) return;
    m_pixel = pixel;
    if (!m_drag) {
        m_edit.emplace(m_panel.getSpread());
        m_drag =
            m_edit->startDrag({m_press.drag, m_start, m_panel.getZoom(),
                               AppSettings::getInstance().getSnapDraggingState(), m_panel.isShowingGuides()});
    }
    m_drag->step(toPage(pixel));
}

std::optional<PlacedObject> ObjectGesture::findTarget() const {
    if (!isMovingObjects()) return std::nullopt;
    const EditedSpread& spread = m_panel.getSpread();
    const PageView page = nearestPage(m_panel.getPageViews(), m_pixel);
    const int index = replaceTargetAt(spread, page, m_pixel, true, m_objectsUnderPress);
    OvPageObject* target = spread.getObject(page.getPageIndex(), index);
    // Without a target that takes the selection, the release is an ordinary move.
    if (!target || !canDropSelectionOn(spread, *target)) return std::nullopt;
    return PlacedObject{page.getPageIndex(), index, target};
}

void ObjectGesture::draw(MarkList& marks) const {
    if (!m_drag) return;
    const PageViews pages = m_panel.getPageViews();
    if (const auto target = findTarget())
        markObjectHighlight(marks, m_panel.getSpread(), pages, target->page, *target->object);
    for (const CanvasGuide& line : m_drag->getSnappedLines()) markSnappedLine(marks, pages, line);
}

void ObjectGesture::finish() {
    if (!m_drag) {
        if (m_press.deselectOnRelease >= 0)
            deselectObject(m_panel.getSpread(), m_press.drag.page, m_press.deselectOnRelease);
    } else if (const auto target = findTarget()) {
        m_edit->finishOn(target->page, *target->object);
    } else {
        m_edit->finish();
    }
}

void ObjectGesture::cancel() {
    // The drag goes before the edit that it was started from is cancelled.
    m_drag.reset();
    if (m_edit) m_edit->cancel();
}

}  // namespace Ov
