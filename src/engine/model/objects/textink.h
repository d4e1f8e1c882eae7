// The colour that words are written in. A design has one for its own paper; on others the program may choose
// another, until the user picks one.
#pragma once

#include "engine/values/textstyledef.h"

class OvPageObject;

namespace Ov {

/// What one sees of a text: of a caption the lines for which there is room, in the ink that was chosen.
struct DrawnText {
    wxString words;
    TextStyleDef style;
};
DrawnText getDrawnText(const OvPageObject& text);

/// The program writes in this ink instead of the style's colour.
void chooseInk(OvPageObject& text, const OvColour& ink);
/// It has done so; not for a text whose colour was chosen by somebody else since.
bool hasChosenInk(const OvPageObject& text);
/// The user has picked the colour. Older projects tell it by another than that which the program chose an ink
/// for.
bool hasUsersInk(const OvPageObject& text);

}  // namespace Ov
