/*
 * Fetches a web address into a file or a string and tells a window about it through
 * DownloadEvents. Both download methods build a Transfer with the observer from makeObserver, run
 * it in perform and end in finish. perform hands back the text of a failure instead of posting it,
 * so that trouble with the file can replace it before finish sends one message. A cancel is the
 * exception: perform posts it at once and leaves the text empty.
 */
#include "engine/online/urldownloader.h"

#include <wx/file.h>
#include <wx/filefn.h>

#include <cerrno>

#include "engine/core/files.h"
#include "engine/online/comerr.h"
#include "engine/online/transferlog.h"
#include "engine/platform/systeminfo.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/work/eventhandlerregistry.h"

namespace Ov {

using Communicator::Transfer;

wxDEFINE_EVENT(EVT_DOWNLOAD, DownloadEvent);

namespace {

// Shared by all downloaders and atomic, because they run on workers.
std::atomic<bool> isStartingUp = false;

const char* const noWriteRights =
    "Error:0x09 - Download could not start because you do not have enough write rights. Please see your "
    "administrator.";
const char* const fileIsGone =
    "Error:0x08 - Saved File is non existant because you do not have enough rights. Please see your "
    "administrator.";

wxString describeWriteError(int error, const wxString& path) {
    // Only a full disk has a text of its own; any other error is told as missing rights.
    if (error != ENOSPC) return translate(noWriteRights);
    return translate("The download can't be stored because this disk is full: %s",
                     findMountPoint(wxPathOnly(path)));
}

bool isLogged() {
    return AppSettings::getInstance().getEnableDownloaderLogging();
}

void log(const wxString& line) {
    if (isLogged()) DownloadLog::instance().write(line);
}

bool isRefusalWorthTelling(long status, const wxString& address) {
    const wxString ending = address.AfterLast('.');
    const bool isPicture = ending == "jpg" || ending == "png" || ending == "gif";
    // A 404 for a page is told; one for "a.png", or while the program starts, is not. Answers from
    // 500 up don't pass here at any time.
    return status >= 400 && status < 500 && status != 421 && !isPicture && !isStartingUp;
}

wxString describeStatus(long status) {
    return translate(
        "There has been a problem connecting to the Internet\nor the server may be down. Check your "
        "connection and try again later.\n\nHttp Code: (0x%d)",
        int(status));
}

wxString describeResult(CURLcode result) {
    return translate(
        "There has been a problem connecting to the Internet\nor the server may be down. Check your "
        "connection and try again later.\n\n%s",
        Communicator::explain(result));
}

}  // namespace

void UrlDownloader::setStartingUp(bool startingUp) {
    isStartingUp = startingUp;
}

bool UrlDownloader::downloadToFile(const wxString& address, const wxString& path, Report report,
                                   int64_t mostBytes) {
    log(wxString::Format("URL '%s' local file '%s'", address, path));
    wxFile file;
    // Replaces a file that is already there, and a failed download removes it below, so callers
    // must not count on the old content.
    bool isWritten = file.Create(path, true);
    Transfer transfer(m_handle, Transfer::Protocol::web, address, makeObserver(report));
    transfer.receive([&](std::string_view bytes) {
        mostBytes -= int64_t(bytes.size());
        // Over the limit isWritten stays true, so the disk isn't blamed. With a limit of 10, two
        // chunks of 6 bytes bring mostBytes to 4 and then -2, and the second isn't written.
        if (mostBytes < 0) return false;
        isWritten = file.Write(bytes.data(), bytes.size()) == bytes.size();
        return isWritten;
    });
    wxString failure;
    // If the file couldn't be created nothing is fetched, and the message comes from the write
    // error below.
    bool success = isWritten && perform(transfer, address, report, failure);
    // Close stands first so that it also runs after a failed write, and before the file is looked
    // for or removed.
    if (!file.Close() || !isWritten) {
        log(wxString::Format("file.LastError %d", file.GetLastError()));
        failure = describeWriteError(file.GetLastError(), path);
        success = false;
    } else if (success && !wxFileExists(path)) {
        log("fileChecker.FileExists == false");
        failure = translate(fileIsGone);
        success = false;
    }
    if (!success) removeFileIfThere(path);
    return finish(success, report, failure);
}

bool UrlDownloader::downloadToString(const wxString& address, std::string& text, Report report) {
    log(wxString::Format("URL '%s' to string", address));
    text.clear();
    Transfer transfer(m_handle, Transfer::Protocol::web, address, makeObserver(report));
    transfer.receiveInto(text);
    wxString failure;
    const bool success = perform(transfer, address, report, failure);
    return finish(success, report, failure);
}

Transfer::Observer UrlDownloader::makeObserver(Report report) {
    // The observer's functions hold `this`, so a Transfer must not outlive the downloader; both
    // callers keep it as a local.
    Transfer::Observer observer{.isStopped = [this] { return m_cancelFlag.load(); }};
    if (isLogged()) observer.log = log;
    if (report == Report::everything) {
        observer.onProgress = [this](int64_t done, int64_t total) {
            // Without a total this gives 0 instead of dividing by zero. 1500 of 6000 bytes give 25
            // percent, and the event carries 1 and 6 as the counts in thousands.
            const int percent = total > 0 ? int(std::min(done, total) * 100 / total) : 0;
            post(DownloadEvent(percent, int(done / 1000), int(total / 1000)));
        };
    }
    return observer;
}

bool UrlDownloader::perform(Transfer& transfer, const wxString& address, Report report, wxString& failure) {
    transfer.set(CURLOPT_CONNECTTIMEOUT, 30L);
    if (report == Report::everything) post(DownloadEvent(DownloadEvent::started, address));
    const CURLcode result = transfer.perform();
    log(wxString::Format("curl easy perform rc %d", int(result)));
    // A cancel is posted whatever the report level. `failure` stays empty, which keeps finish from
    // posting a second event.
    if (result == CURLE_ABORTED_BY_CALLBACK) {
        post(DownloadEvent(DownloadEvent::cancelled));
        return false;
    }
    const long status = transfer.getStatus();
    if (result == CURLE_OK) log(wxString::Format("curl_easy_getinfo %ld", status));
    if (result == CURLE_OK && status / 100 == 2) return true;

    // Asked before the result and the status, so that a refusal by the proxy is told at each
    // report level.
    if (transfer.isRefusedByProxy()) {
        failure = translate(
            "Proxy authentication failed.\nDoes your proxy require a username and password?\nHave you "
            "entered them correctly in the preferences dialog?");
    } else if (result != CURLE_OK) {
        // At the level of refusals a broken connection stays silent: only the false result tells
        // the caller.
        if (report != Report::refusals) failure = describeResult(result);
    } else if (report != Report::refusals || isRefusalWorthTelling(status, address)) {
        failure = describeStatus(status);
    }
    return false;
}

bool UrlDownloader::finish(bool success, Report report, const wxString& failure) {
    // No success and no text means that a cancel was already posted or that the report level wants
    // silence.
    if (!failure.empty()) post(DownloadEvent(DownloadEvent::failed, failure));
    if (success && report == Report::everything) post(DownloadEvent(DownloadEvent::finished));
    return success;
}

void UrlDownloader::post(DownloadEvent event) {
    // The event is taken by value, so the id is set on this copy.
    event.SetId(m_eventId);
    EventHandlerRegistry::getInstance().post(m_target, event);
}

}  // namespace Ov
