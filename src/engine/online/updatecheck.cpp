/*
 * Asks a web service whether an update exists and turns its text reply into a status, a page and a
 * link. checkForUpdates leaves early when no check is due or the server can't be reached;
 * otherwise it fetches the text and has readReply sort it by its beginning. The stored times that
 * space out the checks are renewed only after a successful fetch. The call blocks until the
 * transfer is over.
 */
#include "engine/online/updatecheck.h"

#include "engine/core/textlists.h"
#include "engine/online/address.h"
#include "engine/online/comerr.h"
#include "engine/online/serverqueries.h"
#include "engine/online/servers.h"
#include "engine/online/tamepage.h"
#include "engine/online/transfer.h"
#include "engine/settings/appsettings.h"

namespace Ov {

using Communicator::Transfer;

namespace {

/// A clock that was wrong may have left a time in the future.
bool isWithinDays(const wxDateTime& time, int days) {
    // Without Abs, a time one year ahead would give a negative span and pass as recent until that
    // year is over.
    return (wxDateTime::Now() - time).Abs() <= wxTimeSpan::Days(days);
}

class UpdateCheckFetch {
public:
    // The flag is held by reference and must outlive this object.
    UpdateCheckFetch(const wxString& address, const std::atomic<bool>& stop)
        : m_address(address), m_stop(stop) {}

    /// After a failure the text says why.
    bool fetch(wxString& text) {
        std::string bytes;
        Transfer transfer(m_handle, Transfer::Protocol::web, m_address,
                          {.isStopped = [this] { return m_stop.load(); }});
        transfer.set(CURLOPT_CONNECTTIMEOUT, 15L);
        transfer.receiveInto(bytes);
        CURLcode result = transfer.perform();
        // curl also reports success for a 404 page, so a status outside 200 to 299 becomes an
        // error here and the page is not used.
        if (result == CURLE_OK && transfer.getStatus() / 100 != 2) result = CURLE_HTTP_RETURNED_ERROR;
        text = result == CURLE_OK ? wxString::FromUTF8(bytes.c_str()) : Communicator::explain(result);
        return result == CURLE_OK;
    }

private:
    const wxString m_address;
    const std::atomic<bool>& m_stop;
    Communicator::CurlHandle m_handle;
};

void readReply(UpdateCheckResult& result, UpdateCheckFetch& service) {
    const wxString needsUpdate = "NEEDS_UPDATE\n";
    // A reply with CR LF line ends then matches needsUpdate too, which ends in a newline.
    result.text.Replace("\r", "\n");
    if (result.text.StartsWith("ERROR")) {
        // The text becomes the second reply or the reason why it didn't come; the status is failed
        // either way.
        service.fetch(result.text);
        result.status = UpdateCheckResult::failed;
    } else if (result.text.StartsWith(needsUpdate)) {
        result.text.erase(0, needsUpdate.length());
        // The link is looked for in the page as it arrived, before tamePage gets the text.
        result.findLink(result.text);
        result.status =
            tamePage(result.text) ? UpdateCheckResult::updateAvailable : UpdateCheckResult::failed;
    } else if (!result.text.empty() && !result.text.StartsWith("NO_UPDATES")) {
        result.status = UpdateCheckResult::failed;
    }
}

}  // namespace

void UpdateCheckResult::findLink(const wxString& page) {
    const bool isDownload = page.Contains("target=download");
    if (!isDownload && !page.Contains("target=browser")) return;
    for (const wxString& token : splitText(page, "'\"")) {
        const wxString ending = token.AfterLast('.');
        // For a download, the part after the last dot must contain exe or pkg: setup.exe?x=1 fits,
        // page.html doesn't. For the browser the first web address will do.
        if (!isWebAddress(token) || (isDownload && !ending.Contains("exe") && !ending.Contains("pkg")))
            continue;
        link = token;
        target = isDownload ? "download" : "browser";
        return;
    }
}

bool isUpdateCheckDue() {
    const AppSettings& settings = AppSettings::getInstance();
    wxDateTime last;
    // A check 3 days ago holds the next one off, one 8 days ago doesn't, and without a stored time
    // it is due.
    return hasServer(settings.getVersionCheckURL()) &&
           !(settings.getLastUpdateCheck(last) && isWithinDays(last, 7));
}

UpdateCheckResult checkForUpdates(bool interactive, const std::atomic<bool>& stop) {
    AppSettings& settings = AppSettings::getInstance();
    if (!interactive && !isUpdateCheckDue()) return {UpdateCheckResult::skipped};
    if (!isReachable(settings.getVersionCheckURL())) return {UpdateCheckResult::offline};

    wxDateTime last;
    const bool asksForContent = !settings.getLastEmbellishmentUpdateCheck(last) || !isWithinDays(last, 28);
    UpdateCheckFetch service(settings.getVersionCheckURL() + buildUpdaterQuery() +
                                 (asksForContent ? "&checkEmbellishments=True" : ""),
                             stop);
    UpdateCheckResult result;
    if (service.fetch(result.text)) {
        // After a failed fetch the old time stays, so the next start tries again.
        settings.setLastUpdateCheck(wxDateTime::Now());
        if (asksForContent) settings.setLastEmbellishmentUpdateCheck(wxDateTime::Now());
        readReply(result, service);
    } else {
        result.status = UpdateCheckResult::failed;
    }
    // A stopped transfer comes back as failed; the caller gets skipped instead, with no text to
    // show.
    return stop ? UpdateCheckResult{UpdateCheckResult::skipped} : result;
}

}  // namespace Ov
