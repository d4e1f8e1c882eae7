#pragma once

#include <wx/window.h>

#include "app/widgets/switchobject.h"

namespace Ov {

/// A strip, border or filler in one colour of the skin.
class SwitchWindow : public wxWindow, public SwitchObject {
public:
    SwitchWindow(wxWindow* parent, wxWindowID id, SwitchColourId colour,
                 const wxPoint& position = wxDefaultPosition, const wxSize& size = wxDefaultSize)
        : wxWindow(parent, id, position, size, 0, "panel"), m_colour(colour) {
        onSwitch();
    }

    void onSwitch() override {
        SetBackgroundColour(getColour(m_colour));
        Refresh();
    }

private:
    const SwitchColourId m_colour;
};

}  // namespace Ov
