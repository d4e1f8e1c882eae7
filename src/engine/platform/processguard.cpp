#include "engine/platform/processguard.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace Ov {

ProcessGuard::ProcessGuard(const wxString& path) : m_path(path) {}

ProcessGuard::~ProcessGuard() {
    // The file stays: whoever removed it could remove one that a new process has just locked.
    if (m_file >= 0) close(m_file);
}

ProcessGuard::Result ProcessGuard::claim() {
    if (m_file >= 0) return Result::claimed;
    const int file = open(m_path.fn_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file >= 0 && flock(file, LOCK_EX | LOCK_NB) == 0) {
        m_file = file;
        return Result::claimed;
    }
    m_error = errno;
    if (file >= 0) close(file);
    return m_error == EWOULDBLOCK ? Result::taken : Result::failed;
}

}  // namespace Ov
