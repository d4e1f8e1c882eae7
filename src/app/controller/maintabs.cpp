/*
 * Moves the main window from one tab to another and answers the commands that depend on the tab
 * shown. `OnSwitchTab` turns a command into a `MainTab` and hands it to `setActiveTab`, where the
 * tab being left may refuse before anything changes. After that `m_activeTab` is set, the panels
 * are exchanged in `m_centreSizer`, and buttons and menu ticks follow. Layout and cover share the
 * canvas panel and differ by the page: the cover is page 0. The update handlers read
 * `m_activeTab`, so it has to be right before they run.
 */
#include <wx/cmdproc.h>
#include <wx/sizer.h>

#include "app/controller/frame.h"
#include "app/export/finishpanel.h"
#include "app/layout/canvaspanel.h"
#include "app/pagethumb/pagethumbpanel.h"
#include "app/panels/rightpanel.h"
#include "app/sort/sortpanel.h"
#include "app/starttab/panel.h"
#include "app/widgets/commandid.h"
#include "app/widgets/switchtabbitmapbutton.h"
#include "app/widgets/switchwindow.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"

namespace Ov {

namespace {

// An id without a case of its own ends up at the layout tab, so a further tab needs a case here.
MainTab tabOfCommand(int id) {
    switch (id) {
        case CommandId::sortTab:
            return MainTab::sort;
        case CommandId::previewTab:
            return MainTab::preview;
        case CommandId::coverTab:
            return MainTab::cover;
        case CommandId::exportTab:
            return MainTab::exporting;
        default:
            return MainTab::layout;
    }
}

bool showsPages(MainTab tab) {
    return tab == MainTab::layout || tab == MainTab::cover;
}

}  // namespace

// The result can be null: for the preview, which has no panel in the centre, and for the export
// tab until its panel has been made. `setActiveTab` checks for that before it shows or hides.
wxWindow* Frame::getTabPanel(MainTab tab) {
    if (tab == MainTab::start) return m_startPanel;
    if (tab == MainTab::exporting) return m_finishPanel;
    if (tab == MainTab::sort) return getSortPanel();
    return showsPages(tab) ? m_canvasPanel : nullptr;
}

bool Frame::isLayoutShown() const {
    return showsPages(m_activeTab);
}

void Frame::setActiveTab(MainTab tab) {
    // The preview returns before `m_activeTab` is touched, so the tab beneath it stays the active
    // one.
    if (tab == MainTab::preview) return showBookPreview();
    if (!leaveSortTab(tab)) return;
    const MainTab previous = m_activeTab;
    if (previous == MainTab::exporting && tab != previous) {
        // If the details can't be stored, the export tab stays, and its button and tick are put
        // back, since the click may have moved them already.
        if (!m_finishPanel->storeCustomerDetails()) return selectTabButton(previous);
        m_canvasPanel->getPageThumbs()->refreshPage(0);  // the title stands on the spine
    }
    if (tab == MainTab::exporting && !m_finishPanel) {  // the program's start doesn't wait for it
        m_finishPanel = new FinishPanel(this);
        m_finishPanel->Hide();  // it fills itself as it is shown
        m_centreSizer->Add(m_finishPanel, wxSizerFlags(1).Expand());
    }
    // Both panels are looked up only after the export panel may have been made. Any earlier, the
    // new panel would be null on the first visit and nothing would be shown.
    wxWindow* const oldPanel = getTabPanel(previous);
    wxWindow* const newPanel = getTabPanel(tab);
    m_activeTab = tab;  // first, since showing a page may ask for its tab
    // Between layout and cover both pointers are the canvas panel, so this block is skipped and
    // the undo history survives. Coming from the start or export tab, it is cleared.
    if (oldPanel != newPanel) {
        if (oldPanel) m_centreSizer->Show(oldPanel, false);
        // The Sort tab does so itself, if it has changed the pages.
        if (newPanel == m_canvasPanel && previous != MainTab::sort)
            windowDocument()->getCommandProcessor().ClearCommands();
        if (newPanel) m_centreSizer->Show(newPanel, true);
        m_centreSizer->Layout();
    }
    selectTabButton(tab);
    enableLeftPanelTabs();
    if (tab == MainTab::start) enterStartTab();
    // Choosing the active tab again still refreshes buttons, ticks and the start tab, but the
    // steps below belong to a real change.
    if (tab == previous) return;

    if (previous == MainTab::start) getRightPanel()->setActiveTab(CommandId::toolsTab);
    if (previous == MainTab::exporting) getRightPanel()->returnToToolsTab();
    if (showsPages(tab)) showQuickHelp(2);
    if (tab == MainTab::layout) {
        // The layout tab shows no cover: from page 0 it goes to the page to resume, while page 5
        // would stay where it is. The cover tab does the opposite and goes to page 0 from any
        // later page.
        if (getCurrentPageIndex() < 1) goToPage(m_canvasPanel->getResumePage());
        if (previous == MainTab::sort) m_sortPanel->passSelectionToCanvas();
        m_canvasPanel->SetFocus();
    } else if (tab == MainTab::cover) {
        if (getCurrentPageIndex() > 0) goToPage(0);
        m_canvasPanel->SetFocus();
    } else if (tab == MainTab::exporting) {
        m_finishPanel->checkSpineText();
        getRightPanel()->leaveToolsTab();
    }
    // The strip doesn't follow while it is out of sight.
    if (showsPages(tab) && !showsPages(previous))
        m_canvasPanel->getPageThumbs()->scrollToPage(getCurrentPageIndex());
}

// The cover has no button of its own and lights the one of the layout tab.
void Frame::selectTabButton(MainTab tab) {
    if (tab == MainTab::cover) tab = MainTab::layout;
    for (const auto& [buttonTab, button] : m_tabButtons) button->setSelected(buttonTab == tab);
    // The toolkit ticks whatever was chosen, also when the window then stays where it was.
    if (tab == MainTab::start) tickView(CommandId::startTab);
    if (tab == MainTab::sort) tickView(CommandId::sortTab);
    if (tab == MainTab::layout) tickView(CommandId::layoutTab);
    if (tab == MainTab::exporting) tickView(CommandId::exportTab);
}

void Frame::OnSwitchTab(wxCommandEvent& event) {
    // In fullscreen layout only the preview can be opened. Any other choice just gets its button
    // and tick reset to the tab that is still active.
    if (m_fullscreenLayout && event.GetId() != CommandId::previewTab) {
        selectTabButton(m_activeTab);
        return;
    }
    // `prepareExport` is called for the export command alone, and its refusal leaves the active
    // tab as it was.
    if (event.GetId() == CommandId::exportTab && !prepareExport()) return selectTabButton(m_activeTab);
    setActiveTab(tabOfCommand(event.GetId()));
    if (isLayoutShown()) m_canvasPanel->SetFocus();  // also from the panels beside it
}

void Frame::OnFullscreenLayout(wxCommandEvent&) {
    toggleFullscreenLayout();
}

// The flag is flipped first and everything after it takes its visibility from the new value. The
// menu has this command as a radio item among the tabs, so choosing it moves the tick there, and
// `selectTabButton` brings it back to the active tab.
void Frame::toggleFullscreenLayout() {
    m_fullscreenLayout = !m_fullscreenLayout;
    m_tabBar->Show(!m_fullscreenLayout);
    m_bottomStrip->Show(!m_fullscreenLayout);
    m_canvasPanel->showBars(!m_fullscreenLayout);
    ShowFullScreen(m_fullscreenLayout, wxFULLSCREEN_ALL);
    selectTabButton(m_activeTab);
    showSideColumns();
}

void Frame::OnSinglePageView(wxCommandEvent&) {
    m_canvasPanel->showSinglePages();
    AppSettings::getInstance().setDefaultDoublePageView(false);
}

void Frame::OnFacingPagesView(wxCommandEvent&) {
    m_canvasPanel->showSpreads();
    AppSettings::getInstance().setDefaultDoublePageView(true);
}

// Besides a visible page, this needs a document type that has double pages at all.
void Frame::OnUpdatePageView(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && windowDocument()->getDocType().isDoublePageView());
}

void Frame::OnShowRulers(wxCommandEvent&) {
    m_canvasPanel->toggleRulersShown();
}

void Frame::OnShowGuides(wxCommandEvent&) {
    m_canvasPanel->setGuidesShown(!m_canvasPanel->isShowingGuides());
    m_canvasPanel->refreshCanvases();
}

void Frame::OnClearGuides(wxCommandEvent&) {
    const auto document = windowDocument();
    document->clearGuides();
    document->setModified(true);
    m_canvasPanel->refreshCanvases();
}

void Frame::OnUpdateCanvasCommand(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown());
}

// The other handler decides whether the item is enabled, and this one adds the tick. Without
// guides in the document the item is grey, whatever the tick says.
void Frame::OnUpdateShowGuides(wxUpdateUIEvent& event) {
    OnUpdateClearGuides(event);
    event.Check(m_canvasPanel->isShowingGuides());
}

void Frame::OnUpdateClearGuides(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && !windowDocument()->hasNoGuides());
}

void Frame::OnUpdateLayoutOrCoverTab(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown());
}

void Frame::OnUpdateNeedsDocument(wxUpdateUIEvent& event) {
    event.Enable(m_activeTab != MainTab::start);
}

void Frame::OnUpdateExportCommands(wxUpdateUIEvent& event) {
    // The sort list isn't a book yet that could be checked.
    if (event.GetId() == CommandId::checkForWarnings && getSortView()) return event.Enable(false);
    const auto document = windowDocument();
    // A project without a path and without changes has just been started, so there is nothing to
    // export. Once it is modified or has a path, `isChangedSinceLoad` and the start tab decide.
    const bool isUntouched = document->getFilePath().empty() && !document->isModified();  // and new
    event.Enable(m_activeTab != MainTab::start && document->isChangedSinceLoad() && !isUntouched);
}

}  // namespace Ov
