#pragma once

#include "engine/text/textwrapper.h"

class TextStyleDef;

namespace Ov {

/// A text of a side panel in the letters of the screen, which are larger than those of a page where the user
/// has chosen so.
struct NoteLines {
    /// The distance of the lines grows with the letters.
    NoteLines(const wxString& text, double widthMm, const TextStyleDef& style, int lineStep);

    std::vector<WrappedLine> lines;
    int lineStep;
};

}  // namespace Ov
