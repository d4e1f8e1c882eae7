/*
 * Builds a dialog from an optional message, a box of radio buttons in one column and the row with
 * OK and Cancel, and gives the chosen answer back as an index.
 */
#include "app/sort/choicedialog.h"

#include <wx/radiobox.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

namespace Ov {

ChoiceDialog::ChoiceDialog(wxWindow* parent, wxWindowID id, const wxString& title, const wxString& message,
                           const wxString& boxLabel, const wxArrayString& choices)
    : Dialog(parent, id, title) {
    constexpr int border = 10;
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    if (!message.empty()) {
        sizer->Add(new wxStaticText(this, wxID_ANY, message),
                   wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, border));
    }
    m_radioBox = new wxRadioBox(this, wxID_ANY, boxLabel, wxDefaultPosition, wxDefaultSize, choices, 1);
    sizer->Add(m_radioBox, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, border));
    sizer->Add(makeOkAndCancel(border), wxSizerFlags().Border(wxLEFT | wxRIGHT | wxBOTTOM, border));
    SetSizerAndFit(sizer);
    Centre();
}

// Counts from 0 in the order of `choices`. It has a value after a cancel too, so look at the
// result of ShowModal() first.
int ChoiceDialog::getSelection() const {
    return m_radioBox->GetSelection();
}

}  // namespace Ov
