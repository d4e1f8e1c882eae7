// The states of an upload, and what is remembered of it.
#include "engine/online/upload.h"

#include "engine/online/servers.h"
#include "engine/settings/appsettings.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workqueue.h"

namespace Ov::Uploader {

namespace {

// Calculates the hash in the background. The result isn't passed on from here: sendWhole later
// asks the same PrintBookInfo object for it.
class HashWorkItem : public WorkItem {
public:
    explicit HashWorkItem(std::shared_ptr<const PrintBookInfo> file) : m_file(std::move(file)) {}

    std::unique_ptr<WorkItem> clone() const override { return std::make_unique<HashWorkItem>(m_file); }
    int run(wxEvtHandler*) override {
        m_file->getFileHash([this] { return isCancelled(); });
        return RunDiscard;
    }
    bool isSameJob(const WorkItem* other) const override { return other == this; }
    wxString getName() const override { return "HashWorkItem"; }

private:
    const std::shared_ptr<const PrintBookInfo> m_file;
};

AppSettings& settings() {
    return AppSettings::getInstance();
}

}  // namespace

Upload::Upload(std::shared_ptr<WorkQueue> queue, Listener& listener)
    : m_queue(std::move(queue)),
      m_listener(listener),
      m_handle(std::make_shared<Communicator::CurlHandle>()) {
    EventHandlerRegistry::getInstance().add(this);
    Bind(EVT_UPLOADER, &Upload::onUploaderEvent, this);
    Bind(EVT_UPLOAD_PROGRESS, &Upload::onUploadProgressEvent, this);
    Bind(EVT_UPLOADER_LOGIN, &Upload::onUploaderLoginEvent, this);
}

// Leaves the registry through which runs post their events, then stops the run. The connection is
// shared with the work item, so a run that is still winding down can go on using it.
Upload::~Upload() {
    EventHandlerRegistry::getInstance().remove(this);
    if (m_connection) m_connection->cancel();
    m_queue->clear();
}

bool Upload::takeFile(const wxString& path) {
    auto file = std::make_shared<const PrintBookInfo>(path);
    if (!file->isValid()) return false;
    // Replaced only after the check, so that a wrong choice leaves the former file in place.
    m_file = std::move(file);
    hashAhead();
    return true;
}

/// While the user types the password.
void Upload::hashAhead() {
    // An interrupted upload isn't free, so a file that resume reads again isn't hashed here;
    // sendWhole does that if it needs the hash.
    if (!isFree() || !hasServer(settings().getUploaderStartURL())) return;
    m_queue->clear();
    m_queue->add(std::make_unique<HashWorkItem>(m_file));
}

bool Upload::refreshFile() {
    // A file from restore may be invalid, for instance because it was missing then. It gets
    // another try here through its path.
    return m_file && ((m_file->isValid() && m_file->isCurrent()) || takeFile(m_file->getPath()));
}

bool Upload::isFileUnchanged() const {
    wxDateTime stored;
    if (!m_file || !settings().getUploaderFileModifiedTime(stored)) return false;
    const FileStamp now = FileStamp::of(m_file->getPath());
    // As the clock shows them: the stored time doesn't say which of the hours that autumn has twice.
    return now.size == settings().getUploaderFileSize() &&
           now.getModificationTime().FormatISOCombined() == stored.FormatISOCombined();
}

void Upload::setLogin(const wxString& email, const wxString& password) {
    // A new password alone leaves the login as it is. m_lastLoginEmail stays too, which lets run
    // see that the user has changed.
    if (email != m_email) m_loggedIn = false;
    m_email = email;
    m_password = password;
}

void Upload::restore(const wxString& path, const wxString& uploadID, const wxString& email,
                     int64_t bytesTransferred) {
    if (!isFree()) return;
    setLogin(email, m_password);
    // Taken without a validity check, so that the upload can still be shown and cancelled when the
    // file is gone. resume checks it.
    m_file = std::make_shared<const PrintBookInfo>(path);
    m_uploadID = uploadID;
    m_bytesTransferred = bytesTransferred;
    // Progress is saved when the lab accepts and when a run fails, not in between. A program
    // killed after sending 40 MB may have saved 0, and taking that as the limit would make goOn
    // reject the lab's 40 MB.
    m_mostSent = INT64_MAX;
    setState(UploadState::interrupted);
}

void Upload::start() {
    if (!isFree() || !refreshFile()) return;
    settings().clearUploaderState();
    m_uploadID.clear();
    m_bytesTransferred = 0;
    // The old state is cleared first and the new file noted before the run begins; the id follows
    // with the accepted event.
    saveResumeData();
    run(UploadState::uploading);
}

void Upload::resume() {
    // The run still has to end. onRunFailed calls resume again once the state is interrupted.
    if (m_state == UploadState::pausing) m_resumeAfterPause = true;
    if (m_state != UploadState::interrupted || !isFileUnchanged() || !refreshFile()) return;
    saveResumeData();  // the file may have moved
    run(UploadState::resuming);
}

// Hands a copy of all that the run needs to the work item, so later changes of the login don't
// reach a run under way. What the run finds out comes back through events.
void Upload::run(UploadState state) {
    const bool isOtherUser = !m_lastLoginEmail.empty() && m_lastLoginEmail != m_email;
    if (isOtherUser) m_loggedIn = false;
    m_loginRefused = false;
    auto item = std::make_unique<UploaderWorkItem>(
        m_queue->getGeneration(), m_handle, this,
        UploaderWorkItem::Order{m_file, settings().getUploaderStartURL(), m_email, m_password, m_uploadID,
                                m_bytesTransferred, m_mostSent, isOtherUser});
    // Set before the state changes, because pause and cancel use it as soon as the state says that
    // a run is going.
    m_connection = item->getConnection();
    setState(state);
    // Must come before add, or it would take the new run out of the queue as well.
    m_queue->clear();  // a hash that isn't ready is the run's own business, where a pause reaches it
    m_queue->add(std::move(item));
}

void Upload::pause() {
    // Also while a pause is taking effect: a second pause withdraws a resume that is waiting for
    // it.
    m_resumeAfterPause = false;
    if (!isRunning()) return;
    setState(UploadState::pausing);
    m_connection->pause();
}

void Upload::cancel() {
    // Cleared at once, so that a program killed before the run has stopped doesn't offer the
    // upload again.
    settings().clearUploaderState();
    if (m_state == UploadState::interrupted) {
        // No run is left that could send a closing event, so the end comes here. Otherwise the
        // failed event brings it.
        end();
    } else if (isRunning() || m_state == UploadState::pausing) {
        setState(UploadState::cancelling);
        m_connection->cancel();
    }
}

void Upload::setState(UploadState state) {
    m_state = state;
    m_listener.onStateChanged();
}

void Upload::saveResumeData() const {
    settings().setUploaderFileSize(m_file->getStamp().size);
    settings().setUploaderFileModifiedTime(m_file->getStamp().getModificationTime());
    settings().setUploaderFileName(m_file->getPath());  // last: the next start goes by it
}

void Upload::saveProgress() const {
    settings().setUploaderEmailID(m_email);
    settings().setUploaderUploadID(m_uploadID);
    settings().setUploaderBytesTransferred(m_bytesTransferred);
}

void Upload::end() {
    settings().clearUploaderState();
    m_file.reset();
    m_uploadID.clear();
    m_bytesTransferred = 0;
    setState(UploadState::idle);
    m_listener.onEnded();
}

void Upload::onUploaderEvent(UploaderEvent& event) {
    // Every event carries the id and the count as the run knows them, so both are taken over
    // before the code is looked at.
    m_uploadID = event.uploadID;
    m_bytesTransferred = event.bytesSent;
    switch (event.code) {
        case UploaderEvent::accepted:
            m_mostSent = m_bytesTransferred;
            // At once, because a program that is killed has no later.
            if (m_state != UploadState::cancelling) saveProgress();
            // This happens when the lab refuses the finish of a resumed upload and sendWhole
            // starts over.
            if (m_state == UploadState::finishing) setState(UploadState::uploading);  // it begins anew
            break;
        case UploaderEvent::finishing:
            // A pause or cancel asked for meanwhile keeps its state.
            if (!isRunning()) break;
            setState(UploadState::finishing);
            m_listener.onFinishing(event.text);
            break;
        case UploaderEvent::failed:
            onRunFailed(event.text);
            break;
        case UploaderEvent::completed:
            // The lab has the book, whatever was asked for meanwhile.
            settings().clearUploaderState();
            setState(UploadState::ended);
            // Before end, which drops the file whose path is reported here.
            m_listener.onCompleted(m_file->getPath(), event.launchURL);
            end();
            break;
    }
}

void Upload::onRunFailed(const wxString& text) {
    // The run has stopped as asked, so its text is of no interest and nothing is saved.
    if (m_state == UploadState::cancelling) return end();
    const bool isPaused = m_state == UploadState::pausing;
    // If the lab never answered, the true count is still unknown and the limit stays open.
    if (m_mostSent != INT64_MAX) m_mostSent = m_bytesTransferred;
    setState(UploadState::interrupted);
    saveProgress();
    // The flag may be left from a pause that was then cancelled. isPaused keeps it from resuming a
    // later run that failed by an error.
    if (std::exchange(m_resumeAfterPause, false) && isPaused) resume();
    // After a successful resume the state is resuming and there is nothing to report. If the file
    // has changed, resume does nothing and the listener hears of the pause.
    if (m_state == UploadState::interrupted) m_listener.onInterrupted(isPaused ? wxString() : text);
}

void Upload::onUploadProgressEvent(UploadProgressEvent& event) {
    // Progress that was still on its way when the user paused is dropped.
    if (isRunning()) m_listener.onProgress(event.bytesSent, event.total);
}

void Upload::onUploaderLoginEvent(UploaderLoginEvent& event) {
    m_loggedIn = event.loggedIn;
    m_loginRefused = !event.loggedIn;
    if (event.loggedIn) m_lastLoginEmail = m_email;
}

}  // namespace Ov::Uploader
