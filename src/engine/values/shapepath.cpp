/*
 * Builds polygons from rectangles, moves, turns and measures them, and cuts them to a rectangle.
 * Clipping sends the path through clipEdge once for each side, and between makes the new nodes
 * where an outline crosses that side. The last node joins the first without being repeated, so
 * loops over the edges wrap around.
 */
#include "engine/values/shapepath.h"

#include <algorithm>

namespace {

enum class Axis { x, y };

double along(const Ov::Point& point, Axis axis) {
    return axis == Axis::x ? point.x : point.y;
}

// The ends must lie on different sides of the edge, or the divisor could be 0. From x = 0 to x =
// 10 with the edge at 4, part is 0.4, and both coordinate pairs are mixed by the same share.
ShapeNode between(const ShapeNode& from, const ShapeNode& to, Axis axis, double edge) {
    const double start = along(from.position, axis);
    const double part = (edge - start) / (along(to.position, axis) - start);
    const auto mix = [part](const Ov::Point& a, const Ov::Point& b) {
        return Ov::Point{a.x + part * (b.x - a.x), a.y + part * (b.y - a.y)};
    };
    // The coordinate on the axis is then set to the edge itself, since the mixing can miss it by a
    // rounding error.
    ShapeNode node{mix(from.position, to.position), mix(from.coord1, to.coord1), mix(from.coord2, to.coord2)};
    (axis == Axis::x ? node.position.x : node.position.y) = edge;
    return node;
}

/// What lies on one side of a line; the line itself belongs to it.
ShapePath clipEdge(const ShapePath& path, Axis axis, double edge, bool keepGreater) {
    const auto isInside = [&](const ShapeNode& node) {
        const double place = along(node.position, axis);
        return keepGreater ? place >= edge : place <= edge;
    };
    ShapePath result;
    // Cutting a convex outline with one line adds one node at most: a triangle that loses a corner
    // has four.
    result.reserve(path.size() + 1);
    for (size_t i = 0; i < path.size(); ++i) {
        const ShapeNode& from = path[i];
        const ShapeNode& to = path[(i + 1) % path.size()];
        // The crossing comes before the end node, which keeps the nodes in order along the
        // outline.
        if (isInside(from) != isInside(to)) result.push_back(between(from, to, axis, edge));
        if (isInside(to)) result.push_back(to);
    }
    return result;
}

}  // namespace

ShapePath ShapePath::fromRect(const OvRect& rect, const OvRect& coords1, const OvRect& coords2) {
    const auto corner = [](const OvRect& r, int right, int bottom) {
        return Ov::Point{r.x + right * r.w, r.y + bottom * r.h};
    };
    ShapePath path;
    path.reserve(4);
    for (const auto& [right, bottom] : {std::pair(0, 0), {1, 0}, {1, 1}, {0, 1}}) {
        path.push_back(
            {corner(rect, right, bottom), corner(coords1, right, bottom), corner(coords2, right, bottom)});
    }
    return path;
}

void ShapePath::offset(double dx, double dy) {
    for (ShapeNode& node : *this) node.position.offset(dx, dy);
}

void ShapePath::scale(double factor) {
    for (ShapeNode& node : *this) node.position.scale(factor);
}

void ShapePath::rotate(double angleDegrees, const Ov::Point& centre) {
    for (ShapeNode& node : *this) node.position = Ov::rotatePoint(node.position, angleDegrees, centre);
}

OvRect ShapePath::getBounds() const {
    // std::ranges::minmax needs at least one element, so this has to come first.
    if (empty()) return {};
    const auto position = [](const ShapeNode& node) { return node.position; };
    const auto [left, right] =
        std::ranges::minmax(*this, {}, [](const ShapeNode& n) { return n.position.x; });
    const auto [top, bottom] =
        std::ranges::minmax(*this, {}, [](const ShapeNode& n) { return n.position.y; });
    return {position(left).x, position(top).y, position(right).x - position(left).x,
            position(bottom).y - position(top).y};
}

int ShapePath::lowestPointIndex() const {
    // The lowest point on the page has the largest y. An empty path gives 0, which is no valid
    // index.
    return int(std::ranges::max_element(*this, {}, [](const ShapeNode& n) { return n.position.y; }) -
               begin());
}

int ShapePath::highestPointIndex() const {
    return int(std::ranges::min_element(*this, {}, [](const ShapeNode& n) { return n.position.y; }) -
               begin());
}

// Counts the edges that a ray to the right crosses; an odd number means inside.
bool ShapePath::containsPoint(const Ov::Point& point) const {
    bool inside = false;
    for (size_t i = 0; i < size(); ++i) {
        const Ov::Point& a = (*this)[i].position;
        const Ov::Point& b = (*this)[i > 0 ? i - 1 : size() - 1].position;
        // Taking y as at or below on one side only counts a corner once where the outline passes
        // through it. It also skips level edges, so the division never meets a zero.
        if ((point.y >= a.y) != (point.y >= b.y) &&
            point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x) {
            inside = !inside;
        }
    }
    return inside;
}

// Each cut works on the result of the one before. A path wholly beyond one side comes out empty
// and stays so.
ShapePath ShapePath::clipToRect(const OvRect& rect) const {
    ShapePath path = clipEdge(*this, Axis::x, rect.x, true);
    path = clipEdge(path, Axis::x, rect.x + rect.w, false);
    path = clipEdge(path, Axis::y, rect.y, true);
    return clipEdge(path, Axis::y, rect.y + rect.h, false);
}
