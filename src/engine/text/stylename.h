#pragma once

#include <wx/string.h>

class TextStyleDef;

namespace Ov {

/// As people call the style: "Heading" for the one that is named "Heading font".
wxString shortNameOf(const TextStyleDef& style);

}  // namespace Ov
