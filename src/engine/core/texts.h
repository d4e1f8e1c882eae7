#pragma once

#include <wx/string.h>

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Ov {

/// One decimal number with a full stop, whatever the locale; blanks before it are allowed. False when the
/// text holds anything else, and then the value is that of the leading number, or 0.
bool stringToDouble(const wxString& text, double& value);

/// With that many decimals and a full stop, whatever the locale.
wxString doubleToString(double value, int decimals);

/// One whole decimal number; blanks before it are allowed. False, and the value stays, for anything else.
bool stringToInt(const wxString& text, int32_t& value);

/// Every character below 256.
bool isLatin1(const wxString& text);

/// Lower-case digits, two a byte.
wxString toHex(std::span<const uint8_t> bytes);
/// Only for texts that toHex made: other characters give any value.
std::vector<uint8_t> hexToBytes(const wxString& text, size_t start, size_t count);

/// The form in which archives, digests and ciphers see a text.
std::u16string toUtf16(const wxString& text);
wxString fromUtf16(std::u16string_view text);
/// Writes it where there is room for two units a character, and answers its end.
char16_t* putUtf16(const wxString& text, char16_t* out);
/// Its bytes, low byte first.
std::span<const uint8_t> bytesOf(std::u16string_view text);
std::span<uint8_t> writableBytesOf(std::u16string& text);

/// Takes the prefix off when the text starts with it.
wxString& stripPrefix(wxString& text, const wxString& prefix);

wxString capitaliseFirstLetter(const wxString& text);

/// For element texts and attributes; entities are escaped again.
wxString xmlEscape(const wxString& text);

}  // namespace Ov
