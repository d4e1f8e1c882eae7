#include "engine/core/texts.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <limits>

namespace Ov {

namespace {

std::wstring_view view(const wxString& text) {
    return {text.wc_str(), text.length()};
}

/// The text from its first character that isn't blank, for the conversions that know no locale. A number ends
/// before anything that isn't ASCII.
std::string numberText(const wxString& text) {
    std::string result;
    for (const wchar_t character : view(text)) {
        if (result.empty() && (character == L' ' || (character >= L'\t' && character <= L'\r'))) continue;
        result += character > 0 && character < 128 ? char(character) : '?';
    }
    if (result.size() > 1 && result[0] == '+' && result[1] != '-') result.erase(0, 1);
    return result;
}

int digitValue(wchar_t digit) {
    if (digit >= L'a' && digit <= L'f') return digit - L'a' + 10;
    if (digit >= L'A' && digit <= L'F') return digit - L'A' + 10;
    return digit - L'0';
}

constexpr bool isHighSurrogate(uint32_t unit) {
    return unit >= 0xD800 && unit < 0xDC00;
}
constexpr bool isLowSurrogate(uint32_t unit) {
    return unit >= 0xDC00 && unit < 0xE000;
}

}  // namespace

bool stringToDouble(const wxString& text, double& value) {
    const std::string number = numberText(text);
    const char* const end = number.data() + number.size();
    double converted = 0;
    const auto [stop, error] = std::from_chars(number.data(), end, converted);
    const bool isNumber = error == std::errc() && std::isfinite(converted);
    value = isNumber ? converted : 0;
    return isNumber && stop == end;
}

wxString doubleToString(double value, int decimals) {
    std::string text(std::numeric_limits<double>::max_exponent10 + 3 + decimals, ' ');
    const char* const end =
        std::to_chars(text.data(), text.data() + text.size(), value, std::chars_format::fixed, decimals).ptr;
    return wxString::FromAscii(text.data(), size_t(end - text.data()));
}

bool stringToInt(const wxString& text, int32_t& value) {
    const std::string number = numberText(text);
    const char* const end = number.data() + number.size();
    int32_t converted = 0;
    const auto [stop, error] = std::from_chars(number.data(), end, converted);
    if (error != std::errc() || stop != end) return false;
    value = converted;
    return true;
}

bool isLatin1(const wxString& text) {
    return std::all_of(text.begin(), text.end(),
                       [](wxUniChar character) { return character.GetValue() < 256; });
}

wxString toHex(std::span<const uint8_t> bytes) {
    constexpr char digits[] = "0123456789abcdef";
    std::string result;
    result.reserve(2 * bytes.size());
    for (const uint8_t byte : bytes) {
        result += digits[byte >> 4];
        result += digits[byte & 15];
    }
    return wxString::FromAscii(result.data(), result.size());
}

std::vector<uint8_t> hexToBytes(const wxString& text, size_t start, size_t count) {
    std::vector<uint8_t> result;
    const std::wstring_view digits = view(text);
    for (size_t at = start; result.size() < count && at + 1 < digits.size(); at += 2) {
        result.push_back(uint8_t(digitValue(digits[at]) * 16 + digitValue(digits[at + 1])));
    }
    return result;
}

std::u16string toUtf16(const wxString& text) {
    std::u16string result(2 * text.length(), u'\0');
    result.resize(size_t(putUtf16(text, result.data()) - result.data()));
    return result;
}

char16_t* putUtf16(const wxString& text, char16_t* out) {
    for (const wchar_t next : view(text)) {
        const auto character = uint32_t(next);
        if (character < 0x10000) {
            *out++ = char16_t(character);
        } else {
            *out++ = char16_t(0xD7C0 + (character >> 10));
            *out++ = char16_t(0xDC00 + (character & 0x3FF));
        }
    }
    return out;
}

wxString fromUtf16(std::u16string_view text) {
    std::wstring result;
    result.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        uint32_t character = text[i];
        if (isHighSurrogate(character) && i + 1 < text.size() && isLowSurrogate(text[i + 1])) {
            character = ((character - 0xD7C0) << 10) + (text[++i] - 0xDC00);
        }
        result += wchar_t(character);
    }
    return result;
}

std::span<const uint8_t> bytesOf(std::u16string_view text) {
    static_assert(std::endian::native == std::endian::little);
    return {reinterpret_cast<const uint8_t*>(text.data()), 2 * text.size()};
}

std::span<uint8_t> writableBytesOf(std::u16string& text) {
    return {reinterpret_cast<uint8_t*>(text.data()), 2 * text.size()};
}

wxString& stripPrefix(wxString& text, const wxString& prefix) {
    if (text.StartsWith(prefix)) text.erase(0, prefix.length());
    return text;
}

wxString capitaliseFirstLetter(const wxString& text) {
    return text.Left(1).Upper() + text.Mid(1);
}

wxString xmlEscape(const wxString& text) {
    wxString result = text;
    result.Replace("&", "&amp;");
    result.Replace("<", "&lt;");
    result.Replace(">", "&gt;");
    result.Replace("'", "&apos;");
    result.Replace("\"", "&quot;");
    return result;
}

}  // namespace Ov
