#pragma once

#include <wx/timer.h>
#include <wx/window.h>

#include <memory>
#include <optional>

#include "app/layout/canvashandles.h"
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
    /// -1 the back of a cover in two halves, 0 the cover or its front, then the pages.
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
    /// All that is shown, at (0, 0): the same, but of a cover with its spine.
    OvRect getPageSizeRect() const;
    /// Where rulers and guides count from, as seen from the corner of what is shown.
    Point getRulerOrigin() const;
    /// Where objects can be seen; while the mask of a cover with a window lies over the page, its window.
    OvRect getMaskRect() const;
    CanvasDibRenderer& getRenderer() const { return *m_renderer; }
    /// A small object has handles at its corners only.
    static bool isTooSmallForMiddleHandles(const wxSize& size, const CanvasHandles::Set& handles);

    // The selection
    const IndexSet& getSelection() const override { return m_selection; }
    void setSelection(const IndexSet& selection, bool refresh);
    void clearSelection(bool refresh, bool alsoPrevious);
    /// Ignores what the page lacks.
    void selectIndex(int index);
    /// All objects that can be seen and selected, but backgrounds and the spine text.
    void selectVisible(bool refresh);
    /// The one selected first; null without any.
    OvPageObject* getFirstSelected() const;
    /// Backgrounds to the bottom, texts to the top; the selection follows.
    void sortObjectsByKind();

    // While something is dragged over the canvas
    /// Outlines an item of this size under the pointer. A background lights up the page.
    void setDropPreview(const OvRect& rect, bool isBackground, bool fromPanel);
    /// False when there was none.
    bool clearDropPreview();
    /// The object that would get the frame; -1 for none.
    void setFrameDropTarget(int index);

    bool isCurrentPageSpread() const override;
    bool isBodyHit() const override { return false; }
    bool isMouseInside() const;

    /// The user came back to the program: photos may have changed.
    void onPhotosChanged(bool activated);
    void clearImageCacheAndRefresh();

private:
    // The painting pass: canvasdrawing.cpp
    void render(wxDC& dc);
    void drawBackground(const OvRect& page);
    void drawPageMask();
    void drawBarcodes();
    void drawObjects(const OvRect& page);
    void drawPageNumber(const OvRect& page);
    void drawDropFeedback();
    void drawDropOutline();
    bool isMaskShown() const;
    bool isSingleObjectSelected() const;

    // Marks on the page that aren't printed: canvaspagemarks.cpp
    void drawPageEdges();
    void drawMargins();
    void drawFlapEdge();
    void drawMaskOutline();
    void drawSpineEdge();
    void drawSpreadDivider(const OvRect& page);
    void drawGuides();
    void setLabelStyle();
    /// At the bottom of the area, on the page's outer side. Pixels.
    void drawLabel(const wxString& text, const OvRect& area, double distance);

    // Marks around objects: canvasselectionmarks.cpp
    void drawSelectionOutline(const OvPageObject& object);
    void drawCaptionHint(const OvRect& box);
    wxString fitCaptionHint(int maxWidth) const;
    void drawSelectionFrame(const OvPageObject& object);
    void drawResizeHandles(const OvPageObject& object, const OvRect& rect, const CanvasHandles::Set& handles);
    void drawCropHandles(const OvPageObject& object);
    void drawRotateHandle(const OvPageObject& object, bool topmost);
    void drawObjectHighlight(const OvPageObject& object);
    void drawPageHighlight();
    OvRect getBackgroundRect() const;

    /// Takes over what other programs have made of the page's photos.
    void updateUsersImages();

    void OnPaint(wxPaintEvent& event);
    void OnSize(wxSizeEvent& event);
    void OnImageReady(WorkItemEvent& event);
    void OnPointerCrossed(wxMouseEvent& event);
    void OnMotion(wxMouseEvent& event);
    void OnLeftDown(wxMouseEvent& event);

    CanvasPanel* const m_panel;
    const Side m_side;
    int m_pageIndex;
    std::unique_ptr<CanvasDibRenderer> m_renderer;
    wxTimer m_photosRead;  // runs out when no more photos of the page come
    IndexSet m_selection;
    bool m_isCurrent = false;
    bool m_drawSpreadDivider = false;
    bool m_guidesShown = false;
    bool m_mouseInside = false;

    struct DropPreview {
        OvRect rect;
        bool isBackground;
        bool fromPanel;
    };
    std::optional<DropPreview> m_dropPreview;
    int m_frameDropTarget = -1;
};

}  // namespace Ov
