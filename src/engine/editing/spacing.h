// The gaps between the selected objects of a row or a column.
#pragma once

#include "engine/editing/editedspread.h"

namespace Ov {

enum class Spacing { equalHorizontal, equalVertical, clearHorizontal, clearVertical };

/// The first one stays, and all keep their order. A row goes on across the gutter.
void spaceSelection(EditedSpread& spread, Spacing spacing);
/// Without the gaps the last object would begin beyond the page. Never so for equal gaps.
bool wouldSpacingOverflow(const EditedSpread& spread, Spacing spacing);

}  // namespace Ov
