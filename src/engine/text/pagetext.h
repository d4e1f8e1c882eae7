// Why a text on a page breaks its lines where it does, and how large it stands there. Canvas, page strip,
// book preview, thumbnails, proof and print all ask here:
//  1. Its signs are cleaned: when it is typed, when it is stored, and before it is laid out.
//  2. It is wrapped between words at the width of its box, in the style's full size, whatever the zoom.
//  3. The lines are drawn at `drawnTextScale`, and so never quite fill their box.
#pragma once

#include <wx/string.h>

#include <vector>

#include "engine/text/textwrapper.h"

class TextStyleDef;

namespace Ov {

/// Text has always been drawn a little smaller than its size, and books that exist rely on it.
inline constexpr double drawnTextScale = 0.95;

std::vector<WrappedLine> wrapPageText(const wxString& text, const TextStyleDef& style, double widthMm);

/// In points. Nobody could read less.
inline constexpr double smallestLetters = 5;

/// In points: the style's own, or as much smaller as it takes until the lines fit the box (millimetres) and
/// no word is broken unless it may be, but no smaller than `smallest`.
double findFittingSize(const wxString& text, TextStyleDef style, double width, double height,
                       double smallest = smallestLetters, bool breaksWords = false);

// ---- Cleaning, in the order in which a text meets it

/// What the user has typed: plain quotes and dashes, no tabs, no blanks at the ends of lines.
wxString cleanTypedText(wxString text, bool isSpineText);
/// What objects and titles keep: all of it, or printable signs where the partner prints no others.
wxString cleanStoredText(const wxString& text);
/// What is laid out: without tabs, control characters and blanks at the ends of its lines, the spine's on one
/// line. `wrapPageText` has done it.
wxString cleanForLayout(const wxString& text, bool isSpineText = false);

/// The text in characters that every font has: plain signs for typographic ones, blanks for tabs, nothing
/// from U+00FF on and no control characters but line ends, which lose the blanks before them.
wxString toPrintableText(const wxString& text);

}  // namespace Ov
