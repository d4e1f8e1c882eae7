#pragma once

#include "engine/editing/drags/drag.h"

namespace Ov {

/// The selection of one page turns as far as the pointer has gone around the middle of the object held, each
/// object about its own middle.
class RotateDrag : public Drag {
public:
    RotateDrag(EditedSpread& spread, const HeldObject& held, const Point& start);

    void step(const Point& point) override;

private:
    double angleOf(const Point& point) const;

    OvDoc& m_document;
    const Point m_centre;
    const double m_startAngle;
    std::vector<HeldObject> m_objects;
};

}  // namespace Ov
