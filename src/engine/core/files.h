// Small files as a whole. Any thread.
#pragma once

#include <wx/string.h>

#include <cstdint>
#include <optional>
#include <vector>

namespace Ov {

/// Nothing unless it is a file and can be read to its end.
std::optional<std::vector<uint8_t>> readFileBytes(const wxString& path);
/// The same; a file that is no UTF-8 reads as an empty text.
std::optional<wxString> readFileText(const wxString& path);

/// No disk takes a file or folder with such a name, whatever its folder is called.
bool isNameTooLong(const wxString& path);

/// One that isn't there is no failure, and leaves no line in the log.
bool removeFileIfThere(const wxString& path);

/// For this file or folder of the program's own, and all below it, where not even its user may open it.
/// Former versions could make such.
void giveRightsBack(const wxString& path);

}  // namespace Ov
