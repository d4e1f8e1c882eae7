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
#include "engine/settings/partnertextvariables.h"

namespace Ov {

namespace {

constexpr int panelWidth = 240;  // for every page, so that the canvas keeps its size

struct TabRow {
    LeftPanelTab tab;
    int id;
    const char* icon;
    const char* toolTip;
};

constexpr TabRow tabRows[] = {
    {LeftPanelTab::photos, CommandId::photosTab, "tab-icon-folder", "Photos"},
    {LeftPanelTab::backgrounds, CommandId::backgroundsTab, "tab-icon-bkg", "Backgrounds"},
    {LeftPanelTab::frames, CommandId::framesTab, "tab-icon-frames", "Frames"},
    {LeftPanelTab::embellishments, CommandId::embellishmentsTab, "tab-icon-embellishments", "Embellishments"},
    {LeftPanelTab::layouts, CommandId::layoutsTab, "tab-icon-templates", "Layouts"},
};

const TabRow* findRow(LeftPanelTab tab) {
    const auto row = std::ranges::find(tabRows, tab, &TabRow::tab);
    return row == std::end(tabRows) ? nullptr : row;
}

/// The controls measure themselves as they are made.
LeftPanel* compact(LeftPanel* panel) {
    makeControlsCompact(*panel);
    return panel;
}

}  // namespace

LeftPanel::LeftPanel(wxWindow* mainWindow, CanvasPanel& canvasPanel)
    : TabbedPanel(mainWindow, wxID_ANY, wxDefaultPosition, wxDefaultSize, TabsAt::left,
                  SwitchColourId::logoBar, false),
      m_photos(new LibraryPanel(compact(this))),
      m_backgrounds(new BackgroundPanel(this, canvasPanel)),
      m_frames(new FramePanel(this, canvasPanel)),
      m_embellishments(new EmbellishmentPanel(this)),
      m_layouts(new LayoutPanel(this, canvasPanel)) {
    SizerWindow* const pages[] = {m_photos, m_backgrounds, m_frames, m_embellishments, m_layouts};
    for (size_t i = 0; i < std::size(tabRows); ++i) {
        const wxString icon = tabRows[i].icon;
        addPage(new SwitchTabBitmapButton(this, tabRows[i].id, icon + ".png", icon + "-on.png",
                                          SwitchColourId::logoBar,
                                          PartnerTextVariables::translate(tabRows[i].toolTip)),
                pages[i]);
    }
    addPage(nullptr, new StartPanel(this));
    setPage(noButton);
    SetMinSize({panelWidth, -1});
    LeftPanel::onSwitch();
    enableAllTabs(false);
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
    if (tab == LeftPanelTab::none) setPage(noButton);
    const TabRow* row = findRow(tab);
    if (!row) return;
    setPage(row->id);
    if (MainWindow* window = MainWindow::get()) window->tickView(row->id);
}

LeftPanelTab LeftPanel::getDefaultTab() {
    const LeftPanelTab tab = windowDocument()->getDocType().getDefaultLeftPanelTab();
    if (tab == LeftPanelTab::layouts) m_layouts->setActiveTab(LayoutPanelTab::templates);
    return tab;
}

void LeftPanel::enableTab(LeftPanelTab tab, bool on) {
    if (const TabRow* row = findRow(tab)) on ? TabbedPanel::enableTab(row->id) : disableTab(row->id);
}

void LeftPanel::enableAllTabs(bool on) {
    for (const TabRow& row : tabRows) enableTab(row.tab, on);
}

// ---- What the pages follow

void LeftPanel::OnOpenDocument(int placeholderCount) {
    const NamedStopWatch watch("LeftPanel::OnOpenDocument");
    m_backgrounds->onDocumentOpened();
    m_layouts->OnOpenDocument(placeholderCount);
    m_embellishments->reload();
}

void LeftPanel::OnOpenDocument() {
    OnOpenDocument(AppSettings::getInstance().getStartTabMaxPicsPerPage());
}

void LeftPanel::refreshVisibleGrid() {
    if (getActiveTab() == LeftPanelTab::layouts) m_layouts->refreshVisibleGrid();
    refreshForSelection();
}

void LeftPanel::refreshForSelection() {
    if (getActiveTab() == LeftPanelTab::frames) m_frames->refreshGrid();
    if (getActiveTab() == LeftPanelTab::embellishments) m_embellishments->refreshGrid();
}

void LeftPanel::redrawPhotos() {
    m_frames->getGrid()->requestFill();
    m_layouts->getTemplatePanel()->getGrid()->requestFill();
}

void LeftPanel::selectPackage(const wxString& title) {
    m_layouts->getTemplatePanel()->selectCategory(title);
    m_backgrounds->selectGroup(title);
    m_frames->selectCategory(title);
    m_embellishments->selectEntry(title);
}

void LeftPanel::clearPendingWork() {
    m_backgrounds->stopWork();
    m_frames->getGrid()->clearPendingWork();
    m_layouts->clearPendingWork();
    m_embellishments->getGrid()->clearPendingWork();
}

void LeftPanel::reload() {
    m_backgrounds->reload();
    m_frames->reload();
    m_embellishments->reload();
    m_layouts->getTemplatePanel()->reloadTemplates();
}

void LeftPanel::reloadContent() {
    m_backgrounds->reloadContent();
    m_frames->reloadContent();
    m_layouts->reloadContent();
    m_embellishments->reload();
}

void LeftPanel::stopWork() {
    m_backgrounds->stopWork();
    m_frames->getGrid()->stopWork();
    m_layouts->stopWork();
    m_embellishments->getGrid()->stopWork();
}

}  // namespace Ov
