#pragma once

#include "app/widgets/switchbitmapbutton.h"

namespace Ov {

/// A skinned button that shows itself pressed when its update handler ticks it, as a menu item would.
class SwitchStateButton : public SwitchBitmapButton {
public:
    using SwitchBitmapButton::SwitchBitmapButton;

    bool getValue() const { return m_on; }
    /// Sends nothing.
    void setValue(bool on);
    void DoUpdateWindowUI(wxUpdateUIEvent& event) override;

private:
    bool m_on = false;
};

/// A check box in the colours of the skin, whatever the desktop's theme. It sends what the toolkit's sends,
/// and never takes the keyboard.
class SwitchCheckBox : public SwitchStateButton {
public:
    SwitchCheckBox(wxWindow* parent, wxWindowID id, const wxString& label, const wxString& toolTip,
                   SwitchTextStyleId style, SwitchColourId background);

private:
    void click() override;
};

}  // namespace Ov
