/*
 * Shows one of four pictures and behaves like a push button. Mouse, focus and idle events end in
 * setState or Refresh, and onPaint picks the picture from the state. A press captures the mouse
 * until its release, and a release inside leads to click, as the keys do through clickByKey. Since
 * a click may destroy the button, nothing touches it afterwards.
 */
#include "app/widgets/facebutton.h"

#include <gtk/gtk.h>
#include <wx/dcbuffer.h>

#include "app/widgets/controlevent.h"
#include "app/widgets/focusring.h"
#include "engine/image/brandingimage.h"

namespace Ov {

namespace {

/// While a dialog is open, the whole main window may be disabled without looking so.
bool looksEnabled(const wxWindow* window) {
    // The walk stops before the top-level window, whose own state is thus left out.
    for (; window && !window->IsTopLevel(); window = window->GetParent()) {
        if (!window->IsThisEnabled()) return false;
    }
    return true;
}

}  // namespace

wxBitmap FaceButton::Face::get() const {
    if (!m_picture) return {};
    // The maker is taken out before it runs, so it runs once at most, even if it yields no valid
    // bitmap, and what it holds is freed. All copies of the face see the result.
    if (m_picture->make) m_picture->bitmap = std::exchange(m_picture->make, nullptr)();
    return m_picture->bitmap;
}

FaceButton::FaceButton(wxWindow* parent, wxWindowID id, const wxString& name)
    : wxControl(parent, id, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE, wxDefaultValidator, name) {
    // The buffered paint DC in onPaint requires this style.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    atk_object_set_role(gtk_widget_get_accessible(GetHandle()), ATK_ROLE_PUSH_BUTTON);
    Bind(wxEVT_PAINT, &FaceButton::onPaint, this);
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK, wxEVT_LEFT_UP, wxEVT_MOTION,
                             wxEVT_ENTER_WINDOW, wxEVT_LEAVE_WINDOW})
        Bind(type, &FaceButton::onMouse, this);
    Bind(wxEVT_KEY_DOWN, &FaceButton::onKeyDown, this);
    Bind(wxEVT_SET_FOCUS, &FaceButton::onFocus, this);
    Bind(wxEVT_KILL_FOCUS, &FaceButton::onFocus, this);
    Bind(wxEVT_MOUSE_CAPTURE_LOST, &FaceButton::onCaptureLost, this);
    Bind(wxEVT_IDLE, &FaceButton::onIdle, this);
}

bool FaceButton::Enable(bool enable) {
    if (!wxControl::Enable(enable)) return false;
    setState(false, false);
    // Needed besides setState, which repaints nothing if the button was neither hovered nor
    // pressed.
    Refresh();
    return true;
}

void FaceButton::SetFocus() {
    // AcceptsFocus says no, so the widget must be made focusable first. onFocus takes this back
    // when the focus goes.
    SetCanFocus(true);
    wxControl::SetFocus();
}

void FaceButton::setFaces(const Faces& faces, const wxColour& background) {
    // Measured before the faces are replaced. Only a change of size leads to a new layout, and
    // only the normal picture has to be made for it.
    const wxSize oldSize = DoGetBestClientSize();
    m_faces = faces;
    m_background = background;
    if (DoGetBestClientSize() != oldSize) {
        InvalidateBestSize();
        SetInitialSize();
    }
    Refresh();
}

wxSize FaceButton::DoGetBestClientSize() const {
    const wxBitmap normal = m_faces.normal.get();
    return normal.IsOk() ? normal.GetLogicalSize() : wxSize(0, 0);
}

void FaceButton::click() {
    sendControlEvent(*this, wxEVT_BUTTON);
}

void FaceButton::onPaint(wxPaintEvent&) {
    wxAutoBufferedPaintDC dc(this);
    dc.SetBackground(wxBrush(m_background));
    dc.Clear();
    const Face& shown = !looksEnabled(this) ? m_faces.disabled
                        : m_pressed         ? m_faces.pressed
                        : m_hover           ? m_faces.hover
                                            : m_faces.normal;
    const wxBitmap face = shown.get();
    if (!face.IsOk()) return;
    const wxSize space = GetClientSize() - face.GetLogicalSize();
    // In a width of 100 a face of 60 starts at 20. If the face is larger than the window, the
    // difference is negative and it starts at 0, cut off on the right.
    const wxPoint corner(std::max(space.x / 2, 0), std::max(space.y / 2, 0));
    drawIcon(dc, face, corner);
    if (HasFocus()) drawFocusRing(dc, wxRect(corner, face.GetLogicalSize()).Intersect(GetClientRect()));
}

void FaceButton::setState(bool hover, bool pressed) {
    if (hover == m_hover && pressed == m_pressed) return;
    m_hover = hover;
    m_pressed = pressed;
    Refresh();
}

void FaceButton::onMouse(wxMouseEvent& event) {
    // A leave event can still carry a position inside.
    const bool inside = GetClientRect().Contains(event.GetPosition()) && !event.Leaving();
    if (event.LeftDown() || event.LeftDClick()) {
        if (!HasCapture()) CaptureMouse();
        // A release without capture belongs to a press that began elsewhere, and is no click.
        setState(true, true);
    } else if (event.LeftUp() && HasCapture()) {
        ReleaseMouse();
        setState(inside, false);
        if (inside) click();  // may end this button's life
        return;
    } else {
        // While the button is held, sliding off shows the normal face and sliding back the pressed
        // one.
        setState(inside, HasCapture() && inside);
    }
    event.Skip();
}

void FaceButton::onKeyDown(wxKeyEvent& event) {
    // With a modifier, even Shift, the key is passed on, as it may be a shortcut.
    const int key = event.HasAnyModifiers() ? WXK_NONE : event.GetKeyCode();
    if (key != WXK_SPACE && key != WXK_RETURN && key != WXK_NUMPAD_ENTER) return event.Skip();
    clickByKey();  // may end this button's life
}

void FaceButton::onFocus(wxFocusEvent& event) {
    event.Skip();
    if (event.GetEventType() == wxEVT_KILL_FOCUS) SetCanFocus(false);  // or the next click would take it
    Refresh();
}

// The toolkit demands this handler of a window that captures the mouse. The press is dropped
// without a click.
void FaceButton::onCaptureLost(wxMouseCaptureLostEvent&) {
    setState(false, false);
}

/// Looks after what no event tells: the mouse has left while a dialog was open, or the button that it holds
/// down has been disabled, by itself or with its panel.
void FaceButton::onIdle(wxIdleEvent& event) {
    event.Skip();
    // Unlike the painting, this counts a disabled main window too, so a dialog that opens during a
    // press ends it.
    if (HasCapture() && !IsEnabled()) {
        ReleaseMouse();
        setState(false, false);
    }
    if (m_hover && !GetScreenRect().Contains(wxGetMousePosition())) setState(false, false);
}

}  // namespace Ov
