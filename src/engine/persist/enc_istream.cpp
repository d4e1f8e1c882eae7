#include "engine/persist/enc_istream.h"

#include <wx/file.h>
#include <wx/log.h>
#include <wx/wfstream.h>

#include <algorithm>
#include <string_view>

#include "engine/core/textexception.h"
#include "engine/core/texts.h"
#include "engine/core/translation.h"
#include "engine/persist/ovexception.h"
#include "engine/platform/cipher.h"

namespace persist {

namespace {

using Ov::Cipher;

[[noreturn]] void fail(int line, int code) {
    throw OvException("persist\\src\\enc_istream", line, code);
}

constexpr size_t pieceSize = 8 * 1024;  // units read at once

/// What the first four bytes say of the rest.
struct Form {
    std::string_view magic;
    bool enciphered;
    bool storesVector;
    bool utf16;
    int countLine;  // of the failure to read the byte count
    int countCode;
};

constexpr Form forms[] = {
    {"OVO2", true, true, true, 63, 5},
    {"OVO1", true, true, false, 74, 5},
    {"OV0O", true, false, false, 86, 3},
    {"<?xm", false, false, false, 0, 0},
};

const Form& readForm(wxInputStream& stream) {
    char magic[4];
    if (!stream.ReadAll(magic, sizeof(magic))) fail(54, 2);
    for (const Form& form : forms) {
        if (form.magic == std::string_view(magic, sizeof(magic))) return form;
    }
    throw Ov::TextException(Ov::translateText(
        "This is not a valid $partnerSoftware file.\n\n"
        "If you are trying to open a project, you may be able to recover the backup by locating the "
        "'.BAK' file in the same folder as your project. Make a copy of the BAK file and change the "
        "extension to '.QBK'."));
}

uint32_t readCount(wxInputStream& stream, const Form& form) {
    uint8_t bytes[4];
    if (!stream.ReadAll(bytes, sizeof(bytes))) fail(form.countLine, form.countCode);
    return bytes[0] | uint32_t(bytes[1]) << 8 | uint32_t(bytes[2]) << 16 | uint32_t(bytes[3]) << 24;
}

/// Reads what is left of the stream into the text's own memory, and answers how many bytes that is.
size_t readRest(wxInputStream& stream, std::u16string& text) {
    // A stream may claim any length, so it only gets that much room without touching it.
    constexpr wxFileOffset mostRoom = 256 * 1024 * 1024;
    text.reserve(size_t(std::clamp<wxFileOffset>(stream.GetLength(), 0, mostRoom)) / 2 + pieceSize);
    size_t used = 0;
    do {
        text.resize((used + 1) / 2 + pieceSize);
        stream.Read(Ov::writableBytesOf(text).data() + used, 2 * pieceSize);
        used += stream.LastRead();
    } while (stream.LastRead() > 0);
    return used;
}

}  // namespace

void enc_istream::setKey(const void* key, int keyLength) {
    const auto* bytes = static_cast<const uint8_t*>(key);
    m_key.assign(bytes, bytes + std::max(keyLength, 0));
}

void enc_istream::openFile(const wxString& fileName) {
    const wxLogNull quiet;
    wxFileInputStream stream(fileName);
    if (!stream.IsOk()) fail(38, 4);
    readFrom(stream);
}

void enc_istream::readFrom(wxInputStream& stream) {
    m_text.clear();
    m_position = 0;
    const Form& form = readForm(stream);
    std::string_view start = form.magic;
    std::u16string text;
    size_t size = 0;
    if (form.enciphered) {
        const uint32_t byteCount = readCount(stream, form);
        if (m_key.empty()) fail(form.storesVector ? 149 : 125, 0);
        const Cipher cipher(m_key.data(), m_key.size());
        Cipher::Block vector{};
        if (form.storesVector) {
            if (!stream.ReadAll(vector.data(), vector.size())) fail(139, 0);
            vector = cipher.decipherBlock(vector);
        }
        size = readRest(stream, text);
        // A damaged last block is no matter by itself: the byte count tells whether anything is missing.
        size = cipher.decipherInPlace(vector, Ov::writableBytesOf(text).first(size)).size;
        if (size < byteCount) fail(203, 23);
        size = byteCount;
        // The fixed vector of the oldest form is lost. It matters for the first block only, and that is
        // always the same.
        start = form.storesVector ? "" : "<?xml ve";
    } else {
        size = readRest(stream, text);
    }
    if (form.utf16) {
        text.resize(size / 2);
        m_text = std::move(text);
    } else {
        const auto bytes = Ov::bytesOf(text).first(size);
        m_text.assign(start.begin(), start.end());
        m_text.append(bytes.begin() + long(form.enciphered ? std::min(start.size(), size) : 0), bytes.end());
    }
    m_text.resize(std::min(m_text.find(u'\0'), m_text.size()));
}

void enc_istream::dumpText(const wxString& fileName) const {
    const std::span<const uint8_t> bytes = Ov::bytesOf(m_text);
    wxFile(fileName, wxFile::write).Write(bytes.data(), bytes.size());
}

void enc_istream::failAtEnd() {
    fail(231, 21);
}

}  // namespace persist
