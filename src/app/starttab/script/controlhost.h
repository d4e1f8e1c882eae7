#pragma once

#include "app/starttab/script/control.h"
#include "app/starttab/script/layoutpanel.h"
#include "engine/script/tileinfo.h"

namespace Ov::Script {

class GUIEngine;

/// Holds the controls of the page that is shown, and gives them a panel and window ids.
class ControlHost {
public:
    /// The layout panel gets the id, the controls those after it.
    ControlHost(GUIEngine& engine, wxWindow* parent, wxWindowID baseId);

    GUIEngine& getEngine() const { return m_engine; }
    LayoutPanel* getLayoutPanel() const { return m_layoutPanel; }
    wxWindowID newId();
    /// For a control that is made of several windows.
    wxWindow* createPanel();
    Image drawTile(const TileInfo& tile);

    /// Puts its window into the current row, or hides it while placing is off.
    void addControl(std::unique_ptr<Control> control);
    /// Answers how it was.
    bool setAutoPlace(bool on) { return std::exchange(m_autoPlace, on); }
    /// Takes the page away. Its controls live on, hidden, since one of them may be in the middle of its
    /// click.
    void clear();
    /// Destroys those; only while no handler of theirs runs.
    void releaseOldControls() { m_oldControls.clear(); }
    void dropCommands() { m_layoutPanel->dropCommands(); }
    void onStatementsDone();

    /// The first control with this attribute "name"; null when there is none or it is of another class.
    template <class Kind>
    Kind* findControlByName(const wxString& name) const {
        return dynamic_cast<Kind*>(findNamed(name));
    }
    Control* findControlByNode(const XmlNode& node) const;

private:
    Control* findNamed(const wxString& name) const;

    GUIEngine& m_engine;
    LayoutPanel* const m_layoutPanel;  // its parent owns it
    std::vector<std::unique_ptr<Control>> m_controls;
    std::vector<std::unique_ptr<Control>> m_oldControls;
    TileInfo::Backgrounds m_tileBackgrounds;  // of the page that is being made
    const wxWindowID m_baseId;
    wxWindowID m_lastId;
    bool m_autoPlace = true;
};

}  // namespace Ov::Script
