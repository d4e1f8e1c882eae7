/*
 * Wraps a stdio file and turns each reported error into a FileFailure made from errno.
 */
#include "engine/export/outputfile.h"

#include <unistd.h>

#include <cerrno>
#include <system_error>

#include "engine/platform/utf8.h"

namespace Ov::Export {

FileFailure::FileFailure(const wxString& path, int code)
    : std::runtime_error(toUtf8(path) + ": " + std::generic_category().message(code)), code(code) {}

OutputFile::OutputFile(const wxString& path, const wxString& shownPath)
    : m_shownPath(shownPath.empty() ? path : shownPath), m_file(std::fopen(toUtf8(path).c_str(), "wbe")) {
    // The destructor doesn't run after a throw from here, but no file is open then.
    if (!m_file) fail();
}

OutputFile::~OutputFile() {
    // Closes without a check, for files given up midway; call close to learn of late errors.
    if (m_file) std::fclose(m_file);
}

void OutputFile::fail() const {
    // Must directly follow the failed call, before another one changes errno.
    throw FileFailure(m_shownPath, errno);
}

void OutputFile::write(std::span<const uint8_t> bytes) {
    if (!bytes.empty() && std::fwrite(bytes.data(), 1, bytes.size(), m_file) != bytes.size()) fail();
}

int64_t OutputFile::position() const {
    return ftello(m_file);
}

void OutputFile::seek(int64_t position) {
    if (fseeko(m_file, position, SEEK_SET) != 0) fail();
}

void OutputFile::close(bool lasting) {
    if (std::fflush(m_file) != 0) fail();
    // Some file systems have nothing to write out, and say so.
    if (lasting && fsync(fileno(m_file)) != 0 && errno != EINVAL) fail();
    // The pointer is cleared first, so the destructor can't close the file again if this fails.
    if (std::fclose(std::exchange(m_file, nullptr)) != 0) fail();
}

}  // namespace Ov::Export
