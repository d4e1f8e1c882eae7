#include "engine/dibrenderer/canvasdibrenderer.h"

#include <algorithm>

#include "engine/dibrenderer/canvasview.h"
#include "engine/media/picframe.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/indexset.h"
#include "engine/model/product/record.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/margintable.h"
#include "engine/text/textwrapper.h"

namespace Ov {
namespace {

// Pictures of the branding
const char edgeWarning[] = "pkg://res/edge_warning_icon.png";
const char resolutionWarning[] = "pkg://res/pixel-warning-icon.png";
const char spanSign[] = "pkg://res/span_icon.png";
const char enhanceSign[] = "pkg://res/doc_warning_icon_enhance.png";  // only its size matters

constexpr double lowResolution = 150;  // dots for an inch
constexpr double iconDistance = 10;    // pixels from an object's middle
constexpr double printedDpi = 300;     // of pictures that have their natural size on the page

bool contains(const OvRect& rect, const Point& point) {
    return point.x >= rect.x && point.x <= rect.x + rect.w && point.y >= rect.y && point.y <= rect.y + rect.h;
}

}  // namespace

CanvasDibRenderer::CanvasDibRenderer(const CanvasView* canvas, int width, int height, int page,
                                     std::shared_ptr<PictureSource> pictures)
    : DibRenderer(width, height, page, PicFrame::sixth, std::move(pictures)), m_canvas(canvas) {}

// ---- Objects

void CanvasDibRenderer::drawPictureObject(int objectIndex, const OvPicture& picture, double zoom,
                                          bool selected, const Clip& clip) {
    if (selected && m_canvas && !m_canvas->isBodyHit() && !picture.isUncropped() &&
        !picture.lockMovingCroppedArea) {
        const IndexSet& selection = m_canvas->getSelection();
        if (!selection.empty() && *selection.begin() == objectIndex)
            drawPicture(picture, zoom, false, picture.imageEffects.opacity / 2, clip);
    }
    drawFramedPicture(picture, zoom, clip);
}

OvRect CanvasDibRenderer::drawTextObject(const OvPageObject& object, double zoom, const Clip& clip) {
    const wxString text = object.getText().empty() ? object.getDefaultText() : object.getText();
    const TextStyleDef& style = object.getTextStyle().getStyle();
    const OvRect box = object.getBoundingRect();
    constexpr int runsDown = 90;
    if (object.isPicture() || object.getRotation() != runsDown)
        return drawStyledText(text, box, style, object.getTextAlignment(), zoom, clip);
    return getBuffer().drawTextPlus(text, style,
                                    {box, zoom, clip, offset(), object.getTextAlignment(), runsDown});
}

// ---- Signs on objects

OvRect CanvasDibRenderer::placeIcon(const Image& icon, const OvPageObject& object, double zoom,
                                    Side side) const {
    const OvRect rect = object.getFramedRect();
    const Point middle = pageToDevice({rect.x + rect.w / 2, rect.y + rect.h / 2}, zoom);
    const double width = icon.width(), height = icon.height();
    double x = middle.x - width / 2;
    if (side == Side::left) x = middle.x - iconDistance - width;
    if (side == Side::right) x = middle.x + iconDistance;
    // In a spread the icon of a photo over both pages may lie on either.
    if (!m_canvas || !m_canvas->isCurrentPageSpread()) {
        const double left = page().page == 0 ? page().spine * zoom : 0;
        x = std::max(left, std::min(x, page().width * zoom - width));
    }
    const double y = std::max(0.0, std::min(middle.y - height / 2, page().height * zoom - height));
    return {x, y, width, height};
}

void CanvasDibRenderer::drawIcon(const wxString& name, const OvPageObject& object, double zoom, Side side) {
    const auto icon = getItemImage(name);
    if (!icon || !icon->isOk()) return;
    const OvRect place = placeIcon(*icon, object, zoom, side);
    getBuffer().drawBitmap(*icon, int(place.x), int(place.y));
}

void CanvasDibRenderer::drawPictureWarning(const OvPicture& picture, double zoom) {
    const double dpi = picture.getCachedDpi();
    if (m_canvas && dpi > 0 && dpi < lowResolution) drawIcon(resolutionWarning, picture, zoom, Side::right);
}

void CanvasDibRenderer::drawSpanMarker(const OvPicture& picture, double zoom, int) {
    if (m_canvas && !m_canvas->isCurrentPageSpread()) drawIcon(spanSign, picture, zoom, Side::centre);
}

void CanvasDibRenderer::drawObjectOverlay(const OvPageObject& object, double zoom) {
    const auto document = currentDocument();
    if (!m_canvas || !document) return;
    const int page = getPageIndex();
    const SpanRecord& span = object.getSpan();
    const OvPageObject* partner =
        span.direction == SpanRecord::none ? nullptr : document->getSpanPartnerOf(page, object);
    if (isCloseToPageEdge(object, page, zoom) ||
        (partner && isCloseToPageEdge(*partner, span.getNeighbourPage(page), zoom)))
        drawIcon(edgeWarning, object, zoom, Side::left);
}

bool CanvasDibRenderer::isCloseToPageEdge(const OvPageObject& object, int page, double zoom) const {
    const auto document = currentDocument();
    return document && object.isCloseToPageEdge(*document, document->getMarginOrigin(page), page, zoom);
}

bool CanvasDibRenderer::hitIcon(const wxString& name, const OvPageObject& object, const Point& point,
                                Side side) {
    const auto icon = getItemImage(name);
    return icon && icon->isOk() &&
           contains(placeIcon(*icon, object, getZoom(), side), pageToDevice(point, getZoom()));
}

bool CanvasDibRenderer::hitEdgeWarningIcon(const OvPageObject& object, const Point& point) {
    return hitIcon(edgeWarning, object, point, Side::left);
}

bool CanvasDibRenderer::hitResolutionWarningIcon(const OvPageObject& object, const Point& point) {
    return hitIcon(resolutionWarning, object, point, Side::right);
}

bool CanvasDibRenderer::hitEnhanceIcon(const OvPageObject& object, const Point& point) {
    const auto icon = getItemImage(enhanceSign);
    if (!icon || !icon->isOk()) return false;
    constexpr double distance = 2;  // from the corner, millimetres
    const OvRect rect = object.getRect();
    const double width = icon->width() / getZoom(), height = icon->height() / getZoom();
    return contains({rect.x + rect.w - width - distance, rect.y + distance, width, height}, point);
}

// ---- Whole pages

void CanvasDibRenderer::drawPageNumbers(int page, bool endsSpread, const PageObjects::PageNumber& numbering,
                                        const MarginTable& margins, double zoom, const Clip& clip) {
    const auto document = currentDocument();
    if (!document) return;
    const double distance = AppSettings::getInstance().getMarginBetweenPageNumberAndSafeAreaBorder();
    const Point origin = document->getMarginOrigin(page);
    const wxString label = numbering.formatLabel(page);
    const double height = numbering.textStyle.toOvFont().getHeight() * 25.4 / 72;
    const bool atTop = numbering.position == PageNumberPosition::TopCorner ||
                       numbering.position == PageNumberPosition::TopCentre;
    const bool inCorner = numbering.position == PageNumberPosition::TopCorner ||
                          numbering.position == PageNumberPosition::BottomCorner;
    const TextAlignment corner = endsSpread ? TextAlignment::right : TextAlignment::left;
    for (const OvRect& area : margins.getRects()) {
        const double top = area.y - origin.y + distance;
        const double bottom = area.y + area.h - origin.y - distance;
        drawStyledText(
            label,
            {area.x - origin.x + distance, atTop ? top : bottom - height, area.w - 2 * distance, height},
            numbering.textStyle, inCorner ? corner : TextAlignment::centre, zoom, clip);
    }
}

void CanvasDibRenderer::drawGutterGradient(double zoom) {
    const auto document = currentDocument();
    if (!document) return;
    const int page = getPageIndex();
    const bool isLeft = document->isLeftPage(page);
    const auto gradient = getItemImage(isLeft ? "pkg://res/layout-gutter-gradient-l.png"
                                              : "pkg://res/layout-gutter-gradient-r.png");
    if (!gradient || !gradient->isOk()) return;
    const double width = document->getInnerMargin(page);
    const OvRect margin = document->getMarginRectOnPage(page, 0);
    drawImage(zoom, *gradient,
              {isLeft ? margin.x + margin.w : -width, -pageOrigin().y, width,
               document->getPageRectRelative(page).h});
}

void CanvasDibRenderer::drawSpiralBinding(const OvRect& pageRect, int kind) {
    const auto ring = getItemImage(kind == 1 ? "pkg://res/layout_decor_spiral_cal-wall.png"
                                             : "pkg://res/layout_decor_spiral_cal-desk.png");
    if (!ring || !ring->isOk()) return;
    constexpr int gap = 7, above = 10;
    const int step = ring->width() + gap;
    const int steps = (int(pageRect.w) - ring->width()) / step;
    const double margin = (pageRect.w - steps * step - ring->width()) / 2;
    for (int i = 0; i <= steps; ++i)
        getBuffer().drawBitmap(*ring, int(pageRect.x + margin + i * step), int(pageRect.y - above));
}

void CanvasDibRenderer::drawCopyright(const OvRect& logo, bool logoAtBottom, double zoom) {
    const auto notice = getItemImage("pkg://res/cover-copyright.png");
    if (!notice || !notice->isOk()) return;
    const double width = notice->width() * 25.4 / printedDpi;
    const double height = notice->height() * 25.4 / printedDpi;
    const double distance = AppSettings::getInstance().getCopyrightTextToLogoDistance(
        currentDocument()->getDocType().getTypeName());
    drawImage(zoom, *notice,
              {logo.x + (logo.w - width) / 2,
               logoAtBottom ? logo.y - distance - height : logo.y + logo.h + distance, width, height});
}

void CanvasDibRenderer::drawBackCoverCopyright(double zoom) {
    const auto document = currentDocument();
    if (!document) return;
    const auto data = document->getDocType().getProductRecord()->exportData;
    if (data.backCoverCopyrightText.enabled)
        drawCopyright(document->getCoverLogoRect(), data.logoPositions.onBackCover == 2, zoom);
}

void CanvasDibRenderer::drawBackPageCopyright(double zoom) {
    const auto document = currentDocument();
    if (!document) return;
    const auto data = document->getDocType().getProductRecord()->exportData;
    if (data.backPageCopyrightText.enabled)
        drawCopyright(document->getPage4LogoRect(), data.logoPositions.onBackPage == 2, zoom);
}

}  // namespace Ov
