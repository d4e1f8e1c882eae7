#pragma once

#include <vector>

#include "engine/values/ovrect.h"
#include "engine/values/point.h"

/// A corner of a path. The coordinate pairs name the same corner in a texture and in its mask.
struct ShapeNode {
    Ov::Point position;
    Ov::Point coord1;
    Ov::Point coord2;

    bool operator==(const ShapeNode&) const = default;
};

/// A closed polygon: the outline of an object that may be rotated. Moving and turning leave the coordinate
/// pairs alone, clipping interpolates them.
class ShapePath : public std::vector<ShapeNode> {
public:
    using std::vector<ShapeNode>::vector;

    /// The corners from the top left one clockwise.
    static ShapePath fromRect(const OvRect& rect, const OvRect& coords1 = {0, 0, 1, 1},
                              const OvRect& coords2 = {0, 0, 1, 1});
    void append(const ShapeNode& node) { push_back(node); }

    void offset(double dx, double dy);
    void scale(double factor);
    void rotate(double angleDegrees, const Ov::Point& centre);

    /// All zero for an empty path.
    OvRect getBounds() const;
    /// The first node with the largest or the smallest y.
    int lowestPointIndex() const;
    int highestPointIndex() const;
    bool containsPoint(const Ov::Point& point) const;
    ShapePath clipToRect(const OvRect& rect) const;
};
