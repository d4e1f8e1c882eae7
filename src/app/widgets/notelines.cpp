/*
 * Wraps a text by how much wider its letters are on the screen than on a page, and spaces the
 * lines by the same factor.
 */
#include "app/widgets/notelines.h"

#include "app/widgets/buttonfaces.h"
#include "engine/values/textstyledef.h"

namespace Ov {

namespace {

double getLetterScale(const TextStyleDef& style) {
    constexpr char sample[] = "The quick brown fox jumps over the lazy dog";
    // Keeps the sample on one line, as only the first is measured.
    constexpr double wideEnough = 10000;
    const int onPage = TextWrapper::wrapInMillimetres(sample, wideEnough, style.toOvFont()).front().widthPx;
    const double scale = measureLabel(sample, style).x / double(std::max(1, onPage));
    constexpr double hinting = 1.1;  // letters that are fitted to pixels differ that much
    return scale < hinting ? 1 : scale;
}

}  // namespace

NoteLines::NoteLines(const wxString& text, double widthMm, const TextStyleDef& style, int step) {
    const double scale = getLetterScale(style);
    lines = TextWrapper::wrapInMillimetres(text, widthMm, style.toOvFont(), scale);
    // Rounded up: a step of 15 at a scale of 1.25 becomes 19.
    lineStep = int(std::ceil(step * scale));
}

}  // namespace Ov
