#pragma once

#include <optional>

#include "engine/editing/editedspread.h"
#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"

namespace Ov {

/// A line that dragged objects snap to, in the coordinates of its page.
struct CanvasGuide {
    /// Within four pixels; the zoom is in pixels for a millimetre.
    bool isNear(double coordinate, double zoom) const;

    int page;
    bool horizontal;
    double position;
    OvColour colour;
    wxString label;
};

/// The user's guides, the margins, bleed and folds of the pages shown, and the edges of their objects, as
/// they were when a drag began.
class SnapLines {
public:
    /// Where a rectangle comes to lie, and the lines that hold it there.
    struct Snapped {
        double x;
        double y;
        std::optional<CanvasGuide> vertical;
        std::optional<CanvasGuide> horizontal;
    };

    /// No lines: nothing snaps.
    SnapLines() = default;
    /// The selection is left out when it is what is dragged, or it would snap to itself.
    SnapLines(const EditedSpread& spread, bool guidesShown, bool includeSelected);

    /// The right edge wins over the left, the bottom over the top. Horizontal lines of both pages count.
    Snapped snapToGuides(int page, const OvRect& rect, double zoom) const;

    /// From the top down.
    const std::vector<CanvasGuide>& getHorizontal() const { return m_horizontal; }
    /// From the right to the left.
    const std::vector<CanvasGuide>& getVertical() const { return m_vertical; }

private:
    std::vector<CanvasGuide> m_horizontal;
    std::vector<CanvasGuide> m_vertical;
};

}  // namespace Ov
