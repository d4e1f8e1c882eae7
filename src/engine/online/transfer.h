#pragma once

#include <wx/string.h>

#include <chrono>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/online/curlhandle.h"
#include "engine/online/ftpconnections.h"

namespace Ov::Communicator {

/// One request or one file on its way. Everything that the program sends or fetches goes through here, and so
/// follows the proxy setting, verifies certificates, can be stopped and fails when it stands still. No
/// redirection leads it out of https.
class Transfer {
public:
    enum class Protocol { web, ftp };
    /// Each may be empty. All are called on the transfer's thread.
    struct Observer {
        std::function<bool()> isStopped{};
        /// Bytes, about ten times a second; the total is 0 while it is unknown.
        std::function<void(int64_t done, int64_t total)> onProgress{};
        std::function<void(const wxString& line)> log{};
    };
    static constexpr size_t longestReply = 1 << 20;

    /// The handle forgets the options of the last transfer.
    Transfer(CurlHandle& handle, Protocol protocol, const wxString& address, Observer observer);
    Transfer(const Transfer&) = delete;

    template <typename Value>
    void set(CURLoption option, Value value) {
        const CURLcode result = curl_easy_setopt(m_handle.get(), option, value);
        if (result != CURLE_OK && !m_refusal) m_refusal = {option, result};
    }
    /// What arrives goes to the sink, which ends the transfer by answering false. Without one it is dropped.
    void receive(std::function<bool(std::string_view bytes)> sink) { m_sink = std::move(sink); }
    /// A reply longer than `longestReply` fails.
    void receiveInto(std::string& reply);
    /// For what only this host may read: a redirection to another one fails.
    void stayOnHost() { m_staysOnHost = true; }

    /// CURLE_ABORTED_BY_CALLBACK when it was stopped.
    CURLcode perform();

    /// The option that the library didn't take, if that is why `perform` failed.
    std::optional<CURLoption> getRefusedOption() const;
    long getStatus() const;
    /// The proxy wants a login, or another one.
    bool isRefusedByProxy() const;
    /// Bytes of the file: received, or with FTP sent.
    int64_t getMoved() const { return m_moved; }

private:
    using Clock = std::chrono::steady_clock;
    struct Refusal {
        CURLoption option;
        CURLcode result;
    };

    void useProxy();
    bool mayAsk(const wxString& address);
    bool goesOn(int64_t done, int64_t total, int64_t traffic);
    static size_t writeCallback(char* bytes, size_t size, size_t count, void* transfer);
    static int progressCallback(void* transfer, curl_off_t toReceive, curl_off_t received, curl_off_t toSend,
                                curl_off_t sent);
    static int requestCallback(void* transfer, char* ip, char* localIp, int port, int localPort);
    static int debugCallback(CURL*, curl_infotype kind, char* text, size_t length, void* transfer);

    CurlHandle& m_handle;
    const Protocol m_protocol;
    const wxString m_address;
    const Observer m_observer;
    const std::chrono::seconds m_patience;
    std::function<bool(std::string_view)> m_sink;
    std::optional<Refusal> m_refusal;
    FtpConnections m_ftpConnections;
    wxString m_lastAsked;
    bool m_staysOnHost = false;
    bool m_isLedAstray = false;
    bool m_stoodStill = false;
    int64_t m_moved = 0;
    int64_t m_traffic = 0;
    Clock::time_point m_lastTraffic;
    Clock::time_point m_lastReport;
};

}  // namespace Ov::Communicator
