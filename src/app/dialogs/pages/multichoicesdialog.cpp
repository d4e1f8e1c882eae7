/*
 * Builds a column with the message and one button for each choice, and ends the modal dialog with
 * the id of the button pressed.
 */
#include "app/dialogs/pages/multichoicesdialog.h"

#include <wx/button.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

namespace Ov {

MultiChoicesDialog::MultiChoicesDialog(wxWindow* parent, wxWindowID id, const wxString& title,
                                       const wxString& message, int firstResult,
                                       const std::vector<wxString>& choices)
    : Dialog(parent, id, title) {
    constexpr int margin = 18;
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(new wxStaticText(this, wxID_ANY, message), wxSizerFlags().Border(wxBOTTOM, 8));
    // Ids count up from firstResult: with 900 and three choices the buttons end the dialog with
    // 900, 901 and 902. The first one gets the focus.
    for (int result = firstResult; const wxString& choice : choices) {
        auto* button = new wxButton(this, result, choice);
        if (result++ == firstResult) button->SetFocus();
        column->Add(button, wxSizerFlags().Expand().Border(wxTOP, 6));
    }
    auto* all = new wxBoxSizer(wxVERTICAL);
    all->Add(column, wxSizerFlags().Expand().Border(wxALL, margin));
    SetSizerAndFit(all);
    CentreOnParent();

    // Button events climb from child to parent, so this one handler serves the whole column.
    Bind(wxEVT_BUTTON, [this](wxCommandEvent& event) { EndModal(event.GetId()); });
    cancelOnEscape();
}

}  // namespace Ov
