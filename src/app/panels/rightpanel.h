#pragma once

#include "app/widgets/tabbedpanel.h"

namespace Ov {

class CanvasPanel;
class HtmlPanel;
class ImageEffectsPanel;
class QuickHelpPanel;
class UploaderDisplayItem;

/// The side panel on the right. A tab has the id of the command that shows it.
class RightPanel : public TabbedPanel, public SwitchObject {
public:
    RightPanel(wxWindow* mainWindow, CanvasPanel& canvasPanel);

    /// Shows the page and ticks its item in the View menu.
    void setActiveTab(int tab);
    /// For the Export tab, where the tools have nothing to work on.
    void leaveToolsTab();
    /// Shows them again if they were left.
    void returnToToolsTab();
    /// The pages that come from the web.
    void reload();
    // At the end of the program, in this order
    void stopUpdater();
    void removeTempFiles();
    void onSwitch() override;

    ImageEffectsPanel* getTools();
    HtmlPanel* getUpdater() const { return m_updater; }
    /// Null where the branding has none.
    UploaderDisplayItem* getUploader();
    QuickHelpPanel* getQuickHelp() const { return m_quickHelp; }

private:
    /// The icons are "tab-icon-NAME.png" and "tab-icon-NAME-on.png".
    SwitchTabBitmapButton* makeTab(int tab, const wxString& iconName, const wxString& toolTip);

    bool m_hasLeftTools = false;
    int m_pageWidth = 250;  // of all but the tools
    HtmlPanel* m_updater = nullptr;
    HtmlPanel* m_inspiration = nullptr;
    QuickHelpPanel* m_quickHelp = nullptr;
};

}  // namespace Ov
