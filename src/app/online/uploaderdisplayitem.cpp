// What the user is asked and told on the way of an upload.
#include "app/online/uploaderdisplayitem.h"

#include <wx/evtloop.h>
#include <wx/filedlg.h>
#include <wx/filename.h>
#include <wx/textctrl.h>
#include <wx/utils.h>

#include "app/dialogs/messageboxes.h"
#include "app/online/outsidedialogs.h"
#include "app/online/uploadsuccessdialog.h"
#include "app/widgets/controlevent.h"
#include "engine/core/messagetext.h"
#include "engine/export/exportpaths.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/online/servers.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

using Uploader::UploadState;

namespace {

constexpr int messageWidth = 340;
constexpr const char* exportFolderKey = "/Uploader/ExportFolder";  // of the last export

bool confirmStop() {
    return confirm(translate("The current upload will be stopped if you proceed."), "Upload in Progress");
}

}  // namespace

UploaderDisplayItem::UploaderDisplayItem(wxWindow* parent, std::shared_ptr<WorkQueue> queue)
    : SizerWindow(parent, wxID_ANY), m_upload(std::move(queue), *this) {
    createControls();
    UploaderDisplayItem::onSwitch();
    updateFileInfo();
    bindAction(*this, wxEVT_BUTTON, selectId, [this] { selectFile(); });
    bindAction(*this, wxEVT_BUTTON, startId, [this] { onStartButton(); });
    bindAction(*this, wxEVT_BUTTON, cancelId, [this] { onCancelButton(); });
    bindAction(*this, wxEVT_TEXT_ENTER, passwordId, [this] { onStartButton(); });
}

bool UploaderDisplayItem::selectFile() {
    wxFileDialog dialog(wxGetTopLevelParent(this), translate("Select an QBF to upload"),
                        AppSettings::getInstance().getString(exportFolderKey, ""), "",
                        translate("QBF files (*.qbf)|*.qbf"), wxFD_OPEN | wxFD_FILE_MUST_EXIST);
    dialog.Centre();
    return dialog.ShowModal() == wxID_OK && wxFileExists(dialog.GetPath()) && takeFile(dialog.GetPath());
}

bool UploaderDisplayItem::takeFile(const wxString& path) {
    if (!m_upload.takeFile(path)) {
        tellInvalid(path);
        return false;
    }
    if (m_emailField) m_upload.setLogin(m_emailField->GetValue(), m_passwordField->GetValue());
    // An upload that has begun stays with its account.
    const wxString email = m_upload.getFile()->getEmail();
    if (m_upload.isFree() && email != m_upload.getEmail()) m_upload.setLogin(email, "");
    updateFileInfo();
    showLogin();
    return true;
}

void UploaderDisplayItem::tellInvalid(const wxString& path) const {
    tell(
        wrapMessageText(translate("The file %s is not a valid QBF File.", path.AfterLast('/')), messageWidth),
        "Invalid QBF File", wxICON_ERROR);
}

bool UploaderDisplayItem::setFile(const wxString& path) {
    if (!m_upload.isFree()) {
        if (!path.empty() && !Uploader::PrintBookInfo(path).isValid()) {
            tellInvalid(path);
            return false;
        }
        if (!confirmStop()) return false;
    }
    if (m_upload.isFree()) {  // it may have ended meanwhile
        if (!(path.empty() ? selectFile() : takeFile(path))) return false;
        focusLogin();  // a password typed at once would go into the book's title
        return true;
    }
    // The lab may take its time, and the user be typing elsewhere.
    m_next = [this, path] {
        if (path.empty()) setFile(path);
        if (wxFileExists(path)) takeFile(path);
    };
    cancelUpload();
    return true;
}

void UploaderDisplayItem::offerExportedFile(const wxString& path) {
    AppSettings::getInstance().setString(exportFolderKey, wxPathOnly(path));
    if (m_upload.isFree()) {
        takeFile(path);
    } else {
        m_next = [this, path] {
            if (wxFileExists(path)) takeFile(path);
        };
    }
}

void UploaderDisplayItem::restoreInterruptedUpload(const wxString& path, const wxString& uploadId,
                                                   const wxString& email, int64_t bytesTransferred) {
    if (!m_upload.isFree()) return;
    m_restored = !email.empty();
    m_upload.restore(path, uploadId, email, bytesTransferred);
    checkFileExists();
    updateFileInfo();
    showLogin();
    setProgress(bytesTransferred, m_upload.getFile()->getStamp().size);
}

void UploaderDisplayItem::onStartButton() {
    if (m_upload.isFree()) {
        startUpload();
    } else if (m_upload.isRunning()) {
        pauseUpload();
    } else if (getState() == UploadState::interrupted && checkProjectUnchanged()) {
        resumeUpload();
    }
}

void UploaderDisplayItem::onCancelButton() {
    pauseUpload();
    if (askYesNo(translate("Are you sure you want to cancel this upload?"), "Cancel Upload")) {
        cancelUpload();
    } else {
        resumeUpload();
    }
}

void UploaderDisplayItem::startUpload() {
    if (!m_upload.isFree() || !m_upload.getFile()) return;
    if (!checkFileExists() || !checkFileValid() || !checkProjectUnchanged() || !checkServer() ||
        !checkLoginDetails())
        return;
    updateFileInfo();
    m_upload.start();
}

void UploaderDisplayItem::resumeUpload() {
    if (getState() == UploadState::pausing) return m_upload.resume();  // nothing has changed in that moment
    if (getState() != UploadState::interrupted) return;
    m_restored = false;
    updateControls();
    if (checkFileExists() && checkFileUnchanged() && checkFileValid() && checkServer() && checkLoginDetails())
        m_upload.resume();
}

bool UploaderDisplayItem::isStopping() const {
    return getState() == UploadState::pausing || getState() == UploadState::cancelling;
}

void UploaderDisplayItem::waitUntilStopped() {
    if (!isStopping()) return;
    const wxWindowDisabler nothingElse;
    wxGUIEventLoop loop;
    m_stopLoop = &loop;
    loop.Run();
}

void UploaderDisplayItem::pauseForNow() {
    pauseUpload();
    waitUntilStopped();
    m_isPausedForNow = true;
}

void UploaderDisplayItem::goOn() {
    if (std::exchange(m_isPausedForNow, false)) resumeUpload();
}

bool UploaderDisplayItem::isUploadOf(const wxString& path) const {
    return !m_upload.isFree() && wxFileName(path).SameAs(wxFileName(m_upload.getFile()->getPath()));
}

bool UploaderDisplayItem::stopForExport(const wxString& path, bool asks) {
    if (!isUploadOf(path)) return true;
    if (asks && !confirmStop()) return false;
    isRunning() ? pauseForNow() : waitUntilStopped();
    return true;
}

void UploaderDisplayItem::onExportEnded(const wxString& path) {
    if (isUploadOf(path) && !m_upload.getFile()->isCurrent()) cancelUpload();
    goOn();
}

wxString UploaderDisplayItem::describeFile(const char* format) const {
    return wrapMessageText(translate(format, m_upload.getFile()->getFileName()), messageWidth);
}

bool UploaderDisplayItem::checkServer() const {
    if (hasServer(AppSettings::getInstance().getUploaderStartURL())) return true;
    tell(translate("This copy of $partnerSoftware is not connected to a print lab. Your Master File is ready "
                   "to be sent another way:\n\n%s",
                   m_upload.getFile()->getPath()),
         "Uploader");
    return false;
}

bool UploaderDisplayItem::checkFileExists() {
    if (wxFileExists(m_upload.getFile()->getPath())) return true;
    return confirm(
               describeFile(
                   "The file %s can no longer be found at the original location. Use the Select File button "
                   "to locate the file, or use the Export tab to re-export your file."),
               "File not Found") &&
           selectFile();
}

bool UploaderDisplayItem::checkFileUnchanged() {
    if (m_upload.isFileUnchanged()) return true;
    tell(describeFile("The file %s has been modified. Unable to resume"), "File Modified", wxICON_ERROR);
    cancelUpload();
    return false;
}

bool UploaderDisplayItem::checkFileValid() {
    if (m_upload.refreshFile()) return true;
    tellInvalid(m_upload.getFile()->getPath());
    return false;
}

bool UploaderDisplayItem::checkProjectUnchanged() const {
    const Uploader::PrintBookInfo& file = *m_upload.getFile();
    const auto open = windowDocument();
    const bool isOpen = open && Export::getMasterFilePath(open->getFilePath()) == file.getPath();
    const wxString project = isOpen ? open->getFilePath() : Export::getProjectPath(file.getPath());
    const bool isSaved = FileStamp::of(project).getModificationTime() > file.getStamp().getModificationTime();
    if (!isSaved && !(isOpen && open->isModified())) return true;
    return confirm(
        describeFile("The project was changed or saved after %s was exported. To have later changes "
                     "printed, click Cancel and export it again."),
        "Uploader");
}

bool UploaderDisplayItem::checkLoginDetails() {
    if (!m_emailField) return true;
    m_upload.setLogin(m_emailField->GetValue(), m_passwordField->GetValue());
    const bool hasEmail = !m_upload.getEmail().empty();
    const bool hasPassword = !m_upload.getPassword().empty();
    if (hasEmail && hasPassword) return true;
    tell(translate(hasEmail      ? "Enter the password used when registering with $partnerCompanyShort"
                   : hasPassword ? "Enter the email address used when registering with $partnerCompanyShort"
                                 : "Enter the email address and password used when registering with "
                                   "$partnerCompanyShort"),
         "Uploader");
    focusLogin();
    return false;
}

void UploaderDisplayItem::focusLogin() {
    if (m_emailField && IsShownOnScreen())
        (m_upload.getEmail().empty() ? m_emailField : m_passwordField)->SetFocus();
}

void UploaderDisplayItem::onStateChanged() {
    if (m_upload.isRunning()) setStatus(translate("Connecting to server..."));
    updateControls();
    if (m_stopLoop && !isStopping()) std::exchange(m_stopLoop, nullptr)->ScheduleExit();
}

void UploaderDisplayItem::onFinishing(const wxString& text) {
    setProgress(1, 1);
    setStatus(text);
}

void UploaderDisplayItem::onInterrupted(const wxString& text) {
    setProgress(m_upload.getBytesTransferred(), m_upload.getFile()->getStamp().size);
    if (text.empty()) return;
    callOutsideDialogs(*this, [this, text] {
        if (getState() != UploadState::interrupted) return;  // it may have gone on or ended meanwhile
        // Another program has written there: nothing is left to go on with.
        if (wxFileExists(m_upload.getFile()->getPath()) && !checkFileUnchanged()) return;
        wxWindow* const focus = FindFocus();
        const bool isTypingElsewhere = dynamic_cast<wxTextEntryBase*>(focus) && !IsDescendant(focus);
        tell(text, "Uploader", wxICON_ERROR | wxSTAY_ON_TOP);
        if (m_upload.isLoginRefused() && !isTypingElsewhere) focusLogin();
    });
}

void UploaderDisplayItem::onCompleted(const wxString& path, const wxString& launchURL) {
    setStatus(translate("Upload completed successfully"));
    callOutsideDialogs(*this,
                       [path, launchURL] { Uploader::UploadSuccessDialog(path, launchURL).ShowModal(); });
}

void UploaderDisplayItem::onEnded() {
    m_restored = false;
    updateFileInfo();
    if (const auto next = std::exchange(m_next, nullptr)) next();
}

}  // namespace Ov
