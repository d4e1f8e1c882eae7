/*
 * Shows one page of the window's document and leaves the scaling and page geometry to its
 * renderer. Changes to the page, the selection or the photos reach the screen through Refresh,
 * whose paint event calls render. Finished work arrives as an event posted by way of the registry,
 * so the canvas is registered for as long as it lives.
 */
#include "layout/canvas.h"

#include <wx/dcclient.h>

#include "core/eventhandlerregistry.h"
#include "core/workitemevent.h"
#include "dibrenderer/canvasdibrenderer.h"
#include "dibrenderer/canvasimagecache.h"
#include "layout/canvaspanel.h"
#include "model/currentdocument.h"
#include "model/doctypes/base.h"
#include "model/ovdoc.h"
#include "model/ovpage.h"
#include "settings/appsettings.h"

namespace Ov {

Canvas::Canvas(CanvasPanel* panel, Side side, const wxSize& size)
    : wxWindow(panel, wxID_ANY, wxDefaultPosition, size, 0, "panel"),
      m_panel(panel),
      m_side(side),
      m_pageIndex(windowDocument()->getDocType().getStartPageIndex()),
      m_renderer(std::make_unique<CanvasDibRenderer>(this, size.x, size.y, m_pageIndex,
                                                     CanvasImageCache::instance().makeSource(this))) {
    // Tells wxWidgets not to erase the background before painting, which would flicker.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Bind(wxEVT_PAINT, &Canvas::OnPaint, this);
    Bind(wxEVT_SIZE, &Canvas::OnSize, this);
    Bind(EVT_WORK_ITEM, &Canvas::OnImageReady, this);
    EventHandlerRegistry::getInstance().add(this);
}

Canvas::~Canvas() {
    // Runs before the renderer and the window base are destroyed, so the handler leaves the
    // registry while it is still whole.
    EventHandlerRegistry::getInstance().remove(this);
}

bool Canvas::Show(bool show) {
    if (!show) {
        // An empty pass lets go of the photos.
        m_renderer->beginPass();
        m_renderer->endPass();
    }
    // True only when the visibility really changed, as with wxWindow::Show.
    return show != IsShown() && wxWindow::Show(show);
}

// The same index without refresh changes nothing, not even the selection. With refresh everything
// is set again, so the origin follows a document whose sizes have changed.
void Canvas::showPageIndex(int index, bool refresh, bool clearSelection) {
    if (index == m_pageIndex && !refresh) return;
    if (clearSelection) m_selection = {};
    m_pageIndex = index;
    m_renderer->setPageIndex(index);
    const auto document = windowDocument();
    // A negative index takes the page's own width as origin, and index 0 takes the spine's width
    // if its text is shown; other pages start at 0.
    double origin = 0;
    if (index < 0) {
        origin = document->getPageRect(index).w;
    } else if (index == 0 && document->showSpineText()) {
        origin = document->getSpineWidth(0);
    }
    m_renderer->setOriginX(origin);
    if (refresh) Refresh();
}

OvPage& Canvas::getPage() const {
    return windowDocument()->getPage(m_pageIndex);
}

OvPageObject* Canvas::getObject(int index) const {
    OvPage& page = getPage();
    // An index out of range, such as -1, gives null instead of reaching the page.
    return index >= 0 && index < page.getObjectCount() ? page.getObject(index) : nullptr;
}

double Canvas::getZoom() const {
    return m_renderer->getZoom();
}

wxSize Canvas::fittedPageSize(int width, int height) const {
    return m_renderer->fitPageSize(width, height);
}

// Takes the overlap off the inner side. A page 210 wide with an overlap of 5 becomes 205 wide; a
// right page also moves from x 0 to 5, so its outer edge stays at 210.
OvRect Canvas::getLayoutPageRectOf(int index) const {
    const auto document = windowDocument();
    OvRect rect = document->getPageRect(index);
    const double overlap = index > 0 ? document->getSpanOverlap(index) : 0;
    rect.w -= overlap;
    if (document->isRightPage(index)) rect.x += overlap;
    return rect;
}

void Canvas::setSelection(const IndexSet& selection, bool refresh) {
    m_selection = selection;
    if (refresh) Refresh();
}

void Canvas::clearSelection(bool refresh, bool) {
    m_selection = {};
    if (refresh) Refresh();
}

bool Canvas::isCurrentPageSpread() const {
    return m_panel->isCurrentPageSpread();
}

void Canvas::onPhotosChanged(bool activated) {
    if (activated) Refresh();
}

void Canvas::clearImageCacheAndRefresh() {
    // The cache is a single shared instance, so this drops more than this canvas's own pictures.
    CanvasImageCache::instance().clearAll();
    Refresh();
}

void Canvas::OnPaint(wxPaintEvent&) {
    // A paint handler must create this even if it draws nothing, or Windows keeps sending paint
    // events.
    wxPaintDC dc(this);
    render(dc);
}

void Canvas::OnSize(wxSizeEvent& event) {
    const wxSize size = GetClientSize();
    m_renderer->resize(size.x, size.y);
    // Lets other handlers of the size event run as well.
    event.Skip();
}

// The item stays in the event and goes with it; its arrival is only the signal to paint again.
void Canvas::OnImageReady(WorkItemEvent&) {
    Refresh();
}

}  // namespace Ov
