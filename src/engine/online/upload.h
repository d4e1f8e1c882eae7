#pragma once

#include <wx/event.h>

#include "engine/online/uploaderworkitem.h"

namespace Ov {
class WorkQueue;
}

namespace Ov::Uploader {

enum class UploadState {
    idle = 0,
    uploading = 1,
    pausing = 2,
    interrupted = 3,  ///< can go on, also after a restart
    resuming = 4,
    cancelling = 5,
    finishing = 7,
    ended = 8,  ///< completed or cancelled; passes at once
};

/// A Master File on its way to the lab, over as many runs as it takes. It keeps in the preferences what a
/// later start of the program needs to go on, and asks the user nothing. Window thread.
class Upload : public wxEvtHandler {
public:
    class Listener {
    public:
        virtual ~Listener() = default;
        virtual void onStateChanged() = 0;
        virtual void onProgress(int64_t done, int64_t total) = 0;
        virtual void onFinishing(const wxString& text) = 0;
        /// By an error, which the text tells, or without a text by a pause.
        virtual void onInterrupted(const wxString& text) = 0;
        virtual void onCompleted(const wxString& path, const wxString& launchURL) = 0;
        /// Completed or cancelled: there is no file any more.
        virtual void onEnded() = 0;
    };

    Upload(std::shared_ptr<WorkQueue> queue, Listener& listener);
    ~Upload() override;

    UploadState getState() const { return m_state; }
    /// Another file may be taken, and a new upload started.
    bool isFree() const { return m_state == UploadState::idle || m_state == UploadState::ended; }
    /// Can be paused.
    bool isRunning() const {
        return m_state == UploadState::uploading || m_state == UploadState::resuming ||
               m_state == UploadState::finishing;
    }

    /// Null when none is chosen.
    const PrintBookInfo* getFile() const { return m_file.get(); }
    /// False, and the former choice stays, when it is no Master File. Not during a run.
    bool takeFile(const wxString& path);
    /// Reads the file again if the disk has another one by now. False when that is no Master File.
    bool refreshFile();
    /// Whether the disk has the file of which the lab holds the beginning.
    bool isFileUnchanged() const;
    int64_t getBytesTransferred() const { return m_bytesTransferred; }

    const wxString& getEmail() const { return m_email; }
    const wxString& getPassword() const { return m_password; }
    void setLogin(const wxString& email, const wxString& password);
    bool isLoggedIn() const { return m_loggedIn; }
    /// By the latest run.
    bool isLoginRefused() const { return m_loginRefused; }

    /// Takes up what an earlier run of the program has left, whatever has become of the file.
    void restore(const wxString& path, const wxString& uploadID, const wxString& email,
                 int64_t bytesTransferred);

    // Each does nothing in a state that it doesn't fit.
    void start();
    /// While a pause is still taking effect, these two are carried out after it.
    void resume();
    void cancel();
    void pause();

private:
    void run(UploadState state);
    void setState(UploadState state);
    void hashAhead();
    void saveResumeData() const;
    void saveProgress() const;
    void end();
    void onUploaderEvent(UploaderEvent& event);
    void onRunFailed(const wxString& text);
    void onUploadProgressEvent(UploadProgressEvent& event);
    void onUploaderLoginEvent(UploaderLoginEvent& event);

    const std::shared_ptr<WorkQueue> m_queue;
    Listener& m_listener;
    const std::shared_ptr<Communicator::CurlHandle> m_handle;    // keeps the login from run to run
    std::shared_ptr<UploaderWorkItem::Connection> m_connection;  // of the latest run
    UploadState m_state = UploadState::idle;
    bool m_resumeAfterPause = false;

    std::shared_ptr<const PrintBookInfo> m_file;
    wxString m_uploadID;
    int64_t m_bytesTransferred = 0;
    int64_t m_mostSent = INT64_MAX;  // unknown after the program was killed, until the lab answers

    wxString m_email;
    wxString m_password;
    wxString m_lastLoginEmail;
    bool m_loggedIn = false;
    bool m_loginRefused = false;
};

}  // namespace Ov::Uploader
