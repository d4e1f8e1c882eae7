// What the main window does with the partner's servers: uploads, the update check, crash reports.
#include "app/controller/app.h"
#include "app/controller/frame.h"
#include "app/dialogs/messageboxes.h"
#include "app/online/closeappdialog.h"
#include "app/online/htmlpanel.h"
#include "app/online/htmlrenderer.h"
#include "app/online/outsidedialogs.h"
#include "app/online/quickhelppanel.h"
#include "app/online/updatecheckdialog.h"
#include "app/online/uploaderdisplayitem.h"
#include "app/panels/rightpanel.h"
#include "app/widgets/commandid.h"
#include "engine/core/messagetext.h"
#include "engine/online/crashreports.h"
#include "engine/online/servers.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/work/errand.h"

namespace Ov {

using Uploader::UploadState;

void Frame::showQuickHelp(int step) {
    getRightPanel()->getQuickHelp()->showStep(step);
}

// True means that the uploader has taken the file now. Without an uploader, or if it turns the
// file down, the answer is false.
bool Frame::uploadMasterFile(const wxString& path) {
    UploaderDisplayItem* uploader = getRightPanel()->getUploader();
    if (!uploader) return false;
    showPanelTab(m_rightColumn, CommandId::uploaderTab);
    // The file is asked for only when the upload before it has ended.
    const bool isChoiceLater = path.empty() && uploader->getState() != UploadState::idle;
    // The state was read before this call, which may change it. `setFile` stands on the left so
    // that it runs in any case: with an empty path and a busy uploader it is still called, but the
    // answer is false. With a path given, its own result counts.
    return uploader->setFile(path) && !isChoiceLater;
}

// Unlike `uploadMasterFile`, this hands the file over as an offer and has no result to report.
void Frame::offerMasterFile(const wxString& path) {
    UploaderDisplayItem* uploader = getRightPanel()->getUploader();
    if (!uploader) return;
    getRightPanel()->setActiveTab(CommandId::uploaderTab);
    uploader->offerExportedFile(path);
}

// True lets the export go on, which is also the answer when there is no uploader. The second
// argument is false during a batch export.
bool Frame::stopUploadForExport(const wxString& masterFile) {
    UploaderDisplayItem* uploader = getRightPanel()->getUploader();
    return !uploader || uploader->stopForExport(masterFile, !isBatchExporting());
}

void Frame::onExportEnded(const wxString& masterFile) {
    if (UploaderDisplayItem* uploader = getRightPanel()->getUploader()) uploader->onExportEnded(masterFile);
}

void Frame::setPendingFile(const wxString& path) {
    // The cast gives null when the application is of another class or there is none, and the path
    // is then dropped.
    if (auto* app = dynamic_cast<App*>(wxTheApp)) app->setPendingFile(path);
}

void Frame::promptResumeUpload() {
    AppSettings& settings = AppSettings::getInstance();
    const wxString path = settings.getUploaderFileName();
    // An empty stored name means that no upload was left over, and then the panel isn't even asked
    // for its uploader.
    UploaderDisplayItem* uploader = path.empty() ? nullptr : getRightPanel()->getUploader();
    if (!uploader) return;
    const wxString question = translate(
        "The file %s was not completely uploaded. Do you wish to resume this upload?", path.AfterLast('/'));
    // A refusal also wipes the stored state, so the same question doesn't return at the next
    // start. After consent, the stored ids and byte count are what the upload needs to carry on.
    if (!confirm(wrapMessageText(question, 340), "Upload Incomplete")) return settings.clearUploaderState();
    showPanelTab(m_rightColumn, CommandId::uploaderTab);
    uploader->restoreInterruptedUpload(path, settings.getUploaderUploadID(), settings.getUploaderEmailID(),
                                       settings.getUploaderBytesTransferred());
}

void Frame::showInterruptedUpload() {
    const UploaderDisplayItem* uploader = getRightPanel()->getUploader();
    if (uploader && uploader->getState() == UploadState::interrupted)
        showPanelTab(m_rightColumn, CommandId::uploaderTab);
}

bool Frame::downloadBlocksClose() {
    if (!HtmlRenderer::isDownloadInProgress()) return false;
    tell(translate("The program can't be closed while a download is in progress."), "Updater - Downloader",
         wxICON_INFORMATION | wxSTAY_ON_TOP);
    return true;
}

// True keeps the program open. The wait comes first, so that an upload which is just stopping no
// longer counts as running and raises no question. A running one is paused while the dialog is up,
// and goes on only if the user chooses to stay.
bool Frame::uploadBlocksClose() {
    UploaderDisplayItem* uploader = getRightPanel()->getUploader();
    if (!uploader) return false;
    uploader->waitUntilStopped();
    if (!uploader->isRunning()) return false;
    uploader->pauseUpload();
    showPanelTab(m_rightColumn, CommandId::uploaderTab);
    const bool exits = CloseAppDialog().ShowModal() == CloseAppDialog::exitId;
    uploader->pauseForNow();
    if (!exits) uploader->goOn();
    return !exits;
}

void Frame::OnCheckForUpdates(wxCommandEvent&) {
    // Without a server the check ends here, before the box appears or anything is sent.
    if (!hasServer(AppSettings::getInstance().getVersionCheckURL())) return tellNoServer();
    const UpdateCheckResult result = checkForUpdatesBehindBox();
    switch (result.status) {
        case UpdateCheckResult::offline:
            return tell(
                wrapMessageText(translate("To check for updates, you need \nto be connected to the Internet"),
                                264),
                "Update Check", wxICON_ERROR);
        case UpdateCheckResult::noUpdates:
            return tell(translate("You are running the latest version of $partnerSoftware"),
                        "Check for updates");
        case UpdateCheckResult::updateAvailable:
            return offerUpdate(result);
        case UpdateCheckResult::failed:
            return tell(translate("Error: There has been a problem connecting to the Internet\nor the server "
                                  "may be down. Check your connection and try again later.\n\n%s",
                                  result.text.Left(500)),  // a server may send a whole page
                        "Check for updates");
        case UpdateCheckResult::skipped:
            return;
    }
}

// The check at the start speaks up only about an available update. Being offline, a failure or no
// news pass in silence, while the menu command reports each of them.
void Frame::startUpdateCheck() {
    if (AppSettings::getInstance().getDisableAutomaticUpdateCheck() || !isUpdateCheckDue()) return;
    // Both functions and the later call share this result, so it lives until the last of them is
    // gone, long after this method has returned.
    const auto result = std::make_shared<UpdateCheckResult>();
    m_errands.push_back(std::make_shared<Errand>(
        [result](const std::atomic<bool>& stop) { *result = checkForUpdates(false, stop); },
        [this, result] {
            if (result->status != UpdateCheckResult::updateAvailable) return;
            // `CallAfter` moves the offer to a later turn of the event loop, so its modal dialog
            // doesn't run inside the errand's own callback.
            CallAfter(
                [this, result] { callOutsideDialogs(*this, [this, result] { offerUpdate(*result); }); });
        }));
}

void Frame::offerUpdate(const UpdateCheckResult& result) {
    if (UpdateCheckDialog(result).ShowModal() != UpdateCheckDialog::updateNowId) return;
    showPanelTab(m_rightColumn, CommandId::updaterTab);
    // Without a link the updater tab is still shown, but its page stays as it is.
    if (!result.link.empty()) getRightPanel()->getUpdater()->followLink(result.link, result.target);
}

void Frame::offerCrashReports() {
    const std::vector<wxString> reports = findNewCrashReports();
    // With no server the reports are neither offered nor declined, so they can still be offered at
    // a later start.
    if (reports.empty() || !hasServer(getCrashReportURL())) return;
    if (!askYesNo(
            translate("$partnerSoftware ran into a problem when you last used it. Would you like to send a "
                      "report to $partnerCompanyShort?\n\nThe report holds technical details and the "
                      "program's log, which may name your files. It holds none of your photos."),
            "Problem Report")) {
        // Each report is marked as declined, not just the first, since the one question covered
        // them all.
        for (const wxString& report : reports) declineCrashReport(report);
        return;
    }
    // The list is copied into the function, because the local one ends with this method. The stop
    // flag goes along to each report, so that closing needn't wait for the whole list.
    m_errands.push_back(std::make_shared<Errand>([reports](const std::atomic<bool>& stop) {
        for (const wxString& report : reports) sendCrashReport(report, stop);
    }));
}

}  // namespace Ov
