#pragma once

#include <wx/dialog.h>

class wxButton;
class wxSizer;
class wxStaticText;

namespace Ov {

/// Base of the program's own dialogs: a title bar with a close box, and the desktop's theme.
class Dialog : public wxDialog {
public:
    Dialog(wxWindow* parent, wxWindowID id, const wxString& title);

protected:
    // These take the English text and translate it.
    wxButton* makeButton(wxWindowID id, const wxString& label);
    wxStaticText* makeLabel(const wxString& text);
    /// A row of "OK", which Enter presses, and "Cancel".
    wxSizer* makeOkAndCancel(int gap = 10);
    /// For a dialog without "Cancel": Escape and the close box end it with wxID_CANCEL and press no button.
    void cancelOnEscape();
};

}  // namespace Ov
