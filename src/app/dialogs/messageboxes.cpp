/*
 * Puts up the toolkit's message box with translated button labels and turns the resulting id into
 * the matching style flag, such as wxID_YES into wxYES. The helpers for confirming, asking and
 * telling go through showBox, which trims the text and translates the caption before it calls
 * showMessage.
 */
#include "app/dialogs/messageboxes.h"

#include <wx/msgdlg.h>

#include "engine/settings/translate.h"

namespace Ov {

namespace {

int showBox(wxString text, const wxString& caption, long style, wxWindow* parent) {
    // A wrapped text ends with a line feed, which the box would show as an empty line.
    return showMessage(text.Trim(), translate(caption), style, parent);
}

}  // namespace

int showMessage(const wxString& text, const wxString& caption, long style, wxWindow* parent,
                const wxString& okLabel) {
    // An icon that the caller chose stays. Otherwise a box with "Yes" gets the question mark, and
    // one with plain wxOK the information sign.
    if (!(style & wxICON_MASK)) style |= style & wxYES ? wxICON_QUESTION : wxICON_INFORMATION;
    wxMessageDialog box(parent, text, caption, style);
    const auto label = [](const wxString& name) { return "&" + translate(name); };
    if (style & wxYES_NO) {
        box.SetYesNoCancelLabels(label("Yes"), label("No"), label("Cancel"));
    } else {
        box.SetOKCancelLabels(label(okLabel), label("Cancel"));
    }
    switch (box.ShowModal()) {
        case wxID_OK:
            return wxOK;
        case wxID_YES:
            return wxYES;
        case wxID_NO:
            return wxNO;
        // Whatever else ended the box counts as "Cancel", which confirm and askYesNo both report
        // as false.
        default:
            return wxCANCEL;
    }
}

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
