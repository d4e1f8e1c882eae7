#pragma once

#include <wx/string.h>

#include <cstddef>
#include <optional>
#include <vector>

class OvDoc;

namespace Ov {

/// Differently branded programs may run side by side and share the folder of these files. Each leaves the
/// others' alone, and knows its own by this name. To be called at the start, before a project brings another
/// partner along.
void nameAutoSavesAfter(const wxString& brand);

/// Where the automatic copy of a project lies; an empty path means a project that was never saved. The file
/// need not exist.
wxString findAutoSave(const wxString& projectPath);

/// False when it can't be written. With the copy goes what the project's file held as far as this program
/// knew it, see fingerprintOf: another computer may write to it before the copy is opened.
bool writeAutoSave(const OvDoc& project, std::optional<size_t> fileAsKnown);
/// Nothing where the disk keeps no such note, or a former version has written the copy.
std::optional<size_t> readFileAsKnown(const wxString& copy);

/// The copies of projects that were never saved, newest first. The last session's is renamed for that, so
/// that this session's first project doesn't overwrite it.
std::vector<wxString> setAsideUntitledAutoSaves();

}  // namespace Ov
