#include <wx/sizer.h>

#include "app/controller/frame.h"
#include "app/widgets/commandid.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchwindow.h"
#include "app/widgets/tabbedpanel.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

namespace {

constexpr int separatorWidth = 3;

}  // namespace

/// Continues the colours of the tab bar beside a side panel.
wxSizer* Frame::createSeparatorColumn() {
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(new SwitchWindow(this, wxID_ANY, SwitchColourId::logoBar, wxDefaultPosition,
                                 wxSize(separatorWidth, tabBarHeight)));
    column->Add(new SwitchWindow(this, wxID_ANY, SwitchColourId::border, wxDefaultPosition,
                                 wxSize(separatorWidth, -1)),
                wxSizerFlags(1));
    return column;
}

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
        m_mainRowSizer->Show(column->sizer, hasPages && column->shown && !m_fullscreenLayout);
        column->opener->Show(hasPages);
        // The arrow points to where the panel will go.
        const bool pointsLeft = (column == &m_leftColumn) == column->shown;
        column->opener->setImages(pointsLeft ? "panel-opener-left.png" : "panel-opener-right.png", "", "");
    }
    m_tabBar->Layout();
    Layout();
    Refresh();
}

void Frame::OnPanelOpener(wxCommandEvent& event) {
    SideColumn& column = event.GetId() == CommandId::leftPanelOpener ? m_leftColumn : m_rightColumn;
    column.shown = !column.shown;
    showSideColumns();
}

void Frame::OnShowLeftPanelTab(wxCommandEvent& event) {
    showPanelTab(m_leftColumn, event.GetId());
}

void Frame::OnShowRightPanelTab(wxCommandEvent& event) {
    showPanelTab(m_rightColumn, event.GetId());
}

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
    OnUpdateSidePanelTab(event);
    if (windowDocument()->lockApplyBackgroundToPage) event.Enable(false);
}

void Frame::OnUpdateEmbellishments(wxUpdateUIEvent& event) {
    OnUpdateSidePanelTab(event);
    if (windowDocument()->lockAddEmbToPage) event.Enable(false);
}

void Frame::OnUpdateLayouts(wxUpdateUIEvent& event) {
    const auto document = windowDocument();
    const DocType::Base& docType = document->getDocType();
    const bool templates = docType.canApplyTemplates() && !document->lockApplyTemplateToPage;
    const bool aceLayouts = docType.canApplyAceLayouts() && !document->lockApplyAceToPage;
    event.Enable(hasPanelTab(event.GetId()) && isLayoutShown() && (templates || aceLayouts));
}

/// Tabs that need no project.
void Frame::OnUpdateOnlinePanelTab(wxUpdateUIEvent& event) {
    event.Enable(hasPanelTab(event.GetId()));
}

}  // namespace Ov
