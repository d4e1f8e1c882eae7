/*
 * Ends a press of the text tool either in editing a text or in a new box. `step` sets small slips
 * back to the start, so equal points mean a click.
 */
#include "app/layout/gestures/textboxgesture.h"

#include <algorithm>

#include "app/layout/canvaspanel.h"
#include "engine/editing/selecting.h"
#include "engine/model/calendar/weekperpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"

namespace Ov {

namespace {

/// Where the days of a diary's week stand below each other; none on other pages.
std::optional<OvRect> findDiaryColumn(const OvPage& page, const Point& point) {
    for (const OvPageObject& object : page.objects()) {
        const auto* week = asExactly<PageObjects::Diary::WeekPerPage>(object);
        if (week) return week->findColumnAt(point);
    }
    return {};
}

}  // namespace

void TextBoxGesture::draw(MarkList& marks) const {
    if (m_text < 0) marks.addBox({{{100, 100, 100}, 1}}, rectBetween(m_start, m_end));
}

void TextBoxGesture::finish() {
    // Comes first, so that the tool is disarmed on every way out.
    m_panel.disarmTextTool();
    if (m_text >= 0) return m_panel.editText(m_page, m_text);
    if (m_dayText >= 0 && m_end == m_start) {
        selectObject(m_panel.getSpread(), m_page, m_dayText);
        return m_panel.editText(m_page, m_dayText);
    }
    constexpr double smallest = 10;  // pixels
    const PageView page = m_panel.getPageView(m_page);
    OvRect box = rectBetween(m_start, m_end);
    // Also true of a box drawn straight down, which keeps its height.
    if (box.w == 0) {
        // Words that cross the line between two days would belong to both.
        const OvDoc& document = m_panel.getSpread().getDocument();
        const auto column = findDiaryColumn(document.getPage(m_page), page.toPage(m_start));
        const OvRect room = page.toPixels(column.value_or(document.getSafeRect(m_page)));
        const double end = room.x + room.w;
        // With the room ending at 500, a click at 450 gets 50 pixels. At 480 it gets the minimum
        // of 50 as well, and in a diary column the box then moves left to 450.
        box.w = std::clamp(end - box.x, widthOfClick / 4, widthOfClick);
        if (column) box.x = std::min(box.x, end - box.w);
    }
    // A click has no height yet, so it gets the smallest one here.
    box.w = std::max(box.w, smallest);
    box.h = std::max(box.h, smallest);
    m_panel.addTextBox(m_page, page.toPage(box));
}

}  // namespace Ov
