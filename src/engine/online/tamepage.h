#pragma once

#include <wx/string.h>

namespace Ov {

/// Prepares a server's page for the toolkit, which calls itself for every level of elements, and takes one
/// without an end for one that holds the rest of the page: a few lines could end the program or hold up its
/// window for ever. Afterwards every element has its end, and what isn't shown is gone. False when the page
/// is too large or nested too deeply to be shown at all.
bool tamePage(wxString& page);

}  // namespace Ov
