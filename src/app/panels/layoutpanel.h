#pragma once

#include "app/widgets/tabbedpanel.h"

namespace Ov {

class ACEPanel;
class CanvasPanel;
class SwitchBitmapButton;
namespace Template {
class Panel;
}
namespace Theme {
class Panel;
}

/// Themes is never shown: asking for it shows the templates.
enum class LayoutPanelTab { templates, themes, aceLayouts };

/// The Layouts page of the left panel, with its sub-tabs. Their buttons' clicks go on to the main window.
class LayoutPanel : public TabbedPanel, public SwitchObject {
public:
    static constexpr int aceMenu = 10215;

    LayoutPanel(wxWindow* parent, CanvasPanel& canvasPanel);
    void onSwitch() override;

    Template::Panel* getTemplatePanel() const { return m_templates; }
    ACEPanel* getAcePanel() const { return m_ace; }

    LayoutPanelTab getActiveTab() const;
    void setActiveTab(LayoutPanelTab tab);

    /// With the number of photos that the templates shown are for.
    void OnOpenDocument(int placeholderCount);
    /// The sub-tab shown follows the current page.
    void refreshVisibleGrid();
    void reloadContent();
    void clearPendingWork();
    void stopWork();

private:
    void addSubTab(int id, const char* image, const char* label, const char* toolTip, SizerWindow* page);

    Template::Panel* const m_templates;
    Theme::Panel* const m_themes;
    ACEPanel* const m_ace;
    SwitchBitmapButton* m_menuButton;
};

}  // namespace Ov
