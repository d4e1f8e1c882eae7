#pragma once

#include <wx/panel.h>

#include <memory>

#include "app/starttab/host.h"

namespace Ov {
class XmlNode;
}
namespace Ov::Script {
class GUIEngine;
}

namespace Ov::StartTab {

/// The Start tab. All that it shows comes from the start script, to which it adds the commands that make a
/// project and lead on to the other tabs.
class Panel : public wxPanel {
public:
    /// Empty until the script is loaded and run.
    Panel(wxWindow* parent, std::unique_ptr<Host> host);
    ~Panel() override;

    /// False, and the old one stays, when there is none or its pages can't be listed.
    bool reloadScript(bool run);
    /// Builds the page anew, after packages have changed; not before a click or dialog of it has ended.
    void rerunScript();
    /// Back to the first page, for a new project. False when the user would rather keep the open one, or
    /// has been told that there is no script.
    bool restart();
    static bool isKnownSoftwareCode(const wxString& code);
    /// Loads that partner's script without running it. False, and nothing changes, for an unknown code.
    bool switchSoftwareCode(const wxString& code);

    /// From here the first Tab leads to the first tile.
    void holdKeyboard();

    Script::GUIEngine& getEngine() const { return *m_engine; }

private:
    using NodePtr = std::shared_ptr<XmlNode>;

    void registerCommands();
    void onCreateDoc(const NodePtr& element);
    NodePtr onLayout(const NodePtr& element);
    NodePtr onSwitchTab(const NodePtr& element);
    void onPhotoFolderList(const NodePtr& element);
    void onSwitchRightPanel(const NodePtr& element);
    NodePtr onSwitchSoftwareCode(const NodePtr& element);

    const std::unique_ptr<Host> m_host;
    const std::unique_ptr<Script::GUIEngine> m_engine;
};

}  // namespace Ov::StartTab
