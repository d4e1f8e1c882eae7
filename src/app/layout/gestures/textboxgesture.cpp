#include "app/layout/gestures/textboxgesture.h"

#include <algorithm>

#include "app/layout/canvaspanel.h"
#include "engine/editing/selecting.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

void TextBoxGesture::draw(MarkList& marks) const {
    if (m_text < 0) marks.addBox({{{100, 100, 100}, 1}}, rectBetween(m_start, m_end));
}

void TextBoxGesture::finish() {
    m_panel.disarmTextTool();
    if (m_text >= 0) return m_panel.editText(m_page, m_text);
    if (m_dayText >= 0 && m_end == m_start) {
        selectObject(m_panel.getSpread(), m_page, m_dayText);
        return m_panel.editText(m_page, m_dayText);
    }
    constexpr double smallest = 10;  // pixels
    const PageView page = m_panel.getPageView(m_page);
    const OvRect safe = page.toPixels(m_panel.getSpread().getDocument().getSafeRect(m_page));
    OvRect box = rectBetween(m_start, m_end);
    box.w = box.w == 0 ? std::clamp(safe.x + safe.w - box.x, widthOfClick / 4, widthOfClick)
                       : std::max(box.w, smallest);
    box.h = std::max(box.h, smallest);
    m_panel.addTextBox(m_page, page.toPage(box));
}

}  // namespace Ov
