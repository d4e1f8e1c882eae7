// What a canvas paints: the page, its objects and the marks around them, composed in the renderer's buffer
// and copied to the window at once.
#include <wx/dc.h>
#include <wx/utils.h>

#include <cmath>

#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/image/colourprofilestore.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/page/ovpage.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/margintable.h"

namespace Ov {

namespace {

enum MaskType { noMask, permanentMask, dynamicMask };

/// Slots of the product, whose outline would vanish below what is drawn later.
bool isOutlinedLast(const OvPageObject& object) {
    return object.getObjectType() == 2 || object.getObjectType() == 4;
}

}  // namespace

bool Canvas::isObjectShown(const OvPageObject& object) const {
    return m_renderer->isObjectVisible(object);
}

bool Canvas::isMaskShown() const {
    const int type = windowDocument()->getDocType().getMaskType();
    return type == permanentMask || (type == dynamicMask && !m_mouseInside);
}

bool Canvas::isSingleObjectSelected() const {
    const OvPageObject* object = m_selection.size() == 1 ? getFirstSelected() : nullptr;
    return object && !object->isBackground() && m_panel->getSelection().isSingleObject(*windowDocument());
}

void Canvas::render(wxDC& dc) {
    const auto document = windowDocument();
    const DocType::Base& docType = document->getDocType();
    const wxSize client = GetClientSize();
    m_renderer->getBuffer().setScale(int(std::lround(GetContentScaleFactor())));
    m_renderer->resize(client.x, client.y);
    m_renderer->beginPass();
    const double zoom = getZoom();

    // The window has the shape of the page, but for what rounding does to it. The last pixel belongs to the
    // page, or a line of another colour would show beside it.
    const auto toPixels = [&](const OvRect& rect) {
        const auto length = [zoom](double size, int room) {
            return size * zoom > room - 2 ? room : std::round(size * zoom);
        };
        return OvRect(rect.x * zoom, rect.y * zoom, length(rect.w, client.x), length(rect.h, client.y));
    };
    const OvRect page = toPixels(getPageSizeRect());
    drawBackground(page);
    if (isMaskShown()) drawPageMask();
    drawObjects(toPixels(getMaskRect()));
    drawDropFeedback();

    drawPageEdges();
    if (m_pageIndex > 0 && docType.getPageNumbering().isShown()) drawPageNumber(page);
    if (m_pageIndex == 0 && document->showSpineText()) drawSpineEdge();
    if (docType.getMaskType() != noMask && m_mouseInside) drawMaskOutline();
    if (m_drawSpreadDivider) drawSpreadDivider(page);
    if (m_guidesShown) drawGuides();
    if (m_dropPreview) drawDropOutline();

    m_renderer->endPass();
    m_renderer->getBuffer().blitTo(dc, 0, 0, OvRect(0, 0, client.x, client.y));
}

void Canvas::drawBackground(const OvRect& page) {
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    buffer.clear(AppSettings::getInstance().getLayoutPanelBackgroundColour());
    Surface::Colour paper{255, 255, 255};
    if (m_pageIndex <= 0) {
        const OvColour cover = ColourProfileStore::instance().convertColourToMonitor(
            windowDocument()->getPageColour(m_pageIndex), ColourProfileStore::exportAdobeRGB);
        paper = {cover.r, cover.g, cover.b};
    }
    buffer.setPen({paper});
    buffer.setBrush({paper});
    buffer.drawRectangle(0, 0, page.w, page.h);
}

void Canvas::drawPageMask() {
    const auto document = windowDocument();
    const MaskSpec mask = document->getDocType().getMask(m_pageIndex);
    if (!mask.valid) return;
    m_renderer->fillAroundRect(getZoom(), document->getPageRectRelative(m_pageIndex), mask.rect,
                               document->getDocType().getMaskColour());
}

void Canvas::drawObjects(const OvRect& page) {
    const auto document = windowDocument();
    const DocType::Base& docType = document->getDocType();
    const bool showsSelection = !isBodyHit();  // while objects are dragged they can be seen better without
    DrawOptions options;
    options.zoom = getZoom();
    options.clip = page;
    options.pageIndex = m_pageIndex;
    options.selected = isSingleObjectSelected();
    options.showWarnings = options.showHints = true;

    const auto visitShown = [&](auto draw) {
        options.objectIndex = 0;
        for (const OvPageObject& object : std::as_const(getPage()).objects()) {
            if (isObjectShown(object)) draw(object);
            ++options.objectIndex;
        }
    };
    const auto outlineSelected = [&](const OvPageObject& object, bool last) {
        if (showsSelection && isOutlinedLast(object) == last && m_selection.contains(options.objectIndex))
            drawSelectionOutline(object);
    };

    visitShown([&](const OvPageObject& object) {
        object.drawBackgroundLayer(*m_renderer, options);
        outlineSelected(object, false);
    });
    drawBarcodes();
    constexpr int backPage = 4;
    if (m_pageIndex == -1) m_renderer->drawBackCoverCopyright(options.zoom);
    if (m_pageIndex == backPage && docType.isCard()) m_renderer->drawBackPageCopyright(options.zoom);

    const bool isPrintedAround = m_pageIndex <= 0 && docType.isCoverWrapAround();
    visitShown([&](const OvPageObject& object) {
        if (isPrintedAround && isExactly<OvPicture>(object)) {
            object
                .cloneSnappedToPage(m_pageIndex, document->getMarginOrigin(m_pageIndex),
                                    docType.getAutoCropNearSpine())
                ->draw(*m_renderer, options);
        } else {
            object.draw(*m_renderer, options);
        }
        outlineSelected(object, true);
    });

    if (!showsSelection) return;
    if (options.selected && !isExactly<PageObjects::SpineText>(*getFirstSelected()))
        drawSelectionFrame(*getFirstSelected());
    visitShown([&](const OvPageObject& object) {
        if (m_selection.contains(options.objectIndex) && object.canRotate())
            drawRotateHandle(object, options.objectIndex == m_selection.last());
    });
}

void Canvas::drawBarcodes() {
    constexpr int backPage = 4;
    constexpr double dpi = 300;
    const DocType::Base& docType = windowDocument()->getDocType();
    const bool isOnCard =
        m_pageIndex == backPage && docType.isCard() && AppSettings::getInstance().getShowBarcodeOnGiftCard();
    if (m_pageIndex > 0 && !isOnCard) return;
    const bool isFrontHalf = m_pageIndex == 0 && docType.getFirstPageNumber() < 0;
    for (const BarcodeSpec& barcode : docType.getBarcodes()) {
        if (isFrontHalf && barcode.rect.x < 0) continue;  // on the back: it would reach over a thick spine
        const auto image = m_renderer->getItemImage(barcode.image);
        if (!image || !image->isOk()) continue;
        m_renderer->drawImage(
            getZoom(), *image,
            {barcode.rect.x, barcode.rect.y, image->width() * 25.4 / dpi, image->height() * 25.4 / dpi});
    }
}

void Canvas::drawPageNumber(const OvRect& page) {
    const auto document = windowDocument();
    const DocType::Base& docType = document->getDocType();
    m_renderer->drawPageNumbers(m_pageIndex, docType.endsSpread(m_pageIndex), docType.getPageNumbering(),
                                document->getMarginTable(m_pageIndex), getZoom(), page);
}

// ---- While something is dragged over the page

void Canvas::drawDropFeedback() {
    if (m_dropPreview && m_dropPreview->isBackground && isMouseInside()) {
        drawPageHighlight();
    } else if (const OvPageObject* target = getObject(m_frameDropTarget)) {
        drawObjectHighlight(*target);
    }
}

void Canvas::drawDropOutline() {
    const wxPoint pointer = ScreenToClient(wxGetMousePosition());
    const double width = m_dropPreview->rect.w * getZoom(), height = m_dropPreview->rect.h * getZoom();
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    buffer.setPen({});
    buffer.setBrush({{}, false});
    buffer.drawRectangle(pointer.x - width / 2, pointer.y - height / 2, width, height);
}

}  // namespace Ov
