#pragma once

#include <wx/stattext.h>

#include "app/widgets/switchobject.h"

namespace Ov {

/// A label in the colours and font of the skin.
class SwitchStaticText : public wxStaticText, public SwitchObject {
public:
    SwitchStaticText(wxWindow* parent, wxWindowID id, const wxString& label, SwitchTextStyleId style,
                     SwitchColourId background, const wxPoint& position = wxDefaultPosition,
                     const wxSize& size = wxDefaultSize, long windowStyle = 0);

    void onSwitch() override;

protected:
    const SwitchColourId m_background;
    const SwitchTextStyleId m_style;
};

}  // namespace Ov
