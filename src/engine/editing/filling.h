// Laying the selected photo over the page or its safe area, or fitting it in. One over two pages takes both.
#pragma once

#include "engine/editing/editedspread.h"

namespace Ov {

enum class Filling { fitPage, fillPage, fitSafeArea, fillSafeArea };

/// False where it would do nothing, as for a background.
bool canFillWithSelection(const EditedSpread& spread, Filling filling);
/// On each page shown where one photo is selected. Several are fitted into the safe area as a block.
void fillWithSelection(EditedSpread& spread, Filling filling);
/// In the bleed only a strip of it would be seen, beside a spine or where the cut is off. A wider one is a
/// margin.
bool hasThinLine(const OvPageObject& photo);
/// Covers the page with its bleed, or the region that the object lies in, and crops it to that. Of a
/// ready-made cover it is the window, unless the object is a background.
void fillPageWith(EditedSpread& spread, const PlacedObject& placed);

}  // namespace Ov
