// Requests to the lab over HTTP, and the file over FTP.
#include "engine/online/protocolmanager.h"

#include <wx/file.h>

#include "engine/online/comerr.h"
#include "engine/online/transferlog.h"
#include "engine/online/uploaderevents.h"
#include "engine/platform/utf8.h"
#include "engine/settings/appsettings.h"
#include "engine/work/eventhandlerregistry.h"

namespace Ov::Communicator {

void ProtocolManager::log(const wxString& text) {
    if (AppSettings::getInstance().getEnableUploaderLogging()) UploadLog::instance().write(text);
}

// A transfer remembers one refused option, the first, and this looks it up: with CURLOPT_URL
// refused in `sendMessage` the error carries category 2, step 6. Nothing is thrown for an option
// that the table lacks; the caller then reports the plain result.
void ProtocolManager::checkOptions(const Transfer& transfer, CURLcode result,
                                   std::span<const OptionCode> codes) {
    for (const OptionCode& code : codes) {
        if (transfer.getRefusedOption() == code.option) throw ComErr(code.category, code.step, result);
    }
}

// The stop test refers to this manager, which must therefore outlive the transfer. A cancel or
// pause from another thread takes effect when the transfer next asks. Without a log function the
// transfer also turns off the library's verbose output.
Transfer::Observer ProtocolManager::makeObserver(bool logged) const {
    Transfer::Observer observer{.isStopped = [this] { return isStopped(); }};
    if (logged && AppSettings::getInstance().getEnableUploaderLogging()) observer.log = log;
    return observer;
}

// All three tags must be there, in any order and in exactly this spelling.
bool HTTPManager::isLoginRequest(const wxString& request) {
    return request.Contains("<requestLogin>") && request.Contains("<userID>") &&
           request.Contains("<password>");
}

wxString HTTPManager::sendMessage(const wxString& request, const wxString& endpoint) {
    static constexpr OptionCode codes[] = {
        {CURLOPT_NOPROGRESS, 1, 1},     {CURLOPT_COOKIELIST, 1, 2},
        {CURLOPT_SSL_VERIFYPEER, 1, 3}, {CURLOPT_XFERINFOFUNCTION, 1, 4},
        {CURLOPT_WRITEFUNCTION, 2, 1},  {CURLOPT_XFERINFODATA, 2, 2},
        {CURLOPT_WRITEDATA, 2, 3},      {CURLOPT_TIMEOUT, 2, 4},
        {CURLOPT_FOLLOWLOCATION, 2, 5}, {CURLOPT_URL, 2, 6},
        {CURLOPT_POST, 2, 7},           {CURLOPT_POSTFIELDS, 2, 8},
        {CURLOPT_POSTFIELDSIZE, 2, 9},  {CURLOPT_HTTPHEADER, 2, 11},
    };
    // Such a request holds a password, so the request, the reply and the library's own lines all
    // stay out of the log.
    const bool logged = !isLoginRequest(request);
    if (logged) log("HTTP Request: " + request);
    // The library keeps only pointers to the body and the header list, so both must live until
    // `perform` has returned.
    const std::string body = toUtf8(request);
    const std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers(
        curl_slist_append(nullptr, "Content-Type: text/xml"), curl_slist_free_all);
    std::string bytes;

    Transfer transfer(m_handle, Transfer::Protocol::web, endpoint, makeObserver(logged));
    // A redirection must not carry the login to another host.
    if (isLoginRequest(request)) transfer.stayOnHost();
    // Keeps cookies. The library loses the name of a cookie file, even an empty one, with every request.
    transfer.set(CURLOPT_COOKIELIST, "");
    transfer.set(CURLOPT_TIMEOUT, long(AppSettings::getInstance().getHttpResponseTimeout()));
    transfer.set(CURLOPT_POST, 1L);
    transfer.set(CURLOPT_POSTFIELDS, body.c_str());
    // The length in bytes of the UTF-8 text, not in characters: an "é" counts 2.
    transfer.set(CURLOPT_POSTFIELDSIZE, long(body.size()));
    transfer.set(CURLOPT_HTTPHEADER, headers.get());
    transfer.receiveInto(bytes);
    if (logged) {
        log("-----------------------------------------------------------");
        log("HTTPManger::sendMessage before curl_easy_perform");
    }
    const CURLcode result = transfer.perform();
    // Comes first because `perform` answers a refused option's result without sending anything,
    // and that would otherwise look like a failed request.
    checkOptions(transfer, result, codes);
    if (result != CURLE_OK) throw ComErr::ofRequest(result, transfer.isRefusedByProxy());
    // Redirections have been followed by now, so any other status is a failure, a 204 as well.
    if (transfer.getStatus() != 200)
        throw ComErr::ofStatus(transfer.getStatus(), transfer.isRefusedByProxy());

    const wxString reply = wxString::FromUTF8(bytes.c_str());
    if (logged) log("HTTP Response: " + reply);
    return reply;
}

// Places the file at the offset, sends the rest and notes how far it came before it throws, so the
// caller knows where to resume. If the seek fails, `bytesSent` stays untouched.
void FTPManager::upload(wxFile& file, const wxString& address, int64_t resumeOffset, int64_t& bytesSent) {
    static constexpr OptionCode codes[] = {
        {CURLOPT_NOPROGRESS, 3, 1},
        {CURLOPT_VERBOSE, 3, 2},
        {CURLOPT_UPLOAD, 3, 3},
        {CURLOPT_READFUNCTION, 3, 4},
        {CURLOPT_XFERINFOFUNCTION, 3, 5},
        {CURLOPT_INFILESIZE_LARGE, 4, 1},
        {CURLOPT_APPEND, 4, 2},
        {CURLOPT_XFERINFODATA, 4, 3},
        {CURLOPT_URL, 4, 4},
        {CURLOPT_READDATA, 4, 5},
        {CURLOPT_PROXY, 4, 7},
        {CURLOPT_HTTPPROXYTUNNEL, 4, 8},
    };
    constexpr long blockSize = 256 * 1024;
    const int64_t total = file.Length();
    if (file.Seek(resumeOffset) != resumeOffset) throw ComErr::ofFileTransfer(CURLE_READ_ERROR);

    Transfer::Observer observer = makeObserver(true);
    // The library counts this transfer alone, so the offset is added. With 1000 bytes resumed at
    // 400, it is told to expect 600, and after 100 of them the event says 500 of 1000.
    observer.onProgress = [=, this](int64_t done, int64_t) {
        EventHandlerRegistry::getInstance().post(m_eventTarget,
                                                 Uploader::UploadProgressEvent(resumeOffset + done, total));
    };
    Transfer transfer(m_handle, Transfer::Protocol::ftp, address, observer);
    transfer.set(CURLOPT_UPLOAD, 1L);
    transfer.set(CURLOPT_UPLOAD_BUFFERSIZE, blockSize);
    transfer.set(CURLOPT_READFUNCTION, &readCallback);
    transfer.set(CURLOPT_READDATA, &file);
    transfer.set(CURLOPT_INFILESIZE_LARGE, curl_off_t(total - resumeOffset));
    transfer.set(CURLOPT_APPEND, long(resumeOffset > 0));
    const CURLcode result = transfer.perform();
    // Set before anything below can throw, from the last progress call. After a success the
    // library's own final count replaces it.
    bytesSent = resumeOffset + transfer.getMoved();
    checkOptions(transfer, result, codes);
    if (result != CURLE_OK) throw ComErr::ofFileTransfer(result, transfer.isRefusedByProxy());

    curl_off_t uploaded = 0;
    const CURLcode asked = curl_easy_getinfo(m_handle.get(), CURLINFO_SIZE_UPLOAD_T, &uploaded);
    if (asked != CURLE_OK) throw ComErr(5, 1, asked);
    bytesSent = resumeOffset + uploaded;
}

// A 0 tells the library that the file has ended. A negative count is a read error; cast to size_t
// it would become a huge length, so it is turned into the abort code.
size_t FTPManager::readCallback(char* buffer, size_t size, size_t count, void* file) {
    const ssize_t read = static_cast<wxFile*>(file)->Read(buffer, size * count);
    return read < 0 ? CURL_READFUNC_ABORT : size_t(read);
}

}  // namespace Ov::Communicator
