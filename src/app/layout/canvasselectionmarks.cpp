// Outlines and handles of selected objects, and the highlights of objects on which something can be dropped.
#include "app/layout/canvas.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/media/picframe.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

namespace {

using Handles = CanvasHandles;

constexpr Surface::Pen redPen{{255, 0, 0}, 1};
constexpr Surface::Pen greenPen{{0, 255, 0}, 1};
constexpr Surface::Pen bluePen{{0, 0, 255}, 1};
constexpr Surface::Pen highlightPen{{154, 176, 228}, 5};
constexpr Surface::Brush noBrush{{}, false};
constexpr double flap = 3;  // millimetres of a flap that count as cover

// Tells the handles at the middle of an edge from those at the corners, for leaving them out on
// small objects.
bool isMiddle(Handles::Place place) {
    return place == Handles::top || place == Handles::left || place == Handles::right ||
           place == Handles::bottom;
}

}  // namespace

/// What a background covers, as objects count.
OvRect Canvas::getBackgroundRect() const {
    const auto document = windowDocument();
    OvRect rect = document->getPageRectNoFlapRelative(m_pageIndex);
    // Inner pages lose the overlap at the gutter. With a page from 0 to 210 and an overlap of 5, a
    // left page covers 0 to 205 and a right page 5 to 210, as its start moves along.
    if (m_pageIndex > 0) {
        const double overlap = document->getSpanOverlap(m_pageIndex);
        rect.w -= overlap;
        if (document->isRightPage(m_pageIndex)) rect.x += overlap;
    } else if (document->getDocType().hasCoverFlaps()) {
        // The flap always adds to the width, and for a negative index the start moves back by as
        // much. A cover from 0 to 200 becomes 0 to 203 at index 0, and -3 to 200 below it.
        rect.w += flap;
        if (m_pageIndex < 0) rect.x -= flap;
    }
    return rect;
}

// A background gets a blue rectangle and nothing else. Objects that can't have text get the red
// crop outline, movable ones that can have text get red and blue, and those that can have text but
// can't be moved get no outline here.
void Canvas::drawSelectionOutline(const OvPageObject& object) {
    const double zoom = getZoom();
    m_renderer->setBrush(noBrush);
    if (object.isBackground()) {
        m_renderer->setPen(bluePen);
        m_renderer->drawRectangle(getBackgroundRect(), zoom);
        return;
    }
    if (!object.canHaveText() || object.isMovable()) {
        m_renderer->setPen(redPen);
        m_renderer->drawPolygon(object.getCropOutline(), zoom, {});
    }
    if (!object.canHaveText() || !object.isMovable()) return;
    m_renderer->setPen(bluePen);
    // The hint appears only for a picture without a caption whose text isn't locked; its own box
    // then takes the place of the blue rectangle.
    if (isExactly<OvPicture>(object) && object.getText().empty() && !object.lockText) {
        drawCaptionHint(object.getBoundingRect());
    } else {
        m_renderer->drawRectangle(object.getBoundingRect(), zoom);
    }
}

void Canvas::drawCaptionHint(const OvRect& box) {
    constexpr int margin = 2;
    const double zoom = getZoom();
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    // The style comes before the measuring, so that the hint is fitted and placed with the style
    // it is drawn in.
    setLabelStyle();
    const wxString text = fitCaptionHint(int(box.w * zoom));
    const auto extent = buffer.getTextExtent(text);
    const Point corner = m_renderer->pageToDevice({box.x, box.y}, zoom);
    // The strip lies along the top of the box and is as high as the text with a margin above and
    // below: 18 pixels for a text of 14.
    buffer.drawRectangle(corner.x, corner.y, box.w * zoom, extent.height + 2 * margin);
    // Aligned to the right, inside the margin. With the box starting at 100, 200 wide, and a text
    // of 150, the text starts at 148.
    buffer.drawText(text, int(corner.x + box.w * zoom) - extent.width - margin, int(corner.y) + margin);
}

// Goes from the longest hint to the shortest and stops at the first that fits. The translated text
// is measured, so the choice can differ between languages. If none fits, the last one is returned
// although it is too wide.
wxString Canvas::fitCaptionHint(int maxWidth) const {
    wxString text;
    for (const char* hint : {"Double-click here to enter a caption...", "Double-click to enter a caption...",
                             "Enter a caption...", "Caption...", "..."}) {
        text = PartnerTextVariables::translate(hint);
        if (m_renderer->getBuffer().getTextExtent(text).width <= maxWidth) break;
    }
    return text;
}

// Green marks the object with its frame, and the resize handles go around that. An object that can
// be cropped gets a second set of handles for its own rectangle.
void Canvas::drawSelectionFrame(const OvPageObject& object) {
    const double zoom = getZoom();
    const CanvasHandles& handles = CanvasHandles::instance();
    m_renderer->setBrush(noBrush);
    m_renderer->setPen(greenPen);
    m_renderer->drawPolygon(object.getFrameAreaOutline(), zoom, {});
    drawResizeHandles(object, object.getFramedRect(), handles.size);
    if (!object.canCrop()) return;
    // With this frame image the crop handles stand outside the picture's own edges, placed like
    // resize handles; otherwise drawCropHandles puts them inside.
    if (object.getFrameImage(PicFrame::sixth)) {
        m_renderer->drawPolygon(object.getOutline(), zoom, {});
        drawResizeHandles(object, object.getRect(), handles.crop);
    } else {
        drawCropHandles(object);
    }
}

// Checks the shorter side against the three handles that would share it. An object 30 wide and 80
// high, with handles 11 wide, would need 33 pixels and so is too small. When width and height are
// equal, the width decides.
bool Canvas::isTooSmallForMiddleHandles(const wxSize& size, const CanvasHandles::Set& handles) {
    using enum CanvasHandles::Place;
    return size.y >= size.x
               ? size.x < handles[bottomLeft].width() + handles[bottom].width() + handles[bottomRight].width()
               : size.y < handles[topLeft].height() + handles[left].height() + handles[bottomLeft].height();
}

/// Around the object, each outside of its edge.
void Canvas::drawResizeHandles(const OvPageObject& object, const OvRect& rect,
                               const CanvasHandles::Set& handles) {
    constexpr double outside = 10, half = 5;
    const double zoom = getZoom();
    const Point corner = m_renderer->pageToDevice({rect.x, rect.y}, zoom);
    // Positions are for the unturned object; turning is left to drawImageRotated. For a rectangle
    // from 100 to 200 pixels, the left handles start at 90, the middle ones at 145 and the right
    // one at 200.
    const double left = corner.x, right = left + rect.w * zoom, middleX = (left + right) / 2 - half;
    const double top = corner.y, bottom = top + rect.h * zoom, middleY = (top + bottom) / 2 - half;
    // The centre of turning comes from the object's own rectangle and not from the one passed in,
    // which may include the frame. That keeps the handles in step with the object.
    const OvRect own = object.getRect();
    const Point centre = m_renderer->pageToDevice({own.x + own.w / 2, own.y + own.h / 2}, zoom);
    // Texts keep their middle handles however small they are.
    const bool cornersOnly = !isExactly<OvText>(object) &&
                             isTooSmallForMiddleHandles({int(rect.w * zoom), int(rect.h * zoom)}, handles);

    const struct {
        Handles::Place place;
        int code;
        double x, y;
    } places[] = {
        {Handles::topLeft, 9, left - outside, top - outside},
        {Handles::top, 17, middleX, top - outside},
        {Handles::topRight, 33, right - 1, top - outside},
        {Handles::left, 10, left - outside, middleY},
        {Handles::right, 34, right, middleY},
        {Handles::bottomLeft, 12, left - outside, bottom - 1},
        {Handles::bottom, 20, middleX, bottom},
        {Handles::bottomRight, 36, right - 1, bottom - 1},
    };
    for (const auto& handle : places) {
        // Each handle must also be allowed by the object, which is asked with the handle's code,
        // so a locked or restricted object may show fewer.
        if ((cornersOnly && isMiddle(handle.place)) || !object.canResizeWithHandle(handle.code)) continue;
        m_renderer->getBuffer().drawImageRotated(handles[handle.place], handle.x, handle.y,
                                                 object.getRotation(), centre);
    }
}

/// Inside of the photo's edges.
void Canvas::drawCropHandles(const OvPageObject& object) {
    constexpr double corner = 16, side = 12, half = 9, smallest = 25;
    const double zoom = getZoom();
    const CanvasHandles::Set& handles = CanvasHandles::instance().crop;
    const OvRect rect = object.getRect();
    const Point at = m_renderer->pageToDevice({rect.x, rect.y}, zoom);
    const double width = rect.w * zoom, height = rect.h * zoom;
    const Point centre{at.x + width / 2, at.y + height / 2};
    const auto draw = [&](Handles::Place place, double x, double y) {
        m_renderer->getBuffer().drawImageRotated(handles[place], x, y, object.getRotation(), centre);
    };
    // Size for the middle handles and for the corners is tested separately, so a small photo may
    // get one kind or neither.
    if (!isTooSmallForMiddleHandles({int(width), int(height)}, handles)) {
        draw(Handles::top, centre.x - half, at.y);
        draw(Handles::left, at.x, centre.y - half);
        // Right and bottom handles are set back by their own size to stay inside. With the photo
        // starting at 50 and 200 wide, this one starts at 238.
        draw(Handles::right, at.x + width - side, centre.y - half);
        draw(Handles::bottom, centre.x - half, at.y + height - side);
    }
    // Both sides must have at least 25 pixels: a photo of 100 by 20 gets no corner handles.
    if (width < smallest || height < smallest) return;
    draw(Handles::topLeft, at.x, at.y);
    draw(Handles::topRight, at.x + width - corner, at.y);
    draw(Handles::bottomLeft, at.x, at.y + height - corner);
    draw(Handles::bottomRight, at.x + width - corner, at.y + height - corner);
}

void Canvas::drawRotateHandle(const OvPageObject& object, bool topmost) {
    constexpr int below = 7;  // of the topmost object's handle, under the middle
    const CanvasHandles& handles = CanvasHandles::instance();
    const Image& image = topmost ? handles.rotateTopmost : handles.rotate;
    const OvRect rect = object.getRect();
    const Point centre = m_renderer->pageToDevice({rect.x + rect.w / 2, rect.y + rect.h / 2}, getZoom());
    // The handle is centred across the object's middle. For an image 40 high, the topmost object's
    // handle reaches from 33 above the centre to 7 below it, any other's from 20 above to 20
    // below.
    m_renderer->getBuffer().drawImageRotated(
        image, centre.x - image.width() / 2,
        centre.y - (topmost ? image.height() - below : image.height() / 2), object.getRotation(), centre);
}

// ---- Highlights

void Canvas::drawObjectHighlight(const OvPageObject& object) {
    // A background is highlighted by the area it covers on the page, not by its crop outline.
    if (object.isBackground()) return drawPageHighlight();
    m_renderer->setPen(highlightPen);
    m_renderer->setBrush(noBrush);
    m_renderer->drawPolygon(object.getCropOutline(), getZoom(), {});
}

// Uses the same rectangle as the outline of a selected background, so both marks follow the
// overlap and the flaps alike.
void Canvas::drawPageHighlight() {
    m_renderer->setPen(highlightPen);
    m_renderer->setBrush(noBrush);
    m_renderer->drawRectangle(getBackgroundRect(), getZoom());
}

}  // namespace Ov
