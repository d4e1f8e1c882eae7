// The rulers above and beside the pages.
#include "app/layout/canvas.h"
#include "app/layout/canvashorzruler.h"
#include "app/layout/canvasinput.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/canvasvertruler.h"
#include "engine/settings/appsettings.h"

namespace Ov {

// Needs m_input, which is told of each ruler and whether it is a horizontal one. The windows
// belong to the panel as their parent, which destroys them.
void CanvasPanel::createRulers() {
    m_rulerCorner = new wxWindow(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, 0, "panel");
    m_rulerCorner->SetBackgroundColour(AppSettings::getInstance().getRulerBackgroundColour());
    m_vertRuler = new CanvasVertRuler(this);
    m_leftRuler = new CanvasHorzRuler(this, 1);
    m_rightRuler = new CanvasHorzRuler(this, 2);
    m_input->listenToRuler(*m_vertRuler, false);
    m_input->listenToRuler(*m_leftRuler, true);
    m_input->listenToRuler(*m_rightRuler, true);
}

// Takes its measures from the canvases, so these must have their places first. The rulers keep
// clear of the pages by the room for handles.
void CanvasPanel::placeRulers() {
    constexpr int thickness = RulerBase::thickness;
    const wxRect left = m_leftCanvas->GetRect();
    const wxRect right = m_rightCanvas->GetRect();
    // With the left canvas at (100, 80), room of 12 and a thickness of 20, the corner lies at (68,
    // 48).
    const wxPoint corner(left.x - m_handleRoom - thickness, left.y - m_handleRoom - thickness);
    m_rulerCorner->SetSize(corner.x, corner.y, thickness, thickness);
    m_vertRuler->SetSize(corner.x, left.y, thickness, left.height);
    m_leftRuler->SetSize(left.x, corner.y, left.width, thickness);
    m_rightRuler->SetSize(right.x, corner.y, right.width, thickness);
    for (wxWindow* window : std::initializer_list<wxWindow*>{m_rulerCorner, m_vertRuler, m_leftRuler})
        window->Show(m_rulersShown);
    // Alone among the rulers, this one also depends on its page being shown.
    m_rightRuler->Show(m_rulersShown && m_rightCanvas->IsShown());
    refreshRulers();
}

void CanvasPanel::toggleRulersShown() {
    m_rulersShown = !m_rulersShown;
    // Stored at once, so the preference holds even if the layout never changes again.
    AppSettings::getInstance().setRulerDisplayState(m_rulersShown);
    layoutCanvases();
    Refresh();
}

void CanvasPanel::refreshRulers() {
    for (RulerBase* ruler : std::initializer_list<RulerBase*>{m_vertRuler, m_leftRuler, m_rightRuler})
        ruler->refreshScale();
}

void CanvasPanel::showPointerOnRulers(const wxPoint& place) {
    if (!m_rulersShown) return;
    // Each ruler gets the position counted from its own start, without any limit. With the pointer
    // at 300 and the right ruler starting at 600, that ruler is told -300.
    m_leftRuler->setPointerPosition(place.x - m_leftRuler->GetPosition().x);
    m_rightRuler->setPointerPosition(place.x - m_rightRuler->GetPosition().x);
    m_vertRuler->setPointerPosition(place.y - m_vertRuler->GetPosition().y);
}

}  // namespace Ov
