// Tells whether a project's file still holds what this program has read or written. Others may change it
// while it is open: another account, another machine, a folder that is kept in step.
#pragma once

#include <wx/string.h>

#include <cstddef>
#include <optional>

namespace Ov {

/// Of its bytes; nothing for one that can't be read.
std::optional<size_t> fingerprintOf(const wxString& path);

/// Whatever the files look like: no two saves of a project give the same bytes. False where one can't be
/// read.
bool holdSameProject(const wxString& path, const wxString& otherPath);

/// Copies the project beside itself, under a name that says when it was changed. Answers the new path, empty
/// when that failed.
wxString keepVersion(const wxString& path);

}  // namespace Ov
