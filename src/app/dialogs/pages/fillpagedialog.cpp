/*
 * Asks whether a photo should fill the page or become its background, and ends with the id of the
 * pressed button as the result. With the box ticked, the choice is also stored as two settings:
 * which of the two it was, and that it is fixed.
 */
#include "app/dialogs/pages/fillpagedialog.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

FillPageDialog::FillPageDialog(wxWindow* parent) : Dialog(parent, wxID_ANY, translate("Fill Page")) {
    constexpr int margin = 18;
    constexpr int gap = 10;
    wxStaticText* question = makeLabel(
        "A photo that fills the page can still be moved and cropped. As the background it stays in its "
        "place, behind everything else.\n\nWhat would you like to do?");
    question->Wrap(380);
    auto* always = new wxCheckBox(this, wxID_ANY, translate("Always use this setting"));

    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    wxButton* const fill = makeButton(fillPage, "Fill Page");
    fill->SetDefault();
    // The check box was created before the buttons and comes first in tab order, so the focus is
    // put on the default button explicitly.
    fill->SetFocus();
    buttons->Add(fill);
    buttons->Add(makeButton(setAsBackground, "Set as Background"), wxSizerFlags().Border(wxLEFT, gap));
    buttons->Add(makeButton(wxID_CANCEL, "Cancel"), wxSizerFlags().Border(wxLEFT, gap));

    auto* all = new wxBoxSizer(wxVERTICAL);
    all->Add(question, wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, margin));
    all->Add(always, wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, margin));
    all->Add(buttons, wxSizerFlags().Right().Border(wxALL, margin));
    SetSizerAndFit(all);
    CentreOnParent();

    // Both pointers stay valid for as long as the handler can run, since the check box is a child
    // of the dialog.
    const auto choose = [this, always](wxCommandEvent& event) {
        if (always->GetValue()) {
            // One flag holds both answers: true for filling the page, false for the background.
            AppSettings::getInstance().setAlwaysFillPageNotSetAsBackground(event.GetId() == fillPage);
            AppSettings::getInstance().setFillPageOrSetAsBackgroundChoiceFixed(true);
        }
        EndModal(event.GetId());
    };
    // This binds the whole range of ids from fillPage to setAsBackground, so the two must keep
    // that order, with no other button's id between them. "Cancel" is left to the toolkit, and a
    // ticked box then stores nothing.
    Bind(wxEVT_BUTTON, choose, fillPage, setAsBackground);
}

}  // namespace Ov
