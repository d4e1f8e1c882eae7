/*
 * Shows a link whose font and colours are named by two ids kept for its lifetime; each switch of
 * the skin looks them up again and hands the results to the base link.
 */
#include "app/widgets/switchhyperlinkctrl.h"

#include "engine/values/textstyledef.h"

namespace Ov {

SwitchHyperLinkCtrl::SwitchHyperLinkCtrl(wxWindow* parent, wxWindowID id, SwitchTextStyleId style,
                                         SwitchColourId background, const wxString& label,
                                         const wxPoint& position, const wxSize& size, long windowStyle)
    : HyperLinkCtrl(parent, id, *wxNORMAL_FONT, *wxBLACK, *wxBLACK, label, position, size, windowStyle),
      m_style(style),
      m_background(background) {
    // Replaces the plain font and the black that the base was built with, so the link is skinned
    // from the start.
    SwitchHyperLinkCtrl::onSwitch();
}

void SwitchHyperLinkCtrl::onSwitch() {
    const TextStyleDef style = getTextStyle(m_style);
    SetBackgroundColour(getColour(m_background));
    // The one style colour fills both colour places of the base link.
    setLook(style.toWxFont(), style.colour, style.colour);
}

}  // namespace Ov
