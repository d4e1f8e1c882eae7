#pragma once

#include <wx/window.h>

#include <memory>

#include "core/ovrect.h"
#include "dibrenderer/canvasview.h"
#include "model/indexset.h"

class OvDoc;
class OvPage;
class OvPageObject;

namespace Ov {

class CanvasDibRenderer;
class CanvasPanel;
class WorkItemEvent;

/// Shows one page of the current project, and is where it will be edited. The panel owns two of them, one for
/// each side of a spread, and says what each shows. Window thread only.
class Canvas : public wxWindow, public CanvasView {
public:
    enum class Side { left = 1, right };

    Canvas(CanvasPanel* panel, Side side, const wxSize& size);
    ~Canvas() override;

    bool Show(bool show = true) override;

    // What is shown
    /// Nothing happens when the page is shown already, unless `refresh`.
    void showPageIndex(int index, bool refresh, bool clearSelection);
    /// -1 the whole cover laid out flat, 0 the cover, then the pages.
    int getPageIndex() const { return m_pageIndex; }
    Side getSide() const { return m_side; }
    OvPage& getPage() const;
    /// Null past the end.
    OvPageObject* getObject(int index) const;
    /// This canvas shows the page on which commands work.
    bool isCurrent() const { return m_isCurrent; }
    void setCurrent(bool on) { m_isCurrent = on; }
    void setDrawSpreadDivider(bool on) { m_drawSpreadDivider = on; }
    bool areGuidesShown() const { return m_guidesShown; }
    void setGuidesShown(bool on) { m_guidesShown = on; }
    bool isObjectShown(const OvPageObject& object) const;

    // Measures: millimetres on the page, pixels in the window
    double getZoom() const;
    /// The page fitted into a box of this size.
    wxSize fittedPageSize(int width, int height) const;
    OvRect getLayoutPageRect() const { return getLayoutPageRectOf(m_pageIndex); }
    /// Without the strip that a spread loses in the binding, where the branding crops it.
    OvRect getLayoutPageRectOf(int index) const;
    CanvasDibRenderer& getRenderer() const { return *m_renderer; }

    // The selection
    const IndexSet& getSelection() const override { return m_selection; }
    void setSelection(const IndexSet& selection, bool refresh);
    void clearSelection(bool refresh, bool alsoPrevious);

    bool isCurrentPageSpread() const override;
    bool isBodyHit() const override { return false; }

    /// The user came back to the program: photos may have changed.
    void onPhotosChanged(bool activated);
    void clearImageCacheAndRefresh();

private:
    void render(wxDC& dc);
    void OnPaint(wxPaintEvent& event);
    void OnSize(wxSizeEvent& event);
    void OnImageReady(WorkItemEvent& event);

    CanvasPanel* const m_panel;
    const Side m_side;
    int m_pageIndex;
    std::unique_ptr<CanvasDibRenderer> m_renderer;
    IndexSet m_selection;
    bool m_isCurrent = false;
    bool m_drawSpreadDivider = false;
    bool m_guidesShown = false;
};

}  // namespace Ov
