#pragma once

#include <wx/msgdlg.h>

#include "engine/settings/translate.h"

// Short forms for the many questions and notices of this folder.
namespace Ov::Online {

/// The text comes translated.
inline int ask(const wxString& text, const char* caption, long style) {
    return wxMessageBox(wxString(text).Trim(), translate(caption), style);
}

inline void tell(const wxString& text, const char* caption, long icon = wxICON_INFORMATION) {
    ask(text, caption, wxOK | icon);
}

}  // namespace Ov::Online
