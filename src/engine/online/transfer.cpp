// The one place that sets up the transfer library.
#include "engine/online/transfer.h"

#include <cstdlib>

#include "engine/online/address.h"
#include "engine/online/servers.h"
#include "engine/platform/utf8.h"
#include "engine/settings/appsettings.h"

namespace Ov::Communicator {

namespace {

constexpr auto betweenReports = std::chrono::milliseconds(100);
constexpr long mostRedirections = 20;
constexpr long proxyLoginRequired = 407;
constexpr long wrongLogin = 401;

}  // namespace

// Options are set through `set`, which remembers the first refusal instead of throwing; `perform`
// reports it. The library keeps `this` for the callbacks, so the object must stay where it is
// until `perform` has returned.
Transfer::Transfer(CurlHandle& handle, Protocol protocol, const wxString& address, Observer observer)
    : m_handle(handle),
      m_protocol(protocol),
      m_address(normaliseAddress(address)),
      m_observer(std::move(observer)),
      m_patience(AppSettings::getInstance().getHttpResponseTimeout()) {
    // Clears the options, the last transfer's callback pointers among them, but keeps open
    // connections and cookies.
    curl_easy_reset(m_handle.get());
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // or a name look-up that hangs would be waited for
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, &progressCallback);
    set(CURLOPT_XFERINFODATA, this);
    set(CURLOPT_WRITEFUNCTION, &writeCallback);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_VERBOSE, long(bool(m_observer.log)));
    set(CURLOPT_DEBUGFUNCTION, &debugCallback);
    set(CURLOPT_DEBUGDATA, this);
    set(CURLOPT_URL, toUtf8(m_address).c_str());
    if (protocol == Protocol::web) {
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, mostRedirections);
        set(CURLOPT_PREREQFUNCTION, &requestCallback);
        set(CURLOPT_PREREQDATA, this);
        set(CURLOPT_SSL_VERIFYPEER, 1L);
        // Other programs of the desktop honour it; the library leaves that to us.
        if (const char* trusted = std::getenv("SSL_CERT_FILE")) set(CURLOPT_CAINFO, trusted);
    } else {
        set(CURLOPT_PROTOCOLS_STR, "ftp");
        // A connection that was kept would be taken leave of later, where nobody can stop the waiting.
        set(CURLOPT_FORBID_REUSE, 1L);
        set(CURLOPT_TCP_KEEPALIVE, 1L);  // commands wait in silence while the file travels
        m_ftpConnections.watch(m_handle.get());
    }
    useProxy();
}

/// The user's settings alone decide, not what the environment says about proxies.
void Transfer::useProxy() {
    const bool isFtp = m_protocol == Protocol::ftp;
    const wxString proxy = AppSettings::getInstance().getProxySettings(isFtp ? 1 : 0).getProxyText();
    set(CURLOPT_PROXY, toUtf8(proxy).c_str());
    set(CURLOPT_NOPROXY, "");
    // The empty text has been set all the same: to the library it means no proxy, whereas an
    // option left unset would let the environment choose one.
    if (proxy.empty()) return;
    if (m_observer.log) m_observer.log(wxString::Format("using proxy '%s'", proxy));
    // Without the tunnel the library would send an HTTP proxy an HTTP request in place of the FTP
    // commands.
    if (isFtp) {
        set(CURLOPT_HTTPPROXYTUNNEL, 1L);
    } else {
        set(CURLOPT_PROXYAUTH, CURLAUTH_ANY);
    }
}

// The sink refers to `reply`, which must live until `perform` returns.
void Transfer::receiveInto(std::string& reply) {
    receive([&reply](std::string_view bytes) {
        // Tested before appending, so the text never exceeds 1 << 20 = 1,048,576 bytes: exactly
        // that many pass, one more ends the transfer. What `reply` held beforehand counts, too.
        if (reply.size() + bytes.size() > longestReply) return false;
        reply += bytes;
        return true;
    });
}

CURLcode Transfer::perform() {
    // From here to the stop test nothing has been sent yet. Each case is told by a code of the
    // library, so callers have a single kind of failure to handle.
    if (m_refusal) return m_refusal->result;
    if (m_protocol == Protocol::web && !isWebAddress(m_address)) return CURLE_UNSUPPORTED_PROTOCOL;
    if (!hasServer(m_address)) return CURLE_COULDNT_RESOLVE_HOST;
    if (m_observer.isStopped && m_observer.isStopped()) return CURLE_ABORTED_BY_CALLBACK;
    // Patience is counted from here, not from construction, so time spent in between can't use it
    // up.
    m_lastTraffic = Clock::now();
    const CURLcode result = m_handle.perform();
    // Closing a kept connection calls back, too, when this object is long gone.
    set(CURLOPT_VERBOSE, 0L);
    set(CURLOPT_NOPROGRESS, 1L);
    if (result == CURLE_OK) return result;
    // A stop, a standstill and a forbidden redirection all reach the library as an abort by
    // callback, so the flags tell them apart here. A stop takes precedence over the others; one
    // that comes after a success changes nothing.
    if (m_observer.isStopped && m_observer.isStopped()) return CURLE_ABORTED_BY_CALLBACK;
    if (m_isLedAstray) return CURLE_REMOTE_ACCESS_DENIED;
    if (result == CURLE_SEND_ERROR && m_ftpConnections.isServerFull()) return CURLE_REMOTE_DISK_FULL;
    return m_stoodStill ? CURLE_OPERATION_TIMEDOUT : result;
}

std::optional<CURLoption> Transfer::getRefusedOption() const {
    return m_refusal ? std::optional(m_refusal->option) : std::nullopt;
}

// Stays 0 when no response has arrived.
long Transfer::getStatus() const {
    long status = 0;
    curl_easy_getinfo(m_handle.get(), CURLINFO_RESPONSE_CODE, &status);
    return status;
}

// A plain HTTP request gets the proxy's 407 as its status, but through a tunnel it is the answer
// to CONNECT. 401 counts for the tunnel only, since as a status it may come from the server
// itself.
bool Transfer::isRefusedByProxy() const {
    long tunnelStatus = 0;
    curl_easy_getinfo(m_handle.get(), CURLINFO_HTTP_CONNECTCODE, &tunnelStatus);
    return getStatus() == proxyLoginRequired || tunnelStatus == proxyLoginRequired ||
           tunnelStatus == wrongLogin;  // some proxies say so, too
}

// Decides at each progress call whether the transfer continues; false makes the library abort.
// `done` and `total` concern the payload, while `traffic` is the sum of both directions.
bool Transfer::goesOn(int64_t done, int64_t total, int64_t traffic) {
    m_moved = done;
    if (m_observer.isStopped && m_observer.isStopped()) {
        m_ftpConnections.stop();
        return false;
    }
    const Clock::time_point now = Clock::now();
    // Any change in the sum renews the time, so server replies count as life even while no file
    // data moves.
    if (std::exchange(m_traffic, traffic) != traffic) m_lastTraffic = now;
    // A patience of 0 switches this off. With 60 seconds, a call 61 seconds after the last byte
    // ends the transfer, one at exactly 60 doesn't.
    m_stoodStill = m_patience.count() > 0 && now - m_lastTraffic > m_patience;
    if (m_stoodStill) return false;
    // Needs traffic since the last report, so a standstill isn't reported again and again. After a
    // report at 0 ms, bytes at 40 ms wait until a call at 100 ms or later; the final byte is
    // reported at once, so that the display reaches its end.
    if (m_observer.onProgress && m_lastTraffic > m_lastReport && done > 0 &&
        (now - m_lastReport >= betweenReports || done == total)) {
        m_lastReport = now;
        m_observer.onProgress(done, total);
    }
    return true;
}

size_t Transfer::writeCallback(char* bytes, size_t size, size_t count, void* transfer) {
    const auto& sink = static_cast<Transfer*>(transfer)->m_sink;
    // Any answer but the full length makes the library fail the transfer. Without a sink the bytes
    // are dropped yet counted as taken.
    return !sink || sink({bytes, size * count}) ? size * count : 0;
}

int Transfer::progressCallback(void* transfer, curl_off_t toReceive, curl_off_t received, curl_off_t toSend,
                               curl_off_t sent) {
    Transfer& self = *static_cast<Transfer*>(transfer);
    const bool sends = self.m_protocol == Protocol::ftp;
    // The library's convention is the reverse of `goesOn`: 0 continues, anything else aborts.
    return self.goesOn(sends ? sent : received, sends ? toSend : toReceive, sent + received) ? 0 : 1;
}

/// Called before the first request and before each that follows a redirection.
bool Transfer::mayAsk(const wxString& address) {
    // Each address is compared with the one just before it, not with the first; the first has no
    // predecessor and passes. From http to https is allowed, from https to http isn't. The host
    // matters only after `stayOnHost`.
    const wxString before = std::exchange(m_lastAsked, address);
    if (before.empty()) return true;
    const bool leavesHttps = isSecureAddress(before) && !isSecureAddress(address);
    m_isLedAstray = leavesHttps || (m_staysOnHost && getHostOf(before) != getHostOf(address));
    return !m_isLedAstray;
}

int Transfer::requestCallback(void* transfer, char*, char*, int, int) {
    Transfer& self = *static_cast<Transfer*>(transfer);
    const char* address = "";
    // At this moment the effective URL is the one about to be requested, redirections included.
    curl_easy_getinfo(self.m_handle.get(), CURLINFO_EFFECTIVE_URL, &address);
    return self.mayAsk(wxString::FromUTF8(address)) ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
}

int Transfer::debugCallback(CURL*, curl_infotype kind, char* text, size_t length, void* transfer) {
    const auto& log = static_cast<Transfer*>(transfer)->m_observer.log;
    // Headers and bodies come as other kinds and are left out of the log. The text has no
    // terminating null, hence the length; Trim takes off its line end.
    if (kind == CURLINFO_TEXT && log) log(wxString::From8BitData(text, length).Trim());
    return 0;
}

}  // namespace Ov::Communicator
