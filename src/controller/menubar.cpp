/*
 * Builds the menu bar from tables of rows. A row with rows of its own becomes a submenu by a
 * recursive call, which is finished before it is appended, so that its usability can be judged by
 * its items.
 */
#include <wx/menu.h>

#include <algorithm>

#include "controller/frame.h"
#include "controller/menutables.h"
#include "settings/partnertextvariables.h"

namespace Ov {

namespace {

/// The toolkit has other names for the keys of the keypad and leaves the tab key to OnCharHook.
wxString itemLabel(const MenuRow& row) {
    wxString label = PartnerTextVariables::translate(wxString::FromUTF8(row.label));
    label.Replace("\tTAB", "");
    label.Replace("Num +", "KP_Add");
    label.Replace("Num -", "KP_Subtract");
    for (const char digit : wxString("0123456789").ToStdString()) {
        // Turns "Num 7" into "KP_7".
        label.Replace(wxString("Num ") + digit, wxString("KP_") + digit);
    }
    return label;
}

}  // namespace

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
        const wxString label = itemLabel(row);
        if (row.items.empty()) {
            // The item is added even when its command isn't built, but greyed out.
            menu->Append(row.id, label, "", row.kind)->Enable(isCommandBuilt(row.id));
            // Check finds the item by its id, so it has to be in the menu already.
            if (row.checked) menu->Check(row.id, true);
        } else {
            wxMenu* items = createMenu(row.items);
            const auto& list = items->GetMenuItems();
            // With no row shown the list is empty, any_of is false and the submenu is greyed out.
            const bool usable = std::any_of(list.begin(), list.end(),
                                            [](const wxMenuItem* item) { return item->IsEnabled(); });
            menu->Append(row.id, label, items)->Enable(usable);
        }
    }
    return menu;
}

}  // namespace Ov
