/*
 * Tells the user why a print file won't open and offers the next step. `hasUploader()` decides
 * title, icon, button text and what the button does, so these must change together.
 */
#include "app/controller/masterfiledialog.h"

#include <wx/button.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include "app/widgets/controlevent.h"
#include "app/widgets/messageicon.h"
#include "engine/core/messagetext.h"
#include "engine/online/servers.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"

namespace Ov {

MasterFileDialog::MasterFileDialog()
    : wxDialog(nullptr, wxID_ANY, translate(hasUploader() ? "Uploader" : "Error")) {
    auto* message = new wxBoxSizer(wxHORIZONTAL);
    const int margins = wxLEFT | wxRIGHT | wxTOP;
    message->Add(makeMessageIcon(this, hasUploader() ? MessageIcon::information : MessageIcon::error),
                 wxSizerFlags(1).Border(margins, 10));
    message->Add(new wxStaticText(
                     this, wxID_ANY,
                     wrapMessageText(
                         translate("You have tried to open a Master File (QBF).\n\nQBF files can't be opened "
                                   "or edited. They contain the high resolution\n\nversion of your file that "
                                   "you send to $partnerCompanyShort for printing and binding.\n\nFor "
                                   "information on sending your QBF, visit $partnerBaseURL."),
                         345)),
                 wxSizerFlags().Expand().Border(margins, 10));

    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    buttons->Add(new wxButton(this, wxID_OK, translate("OK")), wxSizerFlags().Border(wxRIGHT, 20));
    buttons->Add(
        new wxButton(this, actionId, translate(hasUploader() ? "Upload" : "How to send your QBF file")));
    // With an uploader the dialog ends with `actionId`, which tells the code that opened it to
    // start the upload. Without one the help page opens in the browser and the dialog stays, so
    // `actionId` is never returned then.
    bindAction(*this, wxEVT_BUTTON, actionId, [this] {
        if (hasUploader()) return EndModal(actionId);
        launchBrowserOnDataFile("help/overview.htm");
    });

    auto* all = new wxBoxSizer(wxVERTICAL);
    all->Add(message);
    all->Add(buttons, wxSizerFlags().Border(wxALL, 10));
    // Fitting comes before centring, since the position depends on the final size, which the
    // wrapped and translated text determines.
    SetSizerAndFit(all);
    Centre();
}

}  // namespace Ov
