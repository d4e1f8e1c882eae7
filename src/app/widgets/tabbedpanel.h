#pragma once

#include <functional>
#include <map>

#include "app/widgets/sizerwindow.h"

class wxBoxSizer;

namespace Ov {

class SwitchTabBitmapButton;

/// A row of tabs above the page of the chosen one. A tab has the id of its button, which sends it as a
/// command to the main window. The page hears of its showing by the toolkit's page-changed event, and every
/// window above it may.
class TabbedPanel : public SizerWindow {
public:
    enum class TabsAt { left, right, centre };
    /// The tab of a page without a button; a panel has at most one.
    static constexpr int noButton = 10008;

    TabbedPanel(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size, TabsAt tabsAt,
                SwitchColourId stripColour, bool hasSeparator);

    /// The page is hidden until its tab is chosen. Both are children of the panel.
    void addPage(SwitchTabBitmapButton* button, SizerWindow* page);
    /// The page is made when it is first asked for: the program's start doesn't wait for it.
    void addLatePage(SwitchTabBitmapButton* button, std::function<SizerWindow*()> make);
    /// A tab can be chosen only once it has its page.
    void addTabWithoutPage(SwitchTabBitmapButton* button);
    void givePage(int tab, SizerWindow* page);
    bool hasPages() const { return !m_tabs.empty(); }
    bool hasPage(int tab) const { return m_tabs.contains(tab); }

    /// False when the tab is shown already or there is none.
    bool setPage(int tab);
    /// -1 until the first one is chosen.
    int getCurrentTab() const { return m_currentTab; }
    /// Both do nothing when there is no such tab.
    void enableTab(int tab) { enableTab(tab, true); }
    void disableTab(int tab) { enableTab(tab, false); }

protected:
    /// What derived panels add to it stands between the tabs and the page.
    wxBoxSizer* getMainSizer() const { return m_sizer; }
    /// Null when the tab has none.
    SizerWindow* getPage(int tab);

private:
    struct Tab {
        SwitchTabBitmapButton* button = nullptr;  // either may be null
        SizerWindow* page = nullptr;
        std::function<SizerWindow*()> makePage;
    };
    void enableTab(int tab, bool on);

    int m_currentTab = -1;
    std::map<int, Tab> m_tabs;
    wxBoxSizer* m_sizer;
    wxBoxSizer* m_tabRow;
};

}  // namespace Ov
