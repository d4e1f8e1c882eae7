/*
 * Converts between plain font values and toolkit fonts, and measures the plain ones through
 * TextLayout, so measuring needs no wxFont. Both conversions carry face, size, weight, slant and
 * underline.
 */
#include "engine/text/font.h"

#include <wx/font.h>

#include <algorithm>

#include "engine/platform/fontcatalogue.h"

namespace Ov {

Font::Font(const wxFont& font) {
    // An invalid toolkit font leaves all values at their defaults.
    if (!font.IsOk()) return;
    face = font.GetFaceName();
    pointSize = font.GetFractionalPointSize();
    weight = font.GetNumericWeight();
    // A slanted font counts as italic too, and comes back from toWxFont() as italic.
    italic = font.GetStyle() != wxFONTSTYLE_NORMAL;
    underlined = font.GetUnderlined();
}

wxFont Font::toWxFont() const {
    // Sizes below one point are raised: 0.4 becomes 1.
    wxFontInfo info(std::max(pointSize, 1.0));
    return info.FaceName(FontCatalogue::familyFor(face)).Weight(weight).Italic(italic).Underlined(underlined);
}

double Font::getHeight() const {
    const auto metrics = TextLayout::measureFont(*this);
    // The metrics are in pixels; the division turns them into points.
    return (metrics.ascent + metrics.descent) / TextLayout::pixelsPerPoint;
}

double Font::getAscent() const {
    return TextLayout::measureFont(*this).ascent / TextLayout::pixelsPerPoint;
}

}  // namespace Ov
