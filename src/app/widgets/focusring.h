#pragma once

#include <wx/gdicmn.h>

class wxDC;

namespace Ov {

/// Shows where the keyboard is, on pictures of any colour.
void drawFocusRing(wxDC& dc, wxRect area);

}  // namespace Ov
