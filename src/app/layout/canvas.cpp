#include "app/layout/canvas.h"

#include <wx/dcclient.h>
#include <wx/utils.h>

#include <cmath>

#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/widgets/mainwindow.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/page/ovpage.h"
#include "engine/work/eventhandlerregistry.h"
#include "engine/work/workitemevent.h"

namespace Ov {

Canvas::Canvas(CanvasPanel* panel, Side side, const wxSize& size)
    : wxWindow(panel, wxID_ANY, wxDefaultPosition, size, 0, "panel"),
      m_panel(panel),
      m_side(side),
      m_pageIndex(windowDocument()->getDocType().getStartPageIndex()),
      m_renderer(std::make_unique<CanvasDibRenderer>(this, size.x, size.y, m_pageIndex,
                                                     CanvasImageCache::instance().makeSource(this))) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Bind(wxEVT_PAINT, &Canvas::OnPaint, this);
    Bind(wxEVT_SIZE, &Canvas::OnSize, this);
    Bind(EVT_WORK_ITEM, &Canvas::OnImageReady, this);
    // The strip had only the previews that cameras make, or nothing when the photos were missing.
    m_photosRead.Bind(wxEVT_TIMER,
                      [this](wxTimerEvent&) { m_panel->getPageThumbs()->refreshPage(m_pageIndex); });
    Bind(wxEVT_ENTER_WINDOW, &Canvas::OnPointerCrossed, this);
    Bind(wxEVT_LEAVE_WINDOW, &Canvas::OnPointerCrossed, this);
    Bind(wxEVT_LEFT_DOWN, &Canvas::OnLeftDown, this);
    Bind(wxEVT_MOTION, &Canvas::OnMotion, this);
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
    }
    return show != IsShown() && wxWindow::Show(show);
}

void Canvas::showPageIndex(int index, bool refresh, bool clearSelection) {
    if (index == m_pageIndex && !refresh) return;
    if (clearSelection || index != m_pageIndex) m_selection = {};
    if (index != m_pageIndex) m_frameDropTarget = -1;
    m_pageIndex = index;
    m_renderer->setPageIndex(index);
    const auto document = windowDocument();
    double origin = 0;
    if (index < 0) {
        origin = document->getPageRect(index).w;
    } else if (index == 0 && document->showSpineText()) {
        origin = document->getSpineWidth(0);
    }
    m_renderer->setOriginX(origin);
    updateUsersImages();
    if (refresh) Refresh();
}

OvPage& Canvas::getPage() const {
    return windowDocument()->getPage(m_pageIndex);
}

OvPageObject* Canvas::getObject(int index) const {
    OvPage& page = getPage();
    return index >= 0 && index < page.getObjectCount() ? page.getObject(index) : nullptr;
}

double Canvas::getZoom() const {
    return m_renderer->getZoom();
}

wxSize Canvas::fittedPageSize(int width, int height) const {
    const OvRect page = getPageSizeRect();
    const double zoom = std::min(width / page.w, height / page.h);
    return {int(std::lround(page.w * zoom)), int(std::lround(page.h * zoom))};
}

OvRect Canvas::getLayoutPageRectOf(int index) const {
    const auto document = windowDocument();
    OvRect rect = document->getPageRect(index);
    const double overlap = document->getSpanOverlap(index);
    rect.w -= overlap;
    if (document->isRightPage(index)) rect.x += overlap;
    return rect;
}

OvRect Canvas::getPageSizeRect() const {
    const auto document = windowDocument();
    OvRect rect = document->getPageSizeWithSpine(m_pageIndex, m_pageIndex == 0);
    rect.w -= document->getSpanOverlap(m_pageIndex);
    return rect;
}

Point Canvas::getRulerOrigin() const {
    Point origin = m_renderer->pageToDevice({}, 1);
    if (m_pageIndex < 0) {
        const auto document = windowDocument();
        origin.x = document->getPageRect(m_pageIndex).w + document->getMarginRect(m_pageIndex, 0).x;
    }
    return origin;
}

OvRect Canvas::getMaskRect() const {
    const auto document = windowDocument();
    if (!isMaskShown() || !document->getDocType().getMask(m_pageIndex).valid) return getPageSizeRect();
    OvRect rect = document->getMaskRect(m_pageIndex, true);
    rect.x += m_renderer->getOrigin().x;
    rect.w -= document->getSpanOverlap(m_pageIndex);
    return rect;
}

bool Canvas::isMouseInside() const {
    return wxRect(GetClientSize()).Contains(ScreenToClient(wxGetMousePosition()));
}

// ---- The selection

void Canvas::setSelection(const IndexSet& selection, bool refresh) {
    m_selection = selection;
    if (refresh) Refresh();
}

void Canvas::clearSelection(bool refresh, bool) {
    m_selection = {};
    if (refresh) Refresh();
}

void Canvas::selectIndex(int index) {
    if (getObject(index)) m_selection.insert(index);
}

void Canvas::selectVisible(bool refresh) {
    m_selection = {};
    int index = 0;
    for (const OvPageObject& object : std::as_const(getPage()).objects()) {
        if (object.canSelect() && !object.isBackground() && isObjectShown(object) &&
            !isExactly<PageObjects::SpineText>(object))
            m_selection.insert(index);
        ++index;
    }
    if (refresh) Refresh();
}

OvPageObject* Canvas::getFirstSelected() const {
    return m_selection.empty() ? nullptr : getObject(*m_selection.begin());
}

void Canvas::sortObjectsByKind() {
    m_selection.remap(getPage().sortByItemKind());
    windowDocument()->relinkSpans(m_pageIndex, -1);
}

// ---- While something is dragged over the canvas

void Canvas::setDropPreview(const OvRect& rect, bool isBackground, bool fromPanel) {
    m_dropPreview = DropPreview{rect, isBackground, fromPanel};
    Refresh();
}

bool Canvas::clearDropPreview() {
    if (!m_dropPreview) return false;
    m_dropPreview.reset();
    Refresh();
    return true;
}

void Canvas::setFrameDropTarget(int index) {
    m_frameDropTarget = index;
    Refresh();
}

bool Canvas::isCurrentPageSpread() const {
    return m_panel->isCurrentPageSpread();
}

void Canvas::onPhotosChanged(bool activated) {
    if (activated) updateUsersImages();
}

void Canvas::updateUsersImages() {
    std::set<wxString> reshaped;
    bool changed = getPage().collectChangedPhotos(nullptr, reshaped);
    if (changed) windowDocument()->setModified(true);
    for (const OvPageObject& object : std::as_const(getPage()).objects()) {
        const auto* picture = asExactly<OvPicture>(object);
        if (!picture || !CanvasImageCache::instance().invalidatePicture(*picture)) continue;
        PictureCache::instance().removePicture(*picture);
        changed = true;
    }
    if (changed) {
        Refresh();
        m_panel->getPageThumbs()->refreshPage(m_pageIndex);
    }
    OvDoc::reportReshapedPhotos(reshaped);
}

void Canvas::clearImageCacheAndRefresh() {
    CanvasImageCache::instance().clearAll();
    Refresh();
}

void Canvas::OnPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    // Pages may be gone already while a command that deletes them still asks or tells something.
    if (windowDocument()->isValidPageIndex(m_pageIndex)) render(dc);
}

void Canvas::OnSize(wxSizeEvent& event) {
    const wxSize size = GetClientSize();
    m_renderer->resize(size.x, size.y);
    event.Skip();
}

void Canvas::OnImageReady(WorkItemEvent&) {
    Refresh();
    constexpr int pause = 300;  // milliseconds
    m_photosRead.StartOnce(pause);
}

void Canvas::OnPointerCrossed(wxMouseEvent& event) {
    m_mouseInside = event.Entering();
    if (windowDocument()->getDocType().getMaskType()) Refresh();  // the mask makes way for the pointer
    event.Skip();
}

void Canvas::OnMotion(wxMouseEvent& event) {
    m_panel->showPointerOnRulers(event.GetPosition());
    event.Skip();
}

void Canvas::OnLeftDown(wxMouseEvent& event) {
    if (!m_isCurrent) MainWindow::get()->goToNextPage(false);
    event.Skip();
}

}  // namespace Ov
