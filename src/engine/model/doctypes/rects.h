// Small steps with rectangles that the products' answers are made of.
#pragma once

#include "engine/values/ovrect.h"
#include "engine/values/point.h"

namespace Ov::DocType {

/// "There is none."
inline const OvRect noRect(-1, -1, -1, -1);

inline OvRect atZero(const OvRect& rect) {
    return {0, 0, rect.w, rect.h};
}
inline OvRect relativeTo(const Point& origin, const OvRect& rect) {
    return {rect.x - origin.x, rect.y - origin.y, rect.w, rect.h};
}

}  // namespace Ov::DocType
