#pragma once

#include <wx/string.h>

namespace Ov {

/// The program's own folder among the system's temporary files: the same at every start, open to this user
/// only, made when missing. No separator at its end. Downloaded packages wait in it, so it is never emptied
/// as a whole. Any thread.
wxString privateTempFolder();
/// For tests and tools; takes effect at once, and makes the folder.
void setPrivateTempFolder(const wxString& path);

}  // namespace Ov
