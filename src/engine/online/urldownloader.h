#pragma once

#include <atomic>

#include "engine/online/downloadevent.h"
#include "engine/online/transfer.h"

namespace Ov {

/// Fetches one address at a time, on a worker. Only an answer of the 2xx kind with all its bytes is a
/// success.
class UrlDownloader {
public:
    /// What the window hears. Of a cancel it always does.
    enum class Report {
        refusals,    ///< by the proxy, and the 4xx answers for anything but pictures
        failures,    ///< whatever goes wrong
        everything,  ///< also start, progress and end
    };

    /// The events carry the id. Once the flag, which must outlive the downloader, is set, nothing is fetched.
    UrlDownloader(wxEvtHandler* target, const std::atomic<bool>& cancelFlag, int eventId = 0)
        : m_target(target), m_cancelFlag(cancelFlag), m_eventId(eventId) {}

    /// After a failure there is no file.
    bool downloadToFile(const wxString& address, const wxString& path, Report report,
                        int64_t mostBytes = INT64_MAX);
    /// The bytes as they come; a megabyte at most.
    bool downloadToString(const wxString& address, std::string& text, Report report);

    /// While the program starts, 4xx answers are no news for the user.
    static void setStartingUp(bool startingUp);

private:
    Communicator::Transfer::Observer makeObserver(Report report);
    /// `failure` is left empty, or is the message that the window is to show.
    bool perform(Communicator::Transfer& transfer, const wxString& address, Report report, wxString& failure);
    bool finish(bool success, Report report, const wxString& failure);
    void post(DownloadEvent event);

    wxEvtHandler* const m_target;
    const std::atomic<bool>& m_cancelFlag;
    const int m_eventId;
    Communicator::CurlHandle m_handle;
};

}  // namespace Ov
