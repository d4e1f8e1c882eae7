#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/image/image.h"
#include "engine/image/polygontexturefiller.h"
#include "engine/platform/surface.h"
#include "engine/text/font.h"
#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"
#include "engine/values/point.h"
#include "engine/values/shapepath.h"
#include "engine/values/textalignment.h"

class OvPageObject;
class TextStyleDef;
class wxDC;
struct WrappedLine;

namespace Ov {

class ImageMask;
class MagickImage;

/// The pixels behind every page renderer, drawn on by lines, texts and pictures alike. All coordinates are
/// device pixels; on a screen with a scale those of the desktop, each of which has several dots here. Any
/// thread, one at a time.
class DibOffscreenBuffer {
public:
    using Clip = std::optional<OvRect>;

    DibOffscreenBuffer(int width, int height);

    /// True when the size changed; the old pixels are gone then. Throws std::bad_alloc, and nothing changes,
    /// when the size can't be had.
    bool checkSize(int width, int height);
    int width() const { return m_width; }
    int height() const { return m_height; }
    /// So many dots stand for a pixel in each direction. The old pixels are gone when it changes.
    void setScale(int scale);
    int getScale() const { return m_scale; }

    // Painting only what has changed

    /// From now on only these areas change, which must not overlap, and into the very pixels that they would
    /// get without the limit. None lifts it, and so does another size or scale.
    void limitTo(const std::vector<wxRect>& areas);
    bool isLimited() const { return !m_limits.empty(); }
    /// False when nothing that is drawn in there would show.
    bool isWithinLimit(const OvRect& rect) const;

    // Copying

    /// Window thread only. A position of 0 takes the rectangle's own.
    void blitTo(wxDC& target, int x, int y, const OvRect& rect);
    /// An icon, unscaled.
    void drawBitmap(const Image& bitmap, int x, int y);
    /// As many rows as both have, from the top left corner; opaque. This and the next one copy dots.
    void copyToImage(Image& image);
    /// Leaves out the pixels of the key colour, and the buffer's last column and row.
    void copyRectToMagickImage(const OvRect& rect, const OvColour& key, MagickImage& image);
    /// Black outside the buffer.
    OvColour getPixel(int x, int y);

    // Lines and plain text, with the current pen, brush, font and colour

    void setPen(const Surface::Pen& pen) { m_pen = pen; }
    void setBrush(const Surface::Brush& brush) { m_brush = brush; }
    void setFont(const Font& font) { m_font = font; }
    void setTextForeground(const OvColour& colour) { m_textColour = colour; }
    void clear(const OvColour& colour);
    void drawLine(double x1, double y1, double x2, double y2);
    void drawRectangle(double x, double y, double width, double height);
    void drawPolygonOutline(const ShapePath& path, const Clip& clip);
    void drawText(const wxString& text, double x, double y);
    int getCharHeight() const;
    struct TextExtent {
        int width = 0;
        int height = 0;
        int descent = 0;
    };
    TextExtent getTextExtent(const wxString& text) const;

    // Pictures and areas

    /// Of a limit only the right and bottom edges count.
    void fillRectangle(double x, double y, double width, double height, const OvColour& colour,
                       double opacity, const Clip& limit = {});
    /// The whole image, stretched.
    void drawImage(const Image& image, double x, double y, double width, double height);
    void drawImageRotated(const Image& image, double x, double y, double angle, const Point& centre);
    void fillPolygon(const ShapePath& path, const OvColour& colour, double opacity, const ImageMask* mask,
                     const Clip& clip);
    /// Rectangle, centre and page origin are millimetres, as below.
    void drawFrameImage(const Image& picture, const OvRect& rect, double angle, const Point& centre,
                        const Point& pageOrigin, double zoom, const Clip& clip);
    /// The picture in the object's outline, or in its visible part with the frame's mask. 256 is opaque.
    void drawPictureWithFrame(const OvPageObject& object, const Image& image, double zoom,
                              bool useCropOutline, int opacity, const Clip& clip, const Point& origin,
                              const Point& pageOrigin, int frameKind);

    // Styled text in a box of millimetres, level or turned by 90 degrees; other angles draw nothing

    struct TextPlace {
        OvRect box;
        double zoom = 1;
        Clip clip;
        Point offset;  // millimetres, added to the box
        TextAlignment alignment = TextAlignment::left;
        int angle = 0;
    };
    /// One line.
    OvRect drawTextPlus(const wxString& text, const TextStyleDef& style, const TextPlace& place);
    /// Answers the place that the lines took, in device pixels; of turned text only the height.
    OvRect drawTextLines(const std::vector<WrappedLine>& lines, const TextStyleDef& style,
                         const TextPlace& place);

private:
    TargetBitmap target();
    OvRect wholeArea() const { return OvRect(0, 0, m_width, m_height); }
    void fill(ShapePath path, const Image& texture, const ImageMask* mask, int opacity, const OvRect& clip);

    /// Calls back with each part of the rectangle that may change. Dots.
    template <class Paint>
    void forEachPart(const wxRect& rect, Paint paint);

    std::vector<wxRect> m_limits;  // dots
    int m_width = 0;
    int m_height = 0;
    int m_scale = 1;
    std::unique_ptr<Surface> m_surface;  // two columns and rows larger: the polygon fill needs them
    PolygonTextureFiller m_filler;
    Image m_solidTexture{10, 10};
    Surface::Pen m_pen;
    Surface::Brush m_brush;
    Font m_font;
    OvColour m_textColour;
};

}  // namespace Ov
