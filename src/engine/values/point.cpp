/*
 * Reads points from text and turns them about a centre.
 */
#include "engine/values/point.h"

#include <cmath>
#include <numbers>

#include "engine/core/texts.h"

namespace Ov {

bool Point::fromText(const wxString& text, Point& point) {
    const size_t comma = text.find(',');
    // A second comma is refused before any number is read. If the second number is bad, point.x
    // may already have changed.
    return comma != wxString::npos && text.find(',', comma + 1) == wxString::npos &&
           stringToDouble(text.substr(0, comma), point.x) && stringToDouble(text.substr(comma + 1), point.y);
}

Point rotatePoint(const Point& point, double angleDegrees, const Point& centre) {
    const double angle = angleDegrees / 180 * std::numbers::pi;
    const double cosine = std::cos(angle);
    const double sine = std::sin(angle);
    const double dx = point.x - centre.x;
    const double dy = point.y - centre.y;
    // As y grows downwards, (1, 0) turned by 90 degrees about the origin goes to (0, 1), which is
    // clockwise.
    return {dx * cosine - dy * sine + centre.x, dx * sine + dy * cosine + centre.y};
}

}  // namespace Ov
