/*
 * Keeps the two side columns of the main window, each a SideColumn record that ties a tabbed panel
 * to its sizer, its opener button and a flag for whether the user wants it shown. Openers and tab
 * commands change that flag or the panel's page, and showSideColumns() turns the flags, the pages
 * present and the full-screen state into what stands on the screen. It uses both panels, both
 * sizers and both openers, so createSideColumn() and createTabBar() must have run before it. The
 * update handlers enable the tab commands from the pages present, the active tab and the
 * document's locks.
 */
#include <wx/sizer.h>

#include "app/controller/frame.h"
#include "app/library/librarypanel.h"
#include "app/panels/layoutpanel.h"
#include "app/panels/leftpanel.h"
#include "app/panels/rightpanel.h"
#include "app/panels/templates/applytemplate.h"
#include "app/widgets/commandid.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchwindow.h"
#include "app/widgets/tabbedpanel.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"

namespace Ov {

namespace {

constexpr int separatorWidth = 3;

// Both must agree: the kind of product allows it, and this document doesn't lock it.
bool canApplyAceLayouts(const OvDoc& document) {
    return document.getDocType().canApplyAceLayouts() && !document.lockApplyAceToPage;
}

}  // namespace

// The cast is unchecked, so createSideColumn() must have been given a LeftPanel for the left
// column.
LeftPanel* Frame::getLeftPanel() const {
    return static_cast<LeftPanel*>(m_leftColumn.panel);
}

LibraryPanel* Frame::getLibraryPanel() const {
    return getLeftPanel()->getLibraryPanel();
}

RightPanel* Frame::getRightPanel() const {
    return static_cast<RightPanel*>(m_rightColumn.panel);
}

/// Continues the colours of the tab bar beside a side panel.
wxSizer* Frame::createSeparatorColumn() {
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(new SwitchWindow(this, wxID_ANY, SwitchColourId::logoBar, wxDefaultPosition,
                                 wxSize(separatorWidth, tabBarHeight)));
    // Proportion 1 gives this piece the height left under the first one, which is as high as the
    // tab bar.
    column->Add(new SwitchWindow(this, wxID_ANY, SwitchColourId::border, wxDefaultPosition,
                                 wxSize(separatorWidth, -1)),
                wxSizerFlags(1));
    return column;
}

// Inside the column the panel takes the width between the separators. The column itself has
// proportion 0 in the main row, so it keeps its own width while the centre can grow. The row is
// filled from left to right in the order of the calls.
void Frame::createSideColumn(SideColumn& column, TabbedPanel* panel) {
    column.panel = panel;
    column.sizer = new wxBoxSizer(wxHORIZONTAL);
    column.sizer->Add(createSeparatorColumn(), wxSizerFlags().Expand());
    column.sizer->Add(panel, wxSizerFlags(1).Expand());
    column.sizer->Add(createSeparatorColumn(), wxSizerFlags().Expand());
    m_mainRowSizer->Add(column.sizer, wxSizerFlags().Expand());
}

void Frame::showSideColumns() {
    for (const SideColumn* column : {&m_leftColumn, &m_rightColumn}) {
        const bool hasPages = column->panel->hasPages();
        // Full screen or a panel without pages hides the column but leaves its flag alone, so the
        // user's choice comes back afterwards.
        m_mainRowSizer->Show(column->sizer, hasPages && column->shown && !m_fullscreenLayout);
        column->opener->Show(hasPages);
        // The arrow points to where the panel will go.
        const bool pointsLeft = (column == &m_leftColumn) == column->shown;
        // With the left column shown the test is true == true, so its arrow points left; hidden,
        // it points right. For the right column shown it is false == true, so the arrow points
        // right, and left once hidden.
        column->opener->setImages(pointsLeft ? "panel-opener-left.png" : "panel-opener-right.png", "", "");
    }
    m_tabBar->Layout();
    Layout();
    Refresh();
}

// Runs from the general to the particular: enableAllTabs() comes first, because it would undo the
// single tabs switched off below.
void Frame::enableLeftPanelTabs() {
    LeftPanel& panel = *getLeftPanel();
    const bool sorts = m_activeTab == MainTab::sort;
    panel.enableAllTabs(sorts || isLayoutShown());
    getLibraryPanel()->hideAddAllButton(!sorts);
    if (m_activeTab == MainTab::start) return panel.setActiveTab(LeftPanelTab::none);

    // No tab is active after a stay on the Start tab, so one has to be chosen even if none gets
    // disabled.
    bool hasToChange = panel.getActiveTab() == LeftPanelTab::none;
    for (const LeftPanelTab needsPages : {LeftPanelTab::frames, LeftPanelTab::layouts}) {
        // Away from the Sort tab the loop ends at once, and both tabs keep what enableAllTabs()
        // gave them.
        if (!sorts) break;
        panel.enableTab(needsPages, false);
        hasToChange |= panel.getActiveTab() == needsPages;
    }
    // A usable tab that the user had open is kept; the default steps in only for none or for a tab
    // just disabled.
    if (hasToChange) panel.setActiveTab(panel.getDefaultTab());
}

void Frame::OnPanelOpener(wxCommandEvent& event) {
    SideColumn& column = event.GetId() == CommandId::leftPanelOpener ? m_leftColumn : m_rightColumn;
    column.shown = !column.shown;
    showSideColumns();
}

void Frame::OnShowLeftPanelTab(wxCommandEvent& event) {
    showPanelTab(m_leftColumn, event.GetId());
}

void Frame::OnLayoutPanelTab(wxCommandEvent& event) {
    const bool isAce = event.GetId() == CommandId::aceLayoutsSubTab;
    getLeftPanel()->getLayoutPanel()->setActiveTab(isAce ? LayoutPanelTab::aceLayouts
                                                         : LayoutPanelTab::templates);
    tickView(event.GetId());
    AppSettings::getInstance().setLastTimeViewedLayoutsPanel(event.GetId());
}

void Frame::OnShowRightPanelTab(wxCommandEvent& event) {
    showPanelTab(m_rightColumn, event.GetId());
}

// In a full-screen layout the column stays hidden even so, but the flag is set and takes effect on
// the next showSideColumns(). When the column is already visible the new layout and repaint are
// spared.
void Frame::showPanelTab(SideColumn& column, int tab) {
    column.panel->setPage(tab);
    tickView(tab);
    column.shown = true;
    if (!m_mainRowSizer->IsShown(column.sizer)) showSideColumns();
}

bool Frame::hasPanelTab(int tab) const {
    return m_leftColumn.panel->hasPage(tab) || m_rightColumn.panel->hasPage(tab);
}

void Frame::OnUpdateSidePanelTab(wxUpdateUIEvent& event) {
    event.Enable(hasPanelTab(event.GetId()) && (isLayoutShown() || m_activeTab == MainTab::sort));
}

void Frame::OnUpdateBackgrounds(wxUpdateUIEvent& event) {
    // The general rule goes first because it calls Enable() with either value; the lock after it
    // can only take away.
    OnUpdateSidePanelTab(event);
    if (windowDocument()->lockApplyBackgroundToPage) event.Enable(false);
}

void Frame::OnUpdateEmbellishments(wxUpdateUIEvent& event) {
    OnUpdateSidePanelTab(event);
    if (windowDocument()->lockAddEmbToPage) event.Enable(false);
}

void Frame::OnUpdateLayouts(wxUpdateUIEvent& event) {
    const auto document = windowDocument();
    // One usable sub-tab is enough for the command; the two handlers below then decide about each
    // sub-tab by itself.
    event.Enable(isLayoutShown() && (canApplyTemplates(*document) || canApplyAceLayouts(*document)));
}

void Frame::OnUpdateTemplatesTab(wxUpdateUIEvent& event) {
    event.Enable(canApplyTemplates(*windowDocument()));
}

void Frame::OnUpdateAceLayoutsTab(wxUpdateUIEvent& event) {
    event.Enable(canApplyAceLayouts(*windowDocument()));
}

/// Tabs that need no project.
void Frame::OnUpdateOnlinePanelTab(wxUpdateUIEvent& event) {
    event.Enable(hasPanelTab(event.GetId()));
}

}  // namespace Ov
