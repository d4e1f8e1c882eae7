#pragma once

#include <wx/bitmap.h>

class wxWindow;

namespace Ov {

/// The text that stands below the last cell of a grid, beside the Updater's icon and on the grid's colour.
wxBitmap makeGridHint(const wxWindow& grid, const wxString& text);
/// The same without an icon, over the whole width.
wxBitmap makePlainGridHint(const wxWindow& grid, const wxString& text);

}  // namespace Ov
