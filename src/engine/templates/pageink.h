// Whatever lies below the words that the program writes, they can be read. Call it wherever a page gets words
// or another paper by itself; the commands do so for the pages that they change.
#pragma once

#include "engine/values/ovcolour.h"
#include "engine/values/textstyledef.h"

class OvDoc;
class OvPage;
class OvPageObject;

namespace Ov {

/// All words of the page that aren't in a colour of the user's. The styles are those of the current document.
void inkWords(OvPage& page, const OvDoc& document, int index);
/// Only those that differ from the page before, or all if it has got another paper.
void inkNewWords(OvPage& page, const OvPage& before, const OvDoc& document, int index);
/// On every page of the document, in its own styles.
void inkWords(OvDoc& document);

/// A font that the user has chosen. The program goes on choosing the ink unless its colour is another, too.
void setFont(OvPageObject& text, const TextStyleDef& font, const OvDoc& document);

/// What one sees on average where the words stand, which may still be missing there.
OvColour findGroundBelow(const OvPageObject& words, const OvPage& page, const OvDoc& document, int index);

}  // namespace Ov
