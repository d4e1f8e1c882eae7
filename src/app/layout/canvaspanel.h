#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/layout/marks.h"
#include "app/widgets/sizerwindow.h"
#include "engine/editing/editedspread.h"
#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"

class wxTextCtrl;

namespace Ov {

class Canvas;
class CanvasActiveMarker;
class CanvasHorzRuler;
class CanvasInput;
class CanvasVertRuler;
class PageThumbPanel;
class SaveButton;
class SwitchBitmapButton;
class SwitchStaticText;
class SwitchWindow;

/// Goes up to the main window when the user has picked another first photo with the mouse, or none.
wxDECLARE_EVENT(EVT_PICTURE_SELECTION_CHANGED, wxCommandEvent);
/// Goes up to it when a page that is shown has had its photos read, for the first time or after a change.
wxDECLARE_EVENT(EVT_PHOTOS_READ, wxCommandEvent);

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
    /// The keys go to the current page.
    void SetFocus() override;

    /// What is being edited. Whoever changes it calls `refreshCanvases`; commands see to that themselves.
    EditedSpread& getSpread() { return m_spread; }
    const EditedSpread& getSpread() const { return m_spread; }

    // The page shown
    int getCurrentPageIndex() const { return m_spread.getCurrentPageIndex(); }
    /// `force` draws the page again even when it is shown already.
    void showPage(int page, bool force, bool clearSelection);
    /// Makes one of those shown the current page, and gives it the keys.
    void activate(int page);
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
    bool isFacingViewOn() const { return m_spread.isFacingViewOn(); }
    bool isCurrentPageSpread() const { return m_spread.isCurrentPageSpread(); }

    // The canvases
    Canvas* getCanvas(int number) const { return number == 1 ? m_leftCanvas : m_rightCanvas; }
    Canvas* getCanvasForPage(int page) const;
    Canvas* getCurrentCanvas() const { return getCanvasForPage(getCurrentPageIndex()); }
    std::vector<Canvas*> getShownCanvases() const;
    /// False for the moment between a change of the book's pages and showing one of them.
    bool hasValidPages() const;
    PageViews getPageViews() const;
    PageView getPageView(int page) const;
    /// Pixels for a millimetre.
    double getZoom() const;

    // Editing: canvaspanelediting.cpp
    /// A drag is taken back, a move by the arrow keys is submitted.
    void endGesture();
    /// The pages may hold a change that isn't a step of the history yet.
    bool isGestureRunning() const;
    /// With the mouse.
    bool isDragging() const;
    bool isMovingObjects() const;

    /// The next press draws a text box, unless the book takes no more texts.
    void armTextTool();
    void disarmTextTool();
    bool isTextToolArmed() const;
    void editText(int page, int index);
    /// Of the object whose context menu is open, else of the selected one, else of the cover's spine.
    void editContextText();
    void addTextBox(int page, const OvRect& box);

    /// What shows of a drag from the side panels.
    void setDropFeedback(MarkList marks);
    /// Has only that painted again where selected objects or marks have come, gone or changed.
    void updateMarks();
    const MarkList& getMarksToPaint();
    /// As the monitor shows it; none beside the pages.
    std::optional<OvColour> getColourAt(const wxPoint& screen) const;

    // What the window switches
    /// Tool bar and page strip; full screen does without them.
    void showBars(bool show);
    void setGuidesShown(bool on);
    bool isShowingGuides() const { return m_guidesShown; }
    void setSnapDragging(bool on);
    /// Remembered as the user's preference.
    void toggleRulersShown();
    /// What other programs have made of the photos that are shown, and of those on these pages. Asks the
    /// disk, unless the thread knows them.
    void takeOverChangedPhotos(std::set<int> pages = {});
    void refreshCanvases();
    void clearImageCaches();
    /// The pictures of the cover's logos alone.
    void releaseCoverLogoImages();
    /// As the user's preferences say.
    void applyDiskCacheSize();

    // Rulers: canvaspanelrulers.cpp
    void refreshRulers();
    /// In the pixels of the panel.
    void showPointerOnRulers(const wxPoint& place);

    PageThumbPanel* getPageThumbs() const { return m_pageThumbs; }
    SaveButton* getSaveButton() const { return m_saveButton; }

private:
    SwitchWindow* buildToolBar();
    void layoutToolBar();
    void layoutBars();
    void layoutCanvases();
    void OnSize(wxSizeEvent& event);
    void OnPaint(wxPaintEvent& event);

    void editSpineText();
    void placeMarkers();
    void createRulers();
    void placeRulers();

    EditedSpread m_spread;
    std::unique_ptr<CanvasInput> m_input;
    MarkList m_marks;  // as they are on the screen, or will be at the next painting
    MarkList m_dropFeedback;
    std::unique_ptr<DibOffscreenBuffer> m_greyBuffer;  // for marks beside the pages

    Canvas* m_leftCanvas = nullptr;
    Canvas* m_rightCanvas = nullptr;
    bool m_spreadLayout = true;
    bool m_guidesShown = false;
    int m_handleRoom = 0;  // pixels of grey on every side of the pages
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
    SwitchBitmapButton* m_addTextButton = nullptr;  // held down while the text tool waits for a click
    std::vector<std::pair<SwitchBitmapButton*, wxString>> m_labelledButtons;
    SaveButton* m_saveButton = nullptr;
};

}  // namespace Ov
