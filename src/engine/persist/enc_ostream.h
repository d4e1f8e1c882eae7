#pragma once

#include <wx/file.h>
#include <wx/string.h>

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/platform/cipher.h"

namespace persist {

/// Writes an archive's text: UTF-16LE, enciphered, behind a header with its length. Failures throw
/// OvException and close the file, which nobody could finish.
class enc_ostream {
public:
    enc_ostream() = default;
    /// Finishes the file, but keeps quiet when that fails: call finish to know.
    ~enc_ostream();
    enc_ostream(const enc_ostream&) = delete;
    enc_ostream& operator=(const enc_ostream&) = delete;

    void create(const wxString& fileName);
    /// Must follow create, before the first write.
    void setKey(const void* key, int keyLength);
    /// Instead of both: keeps the plain text in memory.
    void collect();
    std::u16string_view getCollected() const { return {m_buffer.data(), m_used}; }

    void write(const wxString& text);
    void write(std::u16string_view units);
    void write(std::string_view ascii);
    void write(const char* ascii) { write(std::string_view(ascii)); }
    void write(int32_t value);
    void write(uint32_t value);
    void write(double value);

    void finish();
    bool isOpen() const { return m_file.IsOpened(); }

private:
    [[noreturn]] void fail(int line, int code);
    /// Where the next so many units go.
    char16_t* reserve(size_t size);
    void flush();

    wxFile m_file;
    std::optional<Ov::CbcEncipher> m_cipher;
    bool m_collects = false;
    std::u16string m_buffer;
    size_t m_used = 0;  // units at the start of the buffer that wait to be enciphered
    uint64_t m_byteCount = 0;
};

}  // namespace persist
