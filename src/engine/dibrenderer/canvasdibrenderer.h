#pragma once

#include "engine/dibrenderer/dibrenderer.h"

class MarginTable;

namespace Ov {

class CanvasView;
namespace PageObjects {
class PageNumber;
}

/// Draws pages as they are edited and previewed: with full texts, and signs over photos and texts that would
/// print badly. Without a canvas, as for the book preview and for texts on export thumbnails, it works on any
/// thread and draws no signs and no cropped-off parts of photos.
class CanvasDibRenderer : public DibRenderer {
public:
    /// The canvas must live as long.
    CanvasDibRenderer(const CanvasView* canvas, int width, int height, const OvDoc& document, int page,
                      std::shared_ptr<PictureSource> pictures);

    // ---- Decorations of whole pages. The document is always that of the page.

    void drawPageNumbers(const OvDoc& document, bool endsSpread, const PageObjects::PageNumber& numbering,
                         const MarginTable& margins, double zoom, const Clip& clip);
    /// Whether a point on the page (millimetres) lies on its number.
    bool hitPageNumber(const OvDoc& document, const Point& point) const;
    /// The shadow towards the binding.
    void drawGutterGradient(const OvDoc& document, double zoom);
    /// Rings along the top of the page: 1 of a wall calendar, else of a desk calendar. Pixels.
    void drawSpiralBinding(const OvRect& pageRect, int kind);
    /// Where the copyright line will be printed: beside the logo of the back cover or of a card's page 4.
    void drawBackCoverCopyright(const OvDoc& document, double zoom);
    void drawBackPageCopyright(const OvDoc& document, double zoom);

    // ---- The signs on objects, and whether a point on the page (millimetres) lies on one

    bool hitEnhanceIcon(const OvPageObject& object, const Point& point);
    bool hitEdgeWarningIcon(const OvPageObject& object, const Point& point);
    bool hitResolutionWarningIcon(const OvPageObject& object, const Point& point);

    // ---- Where objects are painted, in pixels, for painting only what has changed

    /// The object with its frame; uncropped with all that the crop cuts off.
    OvRect getBodyArea(const OvPageObject& object, bool uncropped) const;
    /// The signs and words in its middle.
    OvRect getSignArea(const OvPageObject& object);
    /// Its text or caption; empty without one. Estimated it takes no wrapping, and has no lower end.
    OvRect getTextArea(const OvPageObject& object, bool estimated) const;

    void drawPictureObject(int objectIndex, const OvPicture& picture, double zoom, bool selected,
                           const Clip& clip) override;
    void drawPictureWarning(const OvPicture& picture, double zoom) override;
    void drawObjectOverlay(const OvPageObject& object, const DrawOptions& options) override;
    void drawSpanMarker(const OvPicture& picture, double zoom, int pageIndex) override;
    OvRect drawTextObject(const OvPageObject& object, double zoom, const Clip& clip) override;

private:
    enum class Side { left, centre, right };
    /// Where an icon stands beside the middle of an object, in pixels; it never leaves the page.
    OvRect placeIcon(const wxString& name, const OvPageObject& object, double zoom, Side side) const;
    void drawIcon(const wxString& name, const OvPageObject& object, double zoom, Side side);
    bool hitIcon(const wxString& name, const OvPageObject& object, const Point& point, Side side);
    void drawCopyright(const OvDoc& document, const OvRect& logo, bool logoAtBottom, double zoom);

    const CanvasView* const m_canvas;
};

}  // namespace Ov
