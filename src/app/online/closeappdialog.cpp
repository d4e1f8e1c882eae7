/*
 * Shows a warning with two buttons. Each button closes the dialog with its own id, so the caller
 * learns the answer by comparing the result of ShowModal with exitId or cancelId.
 */
#include "app/online/closeappdialog.h"

#include <wx/button.h>

#include "app/online/iconmessage.h"
#include "engine/settings/translate.h"

namespace Ov {

CloseAppDialog::CloseAppDialog() : wxDialog(nullptr, wxID_ANY, translate("Upload in Progress")) {
    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    const auto beside = wxSizerFlags().Border(wxRIGHT | wxTOP, 10);
    buttons->Add(new wxButton(this, exitId, translate("Exit")), beside);
    buttons->Add(new wxButton(this, cancelId, translate("Cancel")), beside);
    // Bound without an id, so it serves both buttons.
    Bind(wxEVT_BUTTON, [this](wxCommandEvent& event) { EndModal(event.GetId()); });
    // The Escape key thus counts as Cancel, and the upload goes on.
    SetEscapeId(cancelId);

    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(makeIconMessage(this, MessageIcon::warning,
                                translate("There is an upload currently in progress. Do you want to exit?"),
                                250));
    column->Add(buttons, wxSizerFlags().CentreHorizontal());
    column->AddSpacer(10);
    SetSizerAndFit(column);
    CentreOnScreen();
}

}  // namespace Ov
