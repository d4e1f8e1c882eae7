#pragma once

#include <vector>

#include "app/widgets/sizerwindow.h"
#include "engine/model/page/pageselection.h"
#include "engine/values/ovrect.h"

class wxTextCtrl;

namespace Ov {

class Canvas;
class CanvasActiveMarker;
class CanvasHorzRuler;
class CanvasVertRuler;
class PageThumbPanel;
class SaveButton;
class SwitchBitmapButton;
class SwitchStaticText;
class SwitchWindow;

/// The Layout tab: the page or the two pages of a spread, the tool bar above them and the strip of all pages
/// below. The main window makes one for its whole life. The buttons send the window's commands. A page is
/// meant by its index; 0 is the cover. Window thread only.
class CanvasPanel : public SizerWindow, public SwitchObject {
public:
    explicit CanvasPanel(wxWindow* parent);
    ~CanvasPanel() override;

    /// Showing it forgets what could be undone.
    bool Show(bool show = true) override;
    void onSwitch() override;

    // The page shown
    /// The main window's current page; 1 while there is no window.
    int getCurrentPageIndex() const;
    /// `force` draws the page again even when it is shown already.
    void showPage(int page, bool force, bool clearSelection);
    /// The page to come back to from the cover.
    int getResumePage() const;
    /// After another project has become the current one, or its product has changed.
    void resetView();
    /// The same, drawing the page anew; the marks of used photos follow.
    void resetViewAndNotify();
    /// The number in the entry field; the page shown when the text is none.
    int getPageNumberEntered() const;
    void setPageNumberText(int page);

    // Single and facing pages
    void showSpreads();
    void showSinglePages();
    /// The product has facing pages and the user wants to see them. A page may still stand alone.
    bool isFacingViewOn() const;
    bool isSpreadPage(int page) const;
    bool isCurrentPageSpread() const { return isSpreadPage(getCurrentPageIndex()); }
    bool isCurrentPageLeftHand() const;

    // The canvases
    Canvas* getCanvas(int number) const { return number == 1 ? m_leftCanvas : m_rightCanvas; }
    Canvas* getCanvasForPage(int page) const;
    Canvas* getCurrentCanvas() const { return getCanvasForPage(getCurrentPageIndex()); }
    std::vector<Canvas*> getShownCanvases() const;
    /// The other one of a spread; null without one.
    Canvas* getFacingCanvas(const Canvas* canvas) const;
    int getLeftPageIndex() const;
    int getLastShownPage() const;

    // The selection on both canvases
    PageSelection getSelection() const;
    void setSelection(const PageSelection& selection, bool refresh);
    void clearSelection(bool refresh, bool alsoPrevious);
    bool hasSelection() const;
    void selectAllSelectable(bool refresh);
    void sortObjectsByKind();
    bool isFirstSelectedSpanned() const;

    // Photos over both pages of the spread shown, after objects have been moved: canvaspanelspans.cpp
    /// Selected photos that could reach over the gutter get their other half, which is selected, too.
    void spanSelectionInSpread();
    /// Selected photos that no longer reach over the gutter lose it.
    void unspanObjectsOffGutter();
    /// Of selected photos that go on to the next page only this page's half stays.
    void unspanRightwardSelection();

    // While something is dragged over the canvases
    void showDropPreview(const OvRect& rect, bool isBackground, bool fromPanel);
    void clearDropPreview();
    void clearFrameDropTarget();

    // What the window switches
    /// Tool bar and page strip; full screen does without them.
    void showBars(bool show);
    void setGuidesShown(bool on);
    bool isShowingGuides() const;
    /// Remembered as the user's preference.
    void toggleRulersShown();
    void onPhotosChanged(bool activated);
    void refreshCanvases();
    void clearImageCaches();
    /// The pictures of the cover's logos alone.
    void releaseCoverLogoImages();
    /// As the user's preferences say.
    void applyDiskCacheSize();

    // Rulers: canvaspanelrulers.cpp
    void refreshRulers();
    /// On a canvas, in its pixels.
    void showPointerOnRulers(const wxPoint& place);

    PageThumbPanel* getPageThumbs() const { return m_pageThumbs; }
    SaveButton* getSaveButton() const { return m_saveButton; }

private:
    SwitchWindow* buildToolBar();
    void layoutBars();
    void layoutCanvases();
    void OnSize(wxSizeEvent& event);

    void placeMarkers();
    void createRulers();
    void placeRulers();

    Canvas* m_leftCanvas = nullptr;
    Canvas* m_rightCanvas = nullptr;
    bool m_spreadLayout = true;
    bool m_spreadView;
    int m_lastPageShown = 1;

    bool m_rulersShown;
    wxWindow* m_rulerCorner = nullptr;
    CanvasVertRuler* m_vertRuler = nullptr;
    CanvasHorzRuler* m_leftRuler = nullptr;
    CanvasHorzRuler* m_rightRuler = nullptr;
    CanvasActiveMarker* m_leftMarker = nullptr;
    CanvasActiveMarker* m_rightMarker = nullptr;
    PageThumbPanel* m_pageThumbs = nullptr;
    SwitchWindow* m_toolBar = nullptr;
    SwitchWindow* m_separator = nullptr;
    wxTextCtrl* m_pageNumberEntry = nullptr;
    SwitchStaticText* m_pageCountLabel = nullptr;
    SwitchBitmapButton* m_singleViewButton = nullptr;  // both null for a product without facing pages
    SwitchBitmapButton* m_facingViewButton = nullptr;
    SwitchBitmapButton* m_coverBackgroundButton = nullptr;
    SaveButton* m_saveButton = nullptr;
};

}  // namespace Ov
