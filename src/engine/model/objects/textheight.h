// Boxes as high as the lines in them.
#pragma once

class OvPageObject;
class OvRect;

namespace Ov {

/// Of its lines, wrapped in its box, in millimetres.
double textHeight(const OvPageObject& object);
/// What its words cover on paper: they are drawn smaller than they are measured.
OvRect findDrawnWords(const OvPageObject& object);
/// Leaves alone what isn't movable.
void fitTextHeight(OvPageObject& object);
/// While it is empty, to the height of its default text. This is no edit of the user's: a template's text
/// stays a placeholder.
void fitToShownText(OvPageObject& object);

}  // namespace Ov
