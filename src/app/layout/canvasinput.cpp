// The life of a gesture, from its press or key to its end.
#include "app/layout/canvasinput.h"

#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "app/layout/gestures/arrowkeygesture.h"
#include "app/layout/gestures/guidegesture.h"
#include "engine/editing/drags/guides.h"
#include "engine/editing/failededit.h"

namespace Ov {

namespace {

constexpr long always = 0, never = -1;  // how often the window asks what can be chosen

/// (0, 0) for other keys.
wxPoint directionOf(int key) {
    return {(key == WXK_RIGHT) - (key == WXK_LEFT), (key == WXK_DOWN) - (key == WXK_UP)};
}

}  // namespace

CanvasInput::CanvasInput(CanvasPanel& panel) : m_panel(panel) {}

CanvasInput::~CanvasInput() {
    wxUpdateUIEvent::SetUpdateInterval(always);
    if (m_held && m_held->HasCapture()) m_held->ReleaseMouse();
}

void CanvasInput::listenToDrags(wxWindow& window) {
    window.Bind(wxEVT_MOTION, &CanvasInput::OnMotion, this);
    window.Bind(wxEVT_LEFT_UP, &CanvasInput::OnButtonUp, this);
    window.Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { endGesture(); });
}

void CanvasInput::listenToMouse(wxWindow& window) {
    listenToDrags(window);
    window.Bind(wxEVT_LEFT_DOWN, &CanvasInput::OnLeftDown, this);
    window.Bind(wxEVT_LEFT_DCLICK, &CanvasInput::OnLeftDClick, this);
    window.Bind(wxEVT_RIGHT_DOWN, &CanvasInput::OnRightDown, this);
    window.Bind(wxEVT_RIGHT_DCLICK, &CanvasInput::OnRightDown, this);
    window.Bind(wxEVT_RIGHT_UP, &CanvasInput::OnButtonUp, this);
    window.Bind(wxEVT_LEAVE_WINDOW, [this, &window](wxMouseEvent& event) {
        event.Skip();
        if (m_held) return;
        show(window, {});  // the panel's cursor would be that of its tool bar, too
        if (m_hovered == &window) m_hovered = nullptr;
    });
}

void CanvasInput::listenToKeys(wxWindow& canvas) {
    canvas.Bind(wxEVT_KEY_DOWN, &CanvasInput::OnKeyDown, this);
    canvas.Bind(wxEVT_KEY_UP, &CanvasInput::OnKeyUp, this);
    canvas.Bind(wxEVT_KILL_FOCUS, &CanvasInput::OnKillFocus, this);
}

void CanvasInput::listenToRuler(wxWindow& ruler, bool horizontal) {
    listenToDrags(ruler);
    const auto pull = [this, horizontal](wxMouseEvent& event) {
        endGesture();
        if (takesGuides(m_panel.getSpread().getDocument(), m_panel.getCurrentPageIndex()))
            begin(std::make_unique<GuideGesture>(m_panel, toPixel(event), horizontal, true), event);
    };
    ruler.Bind(wxEVT_LEFT_DOWN, pull);
    ruler.Bind(wxEVT_LEFT_DCLICK, pull);
}

// ---- Beginning and end

void CanvasInput::begin(std::unique_ptr<Gesture> gesture, wxMouseEvent& press) {
    m_gesture = std::move(gesture);
    m_button = press.GetButton();
    m_altAtPress = press.AltDown();
    m_panel.getSpread().setAltDrag(m_altAtPress);
    m_held = static_cast<wxWindow*>(press.GetEventObject());
    m_held->UnsetToolTip();
    m_held->CaptureMouse();
    m_panel.updateMarks();
}

void CanvasInput::end(void (Gesture::*how)()) {
    // What it does at its end may open dialogs and submit commands, which would end it again.
    const std::unique_ptr<Gesture> gesture = std::move(m_gesture);
    if (!gesture) return;
    wxUpdateUIEvent::SetUpdateInterval(always);
    if (wxWindow* held = std::exchange(m_held, nullptr); held && held->HasCapture()) held->ReleaseMouse();
    try {
        (*gesture.*how)();
    } catch (const std::exception& error) {
        gesture->cancel();
        tellFailedEdit(error);
    }
    m_panel.getSpread().setAltDrag(false);
    m_panel.updateMarks();
}

void CanvasInput::endGesture() {
    end(&Gesture::interrupt);
}

void CanvasInput::guarded(const std::function<void()>& action) {
    try {
        action();
        m_panel.updateMarks();
    } catch (const std::exception& error) {
        end(&Gesture::cancel);
        tellFailedEdit(error);
    }
}

void CanvasInput::setTextTool(bool armed) {
    if (armed == m_textTool) return;
    endGesture();
    m_textTool = armed;
    showHover();
}

// ---- The mouse

void CanvasInput::OnMotion(wxMouseEvent& event) {
    if (std::exchange(m_ignoreNextMotion, false) && !m_held) return;
    m_pointer = toPixel(event);
    m_panel.showPointerOnRulers(wxPoint(int(m_pointer.x), int(m_pointer.y)));
    if (m_held) {
        // Buttons would flicker with what holds for the moment only, such as a photo's half on the facing
        // page.
        wxUpdateUIEvent::SetUpdateInterval(never);
        m_panel.getSpread().setAltDrag(m_altAtPress || event.AltDown());
        guarded([&] { m_gesture->step(m_pointer); });
        return;
    }
    auto* window = static_cast<wxWindow*>(event.GetEventObject());
    // A drag from the grey may have ended on a page, which would inherit the panel's tool tip.
    if (m_hovered && m_hovered != window) show(*m_hovered, {});
    auto* canvas = dynamic_cast<Canvas*>(window);
    if (canvas) canvas->setMouseInside(true);  // it may have come while a dialog was open
    m_hovered = window == &m_panel || canvas ? window : nullptr;
    showHover();
}

void CanvasInput::OnButtonUp(wxMouseEvent& event) {
    if (!m_held || event.GetButton() != m_button) return;  // its press may have opened a dialog
    m_pointer = toPixel(event);
    guarded([&] { m_gesture->step(m_pointer); });
    end(&Gesture::finish);
    reportSelectedPhoto();
    if (m_button == wxMOUSE_BTN_LEFT) showHover();
}

// ---- The keys

void CanvasInput::onModifier(int key, bool isDown) {
    if (key == WXK_SPACE && std::exchange(m_spaceDown, isDown) != isDown) showHover();
    if (key != WXK_ALT || !m_held) return;
    guarded([&] { m_panel.getSpread().setAltDrag(m_altAtPress || isDown); });
}

void CanvasInput::OnKeyDown(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    onModifier(key, true);
    if (key == WXK_ESCAPE && (m_held || m_textTool)) {
        endGesture();
        return m_panel.disarmTextTool();
    }
    if ((key == WXK_RETURN || key == WXK_NUMPAD_ENTER) && !event.HasAnyModifiers() && !m_held)
        return m_textTool ? addTextInTheMiddle() : m_panel.editContextText();
    const wxPoint direction = directionOf(key);
    if (direction == wxPoint()) return event.Skip();
    if (m_held || !m_panel.getSpread().hasSelection()) return;
    guarded([&] {
        if (!m_gesture) m_gesture = std::make_unique<ArrowKeyGesture>(m_panel.getSpread());
        const double way = (event.ShiftDown() ? 10 : 1) / m_panel.getZoom();
        dynamic_cast<ArrowKeyGesture&>(*m_gesture).moveBy(direction.x * way, direction.y * way);
    });
}

void CanvasInput::OnKeyUp(wxKeyEvent& event) {
    event.Skip();
    onModifier(event.GetKeyCode(), false);
    if (!m_held && directionOf(event.GetKeyCode()) != wxPoint()) end(&Gesture::finish);
}

void CanvasInput::OnKillFocus(wxFocusEvent& event) {
    event.Skip();
    if (dynamic_cast<Canvas*>(event.GetWindow())) return;  // to the facing page, at a press there
    m_spaceDown = false;
    endGesture();
    if (m_hovered) m_hovered->UnsetToolTip();  // it would come up over a dialog that a key has opened
}

}  // namespace Ov
