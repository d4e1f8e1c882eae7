/*
 * Shows a label whose background, text colour and font are looked up by id when it is made and
 * again at each switch of the skin.
 */
#include "app/widgets/switchstatictext.h"

#include "engine/values/textstyledef.h"

namespace Ov {

SwitchStaticText::SwitchStaticText(wxWindow* parent, wxWindowID id, const wxString& label,
                                   SwitchTextStyleId style, SwitchColourId background,
                                   const wxPoint& position, const wxSize& size, long windowStyle)
    : wxStaticText(parent, id, label, position, size, windowStyle), m_background(background), m_style(style) {
    // Comes last because it needs the finished label and both ids.
    SwitchStaticText::onSwitch();
}

void SwitchStaticText::onSwitch() {
    const TextStyleDef style = getTextStyle(m_style);
    SetBackgroundColour(getColour(m_background));
    SetForegroundColour(style.colour);
    SetFont(style.toWxFont());
}

}  // namespace Ov
