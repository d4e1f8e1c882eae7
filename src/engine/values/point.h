#pragma once

class wxString;

namespace Ov {

/// A place on a page in millimetres, or in pixels where a name says so; y grows downwards.
struct Point {
    double x = 0;
    double y = 0;

    bool operator==(const Point&) const = default;
    void offset(double dx, double dy) { x += dx, y += dy; }
    void scale(double factor) { x *= factor, y *= factor; }

    /// Reads "x,y"; false when the text isn't exactly two numbers.
    static bool fromText(const wxString& text, Point& point);
};

/// The point turned about the centre; a positive angle turns clockwise on the page.
Point rotatePoint(const Point& point, double angleDegrees, const Point& centre = {});

}  // namespace Ov
