#pragma once

#include <map>
#include <memory>
#include <set>

#include "engine/dibrenderer/diboffscreenbuffer.h"
#include "engine/dibrenderer/pagegeometry.h"
#include "engine/dibrenderer/picturesource.h"
#include "engine/dibrenderer/reducedimages.h"
#include "engine/model/renderer.h"

namespace Ov {

/// Draws page objects into a buffer of its own: millimetres on the page become pixels here, for the canvas,
/// the book preview, page thumbnails and exports alike. Without a window; one thread at a time. It keeps
/// the measures of its page, but not the document: whoever draws passes that along.
///
/// What needs no millimetres (clearing, copying out, icons, measuring text) is asked of the buffer.
class DibRenderer : public Renderer {
public:
    enum ViewMode { singlePage = 0, spread = 1 };

    DibOffscreenBuffer& getBuffer() { return m_buffer; }
    int getWidth() const { return m_buffer.width(); }
    int getHeight() const { return m_buffer.height(); }
    /// A size without pixels changes nothing.
    void resize(int width, int height);

    // ---- Which page, and where it lies

    void setViewMode(ViewMode mode) { m_viewMode = mode; }
    /// Millimetres added to all coordinates of the page.
    void setOriginX(double x) { m_origin.x = x; }
    void setOriginY(double y) { m_origin.y = y; }
    const Point& getOrigin() const { return m_origin; }
    int getPageIndex() const { return m_page.page; }
    /// -1 and 0 are the halves of a cover in two halves. It has to be said anew when the document's measures
    /// may have changed, as before the canvas paints.
    void setPageIndex(const OvDoc& document, int page) { m_page = PageGeometry(document, page); }

    /// From the page's corner to where its objects' coordinates begin.
    Point pageOrigin() const { return m_page.origin; }
    /// Pixels for a millimetre when the page, or the spread, fills the buffer.
    double getZoom() const { return zoomToFit(getWidth(), getHeight()); }
    double zoomToFit(double width, double height) const;
    /// Leaves out this renderer's own origin.
    Point deviceToPage(const Point& point) const;
    Point pageToDevice(const Point& point, double zoom) const override;
    /// Whether an object of a cover in two halves shows on the half being drawn.
    bool isObjectVisible(const OvPageObject& object) const;

    // ---- Photos

    /// Around the painting of a whole page. Painting a part of it is no pass: it lets go of nothing.
    void beginPass();
    /// The photos that this pass drew stay at hand, others may go.
    void endPass();
    std::shared_ptr<const Image> getPictureImage(const OvPicture& picture, bool load);
    /// A photo of this pass can't be read, and a sign stands in its place.
    bool lacksPhotos() const { return m_lacksPhotos; }
    /// The picture of a "pkg://" or "file://" reference at its full size, read once; none when there is none.
    std::shared_ptr<const Image> getItemImage(const wxString& reference);

    // ---- Drawing, in millimetres on the page; clips are in pixels

    void drawImage(double zoom, const Image& image, const OvRect& rect);
    /// A box with the current pen and brush.
    void drawRectangle(const OvRect& rect, double zoom, const Clip& limit = {});
    /// The photo without its frame, as opaque as 256 says; false when there is none to draw. Uncropped shows
    /// what the crop cuts off, too.
    bool drawPicture(const OvPicture& picture, double zoom, bool cropped, int opacity, const Clip& clip);
    /// Everything between the two rectangles. The inner one counts from the page's corner and shrinks by a
    /// millimetre on each side; one without a size (-1) draws nothing.
    void fillAroundRect(double zoom, const OvRect& outer, const OvRect& inner, const OvColour& colour);

    void drawObjectFrame(const OvPageObject& object, double zoom, const Clip& clip) override;
    void fillPolygon(const ShapePath& path, const OvColour& colour, double opacity, double zoom,
                     const ImageMask* mask, const Clip& clip) override;
    void drawPolygon(const ShapePath& path, double zoom, const Clip& clip) override;
    void fillRectangle(const OvRect& rect, const OvColour& colour, double opacity) override;
    void drawLine(double x1, double y1, double x2, double y2) override;
    OvRect drawStyledText(const wxString& text, const OvRect& box, const TextStyleDef& style,
                          TextAlignment alignment, double zoom, const Clip& clip) override;
    OvRect drawTextInBox(const wxString& text, const OvRect& box, const TextStyleDef& style,
                         TextAlignment alignment, double zoom, const Clip& clip, const OvColour& background,
                         double backgroundOpacity) override;

    // ---- Drawing in pixels

    void drawRectangleDevice(double x, double y, double w, double h) override;
    void drawText(const wxString& text, double x, double y, bool centred) override;
    int getCharHeight() const override { return m_buffer.getCharHeight(); }
    void setPen(const Pen& pen) override { m_buffer.setPen(pen); }
    void setPenWidth(const OvColour& colour, double points) override;
    void setBrush(const Brush& brush) override { m_buffer.setBrush(brush); }
    void setFont(const Font& font) override { m_buffer.setFont(font); }
    void setTextColour(const OvColour& colour) override { m_buffer.setTextForeground(colour); }

protected:
    /// The frame kind is the size of frame pictures, as PicFrame counts them. Without a source no photos are
    /// drawn. The page has to follow.
    DibRenderer(int width, int height, int frameKind, std::shared_ptr<PictureSource> pictures);

    const PageGeometry& page() const { return m_page; }
    /// Photo and frame, in the order that the frame wants.
    void drawFramedPicture(const OvPicture& picture, double zoom, const Clip& clip);
    /// Where the objects' coordinates begin, with this renderer's own origin.
    Point offset() const { return {m_origin.x + m_page.origin.x, m_origin.y + m_page.origin.y}; }

    ReducedImages m_reducedImages;  // of photos

private:
    void drawKeyline(const OvPageObject& object, double zoom, const Clip& clip);

    DibOffscreenBuffer m_buffer;
    PageGeometry m_page;
    ViewMode m_viewMode = singlePage;
    Point m_origin;
    const int m_frameKind;
    const std::shared_ptr<PictureSource> m_pictures;
    bool m_lacksPhotos = false;
    std::map<wxString, std::shared_ptr<const Image>> m_itemImages;
};

}  // namespace Ov
