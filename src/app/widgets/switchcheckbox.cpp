/*
 * Keeps a checked state beside the toggled look of the button and changes both together in
 * setValue, whether a click or an update handler asks for it.
 */
#include "app/widgets/switchcheckbox.h"

#include <wx/checkbox.h>

#include "app/widgets/controlevent.h"

namespace Ov {

void SwitchStateButton::setValue(bool on) {
    m_on = on;
    setToggled(on);
}

void SwitchStateButton::DoUpdateWindowUI(wxUpdateUIEvent& event) {
    SwitchBitmapButton::DoUpdateWindowUI(event);
    if (event.GetSetChecked()) setValue(event.GetChecked());
}

SwitchCheckBox::SwitchCheckBox(wxWindow* parent, wxWindowID id, const wxString& label,
                               const wxString& toolTip, SwitchTextStyleId style, SwitchColourId background)
    : SwitchStateButton(parent, id, "tools-checkbox-off.png", "tools-checkbox-on.png", "", " " + label,
                        toolTip, style, background) {}

void SwitchCheckBox::click() {
    // Changed before the event is sent, so that a handler asking getValue gets the new state.
    setValue(!getValue());
    sendControlEvent(*this, wxEVT_CHECKBOX, getValue());
}

}  // namespace Ov
