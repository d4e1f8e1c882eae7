// "<" and ">" in the texts of an archive, whose reader knows no entities.
#pragma once

#include <wx/string.h>

namespace persist {

/// They become "&lt;" and "&gt;", and only where a text has one of these itself, its "&" becomes "&amp;": all
/// other texts stand in files as they always have.
wxString escapeSigns(const wxString& text);
wxString unescapeSigns(const wxString& text);

}  // namespace persist
