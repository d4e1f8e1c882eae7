// What a canvas paints: the page, its objects and the marks around them, composed in the renderer's buffer
// and copied to the window. The buffer is always a whole picture of the page, but only what the window has
// lost is painted into it again.
#include <wx/dc.h>

#include <cmath>

#include "app/layout/canvas.h"
#include "app/layout/canvaspanel.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/dibrenderer/pagepainting.h"
#include "engine/editing/drags/handles.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/product/record.h"
#include "engine/settings/appsettings.h"

namespace Ov {

namespace {

/// Many small parts cost more than they save.
bool isWorthPaintingInParts(const std::vector<wxRect>& areas, const wxSize& window) {
    constexpr size_t mostParts = 60;
    double pixels = 0;
    for (const wxRect& area : areas) pixels += double(area.width) * area.height;
    return areas.size() <= mostParts && pixels < 0.7 * window.x * window.y;
}

}  // namespace

bool Canvas::isMaskShown() const {
    const auto type = MaskType(windowDocument()->getDocType().getMaskType());
    return type == MaskType::permanent || (type == MaskType::dynamic && !m_mouseInside);
}

void Canvas::render(wxDC& dc) {
    const wxSize client = GetClientSize();
    const std::vector<wxRect> areas = getAreasToPaint(dc, client);
    if (areas.empty()) return;
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    const int scale = int(std::lround(GetContentScaleFactor()));
    if (scale != buffer.getScale()) m_isBufferWhole = false;
    buffer.setScale(scale);
    m_renderer->resize(client.x, client.y);

    if (m_isBufferWhole && isWorthPaintingInParts(areas, client)) {
        buffer.limitTo(areas);
        drawPage();
        buffer.limitTo({});
        for (const wxRect& area : areas)
            buffer.blitTo(dc, 0, 0, OvRect(area.x, area.y, area.width, area.height));
        return;
    }
    buffer.limitTo({});
    m_renderer->setPageIndex(*windowDocument(), m_pageIndex);
    m_renderer->beginPass();
    drawPage();
    m_renderer->endPass();
    m_isBufferWhole = true;
    buffer.blitTo(dc, 0, 0, OvRect(0, 0, client.x, client.y));
}

void Canvas::drawPage() {
    const auto document = windowDocument();
    const DocType::Base& docType = document->getDocType();
    const wxSize client = GetClientSize();
    const double zoom = getZoom();
    const MarkList& marks = m_panel->getMarksToPaint();

    // The window has the shape of the page, but for what rounding does to it. The last pixel belongs to the
    // page, or a line of another colour would show beside it.
    const auto toPixels = [&](const OvRect& rect) {
        const auto length = [zoom](double size, int room) {
            return size * zoom > room - 2 ? room : std::round(size * zoom);
        };
        return OvRect(rect.x * zoom, rect.y * zoom, length(rect.w, client.x), length(rect.h, client.y));
    };
    const OvRect page = toPixels(getPageSizeRect());
    if (page.w < client.x || page.h < client.y)
        m_renderer->getBuffer().clear(AppSettings::getInstance().getLayoutPanelBackgroundColour());
    paintPaper(*m_renderer, *document, page);
    if (isMaskShown()) paintPageMask(*m_renderer, *document, zoom);

    PagePainting painting;
    painting.options.zoom = zoom;
    painting.options.clip = toPixels(getMaskRect());
    painting.options.selected = getObjectWithHandles(m_panel->getSpread(), m_pageIndex) != nullptr;
    painting.options.showWarnings = painting.options.showHints = true;
    painting.afterObject = [&](int index, bool isUpperRound) {
        if (getSelection().contains(index))
            drawMarks(marks, isUpperRound ? Mark::Layer::afterText : Mark::Layer::afterPhoto, index);
    };
    paintPageContent(*m_renderer, *document, painting);
    drawMarks(marks, Mark::Layer::overObjects);

    drawPageEdges();
    paintPageNumber(*m_renderer, *document, zoom, page);
    if (m_pageIndex == 0 && document->showSpineText()) drawSpineEdge();
    if (MaskType(docType.getMaskType()) != MaskType::none && m_mouseInside) drawMaskOutline();
    if (m_drawSpreadDivider) drawSpreadDivider(page);
    if (m_pageIndex == 0) drawTypeOutlines();
    if (m_panel->isShowingGuides()) drawGuides();
    drawMarks(marks, Mark::Layer::top);
}

void Canvas::drawMarks(const MarkList& marks, Mark::Layer layer, int object) {
    for (const Mark& mark : marks) {
        const Mark::Style& style = mark.style;
        const bool isOwn = style.page == m_pageIndex;
        if (style.staysOnItsSide && !isOwn) continue;
        // What reaches over from the facing page lies above all objects of this one.
        const Mark::Layer here = isOwn ? style.layer : std::max(style.layer, Mark::Layer::overObjects);
        if (here == layer && (object < 0 || style.object == object))
            mark.paint(m_renderer->getBuffer(), GetPosition());
    }
}

}  // namespace Ov
