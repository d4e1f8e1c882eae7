#pragma once

#include <wx/string.h>

#include "engine/editing/drags/hit.h"
#include "engine/editing/drags/pageview.h"

namespace Ov {

class EditedSpread;

/// How cursor and tooltip tell what a press would do.
struct HoverFeedback {
    enum class Cursor {
        standard,
        northSouth,
        northEastSouthWest,
        westEast,
        northWestSouthEast,
        hand,
        rotate,
        cross,
        noEntry,
    };

    Cursor cursor = Cursor::standard;
    wxString toolTip;  // translated; empty for none
};

HoverFeedback describeHover(const EditedSpread& spread, const PageViews& pages, const Point& pixel,
                            const Hit& hit);

/// On the page, but outside of the margins as they are drawn.
bool isInUnsafeArea(const EditedSpread& spread, const PageView& page, const Point& pixel);

}  // namespace Ov
