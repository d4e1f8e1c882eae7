// What a text style needs of the text table and the installed fonts.
#include "engine/values/textstyledef.h"

#include <wx/font.h>
#include <wx/textctrl.h>

#include <algorithm>
#include <cmath>

#include "engine/platform/fontcatalogue.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/text/font.h"
#include "engine/text/fontexception.h"
#include "engine/text/fontmap.h"
#include "engine/text/fontweight.h"
#include "engine/text/pagetext.h"
#include "engine/text/readableground.h"
#include "engine/text/stylename.h"
#include "engine/text/textwrapper.h"
#include "engine/values/ovrect.h"

using Ov::Font;
using Ov::FontCatalogue;
using Ov::translate;

namespace {

constexpr double smallestSpineText = 5;  // points

// Used for looking fonts up; the style itself keeps the name it was given.
wxString resolved(const wxString& face) {
    return face == "ArialMT" ? wxString("Arial") : face;
}

/// The face's variant of the style's weight and slant, else the first one: a bold that the face doesn't have
/// isn't made up.
Font fontOf(const TextStyleDef& style, const wxString& face) {
    const auto variants = FontCatalogue::variants(face);
    // Weights are compared by name, so a variant of weight 450 counts as "Regular", as does one of
    // 400.
    const auto wanted = [&style](const FontCatalogue::Variant& variant) {
        return variant.italic == style.italic && Ov::fontWeightName(variant.weight) == style.weight;
    };
    Font font({.face = face, .pointSize = style.size, .underlined = style.underlined});
    // Without variants there is no first one to fall back on, and the font keeps the weight and
    // slant it was built with.
    if (variants.empty()) return font;
    auto chosen = std::find_if(variants.begin(), variants.end(), wanted);
    if (chosen == variants.end()) chosen = variants.begin();
    font.weight = chosen->weight;
    font.italic = chosen->italic;
    return font;
}

}  // namespace

wxString TextStyleDef::displayName() const {
    return translate(styleName);
}

wxString TextStyleDef::describe() const {
    wxString text =
        translate("%s, %s, %d point", Ov::shortNameOf(*this), face, static_cast<int>(std::lround(size)));
    if (style & italicFlag) text += translate(", italic");
    if (style & boldFlag) text += translate(", bold");
    if (style & underlinedFlag) text += translate(", underlined");
    return text;
}

bool TextStyleDef::isFaceInstalled() const {
    return FontCatalogue::isInstalled(face);
}

// Tries the style's own face, then the default one, then the family that the catalogue gives for
// the default. Size, underlining and the wanted weight and slant come from the style in each case.
Font TextStyleDef::toOvFont() const {
    const wxString own = resolved(face);
    if (FontCatalogue::isInstalled(own)) return fontOf(*this, own);
    const wxString usual = resolved(Ov::defaultFace());
    return fontOf(*this, FontCatalogue::isInstalled(usual) ? usual : FontCatalogue::familyFor(usual));
}

// Unlike toOvFont this puts no other face in place of a missing one, for callers that have to tell
// the user. The message names the face as the style has it, not as it was resolved.
Font TextStyleDef::makeTypeface() const {
    const wxString own = resolved(face);
    if (!FontCatalogue::isInstalled(own)) throw Ov::FontException(translate("%s font missing", face));
    return fontOf(*this, own);
}

wxFont TextStyleDef::toWxFont() const {
    return toOvFont().toWxFont();
}

wxFont TextStyleDef::toWxFontOrThrow() const {
    return makeTypeface().toWxFont();
}

// Throws FontException when the face is missing, as it goes through makeTypeface.
wxTextAttr TextStyleDef::toTextAttr() const {
    return wxTextAttr(colour, Ov::groundFor(colour), toWxFontOrThrow());
}

// Measures the signs' ink rather than the line's height, in points, with the top as its offset.
// The font comes from toOvFont, so a missing face is measured in its substitute.
TextStyleDef::InkHeight TextStyleDef::measureInkHeight(const wxString& text) const {
    const auto ink = Ov::TextLayout::inkBounds(text, toOvFont());
    return {(ink.bottom - ink.top) / Ov::TextLayout::pixelsPerPoint,
            ink.top / Ov::TextLayout::pixelsPerPoint};
}

// The box's width is the spine's thickness and its height the length that the text runs along. The
// size is changed even when the result is false, so a caller that wants the old one has to keep
// it.
bool TextStyleDef::shrinkToFit(const wxString& text, const OvRect& box) {
    const auto& settings = Ov::AppSettings::getInstance();
    // From millimetres to points: a box 10 wide with gaps of 1 leaves 8 mm, and 8 / 25.4 * 72 is
    // about 22.7 points.
    const double thickness = (box.w - 2 * settings.getSpineTextTopBottomGap()) / 25.4 * 72;
    const auto tooThick = [&] { return measureInkHeight(text).height > thickness; };
    const auto tooLong = [&] {
        return Ov::TextWrapper::wrapInMillimetres(text, box.h, toOvFont()).size() > 1;
    };

    // A spine thinner than its gaps leaves nothing: the size must stay above 0 even then.
    if (tooThick()) size = std::max(thickness, 1.0);
    // The setting is about letters as they are drawn, so it is divided by the drawing scale: a
    // minimum of 5.7 points asks for a size of 5.7 / 0.95 = 6.
    const double smallest =
        std::max(smallestSpineText, settings.getMinimumSpineTextSizeToExport() / Ov::drawnTextScale);
    if (size < smallest) return false;
    // It shrinks by whole points, as few as will do. Between these two the size is sought by halving.
    const double largest = size;
    // fitting starts one point beyond the range and stands for "nothing fits". From 12 with a
    // smallest size of 5 it is 7 + 1 = 8; that is never tried, and if no try succeeds the size
    // ends at 4 and the result is false.
    int fitting = static_cast<int>(largest - smallest) + 1, tooLarge = -1;
    while (fitting - tooLarge > 1) {
        const int less = tooLarge + (fitting - tooLarge) / 2;
        // Both tests build their font from the member, so the size has to be set before they are
        // asked.
        size = largest - less;
        (tooThick() || tooLong() ? tooLarge : fitting) = less;
    }
    size = largest - fitting;
    return size >= smallest;
}
