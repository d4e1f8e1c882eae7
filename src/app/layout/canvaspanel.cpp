#include "app/layout/canvaspanel.h"

#include <wx/cmdproc.h>
#include <wx/sizer.h>
#include <wx/textctrl.h>
#include <wx/utils.h>

#include "app/layout/canvas.h"
#include "app/layout/canvasactivemarker.h"
#include "app/layout/rulerbase.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/savebutton.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchstatictext.h"
#include "app/widgets/switchwindow.h"
#include "engine/dibrenderer/caches/canvasimagecache.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

CanvasPanel::CanvasPanel(wxWindow* parent)
    : SizerWindow(parent, wxID_ANY),
      m_spreadView(AppSettings::getInstance().getDefaultDoublePageView()),
      m_lastPageShown(windowDocument()->getDocType().getStartPageIndex()),
      m_rulersShown(AppSettings::getInstance().getRulerDisplayState()) {
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    m_toolBar = buildToolBar();
    sizer->Add(m_toolBar, wxSizerFlags().Expand());
    sizer->AddStretchSpacer();  // the canvases are placed here by hand
    createRulers();
    const wxSize firstSize(100, 100);
    m_leftCanvas = new Canvas(this, Canvas::Side::left, firstSize);
    m_rightCanvas = new Canvas(this, Canvas::Side::right, firstSize);
    m_leftMarker = new CanvasActiveMarker(this);
    m_rightMarker = new CanvasActiveMarker(this);
    m_separator = new SwitchWindow(this, wxID_ANY, SwitchColourId::border, wxDefaultPosition, wxSize(-1, 5));
    sizer->Add(m_separator, wxSizerFlags().Expand());
    m_pageThumbs = new PageThumbPanel(this, wxID_ANY, wxDefaultPosition, wxSize(-1, 101));
    sizer->Add(m_pageThumbs, wxSizerFlags().Expand());
    SetSizer(sizer);
    CanvasPanel::onSwitch();
    Bind(wxEVT_SIZE, &CanvasPanel::OnSize, this);
}

CanvasPanel::~CanvasPanel() = default;

void CanvasPanel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::layoutPanel));
}

bool CanvasPanel::Show(bool show) {
    if (show == IsShown()) return false;
    if (show) {
        const auto document = windowDocument();
        document->getCommandProcessor().ClearCommands();
        if (MainWindow* window = MainWindow::get()) window->rebuildUsedPhotoSet();
        const int first = document->getDocType().getFirstPageNumber();
        showPage(std::max(std::min(getCurrentPageIndex(), document->getNrPages()), first), true, true);
    }
    return wxWindow::Show(show);
}

// ---- The page shown

int CanvasPanel::getCurrentPageIndex() const {
    const MainWindow* window = MainWindow::get();
    return window ? window->getCurrentPageIndex() : 1;
}

void CanvasPanel::showPage(int page, bool force, bool clearSelection) {
    const wxBusyCursor busy;
    const auto document = windowDocument();
    const DocType::Base& docType = document->getDocType();
    const bool isSpread = isSpreadPage(page);
    const bool isLeft = document->isLeftPage(page);
    const int leftPage = isSpread && !isLeft ? page - 1 : page;
    const bool isOnRight = isSpread && !isLeft;

    if (leftPage != m_leftCanvas->getPageIndex()) OvPicture::forgetUnreadable();
    m_leftCanvas->showPageIndex(leftPage, force, clearSelection);
    if (isSpread) {
        m_rightCanvas->showPageIndex(leftPage + 1, force, clearSelection);
    } else {
        m_rightCanvas->clearSelection(false, true);  // or it would come back with that page
    }
    m_rightCanvas->Show(isSpread);
    m_leftCanvas->setDrawSpreadDivider(isSpread && docType.showsSpreadDividingLine());
    m_leftCanvas->setCurrent(!isOnRight);
    m_rightCanvas->setCurrent(isOnRight);
    (isOnRight ? m_rightCanvas : m_leftCanvas)->SetFocus();
    // A lone right-hand page stands where it would in its spread.
    if (isFacingViewOn() && page > 0) m_spreadLayout = isSpread || isLeft;

    layoutCanvases();
    Refresh();
    setPageNumberText(page);
    m_pageCountLabel->SetLabel(PartnerTextVariables::format(" %d pages", document->getNrPages()));
    if (page > 0) m_lastPageShown = page;
    if (m_singleViewButton) {
        m_singleViewButton->setToggled(!isFacingViewOn());
        m_facingViewButton->setToggled(isFacingViewOn());
    }
    m_coverBackgroundButton->Show(page <= 0 && !docType.disablesCoverBackgroundButton());
    m_toolBar->Layout();

    const MainWindow* window = MainWindow::get();
    const MainTab tab = window ? window->getActiveTab() : MainTab::start;
    if (tab == MainTab::layout || tab == MainTab::cover || tab == MainTab::preview) {
        // Before the window stands, the page comes first; the strip grows when it is painted.
        if (m_pageThumbs->IsShownOnScreen()) m_pageThumbs->growToPageCount();
        m_pageThumbs->scrollToPage(page);
    }
    m_pageThumbs->Refresh();
}

int CanvasPanel::getResumePage() const {
    // Pages may have been deleted meanwhile.
    return std::min(m_lastPageShown, windowDocument()->getNrPages());
}

void CanvasPanel::resetView() {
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
    m_spreadView = true;
    showPage(getCurrentPageIndex(), true, true);
}

void CanvasPanel::showSinglePages() {
    m_spreadView = false;
    showPage(getCurrentPageIndex(), true, true);
}

bool CanvasPanel::isFacingViewOn() const {
    return m_spreadView && windowDocument()->getDocType().isDoublePageView();
}

bool CanvasPanel::isSpreadPage(int page) const {
    if (!isFacingViewOn() || page <= 0) return false;
    const auto document = windowDocument();
    const int partner = document->isLeftPage(page) ? page + 1 : page - 1;
    return partner >= 1 && partner <= document->getNrPages();
}

bool CanvasPanel::isCurrentPageLeftHand() const {
    return windowDocument()->isLeftPage(getCurrentPageIndex());
}

// ---- The canvases

Canvas* CanvasPanel::getCanvasForPage(int page) const {
    return isCurrentPageSpread() && page > 0 && windowDocument()->isRightPage(page) ? m_rightCanvas
                                                                                    : m_leftCanvas;
}

std::vector<Canvas*> CanvasPanel::getShownCanvases() const {
    if (isCurrentPageSpread()) return {m_leftCanvas, m_rightCanvas};
    return {m_leftCanvas};
}

Canvas* CanvasPanel::getFacingCanvas(const Canvas* canvas) const {
    if (!isCurrentPageSpread()) return nullptr;
    return canvas == m_leftCanvas ? m_rightCanvas : m_leftCanvas;
}

int CanvasPanel::getLeftPageIndex() const {
    return m_leftCanvas->getPageIndex();
}

int CanvasPanel::getLastShownPage() const {
    return std::min(getLeftPageIndex() + (isCurrentPageSpread() ? 1 : 0), windowDocument()->getNrPages());
}

// ---- The selection on both canvases

PageSelection CanvasPanel::getSelection() const {
    PageSelection selection;
    for (const Canvas* canvas : getShownCanvases())
        selection.setPage(canvas->getPageIndex(), canvas->getSelection());
    return selection;
}

void CanvasPanel::setSelection(const PageSelection& selection, bool refresh) {
    for (Canvas* canvas : getShownCanvases())
        canvas->setSelection(selection.getIndexSet(canvas->getPageIndex()), refresh);
}

void CanvasPanel::clearSelection(bool refresh, bool alsoPrevious) {
    for (Canvas* canvas : getShownCanvases()) canvas->clearSelection(refresh, alsoPrevious);
}

bool CanvasPanel::hasSelection() const {
    return getSelection().countSelected() > 0;
}

void CanvasPanel::selectAllSelectable(bool refresh) {
    for (Canvas* canvas : getShownCanvases()) canvas->selectVisible(refresh);
}

void CanvasPanel::sortObjectsByKind() {
    for (Canvas* canvas : getShownCanvases()) canvas->sortObjectsByKind();
}

bool CanvasPanel::isFirstSelectedSpanned() const {
    const OvPageObject* first = getSelection().getFirstObject(*windowDocument());
    return first && first->getSpan().direction != SpanRecord::none;
}

// ---- While something is dragged over the canvases

void CanvasPanel::showDropPreview(const OvRect& rect, bool isBackground, bool fromPanel) {
    for (Canvas* canvas : getShownCanvases()) canvas->setDropPreview(rect, isBackground, fromPanel);
}

void CanvasPanel::clearDropPreview() {
    for (Canvas* canvas : getShownCanvases()) canvas->clearDropPreview();
}

void CanvasPanel::clearFrameDropTarget() {
    for (Canvas* canvas : getShownCanvases()) canvas->setFrameDropTarget(-1);
}

// ---- What the window switches

void CanvasPanel::showBars(bool show) {
    m_toolBar->Show(show);
    m_separator->Show(show);
    layoutBars();
    layoutCanvases();
}

void CanvasPanel::setGuidesShown(bool on) {
    m_leftCanvas->setGuidesShown(on);
    m_rightCanvas->setGuidesShown(on);
}

bool CanvasPanel::isShowingGuides() const {
    return m_leftCanvas->areGuidesShown();
}

void CanvasPanel::onPhotosChanged(bool activated) {
    for (Canvas* canvas : getShownCanvases()) canvas->onPhotosChanged(activated);
}

void CanvasPanel::refreshCanvases() {
    for (Canvas* canvas : getShownCanvases()) canvas->Refresh();
}

void CanvasPanel::clearImageCaches() {
    for (Canvas* canvas : getShownCanvases()) canvas->clearImageCacheAndRefresh();
}

void CanvasPanel::releaseCoverLogoImages() {
    for (const OvPageObject& object : std::as_const(*windowDocument()).getPage(0).objects()) {
        const auto* logo = asExactly<PageObjects::Logo>(object);
        if (!logo) continue;
        CanvasImageCache::instance().removePicture(*logo);
        PictureCache::instance().removePicture(*logo);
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
    Layout();
}

/// The pages as large as they fit into the middle, with some air around them.
void CanvasPanel::layoutCanvases() {
    constexpr int air = 14;  // the markers stand in it
    static_assert(air >= CanvasActiveMarker::height);
    const int top = m_toolBar->IsShown() ? m_toolBar->GetRect().GetBottom() + 1 : 0;
    const int bottom = m_separator->IsShown() ? m_separator->GetPosition().y : GetClientSize().y;
    const int rulers = m_rulersShown ? RulerBase::thickness : 0;
    const wxRect area =
        wxRect(rulers, top + rulers, GetClientSize().x - rulers, bottom - top - rulers).Deflate(air);
    if (area.width <= 1 || area.height <= 1) return;

    const bool isFacing = isFacingViewOn() && getCurrentPageIndex() > 0;
    const int middle = area.x + area.width / 2;
    const wxSize page = m_leftCanvas->fittedPageSize(isFacing ? area.width / 2 : area.width, area.height);
    const int y = area.y + (area.height - page.y) / 2;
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
        marker->SetSize(page.x, page.GetBottom() + 1, page.width, CanvasActiveMarker::height);
        marker->Show(isFacing && canvas->isCurrent());
    };
    place(m_leftMarker, m_leftCanvas);
    place(m_rightMarker, m_rightCanvas);
}

void CanvasPanel::OnSize(wxSizeEvent&) {
    Layout();
    layoutCanvases();
    Refresh();
}

}  // namespace Ov
