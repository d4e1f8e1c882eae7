#pragma once

#include <wx/control.h>

namespace Ov {

/// A swatch that sends what a button sends, on a click, Space or Enter. The desktop's buttons don't get as
/// small.
class ColourButton : public wxControl {
public:
    /// The colour is shown as it is: one of the project is converted first.
    ColourButton(wxWindow* parent, wxWindowID id, const wxColour& colour,
                 const wxPoint& position = wxDefaultPosition, const wxSize& size = wxSize(17, 17));

    void setColour(const wxColour& colour);
    const wxColour& getColour() const { return m_colour; }
    bool Enable(bool enable = true) override;

private:
    void onPaint(wxPaintEvent& event);
    void onKeyDown(wxKeyEvent& event);

    wxColour m_colour;
    bool m_pressed = false;
};

}  // namespace Ov
