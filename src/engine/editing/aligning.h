// Aligning the selection to the page, and its objects to each other.
#pragma once

#include "engine/editing/editedspread.h"
#include "engine/values/ovrect.h"

namespace Ov {

/// The numbers are those of the menu's commands, as OvRect::alignByCommand takes them.
enum class PageAlignment {
    topLeft = 10045,
    topRight = 10047,
    bottomLeft = 10050,
    bottomRight = 10052,
    verticalCentre = 10053,
    horizontalCentre = 10054,
    centre = 10055,
    top = 10056,
    bottom = 10057,
    left = 10058,
    right = 10059
};

/// Each object to the safe area of its region; as a group those of a region keep their distances, in a spread
/// all. A photo over two pages isn't moved sideways, except onto the middle of the gutter.
void alignSelectionAbsolute(EditedSpread& spread, bool asGroup, PageAlignment alignment);
/// As a group when the user prefers that.
void alignToPage(EditedSpread& spread, PageAlignment alignment);

/// The numbers are those of the menu's commands.
enum class RelativeAlignment { top = 10061, left, right, bottom, verticalCentre, horizontalCentre };

/// To the outermost edge, or the middle of all. It moves what is locked against moving, too.
void alignSelectionRelative(EditedSpread& spread, RelativeAlignment alignment);

/// A rectangle of a page shown, as the left page counts.
OvRect toSpread(const EditedSpread& spread, int page, const OvRect& rect);

}  // namespace Ov
