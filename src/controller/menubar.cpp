#include <wx/accel.h>
#include <wx/menu.h>

#include <algorithm>

#include "controller/frame.h"
#include "controller/menutables.h"
#include "panels/commandid.h"
#include "settings/partnertextvariables.h"

namespace Ov {

using namespace CommandId;

void Frame::createMenuBar() {
    auto* bar = new wxMenuBar;
    for (const MainMenu& menu : mainMenus()) {
        bar->Append(createMenu(menu.rows), PartnerTextVariables::translate(menu.title));
    }
    SetMenuBar(bar);
}

wxMenu* Frame::createMenu(const std::vector<MenuRow>& rows) {
    auto* menu = new wxMenu;
    for (const MenuRow& row : rows) {
        if (!row.shown) continue;
        if (row.kind == wxITEM_SEPARATOR) {
            menu->AppendSeparator();
            continue;
        }
        const wxString label = PartnerTextVariables::translate(row.label);
        if (row.items.empty()) {
            menu->Append(row.id, label, "", row.kind)->Enable(isCommandBuilt(row.id));
            if (row.checked) menu->Check(row.id, true);
        } else {
            wxMenu* items = createMenu(row.items);
            const auto& list = items->GetMenuItems();
            const bool usable = std::any_of(list.begin(), list.end(),
                                            [](const wxMenuItem* item) { return item->IsEnabled(); });
            menu->Append(row.id, label, items)->Enable(usable);
        }
    }
    return menu;
}

// The toolkit can't read keypad keys in the texts of menu items.
void Frame::setKeypadAccelerators() {
    struct Shortcut {
        int modifiers;
        int key;
        int command;
    };
    static const Shortcut shortcuts[] = {
        {wxACCEL_ALT, WXK_NUMPAD0, centreOnPageHorizontally},
        {wxACCEL_ALT, WXK_NUMPAD_DECIMAL, centreOnPageVertically},
        {wxACCEL_ALT, WXK_NUMPAD7, alignToPageTopLeft},
        {wxACCEL_ALT, WXK_NUMPAD8, alignToPageTop},
        {wxACCEL_ALT, WXK_NUMPAD9, alignToPageTopRight},
        {wxACCEL_ALT, WXK_NUMPAD4, alignToPageLeft},
        {wxACCEL_ALT, WXK_NUMPAD6, alignToPageRight},
        {wxACCEL_ALT, WXK_NUMPAD1, alignToPageBottomLeft},
        {wxACCEL_ALT, WXK_NUMPAD2, alignToPageBottom},
        {wxACCEL_ALT, WXK_NUMPAD3, alignToPageBottomRight},
        {wxACCEL_ALT, WXK_NUMPAD5, centreOnPage},
        {wxACCEL_CTRL, WXK_NUMPAD0, centreHorizontally},
        {wxACCEL_CTRL, WXK_NUMPAD_DECIMAL, centreVertically},
        {wxACCEL_CTRL, WXK_NUMPAD2, alignBottom},
        {wxACCEL_CTRL, WXK_NUMPAD4, alignLeft},
        {wxACCEL_CTRL, WXK_NUMPAD6, alignRight},
        {wxACCEL_CTRL, WXK_NUMPAD8, alignTop},
        {wxACCEL_CTRL | wxACCEL_ALT, WXK_NUMPAD_ADD, sizeToLargest},
        {wxACCEL_CTRL | wxACCEL_ALT, WXK_NUMPAD_SUBTRACT, sizeToSmallest},
        {wxACCEL_CTRL | wxACCEL_ALT, WXK_NUMPAD6, sizeToWidest},
        {wxACCEL_CTRL | wxACCEL_ALT, WXK_NUMPAD4, sizeToNarrowest},
        {wxACCEL_CTRL | wxACCEL_ALT, WXK_NUMPAD8, sizeToTallest},
        {wxACCEL_CTRL | wxACCEL_ALT, WXK_NUMPAD2, sizeToShortest},
    };
    std::vector<wxAcceleratorEntry> entries;
    for (const Shortcut& shortcut : shortcuts) {
        entries.emplace_back(shortcut.modifiers, shortcut.key, shortcut.command);
    }
    SetAcceleratorTable({static_cast<int>(entries.size()), entries.data()});
}

}  // namespace Ov
