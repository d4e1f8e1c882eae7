#pragma once

#include <wx/string.h>

namespace Ov {

/// What pictures need to know of the user's screen, as plain values for any thread.
struct ScreenFigures {
    int width = 1920;
    int height = 1080;
    double dpi = 96;
    wxString profilePath;  ///< the colour profile that the user gave to the screen, often none

    /// The figures taken last; those above while there were none.
    static ScreenFigures current();
    /// Window thread: at the start, and whenever the screen changes.
    static void refresh();
    static void set(const ScreenFigures& figures);
};

}  // namespace Ov
