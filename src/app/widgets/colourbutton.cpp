/*
 * Draws a flat field of one colour inside a thin frame and turns a click or a key press into a
 * button event. The mouse handlers share m_pressed, which lasts from the press to the release.
 * Whatever changes the look only asks for a repaint, and onPaint works out everything from the
 * colour, the focus and the enabled state of that moment.
 */
#include "app/widgets/colourbutton.h"

#include <wx/dcclient.h>
#include <wx/settings.h>

#include <utility>

#include "app/widgets/controlevent.h"

namespace Ov {

ColourButton::ColourButton(wxWindow* parent, wxWindowID id, const wxColour& colour, const wxPoint& position,
                           const wxSize& size)
    : wxControl(parent, id, position, size, wxBORDER_NONE, wxDefaultValidator, "button"), m_colour(colour) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetInitialSize(size);
    Bind(wxEVT_PAINT, &ColourButton::onPaint, this);
    Bind(wxEVT_KEY_DOWN, &ColourButton::onKeyDown, this);
    // The second press of a quick pair comes as a double click instead of a press, so without it
    // every other fast click would be lost.
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK}) {
        Bind(type, [this](wxMouseEvent& event) {
            m_pressed = true;
            event.Skip();
        });
    }
    Bind(wxEVT_LEFT_UP, [this](wxMouseEvent& event) {
        // The flag is cleared wherever the release happens, but only a release inside counts.
        // Sending comes last, for the handler may destroy the control.
        if (std::exchange(m_pressed, false) && GetClientRect().Contains(event.GetPosition()))
            sendControlEvent(*this, wxEVT_BUTTON);
    });
    for (const auto& type : {wxEVT_SET_FOCUS, wxEVT_KILL_FOCUS}) {
        Bind(type, [this](wxFocusEvent& event) {
            Refresh();
            event.Skip();
        });
    }
}

void ColourButton::setColour(const wxColour& colour) {
    if (colour == m_colour) return;
    m_colour = colour;
    Refresh();
}

bool ColourButton::Enable(bool enable) {
    if (!wxControl::Enable(enable)) return false;
    Refresh();
    return true;
}

void ColourButton::onPaint(wxPaintEvent&) {
    const wxColour ground = GetParent()->GetBackgroundColour();
    const auto dimmed = [&](const wxColour& colour) {
        if (IsThisEnabled()) return colour;
        // One quarter of the own colour and three of the parent's: 200 on 240 gives (200 + 720) /
        // 4 = 230.
        const auto mix = [](int own, int other) { return uint8_t((own + 3 * other) / 4); };
        return wxColour(mix(colour.Red(), ground.Red()), mix(colour.Green(), ground.Green()),
                        mix(colour.Blue(), ground.Blue()));
    };
    wxPaintDC dc(this);
    wxRect area = GetClientRect();
    // Each call paints over the middle of the one before and leaves a frame of that one's
    // thickness. At 17 by 17 the colour keeps 15 by 15, or 11 by 11 with the focus.
    const auto fill = [&](const wxColour& colour, int thickness) {
        dc.SetPen(*wxTRANSPARENT_PEN);
        dc.SetBrush(colour);
        dc.DrawRectangle(area);
        area.Deflate(thickness);
    };
    if (HasFocus()) {
        fill(wxSystemSettings::GetColour(wxSYS_COLOUR_HIGHLIGHT), 2);
        fill(*wxWHITE, 1);
    } else {
        fill(dimmed({128, 128, 128}), 1);
    }
    fill(dimmed(m_colour), 0);
}

void ColourButton::onKeyDown(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    if (key != WXK_SPACE && key != WXK_RETURN && key != WXK_NUMPAD_ENTER) return event.Skip();
    sendControlEvent(*this, wxEVT_BUTTON);
}

}  // namespace Ov
