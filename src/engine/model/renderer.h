#pragma once

#include <wx/string.h>

#include <optional>

#include "engine/platform/surface.h"
#include "engine/text/font.h"
#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"
#include "engine/values/point.h"
#include "engine/values/shapepath.h"
#include "engine/values/textalignment.h"

class OvPageObject;
class OvPicture;
class TextStyleDef;

namespace Ov {

class ImageMask;
struct DrawOptions;

/// What page objects draw through: they give millimetres on the page, the renderer finds the pixels. All
/// pens, fonts and colours are plain values, so a renderer works on any thread, one thread at a time, and
/// needs no window. A clip is in device pixels; none draws everything.
class Renderer {
public:
    using Pen = Surface::Pen;
    using Brush = Surface::Brush;
    using Clip = std::optional<OvRect>;

    virtual ~Renderer() = default;

    // Whole objects. What only some renderers show does nothing here.

    /// The photo with its crop and frame. The index is the object's place on its page.
    virtual void drawPictureObject(int objectIndex, const OvPicture& picture, double zoom, bool selected,
                                   const Clip& clip) = 0;
    /// Comes before a picture's decorations.
    virtual bool preparePicture(const OvPicture&, double /*zoom*/) { return false; }
    /// The sign for a photo with too few pixels.
    virtual void drawPictureWarning(const OvPicture&, double /*zoom*/) {}
    /// The sign for an object too close to the page's edge.
    virtual void drawObjectOverlay(const OvPageObject&, const DrawOptions&) {}
    virtual void drawSpanMarker(const OvPicture&, double /*zoom*/, int /*pageIndex*/) {}
    /// For pictures with automatic correction.
    virtual void drawPictureMarker(const OvPicture&, double /*zoom*/) {}
    /// The text of a text object or the caption of a picture. Answers the place it took, in device pixels.
    virtual OvRect drawTextObject(const OvPageObject& object, double zoom, const Clip& clip) = 0;
    /// The object's frame alone, in the renderer's own size of frame pictures.
    virtual void drawObjectFrame(const OvPageObject& object, double zoom, const Clip& clip) = 0;

    // Shapes and texts on the page, in millimetres

    virtual void fillPolygon(const ShapePath& path, const OvColour& colour, double opacity, double zoom,
                             const ImageMask* mask, const Clip& clip) = 0;
    /// The outline, with the current pen.
    virtual void drawPolygon(const ShapePath& path, double zoom, const Clip& clip) = 0;
    virtual void fillRectangle(const OvRect& rect, const OvColour& colour, double opacity) = 0;
    virtual void drawLine(double x1, double y1, double x2, double y2) = 0;
    /// Both answer the place that the text took, in device pixels.
    virtual OvRect drawStyledText(const wxString& text, const OvRect& box, const TextStyleDef& style,
                                  TextAlignment alignment, double zoom, const Clip& clip) = 0;
    virtual OvRect drawTextInBox(const wxString& text, const OvRect& box, const TextStyleDef& style,
                                 TextAlignment alignment, double zoom, const Clip& clip,
                                 const OvColour& background, double backgroundOpacity) = 0;

    // Device pixels

    /// Where a point of the current page lies.
    virtual Point pageToDevice(const Point& point, double zoom) const = 0;
    /// A box with the current pen and brush.
    virtual void drawRectangleDevice(double x, double y, double w, double h) = 0;
    /// One line in the current font; centred puts its middle at x.
    virtual void drawText(const wxString& text, double x, double y, bool centred) = 0;
    /// The line height of the current font.
    virtual int getCharHeight() const = 0;

    virtual void setPen(const Pen& pen) = 0;
    /// A solid pen as wide as so many points on the page, and never thinner than a pixel.
    virtual void setPenWidth(const OvColour& colour, double points) = 0;
    virtual void setBrush(const Brush& brush) = 0;
    virtual void setFont(const Font& font) = 0;
    virtual void setTextColour(const OvColour& colour) = 0;
};

}  // namespace Ov
