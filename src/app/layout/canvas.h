#pragma once

#include <wx/timer.h>
#include <wx/window.h>

#include <memory>

#include "app/layout/marks.h"
#include "engine/dibrenderer/canvasview.h"
#include "engine/model/page/indexset.h"
#include "engine/values/ovrect.h"
#include "engine/values/point.h"

class OvPage;
class OvPageObject;

namespace Ov {

class CanvasDibRenderer;
class CanvasPanel;
class WorkItemEvent;

/// Shows one page of the current project. The panel owns two of them, one for each side of a spread, says
/// what each shows and hears their mouse and keys. Window thread only.
class Canvas : public wxWindow, public CanvasView {
public:
    Canvas(CanvasPanel* panel, const wxSize& size);
    ~Canvas() override;

    bool Show(bool show = true) override;

    // What is shown
    /// Nothing happens when the page is shown already, unless `refresh`.
    void showPageIndex(int index, bool refresh);
    /// -1 the back of a cover in two halves, 0 the cover or its front, then the pages.
    int getPageIndex() const { return m_pageIndex; }
    OvPage& getPage() const;
    /// Null past the end.
    OvPageObject* getObject(int index) const;
    /// This canvas shows the page on which commands work.
    bool isCurrent() const;
    void setDrawSpreadDivider(bool on) { m_drawSpreadDivider = on; }

    // Measures: millimetres on the page, pixels in the window
    double getZoom() const;
    /// The page fitted into a box of this size.
    wxSize fittedPageSize(int width, int height) const;
    /// All that is shown, at (0, 0): a cover with its spine, a page without the strip that it loses in the
    /// binding.
    OvRect getPageSizeRect() const;
    /// Where rulers and guides count from, as seen from the corner of what is shown.
    Point getRulerOrigin() const;
    /// Where objects can be seen; while the mask of a cover with a window lies over the page, its window.
    OvRect getMaskRect() const;
    CanvasDibRenderer& getRenderer() const { return *m_renderer; }
    /// The page among the panel's pixels.
    PageView getView() const;

    const IndexSet& getSelection() const override;
    bool isCurrentPageSpread() const override;
    bool isBodyHit() const override;

    /// The mask of a cover with a window makes way for the pointer. Whoever hears of it here tells so.
    void setMouseInside(bool inside);
    void clearImageCacheAndRefresh();

private:
    // The painting pass: canvasdrawing.cpp
    void render(wxDC& dc);
    void drawPage();
    /// Of the layers that belong to an object, those of this one.
    void drawMarks(const MarkList& marks, Mark::Layer layer, int object = -1);
    bool isMaskShown() const;

    // Marks on the page that aren't printed: canvaspagemarks.cpp
    void drawPageEdges();
    void drawMargins();
    void drawFlapEdge();
    void drawMaskOutline();
    void drawSpineEdge();
    void drawSpreadDivider(const OvRect& page);
    void drawTypeOutlines();
    void drawGuides();
    /// At the bottom of the area, on the page's outer side. Pixels.
    void drawLabel(const wxString& text, const OvRect& area, double distance);

    void OnPaint(wxPaintEvent& event);
    void OnSize(wxSizeEvent& event);
    void OnImageReady(WorkItemEvent& event);
    void OnPointerCrossed(wxMouseEvent& event);
    void OnIdle(wxIdleEvent& event);

    CanvasPanel* const m_panel;
    int m_pageIndex;
    std::unique_ptr<CanvasDibRenderer> m_renderer;
    wxTimer m_photosRead;          // runs out when no more photos of the page come
    bool m_isBufferWhole = false;  // it holds this page at this size
    bool m_drawSpreadDivider = false;
    bool m_mouseInside = false;
};

}  // namespace Ov
