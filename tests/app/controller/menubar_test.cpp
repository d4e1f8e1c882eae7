/*
 * Checks that menus, buttons and shortcuts of the main window lead somewhere. Handlers are
 * searched in the frame's event table and in what was bound at run time, so no command has to be
 * carried out for that. The shortcut tests press real keys and listen with handlers bound to the
 * frame, which are asked before its event table and, as they don't skip the event, keep the
 * commands from running.
 */
#include <wx/menu.h>
#include <wx/tglbtn.h>

#include <set>

#include "app/controller/menutables.h"
#include "app/controller/testwindow.h"
#include "app/library/library.h"
#include "app/panels/rightpanel.h"
#include "app/widgets/commandid.h"
#include "app/widgets/facebutton.h"

using namespace Ov;

namespace {

/// Tells whether a command has a handler, without carrying it out.
class OpenFrame : public Frame {
public:
    using Frame::Frame;
    bool handles(wxEventType sender, int command) const {
        // The table ends with an entry that has no function. Only the frame's own table is read,
        // without those of its base classes, and only entries for a single id count.
        for (const wxEventTableEntry* entry = GetEventTable()->entries; entry->m_fn; ++entry) {
            if (entry->m_eventType == sender && entry->m_id == command) return true;
        }
        return false;
    }
};

/// By the button itself or by a window around it.
bool isClickBound(const wxWindow& button) {
    // Button events travel up through the parents until someone handles them, so a handler further
    // out is as good as one on the button.
    for (const wxWindow* window = &button; window; window = window->GetParent()) {
        size_t place = 0;
        for (auto* entry = window->GetFirstDynamicEntry(place); entry;
             entry = window->GetNextDynamicEntry(place)) {
            // An entry for one id has wxID_ANY as its last one and is treated as a range of length
            // one. An entry bound from 10 to 12 also covers a button with id 11.
            const int last = entry->m_lastId == wxID_ANY ? entry->m_id : entry->m_lastId;
            if ((entry->m_eventType == wxEVT_BUTTON || entry->m_eventType == wxEVT_TOGGLEBUTTON) &&
                (entry->m_id == wxID_ANY || (entry->m_id <= button.GetId() && button.GetId() <= last)))
                return true;
        }
    }
    return false;
}

class MenuBar : public WindowTest {
protected:
    // Goes through submenus to any depth. The item that opens a submenu is passed on too, after
    // its contents, so callers who want only commands have to leave it out.
    static void visit(const wxMenu& menu, const std::function<void(const wxMenuItem&)>& see) {
        for (const wxMenuItem* item : menu.GetMenuItems()) {
            if (item->GetSubMenu()) visit(*item->GetSubMenu(), see);
            if (!item->IsSeparator()) see(*item);
        }
    }
};

// A handler that is missing leaves the item without effect, and nobody notices but the user.
TEST_F(MenuBar, EveryItemHasAHandler) {
    const auto& frame = open<OpenFrame>(3);
    m_frame->updateProductMenus();
    std::set<int> commands;
    for (size_t i = 0; i < m_frame->GetMenuBar()->GetMenuCount(); ++i) {
        visit(*m_frame->GetMenuBar()->GetMenu(i), [&](const wxMenuItem& item) {
            if (!item.IsSubMenu()) commands.insert(item.GetId());
        });
    }
    // Those that this partner doesn't show
    for (const MainMenu& menu : mainMenus()) {
        for (const MenuRow& row : menu.rows) {
            // A row that has items of its own opens a submenu and needs no handler.
            if (row.kind != wxITEM_SEPARATOR && row.items.empty()) commands.insert(row.id);
        }
    }
    // Keeps only commands without a handler in the frame. The comparison is exact, so it fails too
    // if one of the two expected ones gets a handler there.
    std::erase_if(commands, [&](int command) { return frame.handles(wxEVT_MENU, command); });
    EXPECT_EQ(commands, (std::set<int>{CommandId::crashMe, CommandId::crashMeWithException}))
        << "only these belong to the application";
}

TEST_F(MenuBar, EveryButtonOfTheWindowHasAHandler) {
    const auto& frame = open<OpenFrame>(3);
    // These come when first asked for.
    m_frame->getSortPanel();
    m_frame->getRightPanel()->getUploader();
    int buttons = 0;
    const std::function<void(const wxWindow&)> search = [&](const wxWindow& window) {
        for (const wxWindow* child : window.GetChildren()) search(*child);
        if (!dynamic_cast<const FaceButton*>(&window) && !dynamic_cast<const wxAnyButton*>(&window)) return;
        const int id = window.GetId();
        // Ids that wxWidgets assigns by itself are negative too.
        if (id < 0) return;  // it names no command: a label, or a switch that is only read
        ++buttons;
        EXPECT_TRUE(frame.handles(wxEVT_BUTTON, id) || frame.handles(wxEVT_TOGGLEBUTTON, id) ||
                    isClickBound(window))
            << id << " " << typeid(window).name() << " in " << typeid(*window.GetParent()).name();
    };
    search(frame);
    // Without a minimum, a search that found no buttons at all would pass.
    EXPECT_GT(buttons, 60);
}

// The toolkit and the keyboard have other names for some keys, which then never reach the menus.
TEST_F(MenuBar, ShortcutsDoWhatTheMenusSay) {
    open(3);
    // Shortcuts of disabled items do nothing, so every command is enabled whatever the state of
    // the project.
    m_frame->Bind(wxEVT_UPDATE_UI, [](wxUpdateUIEvent& event) { event.Enable(true); });
    wxString heard;
    m_frame->Bind(wxEVT_MENU, [&](wxCommandEvent& event) {
        const wxMenuItem* item = m_frame->GetMenuBar()->FindItem(event.GetId());
        // GetAccel() returns a new object that belongs to the caller.
        heard = std::unique_ptr<wxAcceleratorEntry>(item->GetAccel())->ToString();
    });
    std::set<wxString> tried{"Alt+F4"};  // the window manager may hear it first
    // The shortcuts are tried with the lock switched over. It is switched back at the end, because
    // the keyboard keeps its state beyond this test.
    simulator().Char(WXK_NUMLOCK);
    for (size_t i = 0; i < m_frame->GetMenuBar()->GetMenuCount(); ++i) {
        visit(*m_frame->GetMenuBar()->GetMenu(i), [&](const wxMenuItem& item) {
            const std::unique_ptr<wxAcceleratorEntry> shortcut(item.GetAccel());
            // A shortcut that several items share is pressed only once.
            if (!shortcut || !tried.insert(shortcut->ToString()).second) return;
            heard.clear();
            press(shortcut->GetKeyCode(), shortcut->GetFlags());
            EXPECT_TRUE(waitUntil([&] { return !heard.empty(); })) << item.GetItemLabel();
            EXPECT_EQ(heard, shortcut->ToString()) << item.GetItemLabel();
        });
    }
    simulator().Char(WXK_NUMLOCK);
}

// In a Wayland session the menus would take Ctrl+F3 for F3, which leads to another tab.
TEST_F(MenuBar, TheShortcutOfADisabledItemDoesNothing) {
    open(3);
    m_frame->setActiveTab(MainTab::sort);
    std::vector<int> heard;
    m_frame->Bind(wxEVT_MENU, [&](wxCommandEvent& event) { heard.push_back(event.GetId()); });
    press(WXK_F3, wxMOD_CONTROL);
    // Marks the end: keys arrive in order, so once F1 is heard, Ctrl+F3 has had its chance. No
    // fixed waiting time is needed to show that nothing came.
    press(WXK_F1);
    EXPECT_TRUE(waitUntil([&] { return !heard.empty(); }));
    EXPECT_EQ(heard, std::vector<int>{wxID_HELP});
}

// Whatever had the focus may have been hidden or disabled since.
TEST_F(MenuBar, ShortcutsAreHeardWithoutAnyFocus) {
    open(3);
    wxWindow& photos = *m_frame->getLibrary();
    int heard = wxID_NONE;
    m_frame->Bind(wxEVT_MENU, [&](wxCommandEvent& event) { heard = event.GetId(); });
    photos.SetFocus();
    settle();
    // The library had the focus and can no longer take keys, so the shortcut has to reach the
    // frame another way.
    photos.Disable();
    press(WXK_F2, wxMOD_CONTROL);
    EXPECT_TRUE(waitUntil([&] { return heard != wxID_NONE; }));
    EXPECT_EQ(heard, CommandId::backgroundsTab);

    photos.Enable();
    photos.SetFocus();
    settle();
    // The same for a window that had the focus when the layout changed: Escape must still lead
    // back.
    m_frame->toggleFullscreenLayout();
    press(WXK_ESCAPE);
    EXPECT_TRUE(waitUntil([&] { return !m_frame->isFullscreenLayout(); }));
}

// There Shift makes other characters than on an American one: ":" and ";".
TEST_F(MenuBar, LayersHaveTheirShortcutsOnAGermanKeyboard) {
    open(3);
    m_frame->Bind(wxEVT_UPDATE_UI, [](wxUpdateUIEvent& event) { event.Enable(true); });
    int heard = wxID_NONE;
    m_frame->Bind(wxEVT_MENU, [&](wxCommandEvent& event) { heard = event.GetId(); });
    // The layout belongs to the whole display, so the last line has to be reached to restore it.
    // That is why the checks in between don't stop the test.
    ASSERT_EQ(std::system("setxkbmap de"), 0);
    // The numbers are key codes of the X server. They mean places on the keyboard, whatever
    // characters the layout puts there.
    const std::pair<const char*, int> commands[] = {{"ctrl+shift+60", CommandId::bringToFront},
                                                    {"ctrl+shift+59", CommandId::sendToBack},
                                                    {"ctrl+60", CommandId::bringForward},
                                                    {"ctrl+59", CommandId::sendBackward}};
    for (const auto& [keys, command] : commands) {
        settle();
        EXPECT_EQ(std::system(("xdotool key " + std::string(keys)).c_str()), 0);
        // The value of heard is not reset between rounds, so neighbouring rows must have different
        // commands. The copy named id is there because some compilers don't let a lambda capture a
        // structured binding.
        EXPECT_TRUE(waitUntil([&, id = command] { return heard == id; })) << keys << " " << heard;
    }
    EXPECT_EQ(std::system("setxkbmap us"), 0);
}

}  // namespace
