/*
 * Draws what the canvas adds to a page: photos with their cut-off parts, texts, warning signs,
 * page numbers and decorations. Signs go from a draw method through drawIcon to placeIcon, and the
 * hit tests ask the same placeIcon, so that a sign is hit where it is painted. Page numbers share
 * placePageNumber in the same way. The area methods give the pixels that an object's body, signs
 * and text may touch, and have to follow any change in how these are drawn. Objects are measured
 * in millimetres and turned into pixels by the zoom, while icons keep their size in pixels.
 */
#include "engine/dibrenderer/canvasdibrenderer.h"

#include <algorithm>
#include <map>

#include "engine/dibrenderer/canvasview.h"
#include "engine/image/brandingimage.h"
#include "engine/media/picframe.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/onpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/printquality.h"
#include "engine/model/objects/textink.h"
#include "engine/model/page/indexset.h"
#include "engine/model/product/record.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/margintable.h"
#include "engine/text/pagetext.h"
#include "engine/values/rects.h"

namespace Ov {
namespace {

// Pictures of the branding
const char edgeWarning[] = "edge_warning_icon.png";
const char resolutionWarning[] = "pixel-warning-icon.png";
const char spanSign[] = "span_icon.png";
const char enhanceSign[] = "doc_warning_icon_enhance.png";  // only its size matters

// With an icon 20 pixels wide and a middle at 100, the left one covers 70 to 90, the centred one
// 90 to 110 and the right one 110 to 130, so that three signs stand side by side.
constexpr double iconDistance = 10;  // pixels from an object's middle
constexpr double printedDpi = 300;   // of pictures that have their natural size on the page

// The answer of the area methods when they can't tell or it isn't worth measuring: larger than a
// page in pixels, so that whatever is compared with it counts as touched. Its height also serves
// as the open lower end in getTextArea.
const OvRect everywhere(0, 0, 1e5, 1e5);

/// A picture of the branding that keeps its size at any zoom, as fine as the screen.
class Icon {
public:
    /// All canvases share them: the facing one must not read them when a drag first reaches it.
    static const Icon& named(const wxString& name) {
        // One map for each thread, since the renderer also works outside the window thread; no
        // lock is needed. References stay valid, as a std::map doesn't move its entries. An icon
        // that fails to load is kept as well and isn't tried again, so callers ask isOk() first.
        thread_local std::map<wxString, Icon> icons;
        return icons.try_emplace(name, name).first->second;
    }
    explicit Icon(const wxString& name) { loadBrandingIcon(name, m_image, m_scale); }

    bool isOk() const { return m_image.isOk(); }
    int width() const { return m_image.width() / m_scale; }
    int height() const { return m_image.height() / m_scale; }
    void draw(DibOffscreenBuffer& buffer, int x, int y) const {
        m_scale == 1 ? buffer.drawBitmap(m_image, x, y) : buffer.drawImage(m_image, x, y, width(), height());
    }

private:
    // Stands before m_image and has its value before the constructor's body runs, which passes it
    // on to load the picture. Sizes are divided by it: 40 pixels at a scale of 2 count as 20.
    const int m_scale = getIconScale();
    Image m_image;
};

/// The box of the page's number within a margin rectangle, and where it stands in that.
std::pair<OvRect, TextAlignment> placePageNumber(const PageObjects::PageNumber& numbering, bool endsSpread,
                                                 const OvRect& area, const Point& origin) {
    // All in millimetres, relative to the origin of the margins. The text height comes in points:
    // 12 of them make 12 * 25.4 / 72 = 4.23 mm. An area 200 wide with a distance of 10 leaves a
    // box 180 wide, and at the bottom the box is moved up by its own height.
    const double distance = AppSettings::getInstance().getMarginBetweenPageNumberAndSafeAreaBorder();
    const double height = numbering.textStyle.toOvFont().getHeight() * 25.4 / 72;
    const bool atTop = numbering.position == PageNumberPosition::TopCorner ||
                       numbering.position == PageNumberPosition::TopCentre;
    const bool inCorner = numbering.position == PageNumberPosition::TopCorner ||
                          numbering.position == PageNumberPosition::BottomCorner;
    // The corner is the outer one: right on the page that ends a spread, left on the other.
    const TextAlignment corner = endsSpread ? TextAlignment::right : TextAlignment::left;
    const double top = area.y - origin.y + distance;
    const double bottom = area.y + area.h - origin.y - distance;
    return {{area.x - origin.x + distance, atTop ? top : bottom - height, area.w - 2 * distance, height},
            inCorner ? corner : TextAlignment::centre};
}

}  // namespace

CanvasDibRenderer::CanvasDibRenderer(const CanvasView* canvas, int width, int height, const OvDoc& document,
                                     int page, std::shared_ptr<PictureSource> pictures)
    : DibRenderer(width, height, PicFrame::sixth, std::move(pictures)), m_canvas(canvas) {
    setPageIndex(document, page);
}

// ---- Objects

void CanvasDibRenderer::drawPictureObject(int objectIndex, const OvPicture& picture, double zoom,
                                          bool selected, const Clip& clip) {
    // Shows what the crop cuts off, at half the opacity, and only for the first object of the
    // selection. It comes before the framed picture, which then covers the part that remains
    // visible. While whole objects are dragged it is left out.
    if (selected && m_canvas && !m_canvas->isBodyHit() && !picture.isUncropped() &&
        !picture.lockMovingCroppedArea) {
        const IndexSet& selection = m_canvas->getSelection();
        if (!selection.empty() && *selection.begin() == objectIndex)
            drawPicture(picture, zoom, false, picture.imageEffects.opacity / 2, clip);
    }
    drawFramedPicture(picture, zoom, clip);
}

OvRect CanvasDibRenderer::drawTextObject(const OvPageObject& object, double zoom, const Clip& clip) {
    // An object without a text of its own shows its default text, in the style that getDrawnText
    // gives.
    const auto [words, style] = getDrawnText(object);
    const wxString& text = object.getText().empty() ? object.getDefaultText() : words;
    const OvRect box = object.getBoundingRect();
    constexpr int runsDown = 90;
    // Only a text that isn't a picture's caption and is turned by exactly 90 degrees goes straight
    // to the buffer, which gets the angle along with the box. A caption takes the usual way
    // whatever the angle of its photo.
    if (object.isPicture() || object.getRotation() != runsDown)
        return drawStyledText(text, box, style, object.getTextAlignment(), zoom, clip);
    return getBuffer().drawTextPlus(cleanForLayout(text, true), style,
                                    {box, zoom, clip, offset(), object.getTextAlignment(), runsDown});
}

// ---- Signs on objects

OvRect CanvasDibRenderer::placeIcon(const wxString& name, const OvPageObject& object, double zoom,
                                    Side side) const {
    const Icon& icon = Icon::named(name);
    const OvRect rect = object.getFramedRect();
    // The middle of the object with its frame, in pixels. The icon's own size isn't multiplied by
    // the zoom.
    const Point middle = pageToDevice({rect.x + rect.w / 2, rect.y + rect.h / 2}, zoom);
    const double width = icon.width(), height = icon.height();
    double x = middle.x - width / 2;
    if (side == Side::left) x = middle.x - iconDistance - width;
    if (side == Side::right) x = middle.x + iconDistance;
    // In a spread the icon of a photo over both pages may lie on either.
    if (!m_canvas || !m_canvas->isCurrentPageSpread()) {
        // On page 0 the limit on the left is the end of the spine instead of 0. The maximum is
        // taken last, so on a page narrower than the icon the left edge wins.
        const double left = page().page == 0 ? page().spine * zoom : 0;
        x = std::max(left, std::min(x, page().width * zoom - width));
    }
    // Unlike x, this is kept within the page in a spread, too, since the two pages lie side by
    // side and not one above the other.
    const double y = std::max(0.0, std::min(middle.y - height / 2, page().height * zoom - height));
    return {x, y, width, height};
}

void CanvasDibRenderer::drawIcon(const wxString& name, const OvPageObject& object, double zoom, Side side) {
    const Icon& icon = Icon::named(name);
    if (!icon.isOk()) return;
    const OvRect place = placeIcon(name, object, zoom, side);
    icon.draw(getBuffer(), int(place.x), int(place.y));
}

void CanvasDibRenderer::drawPictureWarning(const OvPicture& picture, double zoom) {
    // Whoever loads the photo has looked whether it is whole; before that the window would have to read it.
    if (m_canvas && getPictureImage(picture, false) && getPrintQuality(picture) != PrintQuality::good)
        drawIcon(resolutionWarning, picture, zoom, Side::right);
}

void CanvasDibRenderer::drawSpanMarker(const OvPicture& picture, double zoom, int) {
    if (m_canvas && !m_canvas->isCurrentPageSpread()) drawIcon(spanSign, picture, zoom, Side::centre);
}

// Needs the document to find the other half of an object that spans two pages. Either half near an
// edge is enough for the sign, and the partner is tested against its own page, so both halves warn
// together.
void CanvasDibRenderer::drawObjectOverlay(const OvPageObject& object, const DrawOptions& options) {
    if (!m_canvas || !options.document) return;
    const OvDoc& document = *options.document;
    const int page = getPageIndex();
    const SpanRecord& span = object.getSpan();
    const OvPageObject* partner =
        span.direction == SpanRecord::none ? nullptr : document.getSpanPartnerOf(page, object);
    if (isCloseToEdge(document, page, object) ||
        (partner && isCloseToEdge(document, span.getNeighbourPage(page), *partner)))
        drawIcon(edgeWarning, object, options.zoom, Side::left);
}

// Tells where the sign would stand, not whether the object shows it; that is for the caller to
// know. It uses getZoom(), whereas drawIcon is given a zoom, so the two agree when the page was
// drawn at getZoom().
bool CanvasDibRenderer::hitIcon(const wxString& name, const OvPageObject& object, const Point& point,
                                Side side) {
    return Icon::named(name).isOk() &&
           isInside(placeIcon(name, object, getZoom(), side), pageToDevice(point, getZoom()));
}

bool CanvasDibRenderer::hitEdgeWarningIcon(const OvPageObject& object, const Point& point) {
    return hitIcon(edgeWarning, object, point, Side::left);
}

bool CanvasDibRenderer::hitResolutionWarningIcon(const OvPageObject& object, const Point& point) {
    return hitIcon(resolutionWarning, object, point, Side::right);
}

// Works in millimetres, so the icon's pixels are divided by the zoom. At a zoom of 2 an icon of 20
// pixels is 10 mm wide, and for a rectangle from 50 to 150 it starts at 150 - 10 - 2 = 138.
bool CanvasDibRenderer::hitEnhanceIcon(const OvPageObject& object, const Point& point) {
    const Icon& icon = Icon::named(enhanceSign);
    if (!icon.isOk()) return false;
    constexpr double distance = 2;  // from the corner, millimetres
    const OvRect rect = object.getRect();
    const double width = icon.width() / getZoom(), height = icon.height() / getZoom();
    return isInside({rect.x + rect.w - width - distance, rect.y + distance, width, height}, point);
}

// ---- Where objects are painted

OvRect CanvasDibRenderer::getBodyArea(const OvPageObject& object, bool uncropped) const {
    const double zoom = getZoom();
    if (object.isCalendarObject() || object.isProductStamp()) return everywhere;
    // The picture of a frame may reach beyond the rectangle that it claims.
    const auto frame = object.getFrameImage(PicFrame::sixth);
    // The frame's outline is used only if its picture has a size and the framed rectangle differs
    // from the plain one; otherwise the outline of the frame's area will do.
    const bool hasPicture =
        frame && frame->getImageSize().x > 0 && object.getFramedRect() != object.getRect();
    OvRect area = (hasPicture ? object.getFrameOutline() : object.getFrameAreaOutline()).getBounds();
    if (uncropped) area = unite(area, object.getOutline().getBounds());
    const Point corner = pageToDevice({area.x, area.y}, zoom);
    // Only the corner goes through pageToDevice, which places it on the page; width and height
    // need no more than the zoom.
    area = {corner.x, corner.y, area.w * zoom, area.h * zoom};
    if (isExactly<PageObjects::PicturePlaceHolder>(object)) {
        constexpr double threeLines = 120;  // and as wide as a file's name may be
        const Point middle = centreOf(area);
        // Twice the buffer's width around the middle covers the full width wherever on the page
        // the middle lies: with a width of 800 and a middle at 100 it reaches from -700 to 900.
        area = unite(area, {middle.x - getWidth(), middle.y - threeLines / 2, 2.0 * getWidth(), threeLines});
    }
    constexpr double outline = 2;
    return grown(area, outline);
}

// Takes in all three signs whether they are shown or not, so a sign that has just vanished is
// within the area as well as one that has just appeared.
OvRect CanvasDibRenderer::getSignArea(const OvPageObject& object) {
    const double zoom = getZoom();
    const OvRect rect = object.getRect();
    const Point middle = pageToDevice({rect.x + rect.w / 2, rect.y + rect.h / 2}, zoom);
    OvRect area(middle.x, middle.y, 0, 0);
    static const std::pair<wxString, Side> signs[] = {
        {edgeWarning, Side::left}, {spanSign, Side::centre}, {resolutionWarning, Side::right}};
    for (const auto& [name, side] : signs) area = unite(area, placeIcon(name, object, zoom, side));
    // drawIcon cuts positions to whole pixels, so an icon may start up to a pixel before its
    // computed place.
    return grown(area, 1);
}

OvRect CanvasDibRenderer::getTextArea(const OvPageObject& object, bool estimated) const {
    const wxString text = object.getText().empty() ? object.getDefaultText() : object.getText();
    if (text.empty()) return {};
    // The box is that of level text, so a turned one gets no exact area. Captions are exempt,
    // since drawTextObject doesn't turn them.
    if (!object.isPicture() && object.getRotation() != 0) return everywhere;
    const double zoom = getZoom();
    const OvRect box = object.getBoundingRect();
    const TextStyleDef& style = object.getTextStyle().getStyle();
    const Point corner = pageToDevice({box.x, box.y}, zoom);
    OvRect area(corner.x, corner.y, box.w * zoom, estimated ? everywhere.h : 0);
    // The exact height is the sum of the wrapped lines and not that of the box, as a text may be
    // longer or shorter: three lines of 5 mm at a zoom of 4 give 60 pixels.
    if (!estimated) {
        for (const WrappedLine& line : wrapPageText(text, style, box.w)) area.h += line.heightMm * zoom;
    }
    // Letters lean out of their line, and one may be wider than the box.
    return grown(area, style.size * 25.4 / 72 * zoom + 1);
}

// ---- Whole pages

void CanvasDibRenderer::drawPageNumbers(const OvDoc& document, bool endsSpread,
                                        const PageObjects::PageNumber& numbering, const MarginTable& margins,
                                        double zoom, const Clip& clip) {
    const int page = getPageIndex();
    // The number is drawn once for every margin rectangle of the page. Whether the page shows one
    // at all isn't asked here, but in hitPageNumber.
    for (const OvRect& area : margins.getRects()) {
        const auto [box, alignment] =
            placePageNumber(numbering, endsSpread, area, document.getMarginOrigin(page));
        drawStyledText(numbering.formatLabel(page), box, numbering.textStyle, alignment, zoom, clip);
    }
}

bool CanvasDibRenderer::hitPageNumber(const OvDoc& document, const Point& point) const {
    const int page = getPageIndex();
    if (!document.getDocType().showsPageNumber(page)) return false;
    const PageObjects::PageNumber& numbering = document.getDocType().getPageNumbering();
    return std::ranges::any_of(document.getMarginTable(page).getRects(), [&](const OvRect& area) {
        auto [box, alignment] = placePageNumber(numbering, document.getDocType().endsSpread(page), area,
                                                document.getMarginOrigin(page));
        const double width =
            maxLineWidth(wrapPageText(numbering.formatLabel(page), numbering.textStyle, box.w));
        // Narrows the box to the words, following the alignment. In a box of 180 with words 6
        // wide, centred ones start 87 further right and right-aligned ones 174.
        if (alignment != TextAlignment::left)
            box.x += (box.w - width) / (alignment == TextAlignment::centre ? 2 : 1);
        box.w = width;
        // Two pixels, expressed in millimetres: 0.5 at a zoom of 4.
        return isInside(grown(box, 2 / getZoom()), point);  // a single digit is hard to hit
    });
}

void CanvasDibRenderer::drawGutterGradient(const OvDoc& document, double zoom) {
    const int page = getPageIndex();
    const bool isLeft = document.isLeftPage(page);
    const auto gradient = getItemImage(isLeft ? "pkg://res/layout-gutter-gradient-l.png"
                                              : "pkg://res/layout-gutter-gradient-r.png");
    if (!gradient || !gradient->isOk()) return;
    const double width = document.getInnerMargin(page);
    const OvRect margin = document.getMarginRectOnPage(page, 0);
    // On a left page the strip starts at the right edge of the first margin rectangle; on a right
    // page it ends at 0, so an inner margin of 12 puts it from -12 to 0. Taking off the page
    // origin makes it start at the top of the page.
    drawImage(zoom, *gradient,
              {isLeft ? margin.x + margin.w : -width, -pageOrigin().y, width,
               document.getPageRectRelative(page).h});
}

void CanvasDibRenderer::drawSpiralBinding(const OvRect& pageRect, int kind) {
    constexpr int wallCalendar = 1;
    const Icon& ring = Icon::named(kind == wallCalendar ? "layout_decor_spiral_cal-wall.png"
                                                        : "layout_decor_spiral_cal-desk.png");
    if (!ring.isOk()) return;
    constexpr int gap = 7, above = 10;
    const int step = ring.width() + gap;
    // Counts the gaps, so there is one ring more. A page of 800 with rings of 20 has a step of 27
    // and 780 / 27 = 28 steps; 800 - 756 - 20 leaves 24, that is 12 on either side. A page
    // narrower than a ring still gets one, centred.
    const int steps = (int(pageRect.w) - ring.width()) / step;
    const double margin = (pageRect.w - steps * step - ring.width()) / 2;
    for (int i = 0; i <= steps; ++i)
        ring.draw(getBuffer(), int(pageRect.x + margin + i * step), int(pageRect.y - above));
}

void CanvasDibRenderer::drawCopyright(const OvDoc& document, const OvRect& logo, bool logoAtBottom,
                                      double zoom) {
    const auto notice = getItemImage("pkg://res/cover-copyright.png");
    if (!notice || !notice->isOk()) return;
    // The natural size in print: 600 pixels are 600 * 25.4 / 300 = 50.8 mm. A notice wider than
    // the logo stays centred and juts out on both sides.
    const double width = notice->width() * 25.4 / printedDpi;
    const double height = notice->height() * 25.4 / printedDpi;
    const double distance =
        AppSettings::getInstance().getCopyrightTextToLogoDistance(document.getDocType().getTypeName());
    drawImage(zoom, *notice,
              {logo.x + (logo.w - width) / 2,
               logoAtBottom ? logo.y - distance - height : logo.y + logo.h + distance, width, height});
}

void CanvasDibRenderer::drawBackCoverCopyright(const OvDoc& document, double zoom) {
    const auto data = document.getDocType().getProductRecord()->exportData;
    // Position 2 stands for a logo at the bottom, which puts the notice above it; with any other
    // the notice goes below.
    if (data.backCoverCopyrightText.enabled)
        drawCopyright(document, document.getCoverLogoRect(), data.logoPositions.onBackCover == 2, zoom);
}

void CanvasDibRenderer::drawBackPageCopyright(const OvDoc& document, double zoom) {
    const auto data = document.getDocType().getProductRecord()->exportData;
    if (data.backPageCopyrightText.enabled)
        drawCopyright(document, document.getPage4LogoRect(), data.logoPositions.onBackPage == 2, zoom);
}

}  // namespace Ov
