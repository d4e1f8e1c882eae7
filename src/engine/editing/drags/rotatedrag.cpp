/*
 * Turns the selected objects of one page with the pointer. The constructor keeps each object's
 * rotation at the start, and every step adds the whole turn since then to it, so small errors
 * don't pile up.
 */
#include "engine/editing/drags/rotatedrag.h"

#include <cmath>
#include <numbers>

#include "engine/editing/spans.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/values/rects.h"

namespace Ov {

// angleOf reads m_centre, so that member must stay declared before m_startAngle.
RotateDrag::RotateDrag(EditedSpread& spread, const HeldObject& held, const Point& start)
    : m_document(spread.getDocument()),
      m_centre(centreOf(held.object->getRect())),
      m_startAngle(angleOf(start)) {
    for (const PlacedObject& placed : spread.getSelected(held.page)) {
        if (placed.object->canRotate()) m_objects.emplace_back(placed);
    }
}

double RotateDrag::angleOf(const Point& point) const {
    return std::atan2(point.y - m_centre.y, point.x - m_centre.x) * 180 / std::numbers::pi;
}

void RotateDrag::step(const Point& point) {
    const double turn = angleOf(point) - m_startAngle;
    for (const HeldObject& held : m_objects) {
        // From 10 to 40 degrees, an object held at 5 goes to 35.
        held.object->setFineRotation(held.fineRotation + turn);
        matchSpanPartner(m_document, held.page, *held.object);
    }
}

}  // namespace Ov
