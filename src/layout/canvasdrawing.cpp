// What a canvas paints: the page, its objects and the marks around them, composed in the renderer's buffer
// and copied to the window at once.
#include <wx/dc.h>

#include "dibrenderer/canvasdibrenderer.h"
#include "layout/canvas.h"
#include "model/currentdocument.h"
#include "model/doctypes/base.h"
#include "model/ovdoc.h"
#include "model/ovpage.h"
#include "model/ovpageobject.h"
#include "settings/appsettings.h"

namespace Ov {

bool Canvas::isObjectShown(const OvPageObject& object) const {
    return m_renderer->isObjectVisible(object);
}

// The order counts: the buffer takes the window's size first, the zoom is read after that, and
// objects draw between beginPass and endPass. Nothing touches dc before the final blit, so a
// half-drawn page never reaches the window.
void Canvas::render(wxDC& dc) {
    const auto document = windowDocument();
    const wxSize client = GetClientSize();
    m_renderer->resize(client.x, client.y);
    m_renderer->beginPass();
    const double zoom = m_renderer->getZoom();
    const AppSettings& settings = AppSettings::getInstance();

    // Pages from 1 on leave out what the binding takes; the cover (0) and the flat cover (-1) are
    // measured with their spine.
    const OvRect area =
        m_pageIndex > 0 ? getLayoutPageRect() : document->getPageSizeWithSpine(m_pageIndex, true);
    // Whole pixels, held within the window: at zoom 2.5 a width of 210 mm gives 525 pixels, but
    // 520 in a window that is 520 wide.
    const OvRect page(0, 0, std::min<double>(std::round(area.w * zoom), client.x),
                      std::min<double>(std::round(area.h * zoom), client.y));
    DibOffscreenBuffer& buffer = m_renderer->getBuffer();
    buffer.clear(settings.getLayoutPanelBackgroundColour());
    buffer.fillRectangle(0, 0, page.w, page.h,
                         m_pageIndex > 0 ? OvColour(255, 255, 255) : document->coverColour, 1.0);

    OvPage& content = getPage();
    DrawOptions options;
    options.zoom = zoom;
    options.clip = page;
    options.pageIndex = m_pageIndex;
    options.showWarnings = options.showHints = true;
    // Hidden objects are counted too, so objectIndex stays the place in the page's list: with the
    // second of three hidden, the drawn ones get 0 and 2.
    const auto visitShown = [&](auto draw) {
        int index = 0;
        for (OvPageObject& object : content.objects()) {
            options.objectIndex = index++;
            if (isObjectShown(object)) draw(object);
        }
    };
    // Two separate passes, so that a later object's background layer can't cover an earlier
    // object's content.
    visitShown([&](OvPageObject& object) { object.drawBackgroundLayer(*m_renderer, options); });
    visitShown([&](OvPageObject& object) { object.draw(*m_renderer, options); });

    if (m_drawSpreadDivider) {
        const OvColour divider = settings.getPreviewWindowDividingLineColour();
        // One pixel wide, on the last column that still belongs to the page.
        buffer.setPen({{divider.r, divider.g, divider.b}, 1});
        buffer.drawLine(page.w - 1, 0, page.w - 1, page.h);
    }
    m_renderer->endPass();
    buffer.blitTo(dc, 0, 0, OvRect(0, 0, client.x, client.y));
}

}  // namespace Ov
