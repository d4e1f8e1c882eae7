// The usual message boxes. The text comes translated, since it may hold values; the caption is translated
// here.
#pragma once

#include <wx/defs.h>
#include <wx/string.h>

class wxWindow;

namespace Ov {

/// True for "OK", false for "Cancel".
bool confirm(const wxString& text, const wxString& caption, wxWindow* parent = nullptr);
bool askYesNo(const wxString& text, const wxString& caption, wxWindow* parent = nullptr);
void tell(const wxString& text, const wxString& caption, long icon = wxICON_INFORMATION,
          wxWindow* parent = nullptr);

}  // namespace Ov
