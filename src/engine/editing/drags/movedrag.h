#pragma once

#include "engine/editing/drags/drag.h"

namespace Ov {

/// Moves what may be moved of the selection, on both pages alike. The topmost object snaps.
class MoveDrag : public Drag {
public:
    MoveDrag(EditedSpread& spread, const DragStart& start);

    void step(const Point& point) override;
    std::vector<CanvasGuide> getSnappedLines() const override { return m_snapped; }

private:
    /// What snaps on a page, as it lay at the press.
    struct Leader {
        int page;
        OvRect bounds;
    };

    Point snap(Point way);

    OvDoc& m_document;
    const DragStart m_start;
    std::vector<HeldObject> m_objects;
    std::vector<Leader> m_leaders;  // that of the page pressed first
    SnapLines m_lines;
    std::vector<CanvasGuide> m_snapped;
};

}  // namespace Ov
