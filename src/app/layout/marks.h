#pragma once

#include <wx/gdicmn.h>

#include <functional>
#include <optional>
#include <vector>

#include "engine/editing/drags/pageview.h"
#include "engine/platform/surface.h"
#include "engine/values/shapepath.h"

class wxDC;

namespace Ov {

class DibOffscreenBuffer;
class Image;

/// Something that editing draws over the pages and the grey around them, in the pixels of the panel. Marks
/// are values: what differs between two lists of them is all that has to be painted again.
struct Mark {
    enum class Shape {
        line,
        box,
        plate,  // a box that is filled with the pen's colour
        image,
        label,
        object,  // draws nothing: stands for an object that the page itself paints there
    };
    enum class Layer {
        afterPhoto,  // of its object, so that the objects above cover it
        afterText,
        overObjects,
        top,  // over the page's edges and guides, too
    };
    struct Style {
        Surface::Pen pen;
        Layer layer = Layer::top;
        int page = 0;                 // of its object
        int object = -1;              // for the first two layers
        bool staysOnItsSide = false;  // of the gutter: the photo's other half has its own
    };

    bool operator==(const Mark& other) const;
    /// The origin is the panel's pixel at the corner of the buffer.
    void paint(DibOffscreenBuffer& buffer, const wxPoint& origin) const;

    Shape shape;
    Style style;
    OvRect rect;  // of a line from its start to its end
    const Image* image = nullptr;
    double angle = 0;  // of an image, about the pivot; of an object its own
    Point pivot = {};
    OvRect photo = {};  // of an object
    wxString text = {};
};

class MarkList : public std::vector<Mark> {
public:
    void addLine(const Mark::Style& style, const Point& from, const Point& to);
    /// The outline lies within the rectangle.
    void addBox(const Mark::Style& style, const OvRect& rect);
    /// The path is in millimetres on that page.
    void addPolygon(const Mark::Style& style, const PageView& page, const ShapePath& path);

    /// Calls back with areas that together hold all that looks different with the other list.
    void visitChanges(const MarkList& other, const std::function<void(const OvRect&)>& visit) const;
};

/// The small grey letters of hints and labels.
void setLabelStyle(DibOffscreenBuffer& buffer);

/// What is being painted of a window; the toolkit itself tells only the box around all of it.
std::vector<wxRect> getAreasToPaint(wxDC& dc, const wxSize& windowSize);

}  // namespace Ov
