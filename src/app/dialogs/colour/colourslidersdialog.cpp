/*
 * Sets a colour by three channels, each with a slider and a number field that follow one another.
 * The sliders hold the value: getColour reads only them, and the number fields write into them.
 * After each change showColour repaints the preview and shows or hides the print warning, working
 * on project colours and converting only for the preview.
 */
#include "app/dialogs/colour/colourslidersdialog.h"

#include <wx/sizer.h>
#include <wx/slider.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <algorithm>

#include "engine/settings/translate.h"

namespace Ov {

ColourSlidersDialog::ColourSlidersDialog(wxWindow* parent, const wxColour& colour)
    : Dialog(parent, wxID_ANY, translate("Colour Sliders")) {
    auto* grid = new wxFlexGridSizer(3, 6, 10);
    addChannel(*grid, 0, "Red", colour.Red());
    addChannel(*grid, 1, "Green", colour.Green());
    addChannel(*grid, 2, "Blue", colour.Blue());
    m_preview = new wxWindow(this, wxID_ANY, wxDefaultPosition, wxSize(83, 83), wxBORDER_SIMPLE);
    m_preview->DisableFocusFromKeyboard();
    // Its room is kept, so that no slider moves under the hand.
    m_warning = new wxStaticText(this, wxID_ANY, getPrintWarning());

    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(m_preview, wxSizerFlags().Expand().Border(wxRIGHT, 15));
    row->Add(grid);
    auto* all = new wxBoxSizer(wxVERTICAL);
    all->Add(row, wxSizerFlags().Border(wxALL, 15));
    all->Add(m_warning, wxSizerFlags().Border(wxLEFT | wxRIGHT, 15).ReserveSpaceEvenIfHidden());
    all->Add(makeOkAndCancel(), wxSizerFlags().Right().Border(wxALL, 15));
    SetSizerAndFit(all);
    // Reads the three sliders and uses the preview and the warning, so it can run only once these
    // have been made.
    showColour();
    CentreOnParent();
}

// Adds one grid row of label, slider and number. The channel, 0 to 2, is both the offset of the
// ids and the index in m_sliders, and getColour relies on the order red, green, blue.
void ColourSlidersDialog::addChannel(wxSizer& grid, int channel, const wxString& name, int value) {
    auto* slider =
        new wxSlider(this, firstSliderId + channel, value, 0, 255, wxDefaultPosition, wxSize(256, -1));
    auto* number = new wxTextCtrl(this, firstNumberId + channel, wxString::Format("%d", value));
    number->SetInitialSize(number->GetSizeFromText("0000"));
    slider->Bind(wxEVT_SLIDER, [=, this](wxCommandEvent&) {
        // ChangeValue sends no text event, unlike SetValue, so the number's handler is not set off
        // in turn.
        number->ChangeValue(wxString::Format("%d", slider->GetValue()));
        showColour();
    });
    number->Bind(wxEVT_TEXT, [=, this](wxCommandEvent&) {
        int typed = 0;
        // An empty or unreadable entry leaves the slider where it was, so the field can be cleared
        // and retyped.
        if (!number->GetValue().ToInt(&typed)) return;
        // Typing "300" sets the slider to 255 while the field keeps its text. Setting a slider
        // from code sends no event, so showColour is called here as well.
        slider->SetValue(std::clamp(typed, 0, 255));  // "300" is not the 30 on the way there
        showColour();
    });
    for (wxWindow* window : std::initializer_list<wxWindow*>{makeLabel(name), slider, number})
        grid.Add(window, wxSizerFlags().CentreVertical());
    m_sliders[channel] = slider;
}

wxColour ColourSlidersDialog::getColour() const {
    return wxColour(m_sliders[0]->GetValue(), m_sliders[1]->GetValue(), m_sliders[2]->GetValue());
}

void ColourSlidersDialog::showColour() {
    m_preview->SetBackgroundColour(convert(getColour()));
    m_preview->Refresh();
    m_warning->Show(isColourOutOfPrintRange(getColour()));
}

}  // namespace Ov
