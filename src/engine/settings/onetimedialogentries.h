#pragma once

#include <wx/string.h>

namespace Ov {

// The keys of the dialogs that the user has silenced, as lines of a file beside the preferences: all of them
// can be shown again at once, and a preference that isn't listed doesn't count. Window thread.

bool hasOneTimeDialogEntry(const wxString& key);
void addOneTimeDialogEntry(const wxString& key);
/// Every silenced dialog shows again. False when the file can't be read or emptied.
bool resetOneTimeDialogs();

}  // namespace Ov
