#pragma once

#include <wx/string.h>

namespace Ov {

/// False for the addresses that the program comes with: their hosts end in ".example" and are never looked
/// up. Any thread.
bool hasServer(const wxString& address);

/// Whether the desktop has a network that could lead there; a server on this machine always is reachable.
/// Sends nothing and doesn't wait.
bool isReachable(const wxString& address);

/// Whether the partner takes Master Files through the Uploader.
bool hasUploader();

/// "This copy of … is not connected to a server."
void tellNoServer();

/// Shows a web page in the user's browser, or begins a mail. Other kinds of address are refused silently,
/// since they may come from a server; one without a server is answered by `tellNoServer`. Window thread.
bool openLink(const wxString& address);

}  // namespace Ov
