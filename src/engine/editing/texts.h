// The height, style and alignment of texts and captions.
#pragma once

#include <memory>

#include "engine/editing/editedspread.h"
#include "engine/model/objects/textheight.h"
#include "engine/values/textalignment.h"

namespace Ov {

class TextStyleBase;

// Of the selection with its other halves, but for those whose font is locked
void setTextAlignment(EditedSpread& spread, TextAlignment alignment);
void applyTextStyle(EditedSpread& spread, const std::shared_ptr<const TextStyleBase>& style);

}  // namespace Ov
