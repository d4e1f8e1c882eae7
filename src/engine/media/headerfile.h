/*
 * Reads byte ranges of a file through one buffer that moves along with the requests. bytes()
 * answers from that buffer and calls fill() when the range isn't wholly inside it, so a pointer it
 * gave out holds only until the next call. An object made from bytes has no descriptor, and its
 * buffer is all it can answer from.
 */
#pragma once

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <wx/string.h>

#include <algorithm>
#include <cstdint>
#include <utility>
#include <vector>

#include "engine/platform/utf8.h"

namespace Ov::Media {

/// Random access to a file through one buffer: headers lie close together.
class HeaderFile {
public:
    explicit HeaderFile(const wxString& path) : m_file(open(toUtf8(path).c_str(), O_RDONLY | O_CLOEXEC)) {}
    explicit HeaderFile(std::vector<uint8_t> bytes) : m_file(-1), m_buffer(std::move(bytes)) {}
    ~HeaderFile() {
        if (m_file >= 0) close(m_file);
    }
    HeaderFile(HeaderFile&& other) noexcept
        : m_file(std::exchange(other.m_file, -1)),
          m_start(other.m_start),
          m_buffer(std::move(other.m_buffer)) {}

    /// Null when the file ends before.
    const uint8_t* bytes(int64_t at, size_t count) {
        // After a full read at 0 the buffer covers 0 to 16383. Eight bytes at 16380 would end at
        // 16388, so the buffer is read again from 16380.
        if (at < m_start || at + int64_t(count) > m_start + int64_t(m_buffer.size())) fill(at, count);
        const bool there = at >= m_start && at + int64_t(count) <= m_start + int64_t(m_buffer.size());
        return there ? m_buffer.data() + (at - m_start) : nullptr;
    }

    int64_t length() const {
        struct stat file {};
        return m_file >= 0 && fstat(m_file, &file) == 0 ? file.st_size : int64_t(m_buffer.size());
    }

private:
    void fill(int64_t at, size_t count) {
        if (m_file < 0) return;
        constexpr size_t window = 16 * 1024;
        m_buffer.resize(std::max(window, count));
        const ssize_t read = at >= 0 ? pread(m_file, m_buffer.data(), m_buffer.size(), at) : 0;
        // A failed read gives -1 and leaves an empty buffer, which bytes() answers with null.
        m_buffer.resize(std::max<ssize_t>(read, 0));
        m_start = at;
    }

    int m_file;
    int64_t m_start = 0;
    std::vector<uint8_t> m_buffer;
};

}  // namespace Ov::Media
