#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov {

/// Where the automatic copy of a project lies; an empty path means a project that was never saved. The file
/// need not exist.
wxString findAutoSave(const wxString& projectPath);

/// The copies of projects that were never saved, newest first. The last session's is renamed for that, so
/// that this session's first project doesn't overwrite it.
std::vector<wxString> setAsideUntitledAutoSaves();

}  // namespace Ov
