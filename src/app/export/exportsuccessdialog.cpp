/*
 * Builds a modal dialog whose buttons are the user's next steps after an export. Icon and message
 * come first, then the step buttons, then OK, and two handlers bound by button id do the work.
 * Opening the proof leaves the dialog up, while choosing the upload may close it with that
 * button's id as the result, which the caller of ShowModal has to compare. Of the project only its
 * path is kept, and the proof's path is derived from it when needed.
 */
#include "app/export/exportsuccessdialog.h"

#include <wx/button.h>
#include <wx/stattext.h>

#include "app/dialogs/messageboxes.h"
#include "app/widgets/messageicon.h"
#include "engine/export/exportpaths.h"
#include "engine/online/servers.h"
#include "engine/platform/shell.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::Export {

ExportSuccessDialog::ExportSuccessDialog(wxWindow* parent, const wxString& projectPath, bool quick)
    : wxDialog(parent, wxID_ANY, translate(quick ? "Quick export complete" : "Export Complete")),
      m_projectPath(projectPath) {
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    sizer->Add(row, wxSizerFlags().Border(wxBOTTOM, 20));
    row->Add(makeMessageIcon(this, MessageIcon::information),
             wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, 10));
    auto* text = new wxStaticText(this, wxID_ANY, "");
    // SetLabelText escapes ampersands, so a file path that contains "&" is shown in full instead
    // of turning it into a mnemonic.
    text->SetLabelText(
        quick
            ? translate("Success.\n\nYour Quick Proof PDF has been successfully created and saved as:\n\n%s",
                        getProofPath(projectPath))
            : translate(
                  "Master File Successfully Exported\n\nA Proof PDF has been created for you to approve "
                  "your project before uploading."));
    text->Wrap(370);
    row->Add(text, wxSizerFlags().Border(wxRIGHT | wxTOP, 10));

    const auto addStep = [&](int id, const char* label) {
        auto* button = new wxButton(this, id, translate(label));
        // These are minimum sizes: a label that needs 460 pixels gets 460, one that needs 250
        // still gets 400, so long translations aren't cut.
        button->SetMinSize({std::max(400, button->GetBestSize().x), std::max(35, button->GetBestSize().y)});
        sizer->Add(button, wxSizerFlags().Centre().Border(wxLEFT | wxRIGHT | wxTOP, 10));
    };
    addStep(openProof, "1. Check your Proof PDF for errors");
    if (!quick)
        addStep(upload, hasUploader() ? "2. Upload your Master File then order online"
                                      : "How to send your file for printing");
    sizer->AddSpacer(10);
    sizer->Add(new wxButton(this, wxID_OK, translate("OK")), wxSizerFlags().Right().Border(wxALL, 10));
    SetSizerAndFit(sizer);
    Centre();
    Bind(wxEVT_BUTTON, &ExportSuccessDialog::onOpenProof, this, openProof);
    Bind(wxEVT_BUTTON, &ExportSuccessDialog::onUpload, this, upload);
}

void ExportSuccessDialog::onOpenProof(wxCommandEvent&) {
    if (shellOpen(getProofPath(m_projectPath)) == ShellResult::noApplication) {
        tell(translate("The PROOF PDF is not associated with any application"), "Error", wxICON_ERROR, this);
    }
}

void ExportSuccessDialog::onUpload(wxCommandEvent&) {
    if (hasUploader()) {
        // OK ends the dialog with another value, so only this branch makes runExport() return
        // true. The other branch opens a page and leaves the dialog open.
        EndModal(upload);
    } else {
        openLink(AppSettings::getInstance().getHowToSendFileToPrintURL());
    }
}

}  // namespace Ov::Export
