// The height, style and alignment of texts and captions.
#pragma once

#include <memory>

#include "engine/editing/editedspread.h"
#include "engine/values/textalignment.h"

namespace Ov {

class TextStyleBase;

/// Of its lines, wrapped in its box, in millimetres.
double textHeight(const OvPageObject& object);
/// Leaves alone what isn't movable.
void fitTextHeight(OvPageObject& object);
/// While it is empty, to the height of its default text. This is no edit of the user's: a template's text
/// stays a placeholder.
void fitToShownText(OvPageObject& object);
/// After its styles have changed.
void fitAllTexts(OvDoc& document);

// Of the selection with its other halves, but for those whose font is locked
void setTextAlignment(EditedSpread& spread, TextAlignment alignment);
void applyTextStyle(EditedSpread& spread, const std::shared_ptr<const TextStyleBase>& style);

}  // namespace Ov
