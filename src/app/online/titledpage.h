#pragma once

#include "app/widgets/sizerwindow.h"

namespace Ov {

/// Until it is shown, a label would ask for the room that its text needs in the desktop's font.
void fitToText(wxStaticText& label);

/// A page of a side panel: its title, a line, and below them what is added to its sizer.
class TitledPage : public SizerWindow, public SwitchObject {
public:
    TitledPage(wxWindow* parent, const char* title, SwitchColourId colour = SwitchColourId::rightPanel);

    void onSwitch() override;

protected:
    wxSizer* getTitleRow() const { return m_titleRow; }

private:
    const SwitchColourId m_colour;
    wxSizer* m_titleRow;
};

}  // namespace Ov
