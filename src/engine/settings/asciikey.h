#pragma once

#include <wx/string.h>

#include <string>
#include <string_view>

namespace Ov {

/// A key that stands in the program. The toolkit's conversion knows every encoding and takes longer than
/// looking the key up, so plain letters are widened here.
inline wxString asciiKey(std::string_view key) {
    return std::wstring(key.begin(), key.end());
}

}  // namespace Ov
