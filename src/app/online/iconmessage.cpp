/*
 * Puts an icon beside wrapped text and returns the row, which the caller adds to the dialog's own
 * sizer.
 */
#include "app/online/iconmessage.h"

#include <wx/stattext.h>

#include "engine/core/messagetext.h"

namespace Ov {

wxSizer* makeIconMessage(wxWindow* dialog, MessageIcon icon, const wxString& text, int width) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(makeMessageIcon(dialog, icon), wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, 10));
    // Escaped, or "R&D" would lose its ampersand to a mnemonic.
    row->Add(
        new wxStaticText(dialog, wxID_ANY, wxControl::EscapeMnemonics(wrapMessageText(text, width).Trim())),
        wxSizerFlags(1).CentreVertical().Border(wxRIGHT | wxTOP, 10));
    return row;
}

}  // namespace Ov
