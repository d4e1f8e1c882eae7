/*
 * Writes and reads content enciphered in blocks behind a signature and an enciphered vector. The
 * writer collects bytes in a buffer, enciphers whole blocks from it and leaves the rest to finish,
 * which has to be the last call. The reader checks the head when it is made and then deciphers all
 * that remains at once.
 */
#include "engine/export/qbfstreams.h"

#include <wx/stream.h>

#include "engine/core/experr.h"

namespace Ov::Export {
namespace {

constexpr std::array<uint8_t, 4> signature{'Q', 'B', 'F', '6'};
constexpr size_t bufferSize = 16384;

}  // namespace

QBFOutputStream::QBFOutputStream(std::unique_ptr<OutputFile> file, const std::vector<uint8_t>& key)
    : m_file(std::move(file)) {
    const auto put = [this](std::span<const uint8_t> bytes, int code) {
        try {
            m_file->write(bytes);
        } catch (const FileFailure& failure) {
            throw ExpErr(code, 1, 0, failure.text());
        }
    };
    const Cipher cipher(key.data(), key.size());
    const Cipher::Block vector = Cipher::randomBlock();
    put(signature, 144);
    put(cipher.encipherBlock(vector), 145);
    // Chaining starts from the plain vector, which the reader gets back by deciphering the second
    // field.
    m_cipher.emplace(cipher, vector);
    m_buffer.reserve(bufferSize);
}

void QBFOutputStream::fail(int code, const FileFailure& failure) const {
    throw ExpErr(code, 2, 0,
                 failure.text() + "\n" +
                     wxString::Format("inputBytes %zu encryptedBytes %zu bytesWritten %zu", m_inputBytes,
                                      m_encryptedBytes, m_writtenBytes));
}

// The count must be a multiple of the block size. The counters rise on either side of the write,
// so a failure shows how far it came.
void QBFOutputStream::flush(size_t count) {
    m_cipher->update(m_buffer.data(), count);
    m_encryptedBytes += count;
    m_file->write({m_buffer.data(), count});
    m_writtenBytes += count;
    m_buffer.erase(m_buffer.begin(), m_buffer.begin() + long(count));
}

void QBFOutputStream::write(std::span<const uint8_t> bytes) {
    m_inputBytes += bytes.size();
    try {
        while (!bytes.empty()) {
            // A piece never exceeds the free space, so the buffer is flushed at exactly 16384: of
            // 20004 bytes, 3620 stay in it.
            const auto piece = bytes.first(std::min(bytes.size(), bufferSize - m_buffer.size()));
            m_buffer.insert(m_buffer.end(), piece.begin(), piece.end());
            bytes = bytes.subspan(piece.size());
            if (m_buffer.size() == bufferSize) flush(bufferSize);
        }
    } catch (const FileFailure& failure) {
        fail(146, failure);
    }
}

void QBFOutputStream::finish() {
    try {
        // Whole blocks go first: with blocks of 8, 3616 of 3620 bytes, and the last 4 go into the
        // closing block.
        flush(m_buffer.size() / Cipher::blockSize * Cipher::blockSize);
        m_encryptedBytes += Cipher::blockSize;
        m_file->write(m_cipher->finish(m_buffer));
        // Closing is inside the try, since a write can fail as late as that.
        m_file->close();
    } catch (const FileFailure& failure) {
        fail(147, failure);
    }
}

QBFInputStream::QBFInputStream(wxInputStream& stream, const std::vector<uint8_t>& key)
    : m_stream(stream), m_cipher(key.data(), key.size()) {
    std::array<uint8_t, signature.size()> found;
    if (!stream.IsOk() || !stream.ReadAll(found.data(), found.size())) throw ExpErr(149, 1);
    if (found != signature) throw ExpErr(149, 2);
    if (!stream.ReadAll(m_vector.data(), m_vector.size())) throw ExpErr(150, 1);
    m_vector = m_cipher.decipherBlock(m_vector);
}

std::vector<uint8_t> QBFInputStream::readAll() {
    // All from the present position to the end. An unknown length is negative and is turned into
    // an empty content, which is refused.
    std::vector<uint8_t> bytes(size_t(std::max<wxFileOffset>(0, m_stream.GetLength() - m_stream.TellI())));
    if (bytes.empty()) throw ExpErr(151, 2);
    if (!m_stream.ReadAll(bytes.data(), bytes.size())) throw ExpErr(151, 1);
    const Cipher::Extent content = m_cipher.decipherInPlace(m_vector, bytes);
    if (!content.complete) throw ExpErr(151, 2);
    // The closing block's filling is cut off here.
    bytes.resize(content.size);
    return bytes;
}

}  // namespace Ov::Export
