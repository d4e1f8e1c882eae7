#pragma once

#include <wx/artprov.h>

class wxSizer;

namespace Ov {

/// The head of a dialog: one of the toolkit's icons and, beside it, the text wrapped to that many pixels.
wxSizer* makeIconMessage(wxWindow* dialog, const wxArtID& icon, const wxString& text, int width);

}  // namespace Ov
