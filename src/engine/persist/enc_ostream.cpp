#include "engine/persist/enc_ostream.h"

#include <wx/log.h>

#include <algorithm>
#include <charconv>
#include <limits>

#include "engine/core/texts.h"
#include "engine/persist/ovexception.h"

namespace persist {

namespace {

constexpr size_t pieceSize = 32 * 1024;

bool writeAll(wxFile& file, const uint8_t* bytes, size_t size) {
    return file.Write(bytes, size) == size;
}

}  // namespace

enc_ostream::~enc_ostream() {
    try {
        finish();
    } catch (...) {
    }
}

void enc_ostream::create(const wxString& fileName) {
    finish();
    const wxLogNull quiet;
    m_byteCount = 0;
    m_used = 0;
    m_collects = false;
    if (!m_file.Create(fileName, true)) fail(31, 1);
    if (!writeAll(m_file, reinterpret_cast<const uint8_t*>("OVO2"), 4)) fail(34, 2);
    if (!writeAll(m_file, reinterpret_cast<const uint8_t*>("\0\0\0\0"), 4)) fail(37, 3);
}

void enc_ostream::setKey(const void* key, int keyLength) {
    if (!isOpen()) fail(51, 10);
    if (!key || keyLength <= 0) fail(75, 13);
    const wxLogNull quiet;
    const Ov::Cipher cipher(key, size_t(keyLength));
    const Ov::Cipher::Block vector = Ov::Cipher::randomBlock();
    const Ov::Cipher::Block stored = cipher.encipherBlock(vector);
    if (!writeAll(m_file, stored.data(), stored.size())) fail(69, 11);
    m_cipher.emplace(cipher, vector);
}

void enc_ostream::collect() {
    finish();
    m_used = 0;
    m_collects = true;
}

char16_t* enc_ostream::reserve(size_t size) {
    if (!m_cipher && !m_collects) fail(115, 30);
    if (m_used >= pieceSize && !m_collects) flush();
    if (m_buffer.size() < m_used + size) m_buffer.resize(std::max(m_used + size, 2 * pieceSize));
    return m_buffer.data() + m_used;
}

void enc_ostream::flush() {
    const wxLogNull quiet;
    constexpr size_t blockUnits = Ov::Cipher::blockSize / 2;
    const size_t whole = m_used / blockUnits * blockUnits;
    const auto bytes = Ov::writableBytesOf(m_buffer).first(2 * whole);
    m_cipher->update(bytes.data(), bytes.size());
    m_byteCount += bytes.size();
    const bool written = writeAll(m_file, bytes.data(), bytes.size());
    std::copy_n(m_buffer.begin() + long(whole), m_used - whole, m_buffer.begin());
    m_used -= whole;
    if (!written) fail(117, 31);
}

void enc_ostream::write(const wxString& text) {
    char16_t* const start = reserve(2 * text.length());
    m_used += size_t(Ov::putUtf16(text, start) - start);
}

void enc_ostream::write(std::u16string_view units) {
    std::ranges::copy(units, reserve(units.size()));
    m_used += units.size();
}

void enc_ostream::write(std::string_view ascii) {
    std::copy(ascii.begin(), ascii.end(), reserve(ascii.size()));
    m_used += ascii.size();
}

void enc_ostream::write(int32_t value) {
    char digits[16];
    write(std::string_view(digits, std::to_chars(digits, std::end(digits), value).ptr));
}

void enc_ostream::write(uint32_t value) {
    char digits[16];
    write(std::string_view(digits, std::to_chars(digits, std::end(digits), value).ptr));
}

void enc_ostream::write(double value) {
    char digits[400];  // the longest double has 309 digits before the full stop
    const auto end = std::to_chars(digits, std::end(digits), value, std::chars_format::fixed, 15).ptr;
    write(std::string_view(digits, end));
}

void enc_ostream::finish() {
    if (!isOpen()) return;
    const wxLogNull quiet;
    if (m_cipher) {
        flush();
        const auto rest = Ov::bytesOf(m_buffer).first(2 * m_used);
        m_byteCount += rest.size();
        const Ov::Cipher::Block last = m_cipher->finish(rest);
        if (!writeAll(m_file, last.data(), last.size())) fail(93, 20);
        if (m_file.Seek(4) != 4) fail(97, 22);
        uint8_t count[4];
        for (int i = 0; i < 4; ++i) count[i] = uint8_t(m_byteCount >> 8 * i);
        if (m_byteCount > std::numeric_limits<uint32_t>::max()) fail(98, 21);
        if (!writeAll(m_file, count, sizeof(count))) fail(98, 21);
        m_cipher.reset();
    }
    if (!m_file.Close()) fail(98, 21);
}

void enc_ostream::fail(int line, int code) {
    const wxLogNull quiet;
    m_cipher.reset();
    m_file.Close();
    throw OvException("persist\\src\\enc_ostream", line, code);
}

}  // namespace persist
