#pragma once

#include <wx/string.h>

#include <cstdint>
#include <cstdio>
#include <span>
#include <stdexcept>

namespace Ov::Export {

/// What the system said when a file couldn't be made or written.
class FileFailure : public std::runtime_error {
public:
    FileFailure(const wxString& path, int code);
    /// The path, and the system's words.
    wxString text() const { return wxString::FromUTF8(what()); }

    const int code;
};

/// A new file of which every write is checked: failures throw FileFailure. One thread at a time.
class OutputFile {
public:
    /// Failures name the path that the user knows, where that is another one.
    explicit OutputFile(const wxString& path, const wxString& shownPath = {});
    ~OutputFile();
    OutputFile(const OutputFile&) = delete;
    OutputFile& operator=(const OutputFile&) = delete;

    void write(std::span<const uint8_t> bytes);
    int64_t position() const;
    void seek(int64_t position);
    /// Only now is all known to be written. A lasting file also survives a power cut from here on.
    void close(bool lasting = false);

private:
    [[noreturn]] void fail() const;

    const wxString m_shownPath;
    FILE* m_file;
};

}  // namespace Ov::Export
