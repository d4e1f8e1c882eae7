#pragma once

#include <curl/curl.h>

namespace Ov::Communicator {

/// The two connections of an upload by FTP: one for the talk, one for the file. Stopped, they end at once. Or
/// the rest of a buffer would follow for minutes on a slow line, and mingle with what is sent next; and the
/// library would wait to be seen off by a server that says nothing.
class FtpConnections {
public:
    /// Before the transfer begins. Must outlive it.
    void watch(CURL* easy);
    /// From the transfer's own thread.
    void stop();
    /// After a transfer that broke off: whether the server's last words were that it can't store the file.
    /// The library doesn't wait for them.
    bool isServerFull() const { return m_isServerFull; }

private:
    static int onOpen(void* connections, curl_socket_t socket, curlsocktype);
    static int onClose(void* connections, curl_socket_t socket);
    bool isAllSent() const;

    CURL* m_easy = nullptr;
    curl_socket_t m_talk = CURL_SOCKET_BAD;
    bool m_isServerFull = false;
};

}  // namespace Ov::Communicator
