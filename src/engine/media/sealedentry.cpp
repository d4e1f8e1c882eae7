#include "engine/media/sealedentry.h"

#include <algorithm>
#include <cstring>
#include <string>

#include "engine/core/digest.h"
#include "engine/platform/cipher.h"
#include "engine/platform/utf8.h"
#include "engine/settings/fixedkeys.h"

namespace Ov::Media {

namespace {

const char mark[] = "OVPE";
constexpr size_t markLength = 4;
constexpr size_t digestLength = 40;
constexpr size_t signedFrom = markLength + digestLength;
constexpr size_t contentFrom = signedFrom + Cipher::blockSize;

std::string sign(const wxString& name, const uint8_t* bytes, size_t length) {
    std::string text = toUtf8(name);
    text.push_back('\0');
    text.append(reinterpret_cast<const char*>(bytes), length);
    const auto key = getFixedKey(FixedKey::PackageSignature);
    return HmacSha1(text.data(), text.size(), key.data(), key.size()).utf8_string();
}

Cipher makeCipher() {
    const auto key = getFixedKey(FixedKey::PackageCipher);
    return Cipher(key.data(), key.size());
}

}  // namespace

std::vector<uint8_t> sealEntry(const wxString& name, const std::vector<uint8_t>& content) {
    const Cipher::Block vector = Cipher::randomBlock();
    const auto enciphered = makeCipher().encipher(vector, content);
    std::vector<uint8_t> sealed(contentFrom + enciphered.size());
    std::ranges::copy(vector, sealed.begin() + signedFrom);
    std::ranges::copy(enciphered, sealed.begin() + contentFrom);
    const std::string digest = sign(name, sealed.data() + signedFrom, sealed.size() - signedFrom);
    std::memcpy(sealed.data(), mark, markLength);
    std::memcpy(sealed.data() + markLength, digest.data(), digestLength);
    return sealed;
}

std::optional<std::vector<uint8_t>> openSealedEntry(const wxString& name,
                                                    const std::vector<uint8_t>& sealed) {
    if (sealed.size() < contentFrom || std::memcmp(sealed.data(), mark, markLength) != 0) return {};
    const std::string digest = sign(name, sealed.data() + signedFrom, sealed.size() - signedFrom);
    if (std::memcmp(sealed.data() + markLength, digest.data(), digestLength) != 0) return {};
    Cipher::Block vector;
    std::memcpy(vector.data(), sealed.data() + signedFrom, vector.size());
    auto message = makeCipher().decipher(vector, {sealed.begin() + contentFrom, sealed.end()});
    if (!message.complete) return {};
    return std::move(message.bytes);
}

}  // namespace Ov::Media
