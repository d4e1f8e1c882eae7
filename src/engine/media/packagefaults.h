#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov::Media {

class Package;

/// What the program passes over in silence and its maker should know, a line each: items that can't be read,
/// whose file is missing or that share a path, and files of the package that no item names.
std::vector<wxString> findFaults(const Package& package, const std::vector<wxString>& files);

}  // namespace Ov::Media
