#include "engine/persist/textescapes.h"

#include <string>
#include <string_view>

namespace persist {
namespace {

/// An escaped sign, however often it was escaped again.
bool beginsEscaped(std::wstring_view text) {
    if (!text.starts_with(L'&')) return false;
    text.remove_prefix(1);
    while (text.starts_with(L"amp;")) text.remove_prefix(4);
    return text.starts_with(L"lt;") || text.starts_with(L"gt;");
}

}  // namespace

wxString escapeSigns(const wxString& text) {
    std::wstring escaped;
    escaped.reserve(text.length());
    const std::wstring_view given(text.wc_str(), text.length());
    for (size_t i = 0; i < given.size(); ++i) {
        if (given[i] == L'<') {
            escaped += L"&lt;";
        } else if (given[i] == L'>') {
            escaped += L"&gt;";
        } else if (beginsEscaped(given.substr(i))) {
            escaped += L"&amp;";
        } else if (given[i] != 0) {  // a zero would end the whole archive for its reader
            escaped += given[i];
        }
    }
    return escaped;
}

wxString unescapeSigns(const wxString& text) {
    if (text.find('&') == wxString::npos) return text;
    std::wstring plain;
    std::wstring_view rest(text.wc_str(), text.length());
    while (!rest.empty()) {
        size_t length = 1;
        if (!beginsEscaped(rest)) {
            plain += rest[0];
        } else {
            plain += rest[1] == L'l' ? L'<' : rest[1] == L'g' ? L'>' : L'&';
            length = rest.find(L';') + 1;
        }
        rest.remove_prefix(length);
    }
    return plain;
}

}  // namespace persist
