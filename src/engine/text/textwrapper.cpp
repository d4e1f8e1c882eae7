/*
 * Turns the lines that TextLayout breaks into records with pixels and millimetres.
 * wrapInMillimetres scales the font, converts the width and leaves the rest to wrapInPixels; the
 * two functions at the end sum up the records.
 */
#include "engine/text/textwrapper.h"

#include <algorithm>
#include <cmath>

namespace Ov {

std::vector<WrappedLine> TextWrapper::wrapInPixels(const wxString& text, int widthPx, const Font& font) {
    std::vector<WrappedLine> lines;
    for (auto& line : TextLayout::wrap(text, font, widthPx)) {
        // The blank gives an empty line a width, while the line keeps its own height and so still
        // counts in totalLineHeight.
        if (line.text.empty()) line = {" ", TextLayout::measureWidth(" ", font), line.height};
        // Pixel widths are rounded up so as not to cut a line short. Millimetres come from the
        // unrounded values, so rounding doesn't add up over many lines.
        lines.push_back({line.text, static_cast<int>(std::ceil(line.width)),
                         static_cast<int>(std::lround(line.height)), line.width / TextLayout::pixelsPerMm,
                         line.height / TextLayout::pixelsPerMm});
    }
    return lines;
}

std::vector<WrappedLine> TextWrapper::wrapInMillimetres(const wxString& text, double widthMm,
                                                        const Font& font, double scale) {
    Font scaled = font;
    scaled.pointSize *= scale;
    // The cast drops the fraction of a pixel, so the limit is never wider than the box.
    return wrapInPixels(text, static_cast<int>(widthMm * TextLayout::pixelsPerMm), scaled);
}

double maxLineWidth(const std::vector<WrappedLine>& lines) {
    double width = 0;
    for (const auto& line : lines) width = std::max(width, line.widthMm);
    return width;
}

double totalLineHeight(const std::vector<WrappedLine>& lines) {
    double height = 0;
    for (const auto& line : lines) height += line.heightMm;
    return height;
}

}  // namespace Ov
