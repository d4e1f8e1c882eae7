// Selecting with the pointer: by click, with Shift, and with a band.
#pragma once

#include "engine/editing/drags/hit.h"
#include "engine/editing/drags/pageview.h"
#include "engine/editing/editedspread.h"

namespace Ov {

struct Press {
    /// What a drag from here does to the selection. No hit: it draws a band.
    Hit drag;
    /// With Shift an object that was selected; it is let go unless a drag follows.
    int deselectOnRelease = -1;
};

/// Selects for a press on the hit, which is no guide. `object` is the topmost one under the pointer, or -1.
Press selectAtPress(EditedSpread& spread, Hit hit, int object, bool shiftDown, bool spaceDown);

/// Selects the object alone, unless it is selected already. -1 selects nothing.
void selectUnlessSelected(EditedSpread& spread, int page, int object);
/// With its other half.
void deselectObject(EditedSpread& spread, int page, int object);

/// The selection becomes what the band touches, but for backgrounds. Pixels.
void updateBandSelection(EditedSpread& spread, const PageViews& pages, const OvRect& band);

/// Tells how to get rid of the selection when the object selected last is the page's background.
void remindOfSelectedBackground(const EditedSpread& spread, int page);

}  // namespace Ov
