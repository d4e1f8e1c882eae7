#pragma once

#include <wx/colour.h>

namespace Ov {

/// What the colour dialogs share. They hold colours as the project does, in Adobe RGB (1998), and show them
/// exactly as the canvas will.
class ColourPickerBase {
public:
    /// From the project to the screen, and back.
    static wxColour convert(const wxColour& colour);
    static wxColour convertBack(const wxColour& colour);
    /// So vivid that inks will hardly reach it.
    static bool isColourOutOfPrintRange(const wxColour& colour);
    static wxString getPrintWarning();
};

}  // namespace Ov
