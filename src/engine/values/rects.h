// The small geometry of rectangles that pages, editing and drawing all need.
#pragma once

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/values/ovrect.h"
#include "engine/values/point.h"

namespace Ov {

inline bool isFinite(const OvRect& rect) {
    return std::isfinite(rect.x) && std::isfinite(rect.y) && std::isfinite(rect.w) && std::isfinite(rect.h);
}

inline bool hasArea(const OvRect& rect) {
    return rect.w > 0 && rect.h > 0;
}

inline double areaOf(const OvRect& rect) {
    return rect.w * rect.h;
}

/// The border belongs to the rectangle.
inline bool isInside(const OvRect& rect, const Point& point) {
    return rect.x <= point.x && point.x <= rect.x + rect.w && rect.y <= point.y && point.y <= rect.y + rect.h;
}

/// The edges may be the same.
inline bool encloses(const OvRect& outer, const OvRect& inner) {
    return isInside(outer, {inner.x, inner.y}) && isInside(outer, {inner.x + inner.w, inner.y + inner.h});
}

/// Edges that only touch don't.
inline bool overlaps(const OvRect& a, const OvRect& b) {
    return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}

inline Point centreOf(const OvRect& rect) {
    return {rect.x + rect.w / 2, rect.y + rect.h / 2};
}

/// By the margin on each side.
inline OvRect grown(const OvRect& rect, double margin) {
    return {rect.x - margin, rect.y - margin, rect.w + 2 * margin, rect.h + 2 * margin};
}

inline OvRect movedBy(const OvRect& rect, double right, double down) {
    return {rect.x + right, rect.y + down, rect.w, rect.h};
}

inline OvRect movedBy(const OvRect& rect, const Point& way) {
    return movedBy(rect, way.x, way.y);
}

/// About the origin, so the place changes with the size.
inline OvRect scaled(const OvRect& rect, double factorX, double factorY) {
    return {rect.x * factorX, rect.y * factorY, rect.w * factorX, rect.h * factorY};
}

inline OvRect scaled(const OvRect& rect, double factor) {
    return scaled(rect, factor, factor);
}

/// Moved towards the middle of the other one as it gets smaller.
inline OvRect shrunk(const OvRect& rect, const OvRect& around, double share) {
    const Point centre = centreOf(around);
    return {centre.x + (rect.x - centre.x) * share, centre.y + (rect.y - centre.y) * share, rect.w * share,
            rect.h * share};
}

/// As near as can be to where it is. What is too large begins where the area does.
inline OvRect movedInto(const OvRect& area, const OvRect& rect) {
    return {std::max(area.x, std::min(rect.x, area.x + area.w - rect.w)),
            std::max(area.y, std::min(rect.y, area.y + area.h - rect.h)), rect.w, rect.h};
}

/// To the same place as the area around it changes: the space on both sides is shared as it was, and the way
/// back leads to where it came from.
inline OvRect movedAlong(const OvRect& rect, const OvRect& was, const OvRect& now) {
    const auto stretched = [](double length, double before, double after) {
        const auto space = [length](double whole) { return std::max(whole - length, whole / 8); };
        return space(after) / space(before);
    };
    const Point from = centreOf(was), to = centreOf(now), middle = centreOf(rect);
    return movedBy(rect, to.x - middle.x + (middle.x - from.x) * stretched(rect.w, was.w, now.w),
                   to.y - middle.y + (middle.y - from.y) * stretched(rect.h, was.h, now.h));
}

/// Exactly a quarter turn, to either side: width and height have changed places.
inline bool liesAcross(double degrees) {
    return std::fmod(std::abs(degrees), 180) == 90;
}

/// Turned about its centre if the angle lies across, else as it is.
inline OvRect swappedIfAcross(const OvRect& rect, double degrees) {
    return liesAcross(degrees) ? rect.swapSizeAboutCentre() : rect;
}

/// The box around both.
inline OvRect unite(const OvRect& a, const OvRect& b) {
    const double left = std::min(a.x, b.x), top = std::min(a.y, b.y);
    return {left, top, std::max(a.x + a.w, b.x + b.w) - left, std::max(a.y + a.h, b.y + b.h) - top};
}

/// What they share. Without any, width or height aren't above 0.
inline OvRect commonPart(const OvRect& a, const OvRect& b) {
    const double left = std::max(a.x, b.x), top = std::max(a.y, b.y);
    return {left, top, std::min(a.x + a.w, b.x + b.w) - left, std::min(a.y + a.h, b.y + b.h) - top};
}

/// The part of the lower one that the upper one hides. How much is too much depends on who asks.
inline double hiddenShare(const OvRect& lower, const OvRect& upper) {
    const OvRect hidden = commonPart(lower, upper);
    return hasArea(hidden) ? areaOf(hidden) / areaOf(lower) : 0;
}

/// What a rectangle has to the left and right of an obstacle, above and below it: strips from edge to edge,
/// which share their corners. The whole rectangle if the obstacle lies elsewhere.
inline std::vector<OvRect> stripsBeside(const OvRect& obstacle, const OvRect& whole) {
    if (!overlaps(whole, obstacle)) return {whole};
    const double right = obstacle.x + obstacle.w, bottom = obstacle.y + obstacle.h;
    std::vector<OvRect> strips{{whole.x, whole.y, obstacle.x - whole.x, whole.h},
                               {right, whole.y, whole.x + whole.w - right, whole.h},
                               {whole.x, whole.y, whole.w, obstacle.y - whole.y},
                               {whole.x, bottom, whole.w, whole.y + whole.h - bottom}};
    std::erase_if(strips, [](const OvRect& strip) { return !hasArea(strip); });
    return strips;
}

}  // namespace Ov
