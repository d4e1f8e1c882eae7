/*
 * Gives derived dialogs a common frame and helpers that make translated buttons and labels. These
 * become children of the dialog, but the caller still has to put them into a sizer.
 */
#include "app/dialogs/dialog.h"

#include <wx/button.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include "engine/settings/translate.h"

namespace Ov {

Dialog::Dialog(wxWindow* parent, wxWindowID id, const wxString& title)
    : wxDialog(parent, id, title, wxDefaultPosition, wxDefaultSize, wxCAPTION | wxSYSTEM_MENU | wxCLOSE_BOX,
               "dialog") {}

wxButton* Dialog::makeButton(wxWindowID id, const wxString& label) {
    return new wxButton(this, id, translate(label));
}

wxStaticText* Dialog::makeLabel(const wxString& text) {
    return new wxStaticText(this, wxID_ANY, translate(text));
}

wxSizer* Dialog::makeOkAndCancel(int gap) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    wxButton* const ok = makeButton(wxID_OK, "OK");
    ok->SetDefault();
    row->Add(ok);
    row->Add(makeButton(wxID_CANCEL, "Cancel"), wxSizerFlags().Border(wxLEFT, gap));
    return row;
}

void Dialog::cancelOnEscape() {
    // With wxID_NONE the toolkit looks for no button to press on Escape, so the key hook below has
    // to close the dialog itself.
    SetEscapeId(wxID_NONE);
    Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {
        // Other keys are passed on to their usual handling; Escape stops here.
        event.Skip(event.GetKeyCode() != WXK_ESCAPE);
        if (!event.GetSkipped()) Close();
    });
}

}  // namespace Ov
