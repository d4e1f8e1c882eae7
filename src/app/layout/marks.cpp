/*
 * Builds, compares and paints the marks that lie over the pages. The list rounds places to whole
 * pixels when a mark is added, and painting then shifts them by the buffer's origin. Two lists are
 * compared by value, and the areas of the marks that just one of them has are reported. A separate
 * function lists the rectangles of a window that a paint has to fill.
 */
#include "app/layout/marks.h"

#include <cairo.h>
#include <wx/dc.h>

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/dibrenderer/diboffscreenbuffer.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

/// The edge of a page, reckoned from millimetres, may come out a hair before its pixel.
double toPixel(double place) {
    // 41.9999999 becomes 42, while 41.99 stays in pixel 41.
    return std::floor(place + 1e-6);
}

// The tuple refers to the style's own fields, so it mustn't outlive the style. A field left out
// here makes two different marks equal, and its change isn't reported for painting.
auto fieldsOf(const Mark::Style& style) {
    const Surface::Pen& pen = style.pen;
    return std::tie(pen.colour.red, pen.colour.green, pen.colour.blue, pen.width, pen.line, style.layer,
                    style.page, style.object, style.staysOnItsSide);
}

/// Thin marks change thin areas: a band or a box is its four edges.
void visitAreas(const Mark& mark, const std::function<void(const OvRect&)>& visit) {
    const double reach = mark.style.pen.width + 1;
    const auto around = [&](double x, double y, double w, double h) {
        visit(grown(rectBetween({x, y}, {x + w, y + h}), reach));
    };
    OvRect rect = mark.rect;
    if (mark.shape == Mark::Shape::box) {
        for (const double y : {rect.y, rect.y + rect.h}) around(rect.x, y, rect.w, 0);
        for (const double x : {rect.x, rect.x + rect.w}) around(x, rect.y, 0, rect.h);
        return;
    }
    if (mark.shape == Mark::Shape::image) {
        // A turned image reaches beyond its own rectangle, so the box around its turned corners
        // counts.
        ShapePath turned = ShapePath::fromRect(rect);
        turned.rotate(mark.angle, mark.pivot);
        rect = turned.getBounds();
    }
    around(rect.x, rect.y, rect.w, rect.h);
}

}  // namespace

bool Mark::operator==(const Mark& other) const {
    // Images are compared by address, not by their pixels.
    return rect == other.rect && shape == other.shape && fieldsOf(style) == fieldsOf(other.style) &&
           image == other.image && angle == other.angle && pivot == other.pivot && photo == other.photo &&
           text == other.text;
}

void Mark::paint(DibOffscreenBuffer& buffer, const wxPoint& origin) const {
    // Whole pixels first, so that a mark goes on without a step in the next window.
    const double x = std::floor(rect.x) - origin.x, y = std::floor(rect.y) - origin.y;
    buffer.setPen(style.pen);
    switch (shape) {
        case Shape::line:
            return buffer.drawLine(x, y, x + rect.w, y + rect.h);
        case Shape::box:
        case Shape::plate:
            buffer.setBrush({style.pen.colour, shape == Shape::plate});
            return buffer.drawRectangle(x, y, rect.w, rect.h);
        case Shape::image: {
            const Point centre{pivot.x - origin.x, pivot.y - origin.y};
            // An image that already has the mark's width is drawn unscaled.
            if (image->width() == rect.w) return buffer.drawImageRotated(*image, x, y, angle, centre);
            return buffer.drawFrameImage(*image, {x, y, rect.w, rect.h}, angle, centre, {}, 1,
                                         {});  // a finer one
        }
        case Shape::label:
            setLabelStyle(buffer);
            return buffer.drawText(text, x, y);
        // Though nothing is drawn, a comparison still reports the area of the object.
        case Shape::object:
            return;
    }
}

void MarkList::addLine(const Mark::Style& style, const Point& from, const Point& to) {
    // Both ends are rounded, not the length: from 10.6 to 20.5 the width is 10, where 9.9 rounded
    // down would give 9 and miss the start of the next line.
    const double x = toPixel(from.x), y = toPixel(from.y);
    push_back({Mark::Shape::line, style, {x, y, toPixel(to.x) - x, toPixel(to.y) - y}});
}

void MarkList::addBox(const Mark::Style& style, const OvRect& rect) {
    const double x = toPixel(rect.x), y = toPixel(rect.y);
    push_back({Mark::Shape::box, style, {x, y, toPixel(rect.x + rect.w) - x, toPixel(rect.y + rect.h) - y}});
}

void MarkList::addPolygon(const Mark::Style& style, const PageView& page, const ShapePath& path) {
    // The last point leads back to the first. An empty path adds nothing.
    for (size_t i = 0; i < path.size(); ++i)
        addLine(style, page.toPixel(path[i].position), page.toPixel(path[(i + 1) % path.size()].position));
}

void MarkList::visitChanges(const MarkList& other, const std::function<void(const OvRect&)>& visit) const {
    // Looked at from both sides, so that a mark that has moved reports its old place and its new
    // one.
    for (const auto& [these, those] : {std::pair(this, &other), std::pair(&other, this)}) {
        for (const Mark& mark : *these) {
            if (std::ranges::find(*those, mark) == those->end()) visitAreas(mark, visit);
        }
    }
}

void setLabelStyle(DibOffscreenBuffer& buffer) {
    buffer.setFont(Font(FontSpec{"Tahoma", 7}));
    buffer.setTextForeground({192, 192, 192});
}

std::vector<wxRect> getAreasToPaint(wxDC& dc, const wxSize& windowSize) {
    const wxRect window(windowSize);
    auto* context = static_cast<cairo_t*>(dc.GetImpl()->GetCairoContext());
    if (!context) return {window};
    // Cairo's list has to be destroyed even when it only carries an error status.
    const std::unique_ptr<cairo_rectangle_list_t, void (*)(cairo_rectangle_list_t*)> clip(
        cairo_copy_clip_rectangle_list(context), cairo_rectangle_list_destroy);
    // A clip that can't be told in rectangles gives an error here, and then everything is painted.
    if (clip->status != CAIRO_STATUS_SUCCESS) return {window};
    std::vector<wxRect> areas;
    for (const cairo_rectangle_t& part : std::span(clip->rectangles, clip->num_rectangles)) {
        const wxRect area = window.Intersect({int(part.x), int(part.y), int(part.width), int(part.height)});
        if (!area.IsEmpty()) areas.push_back(area);
    }
    return areas;
}

}  // namespace Ov
