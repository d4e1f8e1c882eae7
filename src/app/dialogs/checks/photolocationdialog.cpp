/*
 * Shows how many photos are missing beside an icon, with a column of buttons below, and ends with
 * the id of the button clicked. It only reports the choice: finding, replacing or removing photos
 * is left to the caller.
 */
#include "app/dialogs/checks/photolocationdialog.h"

#include <wx/button.h>
#include <wx/stattext.h>

#include "app/widgets/messageicon.h"
#include "engine/settings/translate.h"

namespace Ov {

PhotoLocationDialog::PhotoLocationDialog(wxWindow* parent, int count, bool withClose)
    : Dialog(parent, wxID_ANY, translate("Photo Location Required")) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(makeMessageIcon(this, MessageIcon::information), wxSizerFlags().Border(wxALL, 10));
    auto* text =
        new wxStaticText(this, wxID_ANY,
                         translate("The software was unable to find %d photo file(s).\n\nThis may have "
                                   "occurred if you moved or renamed your photo files or if you are opening "
                                   "this file on another computer.\n\nWhat would you like to do?",
                                   count));
    // The text is wrapped before the sizer measures it, so that the dialog is fitted to the height
    // of the broken lines.
    text->Wrap(340);
    row->Add(text, wxSizerFlags(1).Border(wxTOP | wxRIGHT, 10));

    auto* buttons = new wxBoxSizer(wxVERTICAL);
    const auto add = [&](int id, const char* label) {
        buttons->Add(makeButton(id, label), wxSizerFlags().Expand().Border(wxBOTTOM, 10));
    };
    add(locate, "Locate missing photos");
    add(usePlaceholders, "Use placeholders for missing photos");
    add(removeAll, "Remove all missing photos");
    // Without this button, closeProject cannot be the answer, so a caller that passes false need
    // not expect it.
    if (withClose) add(closeProject, "Close project without saving");

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(row, wxSizerFlags().Border(wxALL, 10));
    sizer->Add(buttons, wxSizerFlags().Centre().Border(wxALL, 10));
    SetSizerAndFit(sizer);
    Centre();
    // wxDialog closes by itself only for standard ids such as wxID_OK, which is the value of
    // locate. The answers from 21000 on need this handler.
    Bind(wxEVT_BUTTON, [this](wxCommandEvent& event) { EndModal(event.GetId()); });
    cancelOnEscape();
}

}  // namespace Ov
