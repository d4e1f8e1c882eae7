/*
 * Holds the tools, updater, uploader, inspiration and help pages behind tabs on the right. Tools
 * and uploader are handed over as functions that make the page later, the rest are made in the
 * constructor. Uploader and inspiration are optional, so code that uses them has to allow for
 * their absence. The panel's minimum width is set anew at each page change, and the parent is laid
 * out again to match.
 */
#include "app/panels/rightpanel.h"

#include <wx/notebook.h>

#include "app/online/htmlpanel.h"
#include "app/online/quickhelppanel.h"
#include "app/online/uploaderpanel.h"
#include "app/panels/tools/imageeffectspanel.h"
#include "app/widgets/commandid.h"
#include "app/widgets/mainwindow.h"
#include "app/widgets/switchtabbitmapbutton.h"
#include "engine/online/htmlthreader.h"
#include "engine/online/servers.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

RightPanel::RightPanel(wxWindow* mainWindow, CanvasPanel& canvasPanel)
    : TabbedPanel(mainWindow, wxID_ANY, wxDefaultPosition, wxDefaultSize, TabsAt::right,
                  SwitchColourId::logoBar, false) {
    // The function runs after the constructor has returned and holds canvasPanel by reference, so
    // the canvas must outlive this panel.
    addLatePage(makeTab(CommandId::toolsTab, "tools", "Tools"),
                [this, &canvasPanel] { return new ImageEffectsPanel(this, canvasPanel); });
    const AppSettings& settings = AppSettings::getInstance();
    m_updater = new UpdaterPanel(this);
    addPage(
        makeTab(CommandId::updaterTab, "updater", "Updater: Download and install new releases and Packages"),
        m_updater);
    if (hasUploader()) {
        addLatePage(
            makeTab(CommandId::uploaderTab, "uploader", "Uploader: Upload finished products for printing"),
            [this] {
                auto* page = new UploaderPanel(this);
                // The width is known only once the page exists; from then on it counts for the
                // other pages too, except the tools.
                m_pageWidth = std::max(m_pageWidth, page->GetBestSize().x);
                return page;
            });
    }
    if (settings.getEnableInspirationPanel()) {
        m_inspiration = new InspirationPanel(this);
        addPage(makeTab(CommandId::inspirationTab, "inspiration", "Inspiration"), m_inspiration);
    }
    m_quickHelp = new QuickHelpPanel(this);
    addPage(makeTab(CommandId::quickHelpTab, "help", "Quick help"), m_quickHelp);

    // Who lays out pages gets all the room for them that the tools can spare.
    const int tabsWidth = GetBestSize().x;
    Bind(wxEVT_NOTEBOOK_PAGE_CHANGED, [=, this](wxBookCtrlEvent& event) {
        event.Skip();
        const bool showsTools = getCurrentTab() == CommandId::toolsTab;
        // Tools are as wide as they need, other pages share m_pageWidth, and neither gets narrower
        // than the tabs. With tabs of 50, tools of 220 and a page width of 300, the minimum is 220
        // on Tools and 300 elsewhere.
        SetMinSize({std::max(tabsWidth, showsTools ? getTools()->GetBestSize().x : m_pageWidth), -1});
        // During construction the panel is not in a sizer yet, and there is nothing to lay out.
        if (GetContainingSizer()) GetParent()->Layout();
    });
    // Both candidates are already made, so starting up doesn't call for one of the late pages.
    setPage(m_inspiration ? CommandId::inspirationTab : CommandId::updaterTab);
    RightPanel::onSwitch();
}

// The name gives both pictures: "tools" becomes tab-icon-tools.png and, for the "on" state,
// tab-icon-tools-on.png.
SwitchTabBitmapButton* RightPanel::makeTab(int tab, const wxString& iconName, const wxString& toolTip) {
    const wxString icon = "tab-icon-" + iconName;
    return new SwitchTabBitmapButton(this, tab, icon + ".png", icon + "-on.png", SwitchColourId::logoBar,
                                     translate(toolTip));
}

void RightPanel::setActiveTab(int tab) {
    setPage(tab);
    if (MainWindow* window = MainWindow::get()) window->tickView(tab);
}

void RightPanel::leaveToolsTab() {
    // Set anew at each call, so returnToToolsTab goes back only if Tools was current at the latest
    // one. Inspiration is preferred as the place to go, then the uploader; with neither, the tab
    // stays.
    m_hasLeftTools = getCurrentTab() == CommandId::toolsTab;
    if (!m_hasLeftTools) return;
    if (m_inspiration || hasPage(CommandId::uploaderTab))
        setActiveTab(m_inspiration ? CommandId::inspirationTab : CommandId::uploaderTab);
}

void RightPanel::returnToToolsTab() {
    // The exchange clears the flag as it reads it, so one departure leads to at most one return.
    if (std::exchange(m_hasLeftTools, false)) setActiveTab(CommandId::toolsTab);
}

void RightPanel::reload() {
    if (m_inspiration) m_inspiration->reload();
    m_updater->reload();
}

void RightPanel::stopUpdater() {
    if (m_inspiration) m_inspiration->stopLoading();
    m_updater->stopLoading();
}

void RightPanel::removeTempFiles() {
    removeHtmlTempFiles();
}

ImageEffectsPanel* RightPanel::getTools() {
    // The cast holds because the constructor registers nothing but an ImageEffectsPanel under this
    // id.
    return static_cast<ImageEffectsPanel*>(getPage(CommandId::toolsTab));
}

UploaderDisplayItem* RightPanel::getUploader() {
    auto* page = static_cast<UploaderPanel*>(getPage(CommandId::uploaderTab));
    // Callers must be ready for null, as the uploader's tab is added only if hasUploader() says
    // so.
    return page ? &page->getEntry() : nullptr;
}

void RightPanel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::rightPanel));
}

}  // namespace Ov
