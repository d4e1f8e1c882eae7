#pragma once

#include <wx/string.h>

#include <vector>

// The file that lists what waits to be installed: a line for each, "source|target". Any thread.
namespace Ov {

struct InstallEntry {
    wxString source;  ///< a path
    wxString target;  ///< a file name
};

/// A name that leads into no other folder and fits into a line of the index.
bool isPlainFileName(const wxString& name);

/// Makes the file if there is none. False when it can't be written, or an entry would break its line.
bool appendToInstallIndex(const std::vector<InstallEntry>& entries);

enum class InstallIndexState { read, missing, unreadable, malformed };
/// Reads the index and removes it: what is appended afterwards waits for the next run.
InstallIndexState takeInstallIndex(std::vector<InstallEntry>& entries);

/// Index and log.
void removeInstallFiles();

}  // namespace Ov
