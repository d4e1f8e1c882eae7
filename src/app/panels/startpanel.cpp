/*
 * Builds a start page with a stretching area of centred buttons above a background picture. The
 * open button has no handler here, so its command event travels on to the parent windows, while
 * the upload button is handled here and passes the work to the main window.
 */
#include "app/panels/startpanel.h"

#include "app/dialogs/messageboxes.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchstaticbitmap.h"
#include "app/widgets/switchwindow.h"
#include "engine/online/servers.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr int uploadProject = 10249;
constexpr SwitchColourId ground = SwitchColourId::startPanel;

}  // namespace

StartPanel::StartPanel(wxWindow* parent) : TitledPage(parent, "OPEN PROJECT", SwitchColourId::leftPanel) {
    auto* inner = new SwitchWindow(this, wxID_ANY, ground);
    inner->SetSizer(new wxBoxSizer(wxVERTICAL));
    inner->SetAutoLayout(true);
    const auto addButton = [inner](int id, const char* label, int above) {
        const SwitchBitmapButton::ThreeImages images{"standard-button-h48-l.png", "standard-button-h48-c.png",
                                                     "standard-button-h48-r.png"};
        inner->GetSizer()->Add(new SwitchBitmapButton(inner, id, images, translate(label), "",
                                                      SwitchTextStyleId::startPanelButton, ground),
                               wxSizerFlags().CentreHorizontal().Border(wxTOP, above));
    };
    addButton(wxID_OPEN, "OPEN PROJECT", 25);
    // Without an uploader there is no button, and the handler bound below has nothing here to call
    // it.
    if (hasUploader()) addButton(uploadProject, "UPLOAD PROJECT", 20);
    // Proportion 1 gives the spare height to the buttons' area, so the picture keeps its own
    // height at the bottom.
    GetSizer()->Add(inner, wxSizerFlags(1).Expand());
    GetSizer()->Add(addStaticBitmap("panel-start-bkg.jpg", ground), wxSizerFlags().Expand());
    Bind(wxEVT_BUTTON, &StartPanel::OnUploadProject, this, uploadProject);
}

// The hint appears only if the main window answers true; otherwise this method says nothing.
void StartPanel::OnUploadProject(wxCommandEvent&) {
    if (MainWindow::get()->uploadMasterFile(""))
        tell(translate("Now enter your login details in the right panel and start the upload."), "Uploader");
}

}  // namespace Ov
