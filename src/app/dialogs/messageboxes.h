// The usual message boxes. The text comes translated, since it may hold values; the caption is translated
// here.
#pragma once

#include <wx/defs.h>
#include <wx/string.h>

class wxWindow;

namespace Ov {

/// As wxMessageBox, with the buttons in the program's language: the toolkit's are in the desktop's. The
/// caption comes translated, too. What "OK" does may have a better name.
int showMessage(const wxString& text, const wxString& caption, long style = wxOK, wxWindow* parent = nullptr,
                const wxString& okLabel = "OK");

/// True for "OK", false for "Cancel".
bool confirm(const wxString& text, const wxString& caption, wxWindow* parent = nullptr);
bool askYesNo(const wxString& text, const wxString& caption, wxWindow* parent = nullptr);
void tell(const wxString& text, const wxString& caption, long icon = wxICON_INFORMATION,
          wxWindow* parent = nullptr);

}  // namespace Ov
