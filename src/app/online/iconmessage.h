#pragma once

#include <wx/string.h>

#include "app/widgets/messageicon.h"

class wxSizer;

namespace Ov {

/// The head of a dialog: an icon and, beside it, the text wrapped to that many pixels.
wxSizer* makeIconMessage(wxWindow* dialog, MessageIcon icon, const wxString& text, int width);

}  // namespace Ov
