#pragma once

#include <wx/string.h>

#include <cstdint>

#include "engine/values/ovcolour.h"
#include "engine/values/textalignment.h"

class OvRect;
class wxFont;
class wxTextAttr;
namespace Ov {
class Font;
}
namespace persist {
class ArchiveCursor;
}

/// How a text looks: a plain record, free to copy on any thread. What needs the text table or the installed
/// fonts stands in text/textstyledef.cpp.
class TextStyleDef {
public:
    static constexpr int32_t italicFlag = 1;
    static constexpr int32_t boldFlag = 2;
    static constexpr int32_t underlinedFlag = 4;

    /// What the ink of a text covers at the style's own size, in points.
    struct InkHeight {
        double height = 0;
        double top = 0;  ///< negative above the baseline
    };

    TextStyleDef() = default;
    /// A built-in style: weight, italic and underlined follow from the flags.
    TextStyleDef(const wxString& styleID, const wxString& styleName, const wxString& face, double size,
                 int32_t displayOrder, TextAlignment defaultAlign, bool includeInDialog, int32_t flags,
                 const OvColour& colour);
    /// A choice of the font dialog: the flags follow from weight, italic and underlined.
    TextStyleDef(const wxString& styleID, const wxString& styleName, const wxString& face, double size,
                 const wxString& weight, bool italic, bool underlined, const OvColour& colour,
                 int32_t displayOrder, TextAlignment defaultAlign, bool includeInDialog);

    /// Takes a branding setting such as "ArialMT, 10, 2, 0x00, 0x00, 0x00".
    void parseFontSetting(const wxString& setting);
    void setStyleFlags(int32_t flags);
    double sizeInMillimetres() const { return size / 72 * 25.4; }
    static bool orderLess(const TextStyleDef& first, const TextStyleDef& second) {
        return first.displayOrder < second.displayOrder;
    }
    void serialize(persist::ArchiveCursor& archive);

    wxString displayName() const;
    /// One line for lists of styles.
    wxString describe() const;

    bool isFaceInstalled() const;
    /// The style's font, or that of the default face, or of any sans face: never none. Any thread.
    Ov::Font toOvFont() const;
    /// The style's font and no other, as print needs it: throws Ov::FontException when the face is missing.
    /// Any thread.
    Ov::Font makeTypeface() const;

    /// The same as toolkit fonts: window thread only.
    wxFont toWxFont() const;
    wxFont toWxFontOrThrow() const;
    wxTextAttr toTextAttr() const;

    InkHeight measureInkHeight(const wxString& text) const;
    /// Lowers the size until the text fits a spine as wide and long as the box (millimetres). False when it
    /// fits in no size that is printed.
    bool shrinkToFit(const wxString& text, const OvRect& box);

    wxString styleID;
    wxString styleName;  ///< English; displayName() is what users see
    bool isPostscriptFontName = false;
    wxString face;
    double size = 0;    ///< points
    int32_t style = 0;  ///< flags: change them with setStyleFlags, which keeps weight and kin in step
    OvColour colour;
    bool includeInDialog = false;
    TextAlignment defaultAlign = TextAlignment::left;
    int32_t displayOrder = 0;  ///< not stored
    wxString weight;           ///< "Thin", "UltrLight", "Light", "Regular", … "Black"
    bool italic = false;
    bool underlined = false;
    bool isColourPicked = false;  ///< by the user: the program writes in no other
};
