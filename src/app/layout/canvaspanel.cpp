/*
 * Shows a single page or two facing pages on a pair of canvases, between a tool bar above and a
 * strip of page thumbnails below. A change of page or view goes through showPage, which brings the
 * spread, canvases, tool bar and strip in line with the page. The sizer places the bars only;
 * layoutCanvases then fits the pages by hand into the space between, so the bars must be laid out
 * first. Gestures work on the same spread, so a running one is ended before page, view or
 * visibility change.
 */
#include "app/layout/canvaspanel.h"

#include <wx/cmdproc.h>
#include <wx/sizer.h>
#include <wx/textctrl.h>
#include <wx/utils.h>

#include "app/layout/canvas.h"
#include "app/layout/canvasactivemarker.h"
#include "app/layout/canvasinput.h"
#include "app/layout/changedphotos.h"
#include "app/layout/pagecounttext.h"
#include "app/layout/rulerbase.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/savebutton.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchstatictext.h"
#include "app/widgets/switchwindow.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/dibrenderer/diboffscreenbuffer.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/appsettings.h"
#include "engine/values/printmeasures.h"

namespace Ov {

wxDEFINE_EVENT(EVT_PICTURE_SELECTION_CHANGED, wxCommandEvent);
wxDEFINE_EVENT(EVT_PHOTOS_READ, wxCommandEvent);

CanvasPanel::CanvasPanel(wxWindow* parent)
    : SizerWindow(parent, wxID_ANY),
      m_input(std::make_unique<CanvasInput>(*this)),
      m_lastPageShown(windowDocument()->getDocType().getStartPageIndex()),
      m_rulersShown(AppSettings::getInstance().getRulerDisplayState()) {
    m_spread.showPage(m_lastPageShown, true);
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    m_toolBar = buildToolBar();
    sizer->Add(m_toolBar, wxSizerFlags().Expand());
    sizer->AddStretchSpacer();  // the canvases are placed here by hand
    createRulers();
    // Just a start; layoutCanvases sets the real size once the panel has one.
    const wxSize firstSize(100, 100);
    m_leftCanvas = new Canvas(this, firstSize);
    m_rightCanvas = new Canvas(this, firstSize);
    m_leftMarker = new CanvasActiveMarker(this);
    m_rightMarker = new CanvasActiveMarker(this);
    m_separator = new SwitchWindow(this, wxID_ANY, SwitchColourId::border, wxDefaultPosition, wxSize(-1, 5));
    sizer->Add(m_separator, wxSizerFlags().Expand());
    m_pageThumbs = new PageThumbPanel(this, wxID_ANY, wxDefaultPosition, wxSize(-1, 101));
    sizer->Add(m_pageThumbs, wxSizerFlags().Expand());
    SetSizer(sizer);
    // The class is named because a constructor does not reach an override in a derived class
    // anyway.
    CanvasPanel::onSwitch();
    Bind(wxEVT_SIZE, &CanvasPanel::OnSize, this);
    SetOwnFont(GetFont());                  // or every painting asks the theme for it
    SetBackgroundStyle(wxBG_STYLE_SYSTEM);  // and for colours, to offer that it be erased by hand
    Bind(wxEVT_PAINT, &CanvasPanel::OnPaint, this);
    // Comes last, when the canvases exist. The panel itself is listened to for the grey around the
    // pages; keys are taken from the canvases, as SetFocus hands the focus on to one of them.
    m_input->listenToMouse(*this);
    for (Canvas* canvas : {m_leftCanvas, m_rightCanvas}) {
        m_input->listenToMouse(*canvas);
        m_input->listenToKeys(*canvas);
    }
}

CanvasPanel::~CanvasPanel() {
    // The input has a reference to this panel and bare pointers to its windows, so it goes before
    // they are destroyed.
    m_input.reset();
    DestroyChildren();  // while the spread that they show is still there
}

void CanvasPanel::SetFocus() {
    // Behind another tab it would swallow the keys.
    if (IsShown()) getCurrentCanvas()->SetFocus();
}

void CanvasPanel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::layoutPanel));
}

bool CanvasPanel::Show(bool show) {
    // As in wxWidgets, false means that nothing changed. The gesture and text tool are then left
    // alone.
    if (show == IsShown()) return false;
    endGesture();
    disarmTextTool();
    if (show) {
        const auto document = windowDocument();
        MainWindow* window = MainWindow::get();
        if (window) window->rebuildUsedPhotoSet();
        const int page = window ? window->getCurrentPageIndex() : getCurrentPageIndex();
        const int first = document->getDocType().getFirstPageNumber();
        // The page is limited to the document's last page first and its first page second: page 30
        // of a document with 24 becomes 24, and nothing falls below the first number, which can be
        // negative for a cover.
        showPage(std::max(std::min(page, document->getNrPages()), first), true, true);
    }
    // Shown only after the page has been set up, so that no outdated page flashes up.
    return wxWindow::Show(show);
}

// ---- The page shown

void CanvasPanel::showPage(int page, bool force, bool clearSelection) {
    // Must come before the spread changes, because the gesture still refers to the objects of the
    // old page.
    endGesture();
    const wxBusyCursor busy;
    const auto document = windowDocument();
    const DocType::Base& docType = document->getDocType();
    m_spread.showPage(page, clearSelection && force);  // without force, what is shown already stays as it is
    const bool isSpread = isCurrentPageSpread();
    const bool isLeft = document->isLeftPage(page);
    const int leftPage = m_spread.getLeftPageIndex();

    // Compared before the canvas takes over the new index. Going to another page gives pictures
    // that could not be read a fresh try; drawing the same page again does not.
    if (leftPage != m_leftCanvas->getPageIndex()) OvPicture::forgetUnreadable();
    // A page without a partner is always on the left canvas, even if it is a right-hand page; the
    // right canvas is hidden then.
    m_leftCanvas->showPageIndex(leftPage, force);
    if (isSpread) m_rightCanvas->showPageIndex(leftPage + 1, force);
    m_rightCanvas->Show(isSpread);
    m_leftCanvas->setDrawSpreadDivider(isSpread && docType.showsSpreadDividingLine());
    SetFocus();
    // A lone right-hand page stands where it would in its spread.
    if (isFacingViewOn() && page > 0) m_spreadLayout = isSpread || isLeft;

    // Reads whether the right canvas is shown and on which side a lone page stands, so both are
    // settled above.
    layoutCanvases();
    updateMarks();
    Refresh();
    setPageNumberText(page);
    m_pageCountLabel->SetLabel(pageCountText(*document));
    // Cover pages, 0 and below, are not remembered, so getResumePage leads back to the inside of
    // the book.
    if (page > 0) m_lastPageShown = page;
    if (m_singleViewButton) {
        m_singleViewButton->setToggled(!isFacingViewOn());
        m_facingViewButton->setToggled(isFacingViewOn());
    }
    m_coverBackgroundButton->Show(page <= 0 && !docType.disablesCoverBackgroundButton());
    layoutToolBar();

    const MainWindow* window = MainWindow::get();
    // Before the main window exists this counts as the start tab, and the strip is not scrolled.
    const MainTab tab = window ? window->getActiveTab() : MainTab::start;
    if (tab == MainTab::layout || tab == MainTab::cover || tab == MainTab::preview) {
        // Before the window stands, the page comes first; the strip grows when it is painted.
        if (m_pageThumbs->IsShownOnScreen()) m_pageThumbs->growToPageCount();
        m_pageThumbs->scrollToPage(page);
    }
    m_pageThumbs->Refresh();
}

// The page must be one of those now shown: the main window does the switch and is not told the
// number, so another page than the current one can only be the other half of the spread.
void CanvasPanel::activate(int page) {
    if (page != getCurrentPageIndex()) MainWindow::get()->goToNextPage(false);
    SetFocus();
}

// If page 30 was shown last and 24 pages are left, the result is 24.
int CanvasPanel::getResumePage() const {
    // Pages may have been deleted meanwhile.
    return std::min(m_lastPageShown, windowDocument()->getNrPages());
}

void CanvasPanel::resetView() {
    // The bars come first, as the canvases that showPage lays out are fitted between them.
    layoutBars();
    m_lastPageShown = windowDocument()->getDocType().getStartPageIndex();
    showPage(m_lastPageShown, true, true);
}

void CanvasPanel::resetViewAndNotify() {
    resetView();
    if (MainWindow* window = MainWindow::get()) window->rebuildUsedPhotoSet();
}

// ---- Single and facing pages

void CanvasPanel::showSpreads() {
    // Ended here although showPage does so too, since by then the view would already have changed
    // under the gesture.
    endGesture();
    m_spread.setFacingView(true);
    showPage(getCurrentPageIndex(), true, true);
}

void CanvasPanel::showSinglePages() {
    endGesture();
    m_spread.setFacingView(false);
    showPage(getCurrentPageIndex(), true, true);
}

// ---- The canvases

Canvas* CanvasPanel::getCanvasForPage(int page) const {
    // The right canvas is used only for the right page of a spread that is shown in full. The
    // cover and a page shown alone belong to the left one.
    return isCurrentPageSpread() && page > 0 && windowDocument()->isRightPage(page) ? m_rightCanvas
                                                                                    : m_leftCanvas;
}

std::vector<Canvas*> CanvasPanel::getShownCanvases() const {
    if (isCurrentPageSpread()) return {m_leftCanvas, m_rightCanvas};
    return {m_leftCanvas};
}

bool CanvasPanel::hasValidPages() const {
    // False without a document, and also when a canvas still has a page that the spread no longer
    // shows, as can happen between a change to the document and the next showPage. Hovering asks
    // this before it looks at any object.
    return windowDocument() && std::ranges::all_of(getShownCanvases(), [this](const Canvas* canvas) {
               return m_spread.isShown(canvas->getPageIndex());
           });
}

PageViews CanvasPanel::getPageViews() const {
    PageViews pages;
    for (const Canvas* canvas : getShownCanvases()) pages.push_back(canvas->getView());
    return pages;
}

PageView CanvasPanel::getPageView(int page) const {
    return getCanvasForPage(page)->getView();
}

// Holds for both canvases, as layoutCanvases gives them the same size.
double CanvasPanel::getZoom() const {
    return m_leftCanvas->getZoom();
}

// ---- What the window switches

void CanvasPanel::showBars(bool show) {
    // Visibility is set first because layoutBars and layoutCanvases both read it.
    m_toolBar->Show(show);
    m_separator->Show(show);
    layoutBars();
    layoutCanvases();
}

void CanvasPanel::setGuidesShown(bool on) {
    // Only remembers the choice, for the hit test among others; nothing is repainted here.
    m_guidesShown = on;
}

void CanvasPanel::takeOverChangedPhotos(std::set<int> pages) {
    // The set is a copy, so the pages on view can be added to it, and one that was already named
    // is handled once.
    for (const Canvas* shown : getShownCanvases()) pages.insert(shown->getPageIndex());
    for (const int page : pages) {
        // The qualifier is needed: without it the name would find this member function. Pages
        // where nothing was taken over cause no repainting.
        if (!Ov::takeOverChangedPhotos(page)) continue;
        for (Canvas* canvas : getShownCanvases()) canvas->Refresh();
        getPageThumbs()->refreshSpread(page);
    }
}

void CanvasPanel::refreshCanvases() {
    updateMarks();
    for (Canvas* canvas : getShownCanvases()) canvas->Refresh();
}

void CanvasPanel::clearImageCaches() {
    for (Canvas* canvas : getShownCanvases()) canvas->clearImageCacheAndRefresh();
}

void CanvasPanel::releaseCoverLogoImages() {
    const std::shared_ptr<const OvDoc> document = windowDocument();
    for (int page = 0; page <= document->getNrPages(); ++page) {  // the back of a card is its last page
        for (const OvPageObject& object : document->getPage(page).objects()) {
            const auto* logo = asExactly<PageObjects::Logo>(object);
            if (!logo) continue;
            // A logo can be held in both caches, so it is removed from each before the canvases
            // are drawn again.
            CanvasImageCache::instance().removePicture(*logo);
            PictureCache::instance().removePicture(*logo);
        }
    }
    refreshCanvases();
}

void CanvasPanel::applyDiskCacheSize() {
    CanvasImageCache::instance().setDiskCacheLimit(AppSettings::getInstance().getDiskCacheSize());
}

// ---- Layout

/// The page strip goes with the tool bar, but a single page needs none.
void CanvasPanel::layoutBars() {
    m_pageThumbs->Show(m_toolBar->IsShown() && !windowDocument()->getDocType().isSinglePage());
    // Gives the bars the positions that layoutCanvases reads, so that has to follow: showBars
    // calls it directly, resetView through showPage.
    Layout();
}

/// The pages as large as they fit into the middle. The grey around them has room for the handles of a photo
/// that fills the page with its bleed.
void CanvasPanel::layoutCanvases() {
    constexpr int handle = 14;  // pixels
    // The cover is laid out as a single page even in the facing view.
    const bool isFacing = isFacingViewOn() && getCurrentPageIndex() > 0;
    const int top = m_toolBar->IsShown() ? m_toolBar->GetRect().GetBottom() + 1 : 0;
    // In the facing view a strip is kept free at the bottom for the marker of the current page.
    const int bottom = (m_separator->IsShown() ? m_separator->GetPosition().y : GetClientSize().y) -
                       (isFacing ? CanvasActiveMarker::height : 0);
    const int rulers = m_rulersShown ? RulerBase::thickness : 0;
    wxRect area(rulers, top + rulers, GetClientSize().x - rulers, bottom - top - rulers);
    const OvRect size = m_leftCanvas->getPageSizeRect();
    // The tighter direction decides. For facing pages of 200 by 200 in an area of 1000 by 600,
    // 1000 / 400 = 2.5 beats 600 / 200 = 3. This zoom is taken before the room for handles is
    // deducted and serves only to size that room; the pages are fitted afterwards.
    const double zoom = std::min(area.width / (isFacing ? 2 * size.w : size.w), area.height / size.h);
    m_handleRoom = handle + int(std::max(zoom, 0.0) * bleed);
    // Too small for a page between the handles, as while the window is being built: the canvases
    // stay as they are, since deflating would leave no area.
    if (std::min(area.width, area.height) <= 2 * m_handleRoom + 2) return;
    area.Deflate(m_handleRoom);

    const int middle = area.x + area.width / 2;
    const wxSize page = m_leftCanvas->fittedPageSize(isFacing ? area.width / 2 : area.width, area.height);
    const int y = area.y + (area.height - page.y) / 2;
    // Facing pages meet in the middle. With the middle at 500 and pages 480 wide, the left canvas
    // starts at 20, or at 500 when it holds a lone right-hand page; a single page is centred and
    // starts at 260.
    const int x = !isFacing ? middle - page.x / 2 : m_spreadLayout ? middle - page.x : middle;
    m_leftCanvas->SetSize(x, y, page.x, page.y);
    if (m_rightCanvas->IsShown()) m_rightCanvas->SetSize(middle, y, page.x, page.y);
    placeMarkers();
    placeRulers();
}

void CanvasPanel::placeMarkers() {
    const bool isFacing = isFacingViewOn() && getCurrentPageIndex() > 0;
    const auto place = [&](CanvasActiveMarker* marker, const Canvas* canvas) {
        const wxRect page = canvas->GetRect();
        constexpr int width = CanvasActiveMarker::width + 2 * CanvasActiveMarker::margin;
        // Centred under its page and below the room for handles, which the marker would otherwise
        // cover.
        marker->SetSize(page.x + (page.width - width) / 2, page.GetBottom() + 1 + m_handleRoom, width,
                        CanvasActiveMarker::height);
        marker->Show(isFacing && canvas->isCurrent());
    };
    place(m_leftMarker, m_leftCanvas);
    place(m_rightMarker, m_rightCanvas);
}

void CanvasPanel::OnSize(wxSizeEvent&) {
    // The sizer goes first, since tool bar and separator bound the area for the canvases. The
    // event is not passed on, so Layout has to be called here.
    Layout();
    layoutToolBar();
    layoutCanvases();
    Refresh();
}

}  // namespace Ov
