#pragma once

#include <wx/string.h>

namespace Ov {

/// Short secrets in preferences: "OV01" and hexadecimal digits, different every time.
wxString blowfishEncipher(const wxString& text, int keyLength, const void* key);
/// Empty when the text isn't of that form.
wxString blowfishDecipher(const wxString& text, int keyLength, const void* key);

}  // namespace Ov
