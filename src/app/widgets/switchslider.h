#pragma once

#include <wx/slider.h>

#include "app/widgets/switchobject.h"

namespace Ov {

/// A slider in the colours of the skin, whatever the desktop's theme.
class SwitchSlider : public wxSlider, public SwitchObject {
public:
    SwitchSlider(wxWindow* parent, wxWindowID id, int value, int minimum, int maximum,
                 SwitchColourId background, const wxPoint& position = wxDefaultPosition,
                 const wxSize& size = wxDefaultSize)
        : wxSlider(parent, id, value, minimum, maximum, position, size), m_background(background) {
        onSwitch();
    }

    void onSwitch() override;

private:
    const SwitchColourId m_background;
};

}  // namespace Ov
