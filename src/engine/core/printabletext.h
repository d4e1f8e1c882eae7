#pragma once

#include <wx/string.h>

namespace Ov {

/// The text in characters that every font has: plain signs for typographic ones, blanks for tabs, nothing
/// from U+00FF on and no control characters but line ends, which lose the blanks before them.
wxString toPrintableText(const wxString& text);

}  // namespace Ov
