/*
 * Follows the sockets that curl opens for an FTP upload, so that a transfer broken off doesn't
 * pass for a complete file. The connection for commands is told from those for files by whether
 * the server has replied yet. File connections drop unsent data on closing unless everything was
 * sent.
 */
#include "engine/online/ftpconnections.h"

#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string_view>

namespace Ov::Communicator {

namespace {

/// Whether the system, when the connection is closed, drops what it hasn't sent yet.
void setAbrupt(curl_socket_t socket, bool abrupt) {
    // On with a time of 0, close() discards unsent data and resets the connection; off, the system
    // still delivers it in the background.
    const linger option{.l_onoff = abrupt, .l_linger = 0};
    setsockopt(socket, SOL_SOCKET, SO_LINGER, &option, sizeof(option));
}

/// A server closes the file's connection first and then says why, within moments.
bool saysItCannotStore(curl_socket_t talk) {
    pollfd pending{.fd = talk, .events = POLLIN, .revents = 0};
    // Waits half a second at most; silence counts as no.
    if (poll(&pending, 1, 500) <= 0) return false;
    char words[256];
    const ssize_t length = recv(talk, words, sizeof(words), MSG_DONTWAIT);
    const std::string_view reply(words, length > 0 ? size_t(length) : 0);
    return reply.starts_with("451") || reply.starts_with("452") || reply.starts_with("552");
}

}  // namespace

// curl keeps `this` for its callbacks, so the object must stay in place while they can still be
// called.
void FtpConnections::watch(CURL* easy) {
    m_easy = easy;
    curl_easy_setopt(easy, CURLOPT_SOCKOPTFUNCTION, &onOpen);
    curl_easy_setopt(easy, CURLOPT_SOCKOPTDATA, this);
    curl_easy_setopt(easy, CURLOPT_CLOSESOCKETFUNCTION, &onClose);
    curl_easy_setopt(easy, CURLOPT_CLOSESOCKETDATA, this);
}

void FtpConnections::stop() {
    // Only shuts the connection down; the descriptor stays open until curl closes it through
    // onClose.
    if (m_talk != CURL_SOCKET_BAD) shutdown(m_talk, SHUT_RDWR);
}

bool FtpConnections::isAllSent() const {
    curl_off_t sent = 0, size = 0;
    curl_easy_getinfo(m_easy, CURLINFO_SIZE_UPLOAD_T, &sent);
    curl_easy_getinfo(m_easy, CURLINFO_CONTENT_LENGTH_UPLOAD_T, &size);
    return sent == size;
}

int FtpConnections::onOpen(void* connections, curl_socket_t socket, curlsocktype) {
    auto& self = *static_cast<FtpConnections*>(connections);
    long reply = 0;
    curl_easy_getinfo(self.m_easy, CURLINFO_RESPONSE_CODE, &reply);
    // No reply yet means this is the first connection, the one for commands.
    if (reply == 0) {
        self.m_talk = socket;
    } else {
        setAbrupt(socket, true);  // from the start, because a program that is killed has no later
    }
    return CURL_SOCKOPT_OK;
}

int FtpConnections::onClose(void* connections, curl_socket_t socket) {
    auto& self = *static_cast<FtpConnections*>(connections);
    if (socket == self.m_talk) {
        self.m_talk = CURL_SOCKET_BAD;
        // The reply must be read before close() below, and is awaited only if the file is
        // incomplete.
        self.m_isServerFull = !self.isAllSent() && saysItCannotStore(socket);
    } else if (self.isAllSent()) {
        setAbrupt(socket, false);
    }
    return close(socket);
}

}  // namespace Ov::Communicator
