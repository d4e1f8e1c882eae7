#pragma once

#include <wx/string.h>

namespace Ov {

/// Opens a web page, a mail address or a file in the program that the user has for it. Where there is none
/// the user is told, with the address to copy. Any thread.
bool openInBrowser(const wxString& addressOrPath);

}  // namespace Ov
