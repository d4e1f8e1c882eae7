// Marks that help to lay out a page and are never printed: its edges and margins, the binding, the outline of
// a mask.
#include <algorithm>

#include "app/layout/canvas.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/onpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/margintable.h"
#include "engine/settings/translate.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

using Line = Surface::Line;

constexpr Surface::Colour grey{128, 128, 128};
constexpr Surface::Colour lightGrey{192, 192, 192};
constexpr Surface::Colour blue{0, 0, 255};
constexpr int labelMargin = 2;  // pixels from the side
constexpr double flapEdge = 3;  // millimetres from the cover's edge to where its flap is folded

/// Seen on light and dark photos alike.
void drawTwoColouredLine(DibOffscreenBuffer& buffer, double x1, double y1, double x2, double y2) {
    // The order matters: the dotted light line goes over the solid grey one, and grey shows in its
    // gaps. The other way round the solid line would cover the dots. The buffer keeps the last
    // pen, so callers set their own afterwards.
    for (const Surface::Pen& pen : {Surface::Pen{grey, 1, Line::solid}, {lightGrey, 1, Line::dotted}}) {
        buffer.setPen(pen);
        buffer.drawLine(x1, y1, x2, y2);
    }
}

}  // namespace

// The area is in pixels. On a page that ends its spread the text stands at the right, otherwise at
// the left: in an area 500 wide from 0, a text 60 wide starts at 438 or at 2. The distance lifts
// it from the bottom.
void Canvas::drawLabel(const wxString& text, const OvRect& area, double distance) {
    if (text.empty()) return;
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    const auto extent = buffer.getTextExtent(text);
    const bool isOnRight = windowDocument()->getDocType().endsSpread(m_pageIndex);
    buffer.drawText(text, isOnRight ? area.x + area.w - extent.width - labelMargin : area.x + labelMargin,
                    area.y + area.h - extent.height - distance);
}

void Canvas::drawPageEdges() {
    const auto document = windowDocument();
    const DocType::Base& docType = document->getDocType();
    const double zoom = getZoom();
    const OvRect size = getPageSizeRect();
    const OvRect area(0, 0, size.w * zoom, size.h * zoom);

    // Set before drawMargins too, as the labels of the margins rely on it.
    setLabelStyle(m_renderer->getBuffer());
    drawMargins();
    drawLabel(translate(m_pageIndex > 0 ? "Page Edge" : "Cover Edge"), area, 1);
    // Flaps are marked on the cover's pages only, and only where page numbers start below 0, so
    // that the cover has a back page of its own.
    if (m_pageIndex <= 0 && docType.hasCoverFlaps() && docType.getFirstPageNumber() < 0) drawFlapEdge();

    if (const int rings = docType.getBindingPatternStyle()) m_renderer->drawSpiralBinding(area, rings);
    if (docType.hasGutterGradient() && m_pageIndex > 0) m_renderer->drawGutterGradient(*document, zoom);
    if (docType.showsSpanLine()) {
        const double x = document->getSpanOffset(m_pageIndex) * zoom;
        m_renderer->getBuffer().setPen({grey, 1, Line::solid});
        // A line on the very edge would say nothing: on an area 400 wide, x must be above 0 and
        // below 399.
        if (x > 0 && x < area.w - 1) m_renderer->getBuffer().drawLine(x, 0, x, area.h);
    }
}

void Canvas::drawMargins() {
    const auto document = windowDocument();
    const double zoom = getZoom();
    // The back of a cover lies left of 0, and so does the spine beside its front.
    OvRect page =
        m_pageIndex < 0 ? document->getCoverSpreadRectShifted() : document->getPageSizeRect(m_pageIndex);
    // The overlap is the part of the page that is lost at the binding, so the visible page is
    // narrower by it. On a left page that strip is at the right and the margins stay put; on a
    // right page it is at the left, and they move left by as much: with an overlap of 5, a margin
    // at 10 is drawn at 5.
    page.w -= document->getSpanOverlap(m_pageIndex);
    const double origin = m_renderer->getOrigin().x;
    const bool isRight = m_pageIndex > 0 && document->isRightPage(m_pageIndex);
    const double hidden = isRight ? document->getSpanOverlap(m_pageIndex) : 0;
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    for (const MarginRecord& margin : document->getMarginTable(m_pageIndex).records) {
        OvRect rect = margin.rect;
        rect.x -= hidden;
        // Compared in page coordinates, before origin and zoom are applied; a margin wholly off
        // the visible page gets neither lines nor label.
        if (!overlaps(rect, page)) continue;
        const double left = (rect.x + origin) * zoom, right = left + rect.w * zoom;
        const double top = rect.y * zoom, bottom = top + rect.h * zoom;
        // A side is drawn only where it lies strictly inside the page, since on the edge or beyond
        // it marks no margin. For a page from 0 to 200 and a margin from 0 to 190, the right side
        // is drawn and the left is not.
        if (rect.y > page.y) drawTwoColouredLine(buffer, left, top, right, top);
        if (rect.x + rect.w < page.x + page.w) drawTwoColouredLine(buffer, right, top, right, bottom);
        if (rect.y + rect.h < page.y + page.h) drawTwoColouredLine(buffer, left, bottom, right, bottom);
        if (rect.x > page.x) drawTwoColouredLine(buffer, left, top, left, bottom);
        drawLabel(translate(margin.name), {left, top, right - left, bottom - top}, 0);
    }
}

void Canvas::drawFlapEdge() {
    const auto document = windowDocument();
    const OvRect cover = document->getPageRectNoFlap(m_pageIndex);
    // The front has its flap at the right, so the distance counts from the origin; the back has it
    // at the left, so it counts back from the right side. With a back 260 wide in all and 200
    // without the flap, the line is at 260 - 200 - 3 = 57.
    const double x = m_pageIndex == 0 ? m_renderer->getOrigin().x + cover.w + flapEdge
                                      : getPageSizeRect().w - cover.w - flapEdge;
    drawTwoColouredLine(m_renderer->getBuffer(), x * getZoom(), 0, x * getZoom(), cover.h * getZoom());
}

void Canvas::drawMaskOutline() {
    const MaskSpec mask = windowDocument()->getDocType().getMask(m_pageIndex);
    if (!mask.valid) return;
    const double zoom = getZoom();
    // One unit wider than the mask on each side, so that the line runs around the opening and not
    // on it: a mask 100 wide gets an outline of 102.
    const OvRect outline((m_renderer->getOrigin().x + mask.rect.x - 1) * zoom, (mask.rect.y - 1) * zoom,
                         (mask.rect.w + 2) * zoom, (mask.rect.h + 2) * zoom);
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    buffer.setPen({blue, 1, Line::dotted});
    // The rectangle is not filled, or it would cover the page within it.
    buffer.setBrush({{}, false});
    buffer.drawRectangle(outline.x, outline.y, outline.w, outline.h);
    const wxString label = translate(mask.label);
    const auto extent = buffer.getTextExtent(label);
    buffer.drawText(label, outline.x + outline.w - extent.width - labelMargin,
                    outline.y + outline.h - extent.height);
}

void Canvas::drawSpineEdge() {
    const OvColour colour = AppSettings::getInstance().getLayoutPanelBackgroundColour();
    // The origin is where the front begins and the spine beside it ends. Rounded down to a whole
    // pixel: 24.6 becomes 24.
    const double x = std::floor(m_renderer->getOrigin().x * getZoom());
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    buffer.setPen({{colour.r, colour.g, colour.b}, 1});
    buffer.drawLine(x, 0, x, getPageSizeRect().h * getZoom());
}

// Takes the page in pixels, already zoomed. The line uses the last column, 399 for a width of 400,
// because one at the width itself would fall outside.
void Canvas::drawSpreadDivider(const OvRect& page) {
    const OvColour colour = AppSettings::getInstance().getPreviewWindowDividingLineColour();
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    buffer.setPen({{colour.r, colour.g, colour.b}, 1});
    buffer.drawLine(page.w - 1, 0, page.w - 1, page.h);
}

/// Where a new calendar has its photos.
void Canvas::drawTypeOutlines() {
    const auto document = windowDocument();
    const double zoom = getZoom();
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    buffer.setBrush({{}, false});
    // Neighbouring places alternate between white dots and blue dashes, beginning with white, so
    // that outlines close together can be told apart.
    bool isOdd = false;
    for (const OvRect& rect : document->getDocType().getPlaceholderRects()) {
        buffer.setPen(isOdd ? Surface::Pen{blue, 1, Line::dashed}
                            : Surface::Pen{{255, 255, 255}, 1, Line::dotted});
        buffer.drawRectangle(rect.x * zoom, rect.y * zoom, rect.w * zoom, rect.h * zoom);
        isOdd = !isOdd;
    }
}

/// The user's own lines: pages share theirs, and the cover has others.
void Canvas::drawGuides() {
    // Positions count from the origin of the rulers, not from the corner of the canvas, so guides
    // and rulers agree.
    const auto document = windowDocument();
    const double zoom = getZoom();
    const OvRect size = getPageSizeRect();
    const double width = size.w * zoom, height = size.h * zoom;
    const Point origin = getRulerOrigin();
    const bool isPage = m_pageIndex > 0, isBack = m_pageIndex < 0;
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    buffer.setPen({blue, 1, Line::solid});
    for (const Guide& guide : document->getHorizontalGuides()) {
        const double y = (origin.y + guide.position) * zoom;
        if (guide.isForPage == isPage) buffer.drawLine(0, y, width, y);
    }
    for (const Guide& guide : document->getVerticalGuides()) {
        // Vertical guides are also checked against the page, because the two pages of a spread, or
        // front and back, do not show the same ones. Horizontal guides run across each page of
        // their sort.
        if (guide.isForPage != isPage || !isGuideOnPage(*document, m_pageIndex, guide.position)) continue;
        // On the back positions count leftwards from the origin: with the origin at 200, a guide
        // at 30 is drawn at 170 there and would be at 230 elsewhere.
        const double x = (origin.x + (isBack ? -guide.position : guide.position)) * zoom;
        buffer.drawLine(x, 0, x, height);
    }
}

}  // namespace Ov
