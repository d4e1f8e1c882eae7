// The enciphered form of the print parts and of the export's temporary images: "QBF6", the enciphered
// vector, and the content in Blowfish-CBC. Failures throw ExpErr.
#pragma once

#include <optional>
#include <vector>

#include "engine/export/outputfile.h"
#include "engine/platform/cipher.h"

class wxInputStream;

namespace Ov::Export {

class QBFOutputStream {
public:
    QBFOutputStream(std::unique_ptr<OutputFile> file, const std::vector<uint8_t>& key);

    void write(std::span<const uint8_t> bytes);
    /// Writes the last block and closes the file; without this it is of no use.
    void finish();
    /// Of the plain content.
    size_t bytesWritten() const { return m_inputBytes; }

private:
    /// Enciphers and writes so many bytes from the start of the buffer.
    void flush(size_t count);
    [[noreturn]] void fail(int code, const FileFailure& failure) const;

    const std::unique_ptr<OutputFile> m_file;
    std::optional<CbcEncipher> m_cipher;
    std::vector<uint8_t> m_buffer;
    size_t m_inputBytes = 0;
    size_t m_encryptedBytes = 0;
    size_t m_writtenBytes = 0;
};

class QBFInputStream {
public:
    /// The stream must live as long, and know its length.
    QBFInputStream(wxInputStream& stream, const std::vector<uint8_t>& key);
    std::vector<uint8_t> readAll();

private:
    wxInputStream& m_stream;
    const Cipher m_cipher;
    Cipher::Block m_vector;
};

}  // namespace Ov::Export
