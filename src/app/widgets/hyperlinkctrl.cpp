/*
 * Shows an underlined label in one of two colours and opens its address on a press. One handler,
 * bound to four mouse events in the constructor, tells them apart: presses end early, while
 * entering and leaving change the colour.
 */
#include "app/widgets/hyperlinkctrl.h"

#include <wx/cursor.h>

#include "engine/online/servers.h"

namespace Ov {

HyperLinkCtrl::HyperLinkCtrl(wxWindow* parent, wxWindowID id, const wxFont& font, const wxColour& colour,
                             const wxColour& hoverColour, const wxString& label, const wxPoint& position,
                             const wxSize& size, long style, const wxString& name)
    : wxGenericStaticText(parent, id, label, position, size, style, name) {
    setLook(font, colour, hoverColour);
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK, wxEVT_ENTER_WINDOW, wxEVT_LEAVE_WINDOW})
        Bind(type, &HyperLinkCtrl::onMouse, this);
}

void HyperLinkCtrl::setLook(const wxFont& font, const wxColour& colour, const wxColour& hoverColour) {
    m_colour = colour;
    m_hoverColour = hoverColour;
    SetForegroundColour(colour);
    SetFont(font.Underlined());
}

void HyperLinkCtrl::onMouse(wxMouseEvent& event) {
    SetCursor(event.Entering() ? wxCursor(wxCURSOR_HAND) : wxNullCursor);
    // The second press of a quick pair comes as a double click instead, and would do nothing if
    // only presses counted.
    if (event.ButtonDown() || event.ButtonDClick()) {
        if (!m_url.empty()) openLink(m_url);
        return;
    }
    SetForegroundColour(event.Entering() ? m_hoverColour : m_colour);
    Refresh();
}

}  // namespace Ov
