#pragma once

#include <wx/string.h>

namespace Ov {

/// Whether a translated printf format reads the same arguments as the original. It may name them in another
/// order
/// ("%2$s %1$d").
bool haveSamePlaceholders(const wxString& original, const wxString& translation);

}  // namespace Ov
