#include "engine/core/keyvaluefile.h"

#include <wx/tokenzr.h>

namespace Ov {

void KeyValueFile::load(const wxString& text) {
    const wxString separator = " = \"";
    wxStringTokenizer lines(text, "\r\n");
    while (lines.HasMoreTokens()) {
        const wxString line = lines.GetNextToken();
        // The value ends at the last quote, the key before the last separator that leaves a value.
        const size_t end = line.rfind('"');
        if (end == wxString::npos || end < separator.length() + 2) continue;
        const size_t keyEnd = line.rfind(separator, end - separator.length() - 1);
        if (keyEnd == wxString::npos || keyEnd == 0) continue;
        const size_t start = keyEnd + separator.length();
        (*this)[line.substr(0, keyEnd)] = line.substr(start, end - start);
    }
}

void KeyValueFile::merge(const KeyValueFile& other) {
    for (const auto& [key, value] : other) (*this)[key] = value;
}

void KeyValueFile::expand(wxString& text) const {
    for (const auto& [key, value] : *this) text.Replace(key, value);
}

}  // namespace Ov
