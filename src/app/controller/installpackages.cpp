// Installing packages and a custom branding while the program runs.
#include <wx/filedlg.h>

#include "app/controller/frame.h"
#include "app/dialogs/messageboxes.h"
#include "app/layout/canvaspanel.h"
#include "app/online/hotpackinstallevent.h"
#include "app/online/htmlpanel.h"
#include "app/online/outsidedialogs.h"
#include "app/online/packageoffers.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/panels/leftpanel.h"
#include "app/panels/rightpanel.h"
#include "app/starttab/panel.h"
#include "engine/media/store.h"
#include "engine/settings/brandingconfig.h"
#include "engine/settings/translate.h"

namespace Ov {

bool Frame::offerMissingPackages(const std::set<wxString>& names) {
    // The Ov:: prefix is needed because this member hides the free function of the same name. The
    // lambda lets that function start the installation and get back the set of what was installed.
    return Ov::offerMissingPackages(names, [this] { return installContent(); });
}

bool Frame::offerPackageUpdates(const std::set<wxString>& names) {
    return Ov::offerPackageUpdates(names, [this] { return installContent(); });
}

void Frame::startHotPackInstall(bool brandingImport) {
    // The event queue takes ownership of the event, and this call returns before anything is
    // installed. The work starts in OnHotPackInstall() once the event loop gets there.
    QueueEvent(new HotPackInstallEvent(brandingImport ? PackageInstaller::Kind::branding
                                                      : PackageInstaller::Kind::content));
}

void Frame::OnHotPackInstall(HotPackInstallEvent& event) {
    // The kind is copied into the lambda, so that the work doesn't depend on how long the event
    // lives.
    callOutsideDialogs(*this, [this, kind = event.kind] {
        if (kind == PackageInstaller::Kind::content) {
            installContent();
        } else {
            installBranding();
        }
        Raise();
    });
}

std::set<wxString> Frame::installContent() {
    PackageInstaller installer(PackageInstaller::Kind::content);
    // Comes before the installer runs and pairs with reloadContent() in the callback below.
    getLeftPanel()->noteContent();
    // Before the user is told: behind the message the window paints, and would show what was replaced.
    runInstaller(installer, [this] {
        // The store is rescanned and its item caches are dropped first, so that the panels
        // reloaded after it don't fill themselves from the old state.
        Media::Store::instance().rescanPackages();
        Media::Store::instance().releaseItemCaches();
        getLeftPanel()->reloadContent();
        getRightPanel()->getUpdater()->reload();
        if (m_activeTab == MainTab::start) m_startPanel->rerunScript();
    });
    return installer.getInstalled();
}

void Frame::OnImportBranding(wxCommandEvent&) {
    wxFileDialog dialog(this, translate("Select custom branding file"), "", "",
                        translate("$partnerCompanyShort resource files (*.qbr)|*.qbr"),
                        wxFD_OPEN | wxFD_FILE_MUST_EXIST);
    dialog.Centre();
    if (dialog.ShowModal() != wxID_OK) return;
    // Checked before removeInstallFiles(), so choosing a wrong file leaves earlier install files
    // alone.
    if (!PackageInstaller::isSoundBranding(dialog.GetPath())) {
        return tell(
            translate("The selected file is not a valid branding file. Please check that you selected the "
                      "correct file."),
            "Error", wxICON_ERROR);
    }
    removeInstallFiles();
    // The installation is queued only when the index could be written; otherwise control drops to
    // the message below.
    if (appendToInstallIndex({{dialog.GetPath(), "res0.zip"}})) return startHotPackInstall(true);
    tell(translate("The branding was not successfully imported. Contact customer service for assistance."),
         "Error", wxICON_ERROR);
}

void Frame::installBranding() {
    PackageInstaller installer(PackageInstaller::Kind::branding);
    runInstaller(installer, [&] {
        if (!installer.getInstalled().empty()) BrandingConfig::getInstance().reloadCustomArchive();
    });
    // An empty set means that nothing was installed. The custom archive wasn't reloaded in that
    // case either, so leave before the preview and the redrawing.
    if (installer.getInstalled().empty()) {
        return tell(
            translate(
                "The branding was not successfully imported. Contact customer service for assistance.\n\n%s",
                installer.getSystemError()),
            "Error", wxICON_ERROR);
    }
    showCustomBranding();
    // The logo images are released before the canvases refresh, or the old logo could be drawn
    // again.
    m_canvasPanel->releaseCoverLogoImages();
    refreshCanvasImages();
    m_canvasPanel->getPageThumbs()->refreshPage(-1);
}

}  // namespace Ov
