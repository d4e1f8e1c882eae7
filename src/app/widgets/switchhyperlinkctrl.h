#pragma once

#include "app/widgets/hyperlinkctrl.h"
#include "app/widgets/switchobject.h"

namespace Ov {

/// A link in the colours and font of the skin.
class SwitchHyperLinkCtrl : public HyperLinkCtrl, public SwitchObject {
public:
    SwitchHyperLinkCtrl(wxWindow* parent, wxWindowID id, SwitchTextStyleId style, SwitchColourId background,
                        const wxString& label, const wxPoint& position = wxDefaultPosition,
                        const wxSize& size = wxDefaultSize, long windowStyle = 0);

    void onSwitch() override;

private:
    const SwitchTextStyleId m_style;
    const SwitchColourId m_background;
};

}  // namespace Ov
