#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov {

/// Differently branded programs may run side by side and share the folder of these files. Each leaves the
/// others' alone, and knows its own by this name. To be called at the start, before a project brings another
/// partner along.
void nameAutoSavesAfter(const wxString& brand);

/// Where the automatic copy of a project lies; an empty path means a project that was never saved. The file
/// need not exist.
wxString findAutoSave(const wxString& projectPath);

/// The copies of projects that were never saved, newest first. The last session's is renamed for that, so
/// that this session's first project doesn't overwrite it.
std::vector<wxString> setAsideUntitledAutoSaves();

}  // namespace Ov
