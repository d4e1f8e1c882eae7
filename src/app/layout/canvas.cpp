/*
 * Shows one page of the current document in a window and keeps its renderer in step with page,
 * size and visibility. Changes to these mark the buffer as not whole, and painting then goes
 * through the renderer. Finished photos arrive as events that repaint at once and, after a short
 * pause, renew the page's thumbnail. Entering and leaving of the pointer is tracked as well, since
 * products with a mask are painted differently while it is inside. Geometry is computed anew from
 * the document on each call.
 */
#include "app/layout/canvas.h"

#include <wx/dcclient.h>
#include <wx/toplevel.h>

#include <cmath>

#include "app/layout/canvasdropdata.h"
#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/widgets/mainwindow.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/dibrenderer/pagepainting.h"
#include "engine/editing/drags/guides.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/page/ovpage.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workitemevent.h"

namespace Ov {

Canvas::Canvas(CanvasPanel* panel, const wxSize& size)
    : wxWindow(panel, wxID_ANY, wxDefaultPosition, size, wxWANTS_CHARS, "panel"),
      m_panel(panel),
      m_pageIndex(windowDocument()->getDocType().getStartPageIndex()),
      m_renderer(std::make_unique<CanvasDibRenderer>(this, size.x, size.y, *windowDocument(), m_pageIndex,
                                                     CanvasImageCache::instance().makeSource(this))) {
    // Tells the system not to erase the background first, which would flicker; the paint handler
    // is responsible for the whole area.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetOwnFont(GetFont());  // or every painting asks the theme for it
    Bind(wxEVT_PAINT, &Canvas::OnPaint, this);
    Bind(wxEVT_SIZE, &Canvas::OnSize, this);
    Bind(EVT_WORK_ITEM, &Canvas::OnImageReady, this);
    // The strip had only the previews that cameras make, or nothing when the photos were missing.
    m_photosRead.Bind(wxEVT_TIMER, [this](wxTimerEvent&) {
        m_panel->getPageThumbs()->refreshPage(m_pageIndex);
        // Only the canvas of the current page announces this. The queued event belongs to the
        // event system, which deletes it.
        if (isCurrent()) QueueEvent(new wxCommandEvent(EVT_PHOTOS_READ));
    });
    Bind(wxEVT_ENTER_WINDOW, &Canvas::OnPointerCrossed, this);
    Bind(wxEVT_LEAVE_WINDOW, &Canvas::OnPointerCrossed, this);
    Bind(wxEVT_IDLE, &Canvas::OnIdle, this);
    SetDropTarget(new LibraryDropTarget(new CanvasDropData(*panel, *this)));
    // The registry is given this raw pointer, so the destructor must take it out again.
    EventHandlerRegistry::getInstance().add(this);
}

Canvas::~Canvas() {
    EventHandlerRegistry::getInstance().remove(this);
}

bool Canvas::Show(bool show) {
    if (!show) {
        // An empty pass lets go of the photos.
        m_renderer->beginPass();
        m_renderer->endPass();
        m_isBufferWhole = false;
    }
    // As with the base class, false means that nothing changed; the base isn't even called then.
    return show != IsShown() && wxWindow::Show(show);
}

// With `refresh` the same index is set up again, for a page whose content or size has changed.
// Without it a new index prepares the renderer, but the repaint is left to the caller.
void Canvas::showPageIndex(int index, bool refresh) {
    if (index == m_pageIndex && !refresh) return;
    m_pageIndex = index;
    m_isBufferWhole = false;
    m_renderer->setPageIndex(*windowDocument(), index);
    m_renderer->setOriginX(getOriginOfShownPage(*windowDocument(), index));
    // The main window may not exist yet.
    if (MainWindow* window = MainWindow::get()) window->checkPagesSoon();
    if (refresh) Refresh();
}

OvPage& Canvas::getPage() const {
    return windowDocument()->getPage(m_pageIndex);
}

// Gives null for an index out of range, including a negative one.
OvPageObject* Canvas::getObject(int index) const {
    OvPage& page = getPage();
    return index >= 0 && index < page.getObjectCount() ? page.getObject(index) : nullptr;
}

double Canvas::getZoom() const {
    return m_renderer->getZoom();
}

wxSize Canvas::fittedPageSize(int width, int height) const {
    const OvRect page = getPageSizeRect();
    // The smaller ratio makes both sides fit. A page of 300 x 200 in 600 x 300 has the ratios 2
    // and 1.5, so it is shown at 450 x 300.
    const double zoom = std::min(width / page.w, height / page.h);
    return {int(std::lround(page.w * zoom)), int(std::lround(page.h * zoom))};
}

OvRect Canvas::getPageSizeRect() const {
    const auto document = windowDocument();
    OvRect rect = document->getPageSizeWithSpine(m_pageIndex, m_pageIndex == 0);
    // What the page shares with its neighbour is taken off the width; getMaskRect() does the same,
    // so the two rectangles agree.
    rect.w -= document->getSpanOverlap(m_pageIndex);
    return rect;
}

Point Canvas::getRulerOrigin() const {
    return Ov::getRulerOrigin(*windowDocument(), *m_renderer);
}

// Falls back to the page's rectangle when the mask isn't shown or the product has no valid one for
// this page. Otherwise the mask is shifted by the renderer's origin.
OvRect Canvas::getMaskRect() const {
    const auto document = windowDocument();
    if (!isMaskShown() || !document->getDocType().getMask(m_pageIndex).valid) return getPageSizeRect();
    OvRect rect = document->getMaskRect(m_pageIndex, true);
    rect.x += m_renderer->getOrigin().x;
    rect.w -= document->getSpanOverlap(m_pageIndex);
    return rect;
}

PageView Canvas::getView() const {
    return {*m_renderer, {double(GetPosition().x), double(GetPosition().y)}};
}

// A hidden canvas isn't current, even if its index matches.
bool Canvas::isCurrent() const {
    return m_pageIndex == m_panel->getCurrentPageIndex() && IsShown();
}

const IndexSet& Canvas::getSelection() const {
    return m_panel->getSpread().getSelection(m_pageIndex);
}

bool Canvas::isBodyHit() const {
    return m_panel->isMovingObjects();
}

bool Canvas::isCurrentPageSpread() const {
    return m_panel->isCurrentPageSpread();
}

void Canvas::clearImageCacheAndRefresh() {
    CanvasImageCache::instance().clearAll();
    Refresh();
}

void Canvas::OnPaint(wxPaintEvent&) {
    // Needed even when the page is gone and nothing is drawn, or the system would go on asking for
    // a repaint.
    wxPaintDC dc(this);
    // Pages may be gone already while a command that deletes them still asks or tells something.
    if (windowDocument()->isValidPageIndex(m_pageIndex)) render(dc);
}

void Canvas::OnSize(wxSizeEvent& event) {
    const wxSize size = GetClientSize();
    m_renderer->resize(size.x, size.y);
    m_isBufferWhole = false;
    event.Skip();
}

void Canvas::OnImageReady(WorkItemEvent&) {
    Refresh();
    constexpr int pause = 300;  // milliseconds
    // Each photo restarts the timer. If they arrive at 0, 200 and 400 milliseconds, the thumbnail
    // is renewed once, at 700.
    m_photosRead.StartOnce(pause);
}

void Canvas::setMouseInside(bool inside) {
    // exchange() returns the previous state, so a report that changes nothing causes no repaint.
    if (std::exchange(m_mouseInside, inside) == inside) return;
    if (windowDocument()->getDocType().getMaskType()) Refresh();  // the mask makes way for the pointer
}

void Canvas::OnPointerCrossed(wxMouseEvent& event) {
    // One handler serves both events: Entering() is false for the one sent on leaving.
    setMouseInside(event.Entering());
    event.Skip();
}

/// No event tells that the pointer has left while a dialog or menu was open. Until that is closed the page
/// stays as it is: a text may be written on it.
void Canvas::OnIdle(wxIdleEvent& event) {
    event.Skip();
    if (!m_mouseInside || !windowDocument()->getDocType().getMaskType()) return;
    // While a dialog has the activation this window isn't active, so the state is corrected only
    // after it closes.
    auto* window = dynamic_cast<wxTopLevelWindow*>(wxGetTopLevelParent(this));
    if (window && window->IsActive() && !GetScreenRect().Contains(wxGetMousePosition()))
        setMouseInside(false);
}

}  // namespace Ov
