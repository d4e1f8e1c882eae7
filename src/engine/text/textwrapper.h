#pragma once

#include <wx/string.h>

#include <vector>

#include "engine/text/font.h"

/// One line of a wrapped text, at the size at which it was wrapped.
struct WrappedLine {
    wxString text;  ///< without trailing blanks; an empty line holds one blank
    int widthPx = 0;
    int heightPx = 0;
    double widthMm = 0;
    double heightMm = 0;
};

namespace Ov {

/// Breaks texts into lines. Those on pages come through pagetext.h, which cleans them first. Any thread.
class TextWrapper {
public:
    /// The scale multiplies the font's size.
    static std::vector<WrappedLine> wrapInMillimetres(const wxString& text, double widthMm, const Font& font,
                                                      double scale = 1);
    static std::vector<WrappedLine> wrapInPixels(const wxString& text, int widthPx, const Font& font);
};

/// The widest line in millimetres, 0 without lines.
double maxLineWidth(const std::vector<WrappedLine>& lines);
/// Of all lines together, in millimetres.
double totalLineHeight(const std::vector<WrappedLine>& lines);

}  // namespace Ov
