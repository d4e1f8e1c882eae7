#pragma once

#include <wx/file.h>
#include <wx/string.h>

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "platform/cipher.h"

namespace persist {

/// Writes an archive's text: UTF-16LE, enciphered, behind a header with its length. Failures throw
/// OvException.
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

    void write(const wxString& text);
    void write(std::string_view ascii);
    void write(const char* ascii) { write(std::string_view(ascii)); }
    void write(int32_t value);
    void write(uint32_t value);
    void write(double value);

    void finish();
    bool isOpen() const { return m_file.IsOpened(); }

private:
    /// Room for so many bytes at the end of the buffer.
    uint8_t* reserve(size_t size);
    void flush();

    wxFile m_file;
    std::optional<Ov::CbcEncipher> m_cipher;
    std::vector<uint8_t> m_buffer;  // plain bytes that wait to be enciphered
    size_t m_used = 0;
    uint32_t m_byteCount = 0;
};

}  // namespace persist
