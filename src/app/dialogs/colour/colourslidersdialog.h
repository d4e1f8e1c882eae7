#pragma once

#include <array>

#include "app/dialogs/colour/colourpickerbase.h"
#include "app/dialogs/dialog.h"

class wxSlider;

namespace Ov {

/// A colour by its red, green and blue, each with a slider and a number.
class ColourSlidersDialog : public Dialog, private ColourPickerBase {
public:
    /// Of red; green and blue follow.
    enum { firstSliderId = 17100, firstNumberId = 17110 };

    ColourSlidersDialog(wxWindow* parent, const wxColour& colour);

    /// In the project's space, opaque.
    wxColour getColour() const;

private:
    void addChannel(wxSizer& grid, int channel, const wxString& name, int value);
    void showColour();

    std::array<wxSlider*, 3> m_sliders{};
    wxWindow* m_preview;
    wxStaticText* m_warning;
};

}  // namespace Ov
