/*
 * Shows a dotted line at the pointer while a guide is dragged and drops the guide on release. If
 * the pointer is where it was pressed, nothing is drawn or dropped.
 */
#include "app/layout/gestures/guidegesture.h"

#include "app/layout/canvaspanel.h"
#include "engine/editing/drags/guides.h"

namespace Ov {

void GuideGesture::draw(MarkList& marks) const {
    if (m_pixel == m_start) return;
    const PageViews pages = m_panel.getPageViews();
    // A horizontal line runs across all pages, from the first one's left edge to the last one's
    // right.
    const OvRect first = pages.front().getArea(), last = pages.back().getArea();
    const Mark::Style style{{{126, 126, 126}, 1, Surface::Line::dotted}};
    if (m_horizontal) {
        marks.addLine(style, {first.x, m_pixel.y}, {last.x + last.w, m_pixel.y});
    } else {
        marks.addLine(style, {m_pixel.x, first.y}, {m_pixel.x, first.y + first.h});
    }
}

void GuideGesture::finish() {
    if (m_pixel == m_start) return;
    const PageView page = nearestPage(m_panel.getPageViews(), m_pixel);
    if (dropGuide(m_panel.getSpread().getDocument(), page, m_pixel, m_horizontal, m_isNew))
        m_panel.setGuidesShown(true);
    m_panel.refreshCanvases();
}

}  // namespace Ov
