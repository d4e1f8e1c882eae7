#pragma once

#include <wx/string.h>

#include <cstddef>

namespace Ov {

// All answer 40 lower-case hexadecimal digits.

/// SHA-1 of the text's UTF-16LE bytes.
wxString digestHex(const wxString& text);

/// HMAC-SHA1.
wxString HmacSha1(const void* data, size_t length, const void* key, size_t keyLength);
/// The same for texts, as UTF-8.
wxString hmacSha1Hex(const wxString& text, const wxString& key);

}  // namespace Ov
