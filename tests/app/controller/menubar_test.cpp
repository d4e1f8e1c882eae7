#include <wx/menu.h>

#include <set>

#include "app/controller/testwindow.h"
#include "app/widgets/commandid.h"

using namespace Ov;

namespace {

/// Tells whether a menu command has a handler, without carrying it out.
class OpenFrame : public Frame {
public:
    using Frame::Frame;
    bool handles(int command) const {
        for (const wxEventTable* table = GetEventTable(); table; table = table->baseTable) {
            for (const wxEventTableEntry* entry = table->entries; entry->m_fn; ++entry) {
                if (entry->m_eventType == wxEVT_MENU && entry->m_id == command) return true;
            }
        }
        return false;
    }
};

class MenuBar : public WindowTest {
protected:
    static void visit(const wxMenu& menu, const std::function<void(const wxMenuItem&)>& see) {
        for (const wxMenuItem* item : menu.GetMenuItems()) {
            if (item->GetSubMenu()) visit(*item->GetSubMenu(), see);
            if (!item->IsSeparator()) see(*item);
        }
    }
};

// A handler that is missing leaves the item without effect, and nobody notices but the user.
TEST_F(MenuBar, WhatCanBeChosenDoesSomething) {
    const auto& frame = open<OpenFrame>(3);
    std::set<int> dead;
    for (size_t i = 0; i < m_frame->GetMenuBar()->GetMenuCount(); ++i) {
        visit(*m_frame->GetMenuBar()->GetMenu(i), [&](const wxMenuItem& item) {
            if (!item.IsSubMenu() && !frame.handles(item.GetId())) dead.insert(item.GetId());
        });
    }
    EXPECT_EQ(dead, std::set<int>());
}

// The toolkit and the keyboard have other names for some keys, which then never reach the menus.
TEST_F(MenuBar, ShortcutsDoWhatTheMenusSay) {
    open(3);
    m_frame->Bind(wxEVT_UPDATE_UI, [](wxUpdateUIEvent& event) { event.Enable(true); });
    wxString heard;
    m_frame->Bind(wxEVT_MENU, [&](wxCommandEvent& event) {
        const wxMenuItem* item = m_frame->GetMenuBar()->FindItem(event.GetId());
        heard = std::unique_ptr<wxAcceleratorEntry>(item->GetAccel())->ToString();
    });
    std::set<wxString> tried{"Alt+F4",                             // the window manager may hear it first
                             "Alt+Ctrl+Num +", "Alt+Ctrl+Num -"};  // the keyboard's map keeps both
    simulator().Char(WXK_NUMLOCK);
    for (size_t i = 0; i < m_frame->GetMenuBar()->GetMenuCount(); ++i) {
        visit(*m_frame->GetMenuBar()->GetMenu(i), [&](const wxMenuItem& item) {
            const std::unique_ptr<wxAcceleratorEntry> shortcut(item.GetAccel());
            if (!shortcut || !tried.insert(shortcut->ToString()).second) return;
            heard.clear();
            press(shortcut->GetKeyCode(), shortcut->GetFlags());
            EXPECT_TRUE(waitUntil([&] { return !heard.empty(); })) << item.GetItemLabel();
            EXPECT_EQ(heard, shortcut->ToString()) << item.GetItemLabel();
        });
    }
    simulator().Char(WXK_NUMLOCK);
}

}  // namespace
