#include "app/online/updatecheckdialog.h"

#include <wx/button.h>

#include "app/online/htmlview.h"
#include "app/online/iconmessage.h"
#include "engine/settings/translate.h"
#include "engine/work/errand.h"

namespace Ov {

UpdateCheckDialog::UpdateCheckDialog(const UpdateCheckResult& result)
    : wxDialog(nullptr, wxID_ANY, translate("Check for updates")) {
    auto* page = new HtmlView(this, wxSize(400, 400));
    page->SetPage(result.text);

    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    buttons->AddStretchSpacer();
    const auto addButton = [&](int id, const char* label) {
        auto* button = new wxButton(this, id, translate(label));
        if (buttons->GetItemCount() == 1) button->SetDefault();
        buttons->Add(button, wxSizerFlags().Border(wxALL, 10));
        SetEscapeId(id);
    };
    if (result.status == UpdateCheckResult::updateAvailable) {
        addButton(updateNowId, "Update now");
        addButton(updateLaterId, "Update later");
    } else {
        addButton(wxID_OK, "OK");
    }
    Bind(wxEVT_BUTTON, [this](wxCommandEvent& event) { EndModal(event.GetId()); });

    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(page, wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, 10));
    column->Add(buttons, wxSizerFlags().Expand());
    SetSizerAndFit(column);
    CentreOnScreen();
}

UpdateCheckResult checkForUpdatesBehindBox() {
    wxDialog box(nullptr, wxID_ANY, translate("Check update"));
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(makeIconMessage(&box, MessageIcon::information, translate("Checking for updates"), 264));
    column->Add(new wxButton(&box, wxID_CANCEL, translate("Cancel")),
                wxSizerFlags().Right().Border(wxALL, 10));
    column->SetMinSize(280, -1);
    box.SetSizerAndFit(column);
    box.CentreOnScreen();

    UpdateCheckResult result{UpdateCheckResult::failed};
    const Errand errand([&](const std::atomic<bool>& stop) { result = checkForUpdates(true, stop); },
                        [&] {
                            if (box.IsModal()) box.EndModal(wxID_OK);
                        });
    return box.ShowModal() == wxID_OK ? result : UpdateCheckResult{UpdateCheckResult::skipped};
}

}  // namespace Ov
