#include "app/online/iconmessage.h"

#include <wx/statbmp.h>
#include <wx/stattext.h>

#include "engine/core/messagetext.h"

namespace Ov {

wxSizer* makeIconMessage(wxWindow* dialog, const wxArtID& icon, const wxString& text, int width) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(new wxStaticBitmap(dialog, wxID_ANY, wxArtProvider::GetBitmap(icon, wxART_MESSAGE_BOX)),
             wxSizerFlags().Border(wxLEFT | wxRIGHT | wxTOP, 10));
    row->Add(
        new wxStaticText(dialog, wxID_ANY, wxControl::EscapeMnemonics(wrapMessageText(text, width).Trim())),
        wxSizerFlags(1).CentreVertical().Border(wxRIGHT | wxTOP, 10));
    return row;
}

}  // namespace Ov
