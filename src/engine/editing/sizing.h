// Giving the selected objects the size of one of them.
#pragma once

#include "engine/editing/editedspread.h"

namespace Ov {

enum class SizeTo { largest, smallest, widest, narrowest, tallest, shortest };

/// Each stays around its middle. For the largest and the smallest they take its width and height, otherwise
/// they keep their proportions. Locks don't count.
void sizeSelectionTo(EditedSpread& spread, SizeTo model);

}  // namespace Ov
