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
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

RightPanel::RightPanel(wxWindow* mainWindow, CanvasPanel& canvasPanel)
    : TabbedPanel(mainWindow, wxID_ANY, wxDefaultPosition, wxDefaultSize, TabsAt::right,
                  SwitchColourId::logoBar, false),
      m_tools(new ImageEffectsPanel(this, canvasPanel)) {
    addTab(CommandId::toolsTab, "tools", "Tools", m_tools);
    const AppSettings& settings = AppSettings::getInstance();
    m_updater = new UpdaterPanel(this);
    addTab(CommandId::updaterTab, "updater", "Updater: Download and install new releases and Packages",
           m_updater);
    if (!settings.getDisableUploader()) {
        m_uploader = new UploaderPanel(this);
        addTab(CommandId::uploaderTab, "uploader", "Uploader: Upload finished products for printing",
               m_uploader);
    }
    if (settings.getEnableInspirationPanel()) {
        m_inspiration = new InspirationPanel(this);
        addTab(CommandId::inspirationTab, "inspiration", "Inspiration", m_inspiration);
    }
    m_quickHelp = new QuickHelpPanel(this);
    addTab(CommandId::quickHelpTab, "help", "Quick help", m_quickHelp);

    // Who lays out pages gets all the room for them that the tools can spare.
    const int narrow = std::max(m_tools->GetBestSize().x, GetBestSize().x);
    const int wide = std::max(narrow, m_uploader ? m_uploader->GetBestSize().x : 0);
    Bind(wxEVT_NOTEBOOK_PAGE_CHANGED, [=, this](wxBookCtrlEvent& event) {
        event.Skip();
        SetMinSize({getCurrentTab() == CommandId::toolsTab ? narrow : wide, -1});
        if (GetContainingSizer()) GetParent()->Layout();
    });
    setPage(m_inspiration ? CommandId::inspirationTab : CommandId::updaterTab);
    RightPanel::onSwitch();
}

void RightPanel::addTab(int tab, const wxString& iconName, const wxString& toolTip, SizerWindow* page) {
    const wxString icon = "tab-icon-" + iconName;
    addPage(new SwitchTabBitmapButton(this, tab, icon + ".png", icon + "-on.png", SwitchColourId::logoBar,
                                      PartnerTextVariables::translate(toolTip)),
            page);
}

void RightPanel::setActiveTab(int tab) {
    setPage(tab);
    if (MainWindow* window = MainWindow::get()) window->tickView(tab);
}

void RightPanel::leaveToolsTab() {
    if (getCurrentTab() != CommandId::toolsTab) return;
    if (m_inspiration || m_uploader)
        setActiveTab(m_inspiration ? CommandId::inspirationTab : CommandId::uploaderTab);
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

UploaderDisplayItem* RightPanel::getUploader() const {
    return m_uploader ? &m_uploader->getEntry() : nullptr;
}

void RightPanel::onSwitch() {
    SetBackgroundColour(getColour(SwitchColourId::rightPanel));
}

}  // namespace Ov
