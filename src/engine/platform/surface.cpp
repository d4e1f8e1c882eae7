/*
 * Draws lines and rectangles into a cairo image that the surface owns together with its context.
 * Each drawing operation sets the smoothing, colour and pen that it needs, so it doesn't depend on
 * the one before; a clip set through the context stays in force until clearClip(). Code that
 * writes pixels itself goes through bits() and then markDirty().
 */
#include "engine/platform/surface.h"

#include <cairo.h>

#include <new>

namespace Ov {
namespace {

void setColour(cairo_t* context, const Surface::Colour& colour) {
    cairo_set_source_rgb(context, colour.red / 255.0, colour.green / 255.0, colour.blue / 255.0);
}

}  // namespace

Surface::Surface(int width, int height, int scale)
    : m_width(width),
      m_height(height),
      m_surface(cairo_image_surface_create(CAIRO_FORMAT_RGB24, width, height)) {
    cairo_surface_set_device_scale(m_surface, scale, scale);
    m_context = cairo_create(m_surface);
    // Cairo reports failure by a status and not by a null, so one check after both steps will do.
    // The destructor doesn't run when a constructor throws, hence the release here.
    if (cairo_surface_status(m_surface) != CAIRO_STATUS_SUCCESS ||
        cairo_status(m_context) != CAIRO_STATUS_SUCCESS) {
        cairo_destroy(m_context);
        cairo_surface_destroy(m_surface);
        throw std::bad_alloc();
    }
    m_stride = cairo_image_surface_get_stride(m_surface);
}

Surface::~Surface() {
    cairo_destroy(m_context);
    cairo_surface_destroy(m_surface);
}

uint8_t* Surface::bits() {
    cairo_surface_flush(m_surface);
    return cairo_image_surface_get_data(m_surface);
}

void Surface::markDirty() {
    cairo_surface_mark_dirty(m_surface);
}

void Surface::clearClip() {
    cairo_reset_clip(m_context);
}

// Draws the context's current path and uses it up. Callers turn Line::none away first, since it
// would come out dashed. Gaps are as long as the marks: at width 2, dots take 2 and dashes 6.
void Surface::stroke(const Pen& pen) {
    setColour(m_context, pen.colour);
    cairo_set_line_width(m_context, pen.width);
    cairo_set_line_cap(m_context, CAIRO_LINE_CAP_BUTT);
    cairo_set_line_join(m_context, CAIRO_LINE_JOIN_MITER);
    const double length = pen.width * (pen.line == Line::dotted ? 1.0 : 3.0);
    cairo_set_dash(m_context, &length, pen.line == Line::solid ? 0 : 1, 0);
    cairo_stroke(m_context);
}

void Surface::drawLine(int x1, int y1, int x2, int y2, const Pen& pen) {
    if (pen.line == Line::none) return;
    // Level and upright lines cover whole pixels, the others are smoothed.
    const bool straight = x1 == x2 || y1 == y2;
    // An odd width needs the middle of a pixel to cover whole ones. From (2,5) to (8,5) at width 1
    // the line runs along y = 5.5 and fills x 2 to 7 of row 5; its ends aren't moved, so the last
    // point stays out.
    const double middle = pen.width % 2 / 2.0;
    const double alongX = straight && y1 == y2 ? 0 : middle;
    const double alongY = straight && x1 == x2 ? 0 : middle;
    cairo_set_antialias(m_context, straight ? CAIRO_ANTIALIAS_NONE : CAIRO_ANTIALIAS_DEFAULT);
    cairo_move_to(m_context, x1 + alongX, y1 + alongY);
    cairo_line_to(m_context, x2 + alongX, y2 + alongY);
    stroke(pen);
}

void Surface::drawRectangle(int x, int y, int width, int height, const Pen& pen, const Brush& brush) {
    if (width <= 0 || height <= 0) return;
    cairo_set_antialias(m_context, CAIRO_ANTIALIAS_NONE);
    if (brush.solid) {
        setColour(m_context, brush.colour);
        cairo_rectangle(m_context, x, y, width, height);
        cairo_fill(m_context);
    }
    if (pen.line == Line::none) return;
    const double inset = pen.width / 2.0;
    if (width <= pen.width || height <= pen.width) {  // nothing but outline
        setColour(m_context, pen.colour);
        cairo_rectangle(m_context, x, y, width, height);
        cairo_fill(m_context);
        return;
    }
    // Half the pen lies on either side of the path: at x = 10, width 20 and pen 2 it runs from 11
    // to 29, and the ink from 10 to 30.
    cairo_rectangle(m_context, x + inset, y + inset, width - pen.width, height - pen.width);
    stroke(pen);
}

}  // namespace Ov
