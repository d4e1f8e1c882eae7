// Whatever paper or card lies below the words that the program writes, they can be read. On photos they keep
// the colour of their style: people move photos about. Every command judges the words of its pages anew;
// whoever changes words or papers without one calls it, too.
#pragma once

#include "engine/values/textstyledef.h"

class OvDoc;
class OvPage;
class OvPageObject;

namespace Ov {

/// All words of the page that aren't in a colour of the user's. The styles are those of the current document.
void inkWords(OvPage& page, const OvDoc& document, int index);
/// On every page of the document, in its own styles.
void inkWords(OvDoc& document);

/// What bare paper looks like there, on average.
OvColour findPaperColour(const OvPage& page, const OvDoc& document, int index);

/// What the user has chosen in a font dialog. The text keeps its colour unless one was picked there.
void setFont(OvPageObject& text, TextStyleDef font, const OvDoc& document);

}  // namespace Ov
