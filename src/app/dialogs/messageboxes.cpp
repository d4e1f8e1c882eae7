#include "app/dialogs/messageboxes.h"

#include <wx/msgdlg.h>

#include "engine/settings/translate.h"

namespace Ov {

namespace {

int showBox(wxString text, const wxString& caption, long style, wxWindow* parent) {
    // A wrapped text ends with a line feed, which the box would show as an empty line.
    return wxMessageBox(text.Trim(), translate(caption), style, parent);
}

}  // namespace

bool confirm(const wxString& text, const wxString& caption, wxWindow* parent) {
    return showBox(text, caption, wxOK | wxCANCEL | wxICON_QUESTION, parent) == wxOK;
}

bool askYesNo(const wxString& text, const wxString& caption, wxWindow* parent) {
    return showBox(text, caption, wxYES_NO | wxICON_QUESTION, parent) == wxYES;
}

void tell(const wxString& text, const wxString& caption, long icon, wxWindow* parent) {
    showBox(text, caption, wxOK | icon, parent);
}

}  // namespace Ov
