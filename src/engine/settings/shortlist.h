#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov {

/// For a message: each on a line of its own, after a line feed. Of many only the first ones are named, and
/// how many more there are, so that the box fits a small screen.
wxString listShortly(const std::vector<wxString>& names);

}  // namespace Ov
