/*
 * Makes SHA-1 digests and keyed HMAC-SHA1 digests and returns them as hex text.
 */
#include "engine/core/digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/sha.h>

#include <array>
#include <cstdint>

#include "engine/core/texts.h"
#include "engine/platform/utf8.h"

namespace Ov {

namespace {

using Digest = std::array<uint8_t, SHA_DIGEST_LENGTH>;

}  // namespace

wxString digestHex(const wxString& text) {
    // The digest covers UTF-16 code units, so "ab" goes in as four bytes. hmacSha1Hex takes UTF-8,
    // where it is two; changing either encoding changes the results.
    const std::u16string utf16 = toUtf16(text);
    const std::span<const uint8_t> bytes = bytesOf(utf16);
    Digest digest;
    SHA1(bytes.data(), bytes.size(), digest.data());
    return toHex(digest);
}

wxString HmacSha1(const void* data, size_t length, const void* key, size_t keyLength) {
    Digest digest;
    // No length is asked back, because SHA-1 always fills the 20 bytes of Digest.
    HMAC(EVP_sha1(), key, int(keyLength), static_cast<const uint8_t*>(data), length, digest.data(), nullptr);
    return toHex(digest);
}

wxString hmacSha1Hex(const wxString& text, const wxString& key) {
    const std::string textBytes = toUtf8(text);
    const std::string keyBytes = toUtf8(key);
    return HmacSha1(textBytes.data(), textBytes.size(), keyBytes.data(), keyBytes.size());
}

}  // namespace Ov
