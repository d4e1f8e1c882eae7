// The conversation with the lab.
#include "engine/online/uploaderworkitem.h"

#include <wx/file.h>

#include "engine/core/exceptiontext.h"
#include "engine/online/comerr.h"
#include "engine/online/uploaderr.h"
#include "engine/settings/translate.h"
#include "engine/work/eventhandlerregistry.h"

namespace Ov {

using namespace Uploader;
using Communicator::ComErr;

namespace {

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

std::unique_ptr<WorkItem> UploaderWorkItem::clone() const {
    return std::make_unique<UploaderWorkItem>(getTag(), m_connection->handle, m_target, m_order);
}

int UploaderWorkItem::run(wxEvtHandler*) {
    try {
        const auto granted = requestUpload();
        transferFile(granted->transferURL, granted->currentFileSize);
        postEvent(translate("Finishing upload..."), UploaderEvent::finishing);
        const wxString launchURL = sendSuccess(granted->successURL);
        postEvent(translate("Upload completed successfully"), UploaderEvent::completed, launchURL);
    } catch (const UploadErr& error) {
        postEvent(describe(error), UploaderEvent::failed);
    } catch (const std::exception& error) {
        postEvent(textOf(error), UploaderEvent::failed);
    }
    return RunDiscard;
}

Request UploaderWorkItem::makeFirstRequest() const {
    if (!m_order.uploadID.empty()) return ResumeRequest(m_order.uploadID);
    const PrintBookInfo& file = *m_order.file;
    const auto isStopped = [this] { return m_connection->ftp.isStopped(); };
    const wxString hash = file.getFileHash(isStopped);
    if (hash.empty()) throw transferError(isStopped() ? CURLE_ABORTED_BY_CALLBACK : CURLE_READ_ERROR);
    return UploadRequest(file.getSoftwareCode(), "", file.getVersion(), file.getOperatingSystem(),
                         m_order.email, file.getStamp().size, file.getFileName(), hash);
}

std::unique_ptr<Response> UploaderWorkItem::requestUpload() {
    const Request request = makeFirstRequest();
    logoutIfRequested();
    auto response = request.send(m_connection->http, m_order.endpoint);
    for (int logins = 0; response->isAccessDenied(); ++logins) {
        if (logins == mostLogins) {
            const wxString& reason = response->errorString;
            throw UploadErr(UploadErr::loginFailed, 0,
                            reason.empty() ? translate("Enter a valid email and password") : reason);
        }
        login();
        response = request.send(m_connection->http, m_order.endpoint);
    }
    if (response->errorCode != 0) throw refusal(*response);
    // A reply of another kind names no upload: the transfer will fail, and the one we know can go on later.
    if (!response->uploadID.empty()) {
        m_order.uploadID = response->uploadID;
        m_order.bytesSent = std::min(response->currentFileSize, m_order.file->getStamp().size);
        postEvent({}, UploaderEvent::accepted);
    }
    return response;
}

void UploaderWorkItem::logoutIfRequested() {
    if (m_order.logoutFirst) LogoutRequest().send(m_connection->http, m_order.endpoint);
}

void UploaderWorkItem::login() {
    if (m_order.email.empty() || m_order.password.empty())
        throw UploadErr(UploadErr::loginFailed, 0, translate("Enter a valid email and password"));
    const auto response =
        LoginRequest(m_order.email, m_order.password).send(m_connection->http, m_order.endpoint);
    if (response->errorCode != 0) throw UploadErr(UploadErr::loginFailed, 0, response->errorString);
    EventHandlerRegistry::getInstance().post(m_target, UploaderLoginEvent("User Logged In", true));
}

void UploaderWorkItem::transferFile(const wxString& address, int64_t resumeOffset) {
    const FileStamp& announced = m_order.file->getStamp();
    wxFile file(m_order.file->getPath());
    const auto requireSameFile = [&] {
        if (FileStamp::ofOpenFile(file.fd()) != announced || !file.IsOpened())
            throw transferError(CURLE_READ_ERROR);
    };
    requireSameFile();
    if (resumeOffset > announced.size) throw transferError(CURLE_BAD_DOWNLOAD_RESUME);
    if (resumeOffset == announced.size) return;
    try {
        m_connection->ftp.upload(file, address, resumeOffset, m_order.bytesSent);
    } catch (const ComErr& error) {
        throw transferError(error);
    }
    requireSameFile();
    if (m_order.bytesSent != announced.size) throw transferError(CURLE_PARTIAL_FILE);
}

wxString UploaderWorkItem::sendSuccess(const wxString& address) {
    const auto response = SuccessRequest(m_order.uploadID).send(m_connection->http, address);
    if (response->errorCode != 0 || response->isAccessDenied() || response->kind == Response::Kind::error)
        throw refusal(*response);
    return response->launchURL;
}

void UploaderWorkItem::postEvent(const wxString& text, UploaderEvent::Code code, const wxString& launchURL) {
    UploaderEvent event;
    event.code = code;
    event.text = text;
    event.launchURL = launchURL;
    event.uploadID = m_order.uploadID;
    event.bytesSent = m_order.bytesSent;
    EventHandlerRegistry::getInstance().post(m_target, event);
}

}  // namespace Ov
