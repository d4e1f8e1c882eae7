/*
 * Paints one or two pages into buffers of their own and copies the visible part of each to the
 * window. Every paint works out the places anew from the page state and the client size, so a
 * refresh is enough after any change. What the pages leave free is filled with the background
 * colour, and a line may part the two. Finished background work also leads to a refresh.
 */
#include "app/layout/preview/previewarea.h"

#include <wx/dcclient.h>

#include <cmath>

#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/dibrenderer/pagepainting.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workitemevent.h"

namespace Ov {

namespace {

/// An empty spine still has its colour; an empty text box would show its default text.
bool isPrinted(const OvPageObject& object) {
    if (object.isText()) return !object.getText().empty() || object.isProductStamp();
    return !object.isPlaceholder();
}

// The order is that of the layers: paper, objects, mask, gutter shadow, page number and binding,
// each over the ones before. The zoom is read from the renderer once it has its size and page.
void paintPage(CanvasDibRenderer& renderer, const OvDoc& document, const PreviewPlace& place, bool isOnTop) {
    const DocType::Base& docType = document.getDocType();
    renderer.resize(place.size.x, place.size.y);
    renderer.setPageIndex(document, place.page);
    renderer.setOriginX(getOriginOfShownPage(document, place.page));
    renderer.beginPass();
    const double zoom = renderer.getZoom();
    const OvRect area(0, 0, place.size.x, place.size.y);
    paintPaper(renderer, document, area);
    paintPageContent(renderer, document, {.options = {.zoom = zoom, .clip = area}, .shows = isPrinted});
    paintPageMask(renderer, document, zoom);
    // Covers, with numbers up to 0, have no gutter shadow.
    if (docType.hasGutterGradient() && place.page > 0) renderer.drawGutterGradient(document, zoom);
    paintPageNumber(renderer, document, zoom, area);
    // Zero means no binding. Of two pages one above the other, only the upper one gets the rings.
    if (const int rings = docType.getBindingPatternStyle(); rings && isOnTop)
        renderer.drawSpiralBinding(area, rings);
    renderer.endPass();
}

}  // namespace

PreviewArea::PreviewArea(wxWindow* parent, const PreviewPages& pages)
    : wxWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxFULL_REPAINT_ON_RESIZE, "panel"),
      m_pages(pages) {
    for (auto& renderer : m_renderers) {
        // The size of 100 by 100 is a start value; `paintPage` sets the real one.
        renderer =
            std::make_unique<CanvasDibRenderer>(nullptr, 100, 100, *windowDocument(), pages.getCurrent(),
                                                CanvasImageCache::instance().makeSource(this));
    }
    // The toolkit then clears nothing before a paint, so `OnPaint` has to fill every pixel itself.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Bind(wxEVT_PAINT, &PreviewArea::OnPaint, this);
    Bind(EVT_WORK_ITEM, [this](WorkItemEvent&) { Refresh(); });
    EventHandlerRegistry::getInstance().add(this);
}

PreviewArea::~PreviewArea() {
    // Pairs with the call in the constructor, or the registry would keep the address of a window
    // that is gone.
    EventHandlerRegistry::getInstance().remove(this);
}

void PreviewArea::OnPaint(wxPaintEvent&) {
    const AppSettings& settings = AppSettings::getInstance();
    const auto document = windowDocument();
    const std::vector<PreviewPlace> places = placePreviewPages(*document, m_pages, GetClientSize());
    wxPaintDC dc(this);
    // Starts as the whole window and loses each page, so that no pixel is painted twice. With no
    // places it stays whole.
    wxRegion around(GetClientRect());
    for (size_t i = 0; i < places.size(); ++i) {
        const PreviewPlace& place = places[i];
        const wxRect& part = place.part;
        CanvasDibRenderer& renderer = *m_renderers[i];
        // The buffer has real pixels, so on a desktop with scale 2 a page is painted twice as
        // fine.
        renderer.getBuffer().setScale(int(std::lround(GetContentScaleFactor())));
        paintPage(renderer, *document, place, place.corner.y == places[0].corner.y);
        renderer.getBuffer().blitTo(dc, place.corner.x, place.corner.y,
                                    OvRect(part.x, part.y, part.width, part.height));
        around.Subtract(wxRect(place.corner, part.GetSize()));
    }

    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(wxBrush(settings.getPreviewWindowBackgroundColour()));
    for (wxRegionIterator strip(around); strip; ++strip) dc.DrawRectangle(strip.GetRect());
    // A line is drawn between inner pages only: the halves of a cover begin at -1 and join without
    // one.
    if (places.size() < 2 || places[0].page < 1) return;
    const PreviewPlace& second = places[1];
    const bool sideBySide = second.corner.y == places[0].corner.y;
    dc.SetBrush(wxBrush(settings.getPreviewWindowDividingLineColour()));
    dc.DrawRectangle(second.corner,
                     sideBySide ? wxSize(1, second.part.height) : wxSize(second.part.width, 1));
}

}  // namespace Ov
