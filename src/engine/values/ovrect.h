#pragma once

#include <wx/gdicmn.h>
#include <wx/string.h>

namespace persist {
class ArchiveCursor;
}

/// A position and size on a page, in millimetres; y grows downwards. Nothing here normalises negative sizes.
class OvRect {
public:
    double x = 0;
    double y = 0;
    double w = 0;
    double h = 0;

    OvRect() = default;
    OvRect(double x, double y, double w, double h) : x(x), y(y), w(w), h(h) {}
    bool operator==(const OvRect&) const = default;

    /// Spans two points given in any order.
    static OvRect fromPoints(const wxPoint& a, const wxPoint& b);

    /// A copy aligned to the reference as the "Align to page" menu command says; other ids change nothing.
    OvRect alignByCommand(int commandId, const OvRect& reference) const;

    /// "x,y,w,h" with six decimals, whatever the locale.
    wxString toText() const;
    /// "x, y, w, h" with two decimals.
    wxString toDisplayText() const;
    /// Reads four numbers joined by commas. False leaves the numbers read before the bad one in place.
    bool fromText(const wxString& text);

    /// Stores or loads the four numbers, as the archive is set.
    void serialize(persist::ArchiveCursor& archive);

    OvRect swapSizeAboutCentre() const;
    /// The bounds after a rotation snapped to quarter turns: width and height change places or don't.
    OvRect snapRotatedBounds(double angle) const;
    /// The largest rectangle of the given proportions that fits in here when it is rotated about its centre.
    OvRect rotatedSize(const OvRect& aspect, double angle) const;
    /// Grown by (1 + growth) with one point of the rotated rectangle held in place: 0 top left, 1 top,
    /// 2 top right, and so on row by row to 8 bottom right.
    OvRect rotationBounds(double growth, double angle, int anchor) const;

    struct Fit {
        double scale;
        double offsetX;
        double offsetY;
    };
    /// Scale and offset that centre the inner rectangle, whole, in the outer one.
    static Fit fitScale(const OvRect& inner, const OvRect& outer);

    /// Asked for the degrees past a quarter turn at which the next one begins. The settings fill it in at
    /// start-up; until then it is 45.
    using RotationThresholdSource = int (*)();
    static void setRotationThresholdSource(RotationThresholdSource source);
};

namespace Ov {

/// Orders for sorting rectangles by an edge.
bool compareFirstDouble(const OvRect& a, const OvRect& b);
bool compareRectY(const OvRect& a, const OvRect& b);
bool compareRectRight(const OvRect& a, const OvRect& b);
bool compareRectBottom(const OvRect& a, const OvRect& b);

/// The angle between 0 and 90 degrees that a rotation makes with the axes.
double acuteAngle(double angle);

/// Where a point lies: 0 inside or on the border, else 1 left or 2 right, plus 4 above or 8 below.
int clipOutcode(double x, double y, double left, double top, double right, double bottom);

/// 2.5 gives 3 and -2.5 gives -2.
int roundHalfUp(double value);

}  // namespace Ov
