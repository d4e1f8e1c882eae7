#include "engine/core/encipheredtext.h"

#include <algorithm>
#include <cstring>

#include "engine/core/texts.h"
#include "engine/platform/cipher.h"

namespace Ov {

namespace {

constexpr char tag[] = "OV01";
constexpr size_t vectorStart = sizeof(tag) - 1;
constexpr size_t blockDigits = 2 * Cipher::blockSize;

}  // namespace

wxString blowfishEncipher(const wxString& text, int keyLength, const void* key) {
    if (keyLength <= 0) return {};
    const Cipher cipher(key, size_t(keyLength));
    const Cipher::Block vector = Cipher::randomBlock();
    return tag + toHex(cipher.encipherBlock(vector)) + toHex(cipher.encipher(vector, bytesOf(toUtf16(text))));
}

wxString blowfishDecipher(const wxString& text, int keyLength, const void* key) {
    const size_t start = vectorStart + blockDigits;
    if (keyLength <= 0 || !text.StartsWith(tag) || text.length() <= start) return {};
    const size_t digits = text.length() - start;
    if (digits % blockDigits != 0) return {};

    const Cipher cipher(key, size_t(keyLength));
    Cipher::Block vector;
    std::ranges::copy(hexToBytes(text, vectorStart, vector.size()), vector.begin());
    vector = cipher.decipherBlock(vector);
    const std::vector<uint8_t> bytes = hexToBytes(text, start, digits / 2);
    std::u16string result(bytes.size() / 2, u'\0');
    std::memcpy(result.data(), bytes.data(), bytes.size());
    result.resize(cipher.decipherInPlace(vector, writableBytesOf(result)).size / 2);
    return fromUtf16(result);
}

}  // namespace Ov
