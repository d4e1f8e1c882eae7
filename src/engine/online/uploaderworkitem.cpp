// The conversation with the lab.
#include "engine/online/uploaderworkitem.h"

#include <wx/file.h>
#include <wx/utils.h>

#include <chrono>

#include "engine/core/exceptiontext.h"
#include "engine/online/comerr.h"
#include "engine/online/uploaderr.h"
#include "engine/settings/translate.h"
#include "engine/work/eventhandlerregistry.h"

namespace Ov {

using namespace Uploader;
using Communicator::ComErr;

namespace {

// With three logins a request is sent at most four times.
constexpr int mostLogins = 3;

UploadErr transferError(const ComErr& error) {
    return {UploadErr::transferFailed, error.value, error.message()};
}

UploadErr transferError(CURLcode result) {
    return transferError(ComErr::ofFileTransfer(result));
}

UploadErr refusal(const Response& response) {
    return {UploadErr::refused, response.errorCode, response.errorString};
}

wxString describe(const UploadErr& error) {
    // A server may refuse without a word; the numbers are then all there is to show.
    return error.code == UploadErr::loginFailed || error.text.empty() ? error.userMessage() : error.message();
}

}  // namespace

UploaderWorkItem::UploaderWorkItem(std::intptr_t generation, std::shared_ptr<Communicator::CurlHandle> handle,
                                   wxEvtHandler* target, Order order)
    : WorkItem(generation),
      m_target(target),
      m_order(std::move(order)),
      m_connection(std::make_shared<Connection>(std::move(handle), target)) {}

// The clone shares the curl handle, and with it the login, but gets a Connection of its own.
std::unique_ptr<WorkItem> UploaderWorkItem::clone() const {
    return std::make_unique<UploaderWorkItem>(getTag(), m_connection->handle, m_target, m_order);
}

// Tries to continue a known upload and sends the whole file if there is none or goOn gives up.
// Errors end up here as exceptions, so each way out posts one closing event, completed or failed,
// for which Upload waits before it leaves a running, pausing or cancelling state.
int UploaderWorkItem::run(wxEvtHandler*) {
    try {
        // The handle keeps the login from run to run; without this the new user's book would be
        // sent under the former user's login.
        if (m_order.logoutFirst) LogoutRequest().send(m_connection->http, m_order.endpoint);
        std::optional<wxString> launchURL;
        if (!m_order.uploadID.empty()) launchURL = goOn();
        if (!launchURL) launchURL = sendWhole();
        postEvent(translate("Upload completed successfully"), UploaderEvent::completed, *launchURL);
    } catch (const UploadErr& error) {
        // Posted ahead of the failed event, so that the refusal is noted before the listener is
        // told of the interruption.
        if (error.code == UploadErr::loginFailed) postLogin(false);
        postEvent(describe(error), UploaderEvent::failed);
    } catch (const std::exception& error) {
        postEvent(textOf(error), UploaderEvent::failed);
    }
    return RunDiscard;
}

/// A refusal means that the lab doesn't know the upload any more, or that what it has pieced together isn't
/// the file; or its FTP server takes whole files only.
std::optional<wxString> UploaderWorkItem::goOn() {
    const int64_t size = m_order.file->getStamp().size;
    const ResumeRequest request(m_order.uploadID);
    try {
        auto granted = requestUntilSizeStandsStill(request);
        const int64_t offset = granted->currentFileSize;
        // The lab can't rightly hold more than was sent. With a size of 100 and 60 sent, an offset
        // of 80 means foreign bytes, and the empty result leads to sendWhole.
        if (granted->uploadID.empty() || offset > std::min(size, m_order.mostSent)) return {};
        accept(*granted);
        // At offset == size all bytes have arrived earlier and only the finish is left.
        if (offset < size) {
            transferFile(granted->transferURL, offset);
            // After an appended part the lab is asked for its size again: 60 bytes sent from
            // offset 40 should give 100, and 120 would show that another connection has added to
            // it.
            if (offset > 0) granted = requestTransfer(request);
        }
        if (granted->currentFileSize > size) return {};  // something else has arrived, too
        return finish(granted->successURL);
    } catch (const UploadErr& error) {
        const bool takesNothingMore =
            error.code == UploadErr::transferFailed && error.value == CURLE_UPLOAD_FAILED;
        // A pause, a lost connection or a failed login goes on to run, and the upload can be
        // continued later. Only a refusal or a server that won't take the rest is worth a fresh
        // start.
        if (error.code != UploadErr::refused && !takesNothingMore) throw;
        return {};
    }
}

wxString UploaderWorkItem::sendWhole() {
    const PrintBookInfo& file = *m_order.file;
    const auto isStopped = [this] { return m_connection->ftp.isStopped(); };
    // Quick if the hash was finished while the user typed; otherwise it is calculated now, and a
    // pause can break it off.
    const wxString hash = file.getFileHash(isStopped);
    // An empty hash means either a stop or an unreadable file, and the flag tells which.
    if (hash.empty()) throw transferError(isStopped() ? CURLE_ABORTED_BY_CALLBACK : CURLE_READ_ERROR);
    const auto granted = requestTransfer(UploadRequest(file.getSoftwareCode(), "", file.getVersion(),
                                                       file.getOperatingSystem(), m_order.email,
                                                       file.getStamp().size, file.getFileName(), hash));
    // A reply of another kind names no upload: the transfer will fail, and the one we know can go on later.
    if (!granted->uploadID.empty()) accept(*granted);
    transferFile(granted->transferURL, 0);
    return finish(granted->successURL);
}

/// Logs in where the lab wants that, also when a long upload has outlived the login.
std::unique_ptr<Response> UploaderWorkItem::ask(const Request& request, const wxString& address) {
    auto response = request.send(m_connection->http, address);
    // login throws when the lab turns the user down. The count is for a lab that accepts the login
    // and still denies access, which would otherwise go on without end.
    for (int logins = 0; response->isAccessDenied(); ++logins) {
        if (logins == mostLogins) {
            const wxString& reason = response->errorString;
            throw UploadErr(UploadErr::loginFailed, 0,
                            reason.empty() ? translate("Enter a valid email and password") : reason);
        }
        login();
        response = request.send(m_connection->http, address);
    }
    return response;
}

std::unique_ptr<Response> UploaderWorkItem::requestTransfer(const Request& request) {
    auto response = ask(request, m_order.endpoint);
    // Callers can rely on a response without an error code; goOn takes the exception as a sign to
    // start over.
    if (response->errorCode != 0) throw refusal(*response);
    return response;
}

/// The lab may still be busy with what came through an earlier connection.
std::unique_ptr<Response> UploaderWorkItem::requestUntilSizeStandsStill(const Request& request) {
    constexpr auto pause = std::chrono::seconds(1);
    auto response = requestTransfer(request);
    // Starting from -1 makes sure of a second request. Sizes of 40, 55 and 55 take three requests,
    // with a second between them.
    for (int64_t before = -1; response->currentFileSize != before;) {
        before = response->currentFileSize;
        const auto end = std::chrono::steady_clock::now() + pause;
        while (std::chrono::steady_clock::now() < end && !m_connection->http.isStopped()) wxMilliSleep(20);
        // After a stop the wait ends early, and the request is made on the stopped connection.
        response = requestTransfer(request);
    }
    return response;
}

void UploaderWorkItem::accept(const Response& granted) {
    // Kept in the order, from which postEvent fills each later event. The count starts at what the
    // lab holds, so an upload continued at 40 doesn't report 0.
    m_order.uploadID = granted.uploadID;
    m_order.bytesSent = granted.currentFileSize;
    postEvent({}, UploaderEvent::accepted);
}

void UploaderWorkItem::login() {
    // Without both there is nothing to send, and the user is asked to enter them.
    if (m_order.email.empty() || m_order.password.empty())
        throw UploadErr(UploadErr::loginFailed, 0, translate("Enter a valid email and password"));
    const auto response =
        LoginRequest(m_order.email, m_order.password).send(m_connection->http, m_order.endpoint);
    if (response->errorCode != 0) throw UploadErr(UploadErr::loginFailed, 0, response->errorString);
    postLogin(true);
}

void UploaderWorkItem::transferFile(const wxString& address, int64_t resumeOffset) {
    const FileStamp& announced = m_order.file->getStamp();
    // Opened once for the whole transfer: if the path gets another file meanwhile, reading goes on
    // in this one.
    wxFile file(m_order.file->getPath());
    const auto requireSameFile = [&] {
        if (FileStamp::ofOpenFile(file.fd()) != announced || !file.IsOpened())
            throw transferError(CURLE_READ_ERROR);
    };
    // The size and hash given to the lab belong to the announced file, so the opened one must have
    // the same stamp before a byte is sent.
    requireSameFile();
    try {
        // The count goes on in m_order.bytesSent, so that after a failure the closing event tells
        // how far it came.
        m_connection->ftp.upload(file, address, resumeOffset, m_order.bytesSent);
    } catch (const ComErr& error) {
        // goOn and run tell errors apart by the UploadErr code, so curl's errors are wrapped in
        // one here.
        throw transferError(error);
    }
    // Catches a file that was written to in place while it was being read.
    requireSameFile();
    // From offset 40, a file of 100 needs 60 more bytes to get past this line.
    if (m_order.bytesSent != announced.size) throw transferError(CURLE_PARTIAL_FILE);
}

/// An export puts a new file in the old one's place, of which a run goes on reading. The lab must not print
/// what the user has corrected meanwhile.
void UploaderWorkItem::requireNoNewerFile() const {
    const FileStamp now = FileStamp::of(m_order.file->getPath());
    // An empty stamp means that nothing is at the path. That is no newer version, and the bytes
    // have been sent already.
    const bool isMoved = now == FileStamp();
    if (!isMoved && now != m_order.file->getStamp()) throw transferError(CURLE_READ_ERROR);
}

wxString UploaderWorkItem::finish(const wxString& address) {
    requireNoNewerFile();
    postEvent(translate("Finishing upload..."), UploaderEvent::finishing);
    const auto response = ask(SuccessRequest(m_order.uploadID), address);
    // A reply of the error kind counts as a refusal even if its code is 0. goOn then starts over,
    // while after sendWhole the run fails.
    if (response->errorCode != 0 || response->kind == Response::Kind::error) throw refusal(*response);
    // The request may take a while, with logins in between, so an export during that time is
    // caught before completion is reported.
    requireNoNewerFile();
    return response->launchURL;
}

void UploaderWorkItem::postLogin(bool loggedIn) {
    // Posted through the registry, which Upload leaves in its destructor, and not to the target
    // directly: the run may outlast the window's object.
    EventHandlerRegistry::getInstance().post(
        m_target, UploaderLoginEvent(loggedIn ? "User Logged In" : "Login refused", loggedIn));
}

void UploaderWorkItem::postEvent(const wxString& text, UploaderEvent::Code code, const wxString& launchURL) {
    UploaderEvent event;
    event.code = code;
    event.text = text;
    event.launchURL = launchURL;
    // Filled in for every code, because onUploaderEvent overwrites its own id and count with these
    // each time.
    event.uploadID = m_order.uploadID;
    event.bytesSent = m_order.bytesSent;
    EventHandlerRegistry::getInstance().post(m_target, event);
}

}  // namespace Ov
