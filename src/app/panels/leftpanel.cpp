/*
 * Shows one page at a time next to the canvas and relays project, skin and content events to the
 * pages. Photos and the start panel exist from the constructor on; the other four pages are made
 * together by content(), at the first call that needs them. Their tabs stand there from the
 * beginning without a page and get it then. Methods that begin with a check of m_content do
 * nothing until that has happened, and the others make the pages if necessary.
 */
#include "app/panels/leftpanel.h"

#include "app/library/librarypanel.h"
#include "app/panels/backgroundpanel.h"
#include "app/panels/embellishments/embellishmentdisplay.h"
#include "app/panels/embellishments/embellishmentpanel.h"
#include "app/panels/frames/framedisplay.h"
#include "app/panels/frames/framepanel.h"
#include "app/panels/layoutpanel.h"
#include "app/panels/startpanel.h"
#include "app/panels/templates/grid.h"
#include "app/panels/templates/panel.h"
#include "app/widgets/commandid.h"
#include "app/widgets/compactcontrols.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/switchtabbitmapbutton.h"
#include "engine/core/namedstopwatch.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

constexpr int panelWidth = 240;  // for every page, so that the canvas keeps its size

struct TabRow {
    LeftPanelTab tab;
    int id;
    const char* icon;
    const char* toolTip;
};

// The tabs appear in this order. The table is read both ways: findRow goes from a tab to its
// command, getActiveTab from a command to its tab. LeftPanelTab::none has no row, so findRow gives
// null for it.
constexpr TabRow tabRows[] = {
    {LeftPanelTab::photos, CommandId::photosTab, "tab-icon-folder", "Photos"},
    {LeftPanelTab::backgrounds, CommandId::backgroundsTab, "tab-icon-bkg", "Backgrounds"},
    {LeftPanelTab::frames, CommandId::framesTab, "tab-icon-frames", "Frames"},
    {LeftPanelTab::embellishments, CommandId::embellishmentsTab, "tab-icon-embellishments", "Embellishments"},
    {LeftPanelTab::layouts, CommandId::layoutsTab, "tab-icon-templates", "Layouts"},
};

const TabRow* findRow(LeftPanelTab tab) {
    // The iterators of a plain array are pointers, so the result can be returned as the row's
    // address.
    const auto row = std::ranges::find(tabRows, tab, &TabRow::tab);
    return row == std::end(tabRows) ? nullptr : row;
}

/// The controls measure themselves as they are made.
LeftPanel* compact(LeftPanel* panel) {
    // Runs in the constructor's member initializers, before the library panel is made as a child.
    // Returning the panel lets the call stand in place of the parent argument.
    makeControlsCompact(*panel);
    return panel;
}

}  // namespace

LeftPanel::LeftPanel(wxWindow* mainWindow, CanvasPanel& canvasPanel)
    : TabbedPanel(mainWindow, wxID_ANY, wxDefaultPosition, wxDefaultSize, TabsAt::left,
                  SwitchColourId::logoBar, false),
      m_canvasPanel(canvasPanel),
      m_photos(new LibraryPanel(compact(this))) {
    for (const TabRow& row : tabRows) {
        const wxString icon = row.icon;
        addTabWithoutPage(new SwitchTabBitmapButton(this, row.id, icon + ".png", icon + "-on.png",
                                                    SwitchColourId::logoBar, translate(row.toolTip)));
    }
    givePage(CommandId::photosTab, m_photos);
    // The start panel belongs to no button, which is why noButton selects it.
    addPage(nullptr, new StartPanel(this));
    setPage(noButton);
    SetMinSize({panelWidth, -1});
    LeftPanel::onSwitch();
    // Switching tabs off doesn't call content(), so the four late pages are still not made after
    // this.
    enableAllTabs(false);
}

// All four pages are made at once, so a filled m_content means that each pointer in it is set. The
// pages are children of this window, which deletes them; the struct only points to them.
const LeftPanel::Content& LeftPanel::content() {
    if (m_content) return *m_content;
    // Has to be set before OnOpenDocument below, which comes back to content(): with m_content
    // filled, that call returns at once instead of making the pages again.
    m_content = {new BackgroundPanel(this, m_canvasPanel), new FramePanel(this, m_canvasPanel),
                 new EmbellishmentPanel(this), new LayoutPanel(this, m_canvasPanel)};
    givePage(CommandId::backgroundsTab, m_content->backgrounds);
    givePage(CommandId::framesTab, m_content->frames);
    givePage(CommandId::embellishmentsTab, m_content->embellishments);
    givePage(CommandId::layoutsTab, m_content->layouts);
    // Pages made late have missed the opening of the project, so they catch up here.
    OnOpenDocument();
    return *m_content;
}

void LeftPanel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::leftPanel));
}

// ---- The tabs

LeftPanelTab LeftPanel::getActiveTab() const {
    const auto row = std::ranges::find(tabRows, getCurrentTab(), &TabRow::id);
    return row == std::end(tabRows) ? LeftPanelTab::none : row->tab;
}

void LeftPanel::setActiveTab(LeftPanelTab tab) {
    // The start panel has no row, so the method ends at the check below, without making pages or
    // ticking a menu item.
    if (tab == LeftPanelTab::none) setPage(noButton);
    const TabRow* row = findRow(tab);
    if (!row) return;
    content();
    setPage(row->id);
    if (MainWindow* window = MainWindow::get()) window->tickView(row->id);
}

// Doesn't show the tab, but asking can have an effect: for Layouts it makes the pages and switches
// the sub-tab inside.
LeftPanelTab LeftPanel::getDefaultTab() {
    const LeftPanelTab tab = windowDocument()->getDocType().getDefaultLeftPanelTab();
    if (tab == LeftPanelTab::layouts) content().layouts->setActiveTab(LayoutPanelTab::templates);
    return tab;
}

void LeftPanel::enableTab(LeftPanelTab tab, bool on) {
    // A tab that can be clicked must have its page, so the pages are made before it is enabled.
    if (on) content();
    if (const TabRow* row = findRow(tab)) on ? TabbedPanel::enableTab(row->id) : disableTab(row->id);
}

void LeftPanel::enableAllTabs(bool on) {
    for (const TabRow& row : tabRows) enableTab(row.tab, on);
}

// ---- What the pages follow

void LeftPanel::OnOpenDocument(int placeholderCount) {
    const NamedStopWatch watch("LeftPanel::OnOpenDocument");
    content().backgrounds->onDocumentOpened();
    content().layouts->OnOpenDocument(placeholderCount);
    content().embellishments->reload();
}

void LeftPanel::OnOpenDocument() {
    // Without the pages there is nothing to update; content() calls this again once it has made
    // them.
    if (m_content) OnOpenDocument(AppSettings::getInstance().getStartTabMaxPicsPerPage());
}

void LeftPanel::refreshVisibleGrid() {
    if (getActiveTab() == LeftPanelTab::layouts) content().layouts->refreshVisibleGrid();
    refreshForSelection();
}

void LeftPanel::refreshForSelection() {
    // A page is touched only while it is the active one, so a selection change doesn't make pages
    // that nobody has opened.
    if (getActiveTab() == LeftPanelTab::frames) content().frames->refreshGrid();
    if (getActiveTab() == LeftPanelTab::embellishments) content().embellishments->refreshGrid();
}

void LeftPanel::redrawPhotos() {
    // After this check content() just returns the pages. Without it, a redraw would make all four.
    if (!m_content) return;
    content().frames->getGrid()->requestFill();
    content().layouts->getTemplatePanel()->getGrid()->requestFill();
}

void LeftPanel::selectPackage(const wxString& title) {
    content().layouts->getTemplatePanel()->selectCategory(title);
    content().backgrounds->selectGroup(title);
    content().frames->selectCategory(title);
    content().embellishments->selectEntry(title);
}

void LeftPanel::clearPendingWork() {
    if (!m_content) return;
    content().backgrounds->stopWork();
    content().frames->getGrid()->clearPendingWork();
    content().layouts->clearPendingWork();
    content().embellishments->getGrid()->clearPendingWork();
}

void LeftPanel::reload() {
    if (!m_content) return;
    content().backgrounds->reload();
    content().frames->reload();
    content().embellishments->reload();
    content().layouts->getTemplatePanel()->reloadTemplates();
}

void LeftPanel::reloadContent() {
    // There is no check of m_content here. The pages normally exist already, since noteContent
    // makes them before the installation, and so they can tell what is new from what they had.
    content().backgrounds->reloadContent();
    content().frames->reloadContent();
    content().layouts->reloadContent();
    content().embellishments->reload();
}

void LeftPanel::stopWork() {
    // Keeps the end of the program from making pages just to stop them.
    if (!m_content) return;
    content().backgrounds->stopWork();
    content().frames->getGrid()->stopWork();
    content().layouts->stopWork();
    content().embellishments->getGrid()->stopWork();
}

}  // namespace Ov
