/*
 * Turns a drag over the pages into a dotted band and a selection that follows it. Each step
 * updates both, and cancelling puts back the selection from the press.
 */
#include "app/layout/gestures/bandgesture.h"

#include "app/layout/canvaspanel.h"
#include "engine/editing/drags/pointerselection.h"

namespace Ov {

BandGesture::BandGesture(CanvasPanel& panel, const Point& pixel, std::function<void(bool)> finished)
    : m_panel(panel),
      m_finished(std::move(finished)),
      m_selection(panel.getSpread().getSelection()),
      m_start(pixel) {}

void BandGesture::step(const Point& pixel) {
    m_end = pixel;
    // Never reset: a band that shrinks back to its start does not become a click again.
    if (!isStillClick(m_start, m_end)) m_hasBand = true;
    if (m_hasBand)
        updateBandSelection(m_panel.getSpread(), m_panel.getPageViews(), rectBetween(m_start, m_end));
}

void BandGesture::draw(MarkList& marks) const {
    if (m_hasBand) marks.addBox({{{0, 0, 0}, 1, Surface::Line::dotted}}, rectBetween(m_start, m_end));
}

void BandGesture::cancel() {
    if (m_hasBand) m_panel.getSpread().setSelection(m_selection);
}

}  // namespace Ov
