/*
 * Joins the template browser and the ACE layouts into one page with two sub-tabs under a shared
 * title row. The constructor makes the panels, adds the tabs and reopens the sub-tab that was used
 * last. After that, setActiveTab switches between them and keeps the ACE menu button in step,
 * while the other methods hand document changes, refreshes and the end of work on to the panels.
 */
#include "app/panels/layoutpanel.h"

#include <wx/notebook.h>
#include <wx/sizer.h>

#include "app/layout/canvaspanel.h"
#include "app/panels/templates/grid.h"
#include "app/panels/templates/panel.h"
#include "app/panels/templates/themepanel.h"
#include "app/sort/acepanel.h"
#include "app/widgets/commandid.h"
#include "app/widgets/controlevent.h"
#include "app/widgets/pagerows.h"
#include "app/widgets/switchbitmapbutton.h"
#include "app/widgets/switchtabbitmapbutton.h"
#include "engine/core/namedstopwatch.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

LayoutPanel::LayoutPanel(wxWindow* parent, CanvasPanel& canvasPanel)
    : TabbedPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, TabsAt::left, SwitchColourId::leftPanel,
                  true),
      m_templates(new Template::Panel(this, canvasPanel)),
      m_themes(new Theme::Panel(this, canvasPanel.getSpread())),
      m_ace(new ACEPanel(this, canvasPanel.getSpread())) {
    auto* title = new wxBoxSizer(wxVERTICAL);
    m_menuButton = addTitleRow(*this, *title, "LAYOUTS", aceMenu, "ACE Layout menu");
    getMainSizer()->Prepend(title, wxSizerFlags().Expand());
    addSubTab(CommandId::templatesSubTab, "panel-layouts-templates.png", "Templates", "Templates",
              m_templates);
    addSubTab(CommandId::aceLayoutsSubTab, "panel-layouts-ace.png", "ACE", "ACE Layouts", m_ace);
    // This child gets no tab, so no page switch would ever hide it; it is hidden here once.
    m_themes->Hide();
    LayoutPanel::onSwitch();

    // The templates are the fallback: a remembered value other than the ACE sub-tab leaves them
    // shown. Both calls go through setActiveTab because that also settles whether the menu button
    // is seen.
    setActiveTab(LayoutPanelTab::templates);
    if (AppSettings::getInstance().getLastTimeViewedLayoutsPanel() == CommandId::aceLayoutsSubTab)
        setActiveTab(LayoutPanelTab::aceLayouts);
    bindAction(*this, wxEVT_BUTTON, aceMenu, [this] { m_ace->showMenu(*m_menuButton); });
    Bind(wxEVT_NOTEBOOK_PAGE_CHANGED, [this](wxBookCtrlEvent& event) {
        if (event.GetEventObject() != this) refreshVisibleGrid();
    });
}

void LayoutPanel::addSubTab(int id, const char* image, const char* label, const char* toolTip,
                            SizerWindow* page) {
    addPage(new SwitchTabBitmapButton(this, id, image, SwitchColourId::leftPanel, translate(label),
                                      SwitchTextStyleId::leftPanel, translate(toolTip)),
            page);
}

void LayoutPanel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::leftPanel));
}

// Whatever is not the templates sub-tab counts as ACE, so themes is never returned.
LayoutPanelTab LayoutPanel::getActiveTab() const {
    return getCurrentTab() == CommandId::templatesSubTab ? LayoutPanelTab::templates
                                                         : LayoutPanelTab::aceLayouts;
}

void LayoutPanel::setActiveTab(LayoutPanelTab tab) {
    setPage(tab == LayoutPanelTab::aceLayouts ? CommandId::aceLayoutsSubTab : CommandId::templatesSubTab);
    // Reads back the page just set instead of the argument, so it has to follow setPage. Asked for
    // themes, for example, setPage gets the templates sub-tab and the button is hidden.
    m_menuButton->Show(getActiveTab() == LayoutPanelTab::aceLayouts);
}

void LayoutPanel::OnOpenDocument(int placeholderCount) {
    const NamedStopWatch watch("LayoutPanel::OnOpenDocument");
    // The panel hears of the new document before it is asked for the templates that suit
    // placeholderCount.
    m_templates->onDocumentChanged();
    m_templates->showTemplatesForPage(placeholderCount);
    m_ace->refreshIfShown();
}

void LayoutPanel::refreshVisibleGrid() {
    if (getActiveTab() == LayoutPanelTab::templates) m_templates->showTemplatesForPage();
    m_ace->refreshIfShown();
}

void LayoutPanel::reloadContent() {
    m_templates->reloadContent();
}

void LayoutPanel::clearPendingWork() {
    m_templates->getGrid()->clearPendingWork();
    m_ace->getDisplay().cancel();
}

void LayoutPanel::stopWork() {
    m_templates->getGrid()->stopWork();
    m_ace->shutdown();
}

}  // namespace Ov
