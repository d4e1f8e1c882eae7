#pragma once

#include <wx/string.h>

#include <optional>

namespace Ov {

/// What pictures need to know of the user's screen, as plain values for any thread.
struct ScreenFigures {
    int width = 1920;
    int height = 1080;
    double dpi = 96;
    std::optional<wxString> profilePath;  ///< see findProfilePath
    int iconScale = 1;                    ///< 2 where a pixel of a window is several of any screen

    /// The figures taken last; those above while there were none.
    static ScreenFigures current();
    /// Window thread: at the start, and whenever the screen changes.
    static void refresh();
    static void set(const ScreenFigures& figures);
    /// The colour profile that the user gave to the screen; often there is none, and the path is empty. Asks
    /// the desktop only the first time, which can take a moment.
    static wxString findProfilePath();
};

}  // namespace Ov
