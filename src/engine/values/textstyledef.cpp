/*
 * Builds text styles from flags, from the font dialog's values or from a branding setting, and
 * reads and writes them through an archive. The flags and the separate weight, italic and
 * underlined members describe the same look twice. Both constructors, the parser and loading
 * therefore go through setStyleFlags, which derives the members from the flags. It knows no
 * weights but Bold and Regular, so a finer weight has to be set after it.
 */
#include "engine/values/textstyledef.h"

#include <wx/tokenzr.h>

#include <algorithm>
#include <cmath>
#include <cwchar>
#include <limits>

#include "engine/persist/archivecursor.h"

namespace {

constexpr double largestSize = 2000;  // points, higher than any page: a damaged file may say anything

/// Reads as far as there are digits: "7.5" is 7, and a piece without any is 0.
int32_t leadingNumber(const wxString& text, int base) {
    // Leading blanks are skipped, which settings with a space after each comma need. In base 16
    // the prefix is optional: "0x1F" and "1F" both give 31.
    const long number = std::wcstol(text.wc_str(), nullptr, base);
    // Where long has 64 bits, a bare cast could turn a huge number into an unrelated one; this
    // stops at the nearest limit.
    return static_cast<int32_t>(
        std::clamp<long>(number, std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()));
}

// Looks for a part of the name and minds the case: "SemiBold" counts as bold, "bold" doesn't.
bool isBold(const wxString& weight) {
    return weight.Contains("Bold") || weight.Contains("Black");
}

}  // namespace

TextStyleDef::TextStyleDef(const wxString& styleID, const wxString& styleName, const wxString& face,
                           double size, int32_t displayOrder, TextAlignment defaultAlign,
                           bool includeInDialog, int32_t flags, const OvColour& colour)
    : styleID(styleID),
      styleName(styleName),
      face(face),
      size(size),
      colour(colour),
      includeInDialog(includeInDialog),
      defaultAlign(defaultAlign),
      displayOrder(displayOrder) {
    setStyleFlags(flags);
}

TextStyleDef::TextStyleDef(const wxString& styleID, const wxString& styleName, const wxString& face,
                           double size, const wxString& weight, bool italic, bool underlined,
                           const OvColour& colour, int32_t displayOrder, TextAlignment defaultAlign,
                           bool includeInDialog)
    : TextStyleDef(
          styleID, styleName, face, size, displayOrder, defaultAlign, includeInDialog,
          (italic ? italicFlag : 0) | (isBold(weight) ? boldFlag : 0) | (underlined ? underlinedFlag : 0),
          colour) {
    // The flags have just reduced the weight to Bold or Regular. This puts the exact one back:
    // "Black" sets boldFlag yet stays "Black".
    this->weight = weight;
}

void TextStyleDef::parseFontSetting(const wxString& setting) {
    // Empty pieces are kept because the position gives the meaning: in "Arial,,2" the 2 must stay
    // the third piece.
    const wxArrayString pieces = wxStringTokenize(setting, ",", wxTOKEN_RET_EMPTY_ALL);
    const auto channel = [&pieces](size_t index) {
        // A missing channel is 0, and of a larger number the low byte remains: 0x1FF gives 255.
        return index < pieces.size() ? static_cast<uint8_t>(leadingNumber(pieces[index], 16)) : uint8_t(0);
    };
    if (pieces.size() > 0) face = pieces[0] == "ArialMT" ? wxString("Arial") : pieces[0];
    if (pieces.size() > 1) size = leadingNumber(pieces[1], 10);
    // Without a third piece the flags stay, but weight, italic and underlined are still derived
    // from them anew.
    setStyleFlags(pieces.size() > 2 ? leadingNumber(pieces[2], 10) : style);
    colour = OvColour(channel(3), channel(4), channel(5));
}

// Overwrites any finer weight. Flags of 6, for example, give Bold and underlined without italic.
void TextStyleDef::setStyleFlags(int32_t flags) {
    style = flags;
    weight = flags & boldFlag ? "Bold" : "Regular";
    italic = flags & italicFlag;
    underlined = flags & underlinedFlag;
}

void TextStyleDef::serialize(persist::ArchiveCursor& archive) {
    if (!archive.loading()) {
        archive.writeObject("styleID", styleID);
        archive.writeObject("styleName", styleName);
        archive.write("isPostscriptFontName", isPostscriptFontName);
        archive.writeObject("face", face);
        archive.write("size", size);
        archive.write("style", style);
        archive.writeObject("colour", colour);
        archive.write("includeInDialog", includeInDialog);
        archive.writeObject("defaultAlign", defaultAlign);
        archive.writeObject("weight", weight);
        archive.write("italic", italic);
        archive.write("underlined", underlined);
        // Written just when true; loading takes its absence as false.
        if (isColourPicked) archive.write("isColourPicked", true);
        return;
    }
    archive.readObject("styleID", styleID);
    archive.readObject("styleName", styleName);
    // Set first, because the file may lack this member and the object may hold an earlier value.
    isPostscriptFontName = false;
    archive.read("isPostscriptFontName", isPostscriptFontName, 0, false);
    archive.readObject("face", face);
    archive.read("size", size);
    // The test for finite comes first, since clamp would let NaN through. NaN and infinity become
    // 0, as does −5, while 9000 becomes 2000.
    size = std::isfinite(size) ? std::clamp(size, 0.0, largestSize) : 0;
    archive.read("style", style);
    archive.readObject("colour", colour);
    archive.read("includeInDialog", includeInDialog);
    archive.readObject("defaultAlign", defaultAlign);
    // What older files lack follows from the flags.
    setStyleFlags(style);
    // These come after the flags so that what the file says wins: flags of 2 give "Bold", which a
    // stored "Black" then replaces.
    archive.readObject("weight", weight, 0, false);
    archive.read("italic", italic, 0, false);
    archive.read("underlined", underlined, 0, false);
    isColourPicked = false;
    archive.read("isColourPicked", isColourPicked, 0, false);
    // Puts a loaded style behind those with a lower order when sorted by orderLess.
    displayOrder = 1000;
}
