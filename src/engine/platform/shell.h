#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov {

enum class ShellResult {
    opened,
    noApplication,  ///< none opens this kind of file
    failed,
};

/// Opens a file, folder or address with the program that the user has chosen for it; a program file is run.
ShellResult shellOpen(const wxString& fileOrAddress);

/// Starts a companion program and waits up to 30 seconds until it reports that it has taken over.
bool shellOpenWithArgument(const wxString& program, const std::vector<wxString>& arguments);
/// The companion's side of it: `program` is its own file name.
void reportTakenOver(const wxString& program);

/// False when there is none.
bool launchBrowser(const wxString& addressOrPath);

}  // namespace Ov
