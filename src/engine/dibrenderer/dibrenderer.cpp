/*
 * Turns drawing orders in millimetres on a page into pixels and hands them to the offscreen
 * buffer, which does the painting. A point is moved by offset(), the sum of the renderer's own
 * origin and the page's, and then multiplied by the zoom. Some methods get that zoom from the
 * caller, others take getZoom(), which fits the page or spread into the buffer. The page has to be
 * set first, as its measures enter these conversions. Photos come from the picture source and go
 * through a reduction to the dots they will cover.
 */
#include "engine/dibrenderer/dibrenderer.h"

#include <algorithm>
#include <cmath>

#include "engine/dibrenderer/screenpicture.h"
#include "engine/image/screencolour.h"
#include "engine/media/picframe.h"
#include "engine/media/store.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/text/pagetext.h"
#include "engine/values/rects.h"

namespace Ov {

DibRenderer::DibRenderer(int width, int height, int frameKind, std::shared_ptr<PictureSource> pictures)
    : m_buffer(width, height), m_frameKind(frameKind), m_pictures(std::move(pictures)) {}

void DibRenderer::resize(int width, int height) {
    if (width > 0 && height > 0) m_buffer.checkSize(width, height);
}

// ---- Which page, and where it lies

double DibRenderer::zoomToFit(double width, double height) const {
    double shownWidth = m_page.width;
    double shownHeight = m_page.height;
    // With a spine of 10, page 0 is 210 wide and page -1 is 200: 2 * 210 - 10 and 2 * 200 + 10
    // both make 410, so the two halves get the same zoom.
    if (m_viewMode == spread && m_page.sideBySide) {
        // Both halves of a cover lie around one spine, which belongs to page 0.
        shownWidth = 2 * shownWidth + (m_page.page == 0 ? -m_page.spine : m_page.spine);
    } else if (m_viewMode == spread) {
        // Here the two pages of a spread lie one above the other.
        shownHeight *= 2;
    }
    // The tighter direction decides: a page of 200 x 300 in 800 x 600 pixels gets min(4, 2) = 2.
    return std::min(width / shownWidth, height / shownHeight);
}

// Undoes pageToDevice only for the zoom of getZoom() and while the renderer's own origin is 0.
// With zoom 2 and a page origin of 5, pixel 30 becomes 30 / 2 - 5 = 10, and (5 + 10) * 2 leads
// back to 30.
Point DibRenderer::deviceToPage(const Point& point) const {
    const double zoom = getZoom();
    return {point.x / zoom - m_page.origin.x, point.y / zoom - m_page.origin.y};
}

Point DibRenderer::pageToDevice(const Point& point, double zoom) const {
    return {(offset().x + point.x) * zoom, (offset().y + point.y) * zoom};
}

bool DibRenderer::isObjectVisible(const OvPageObject& object) const {
    return m_page.shows(object);
}

// ---- Photos

void DibRenderer::beginPass() {
    m_reducedImages.forgetUnused();
    // getPictureImage only ever raises this flag, so it has to be lowered here; it can still be
    // read after endPass, until the next pass begins.
    m_lacksPhotos = false;
    if (m_pictures) m_pictures->beginPass();
}

void DibRenderer::endPass() {
    if (m_pictures) m_pictures->endPass();
}

std::shared_ptr<const Image> DibRenderer::getPictureImage(const OvPicture& picture, bool load) {
    auto image = m_pictures ? m_pictures->getImage(picture, load) : nullptr;
    if (isIncompatiblePicture(image)) m_lacksPhotos = true;
    return image;
}

// A reference without an item is not remembered and is looked up again on the next call. Once
// there is an item, whatever it answers is kept under the reference.
std::shared_ptr<const Image> DibRenderer::getItemImage(const wxString& reference) {
    if (const auto known = m_itemImages.find(reference); known != m_itemImages.end()) return known->second;
    const auto item = Media::Store::instance().getImageItem(reference);
    if (!item) return nullptr;
    return m_itemImages[reference] = item->getImage(Media::Resolution::any);
}

// ---- Pictures and frames

void DibRenderer::drawImage(double zoom, const Image& image, const OvRect& rect) {
    const Point corner = pageToDevice({rect.x, rect.y}, zoom);
    // The reduction counts dots, the drawing below counts pixels: 50 mm at zoom 4 and a scale of 2
    // need 400 dots but are drawn 200 pixels wide. Without a reduced copy the image itself is
    // drawn.
    const auto reduced = ReducedImages::reduce(image, rect.w * zoom * m_buffer.getScale());
    m_buffer.drawImage(reduced ? *reduced : image, corner.x, corner.y, rect.w * zoom, rect.h * zoom);
}

bool DibRenderer::drawPicture(const OvPicture& picture, double zoom, bool cropped, int opacity,
                              const Clip& clip) {
    const auto image = getPictureImage(picture, true);
    if (!image || !image->isOk()) return false;
    // With what the crop cuts off
    const double drawnWidth = picture.getStoredRect().w * zoom * m_buffer.getScale();
    m_buffer.drawPictureWithFrame(picture, *m_reducedImages.get(image, drawnWidth), zoom, cropped, opacity,
                                  clip, m_origin, m_page.origin, m_frameKind);
    return true;
}

void DibRenderer::drawFramedPicture(const OvPicture& picture, double zoom, const Clip& clip) {
    const auto frame = picture.getFrameImage(m_frameKind);
    // A frame that lies under the photo must be painted before it. Without a frame picture, as
    // with a keyline, the photo comes first. The frame is drawn even when drawPicture finds no
    // photo.
    const bool frameFirst = frame && frame->under;
    if (frameFirst) drawObjectFrame(picture, zoom, clip);
    drawPicture(picture, zoom, true, picture.imageEffects.opacity, clip);
    if (!frameFirst) drawObjectFrame(picture, zoom, clip);
}

void DibRenderer::drawObjectFrame(const OvPageObject& object, double zoom, const Clip& clip) {
    if (object.getFrameType().style == FrameType::keyline) return drawKeyline(object, zoom, clip);
    const auto frame = object.getFrameImage(m_frameKind);
    const wxSize size = frame ? frame->getImageSize() : wxSize();
    // A missing frame has the size 0 x 0 and ends here, before the pointer is used; a window
    // without a size would make the scales below divide by zero.
    if (size.x <= 0 || size.y <= 0 || frame->innerRect.w <= 0 || frame->innerRect.h <= 0) return;

    // The photo's window in the frame lies over the object.
    const OvRect& window = frame->innerRect;
    // The frame picture is scaled until its window is as large as the object, then moved back by
    // the window's distance from the corner. For an object 100 wide and a picture 600 wide with a
    // window of 500 at 50, the scale is 0.2: the frame starts 10 before the object and is 120
    // wide.
    const OvRect rect = object.getRect();
    const double scaleX = rect.w / window.w;
    const double scaleY = rect.h / window.h;
    const OvRect place(m_origin.x + rect.x - window.x * scaleX, m_origin.y + rect.y - window.y * scaleY,
                       size.x * scaleX, size.y * scaleY);
    // The frame turns around the object's centre, not its own, so that the window stays on the
    // object even when it is off the picture's middle.
    const Point centre{m_origin.x + rect.x + rect.w / 2, m_origin.y + rect.y + rect.h / 2};
    m_buffer.drawFrameImage(*frame->getImage(place.w * zoom * m_buffer.getScale()), place,
                            object.getRotation(), centre, m_page.origin, zoom, clip);
}

void DibRenderer::drawKeyline(const OvPageObject& object, double zoom, const Clip& clip) {
    const FrameType frame = object.getFrameType();
    const OvColour colour = toScreenColour(frame.colour);
    // At least one pixel: at zoom 0.5 a line of 1 mm is widened to 2 mm.
    const double width = std::max(frame.width, 1 / zoom);
    const OvRect rect = object.getRect();
    const Point centre{rect.x + rect.w / 2, rect.y + rect.h / 2};
    // The strips lie outside the object. Those above and below include the corners and those
    // beside it don't, so none overlap; turned around the same centre, they stay joined.
    const OvRect strips[] = {{rect.x - width, rect.y - width, rect.w + 2 * width, width},
                             {rect.x + rect.w, rect.y, width, rect.h},
                             {rect.x - width, rect.y + rect.h, rect.w + 2 * width, width},
                             {rect.x - width, rect.y, width, rect.h}};
    for (const OvRect& strip : strips) {
        ShapePath path = ShapePath::fromRect(strip);
        path.rotate(object.getRotation(), centre);
        fillPolygon(path, colour, 1, zoom, nullptr, clip);
    }
}

// ---- Shapes

void DibRenderer::drawRectangle(const OvRect& rect, double zoom, const Clip& limit) {
    const Point corner = pageToDevice({rect.x, rect.y}, zoom);
    double left = corner.x, top = corner.y;
    double right = left + rect.w * zoom, bottom = top + rect.h * zoom;
    // The limit is in pixels and thus applied after the conversion. It cuts the box itself, so the
    // pen also runs along the cut edges.
    if (limit) {
        left = std::max(left, limit->x);
        top = std::max(top, limit->y);
        right = std::min(right, limit->x + limit->w);
        bottom = std::min(bottom, limit->y + limit->h);
    }
    drawRectangleDevice(left, top, right - left, bottom - top);
}

void DibRenderer::drawRectangleDevice(double x, double y, double w, double h) {
    m_buffer.drawRectangle(x, y, w, h);
}

void DibRenderer::drawPolygon(const ShapePath& path, double zoom, const Clip& clip) {
    ShapePath outline = path;
    // Move first, then scale, since the offset is in millimetres: 10 with an offset of 5 at zoom 2
    // gives 30, the other order 25. The copy keeps the caller's path unchanged.
    outline.offset(offset().x, offset().y);
    outline.scale(zoom);
    m_buffer.drawPolygonOutline(outline, clip);
}

// Takes the colour as it is given; fillRectangle and drawKeyline convert theirs with
// toScreenColour themselves.
void DibRenderer::fillPolygon(const ShapePath& path, const OvColour& colour, double opacity, double zoom,
                              const ImageMask* mask, const Clip& clip) {
    ShapePath area = path;
    area.offset(offset().x, offset().y);
    area.scale(zoom);
    m_buffer.fillPolygon(area, colour, opacity, mask, clip);
}

void DibRenderer::fillRectangle(const OvRect& rect, const OvColour& colour, double opacity) {
    const double zoom = getZoom();
    const Point corner = pageToDevice({rect.x, rect.y}, zoom);
    m_buffer.fillRectangle(corner.x, corner.y, rect.w * zoom, rect.h * zoom, toScreenColour(colour), opacity);
}

void DibRenderer::fillAroundRect(double zoom, const OvRect& outer, const OvRect& inner,
                                 const OvColour& colour) {
    if (inner.w == -1 || inner.h == -1) return;
    // fillPolygon adds the page origin again, so it is taken off here; the outer rectangle already
    // counts like the objects. With an origin of 5, an inner edge at 0 becomes -4 and ends up 1 mm
    // inside the page's corner.
    const OvRect hole(inner.x - m_page.origin.x + 1, inner.y - m_page.origin.y + 1, inner.w - 2, inner.h - 2);
    for (const OvRect& strip : stripsBeside(hole, outer))
        fillPolygon(ShapePath::fromRect(strip), colour, 1, zoom, nullptr, std::nullopt);
}

void DibRenderer::drawLine(double x1, double y1, double x2, double y2) {
    const double zoom = getZoom();
    const Point from = pageToDevice({x1, y1}, zoom);
    const Point to = pageToDevice({x2, y2}, zoom);
    m_buffer.drawLine(from.x, from.y, to.x, to.y);
}

void DibRenderer::setPenWidth(const OvColour& colour, double points) {
    // Points become millimetres, then pixels: 2 points at zoom 3 are 2.1, so 2 pixels; half a
    // point at zoom 2 is 0.35 and is raised to 1.
    const int width = std::max(1, roundHalfUp(points / 72 * 25.4 * getZoom()));
    const OvColour shown = toScreenColour(colour);
    setPen({{shown.r, shown.g, shown.b}, width, Surface::Line::solid});
}

// ---- Texts

OvRect DibRenderer::drawStyledText(const wxString& text, const OvRect& box, const TextStyleDef& style,
                                   TextAlignment alignment, double zoom, const Clip& clip) {
    // Wrapping knows only millimetres and not the zoom, so the lines break at the same words at
    // any size.
    const auto lines = wrapPageText(text, style, box.w);
    return m_buffer.drawTextLines(lines, style, {box, zoom, clip, offset(), alignment});
}

// Draws the text twice with the same box and style: first to learn its extent, then visibly, on
// top of the background that was filled in between.
OvRect DibRenderer::drawTextInBox(const wxString& text, const OvRect& box, const TextStyleDef& style,
                                  TextAlignment alignment, double zoom, const Clip& clip,
                                  const OvColour& background, double backgroundOpacity) {
    constexpr double above = 1, beside = 2;
    OvRect textBox = box;
    textBox.y += above;
    // Makes room for the margin: the text ends 2 mm before the box's right edge and the background
    // exactly on it.
    if (alignment == TextAlignment::right) textBox.x -= beside;
    const OvRect nowhere;  // only to measure
    const OvRect place = drawStyledText(text, textBox, style, alignment, zoom, nowhere);

    const Point corner = pageToDevice({textBox.x, box.y}, zoom);
    double x = corner.x;
    double width = place.w;
    if (alignment != TextAlignment::left) {
        // The measured place begins at the box's left edge whatever the alignment, so the free
        // room is added here. With 100 pixels of box, 60 of text and zoom 4, a centred background
        // starts at 20 - 8 = 12 and is 60 + 16 = 76 wide.
        const double room = textBox.w * zoom - place.w;
        x += (alignment == TextAlignment::right ? room : room / 2) - beside * zoom;
        width += 2 * beside * zoom;
    }
    m_buffer.fillRectangle(x, corner.y, width, place.h, toScreenColour(background), backgroundOpacity);
    return drawStyledText(text, textBox, style, alignment, zoom, clip);
}

void DibRenderer::drawText(const wxString& text, double x, double y, bool centred) {
    // When centred, x is the middle of the text, measured in the font set last.
    m_buffer.drawText(text, centred ? x - m_buffer.getTextExtent(text).width / 2.0 : x, y);
}

}  // namespace Ov
