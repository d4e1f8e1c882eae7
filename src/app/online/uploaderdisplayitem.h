#pragma once

#include <functional>

#include "app/widgets/sizerwindow.h"
#include "engine/online/upload.h"

class wxEventLoopBase;
class wxGauge;
class wxTextCtrl;

namespace Ov {

class SwitchBitmapButton;
class SwitchHyperLinkCtrl;

/// Where the user chooses a Master File, logs in, and starts, pauses, resumes or cancels its upload. It asks
/// and shows; the upload itself is the engine's.
class UploaderDisplayItem : public SizerWindow, public SwitchObject, Uploader::Upload::Listener {
public:
    enum Id { selectId = 10249, startId, cancelId, emailId, passwordId };

    UploaderDisplayItem(wxWindow* parent, std::shared_ptr<WorkQueue> queue);

    /// Asks for the file. True when the user has chosen a Master File.
    bool selectFile();
    /// An empty path asks for one. An upload that isn't over is given up for it, if the user agrees.
    bool setFile(const wxString& path);
    /// Taken once no upload is under way. The keyboard stays where it is.
    void offerExportedFile(const wxString& path);
    void restoreInterruptedUpload(const wxString& path, const wxString& uploadId, const wxString& email,
                                  int64_t bytesTransferred);

    Uploader::UploadState getState() const { return m_upload.getState(); }
    bool isRunning() const { return m_upload.isRunning(); }
    void startUpload();
    void resumeUpload();
    void pauseUpload() { m_upload.pause(); }
    void cancelUpload() { m_upload.cancel(); }
    /// Returns when a pause or cancel has taken effect, which is a matter of moments. The user can do nothing
    /// meanwhile.
    void waitUntilStopped();
    /// For an exit or an export: what this pauses goes on if that comes to nothing.
    void pauseForNow();
    void goOn();
    /// Before an export replaces or deletes this Master File: its upload is stopped. False when the user, if
    /// asked, would rather have that go on.
    bool stopForExport(const wxString& path, bool asks);
    /// The upload ends if its file has gone, and goes on if the export has left it alone.
    void onExportEnded(const wxString& path);

    void onSwitch() override;

private:
    // uploaderlayout.cpp
    void createControls();
    SwitchStaticText* addLine(const wxString& text, int above);
    void addLoginFields();
    void updateControls();
    void updateFileInfo();
    void showLogin();
    void setStatus(const wxString& text);
    void setProgress(int64_t done, int64_t total);

    bool takeFile(const wxString& path);
    void tellInvalid(const wxString& path) const;
    bool isUploadOf(const wxString& path) const;
    wxString describeFile(const char* format) const;
    bool checkServer() const;
    bool checkFileExists();
    bool checkFileUnchanged();
    bool checkFileValid();
    /// What was corrected since the export wouldn't be printed.
    bool checkProjectUnchanged() const;
    bool checkLoginDetails();
    /// Puts the cursor where the login goes on.
    void focusLogin();
    bool isStopping() const;
    void onStartButton();
    void onCancelButton();

    void onStateChanged() override;
    void onProgress(int64_t done, int64_t total) override { setProgress(done, total); }
    void onFinishing(const wxString& text) override;
    void onInterrupted(const wxString& text) override;
    void onCompleted(const wxString& path, const wxString& launchURL) override;
    void onEnded() override;

    Uploader::Upload m_upload;
    bool m_restored = false;       // and not resumed since
    std::function<void()> m_next;  // takes another file when the upload has ended
    bool m_isPausedForNow = false;
    wxEventLoopBase* m_stopLoop = nullptr;

    SwitchBitmapButton* m_startButton = nullptr;
    wxString m_startLabel;
    SwitchStaticText* m_fileLabel = nullptr;
    SwitchStaticText* m_productLabel = nullptr;
    SwitchStaticText* m_sizeLabel = nullptr;
    SwitchStaticText* m_statusLine = nullptr;
    wxGauge* m_gauge = nullptr;
    // null where the lab wants no login
    wxTextCtrl* m_emailField = nullptr;
    wxTextCtrl* m_passwordField = nullptr;
    SwitchHyperLinkCtrl* m_registerLink = nullptr;
    SwitchHyperLinkCtrl* m_passwordLink = nullptr;
};

}  // namespace Ov
