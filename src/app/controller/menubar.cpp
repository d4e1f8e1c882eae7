#include <wx/accel.h>
#include <wx/menu.h>

#include <algorithm>
#include <iterator>

#include "app/controller/frame.h"
#include "app/controller/menutables.h"
#include "app/widgets/commandid.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

namespace {

/// The toolkit has other names for the keys of the keypad and leaves the tab key to OnCharHook.
wxString itemLabel(const MenuRow& row) {
    wxString label = PartnerTextVariables::translate(wxString::FromUTF8(row.label));
    label.Replace("\tTAB", "");
    label.Replace("& ", "&& ");  // no mnemonic, but the word
    label.Replace("Num +", "KP_Add");
    label.Replace("Num -", "KP_Subtract");
    for (const char digit : wxString("0123456789").ToStdString()) {
        label.Replace(wxString("Num ") + digit, wxString("KP_") + digit);
    }
    return label;
}

/// The toolkit ignores the choice of a view that is ticked already. Here it has a meaning: it leads from the
/// cover back to the pages, or brings a hidden panel back.
void keepChoosable(wxMenuItem& item) {
    item.wxMenuItemBase::Check(false);  // what the toolkit compares with; the tick stays
}

/// Shift makes another character of a punctuation key, which the toolkit's menus don't know, and every window
/// of the toolkit keeps Ctrl+F1 for itself.
wxAcceleratorTable keysUnheardByMenus() {
    constexpr int ctrlShift = wxACCEL_CTRL | wxACCEL_SHIFT;
    const wxAcceleratorEntry keys[] = {
        {wxACCEL_CTRL, WXK_F1, CommandId::photosTab},   {ctrlShift, '[', CommandId::rotateLeftFinely},
        {ctrlShift, ']', CommandId::rotateRightFinely}, {ctrlShift, '.', CommandId::bringToFront},
        {ctrlShift, ',', CommandId::sendToBack},        {ctrlShift, '<', CommandId::sendToBack},
    };
    return {int(std::size(keys)), keys};
}

}  // namespace

void Frame::createMenuBar() {
    auto* bar = new wxMenuBar;
    for (const MainMenu& menu : mainMenus()) {
        bar->Append(createMenu(menu.rows), PartnerTextVariables::translate(menu.title));
    }
    SetMenuBar(bar);
    Bind(wxEVT_CHAR_HOOK, [this, keys = keysUnheardByMenus()](wxKeyEvent& event) {
        const wxMenuItem* item = GetMenuBar()->FindItem(keys.GetCommand(event));
        // An item learns its state only when its menu opens or its own key is heard.
        if (item) item->GetMenu()->UpdateUI(this);
        if (item && item->IsEnabled()) {
            item->GetMenu()->SendEvent(item->GetId());
        } else {
            event.Skip();
        }
    });
}

void Frame::tickView(int command) {
    wxMenuItem* const item = GetMenuBar()->FindItem(command);
    if (!item) return;
    item->Check();
    keepChoosable(*item);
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
            wxMenuItem* const item = menu->Append(row.id, label, "", row.kind);
            item->Enable(row.enabled && isCommandBuilt(row.id));
            if (row.checked) item->Check();
            if (row.kind == wxITEM_RADIO) keepChoosable(*item);
        } else {
            wxMenu* items = createMenu(row.items);
            const auto& list = items->GetMenuItems();
            const bool usable = std::any_of(list.begin(), list.end(), [](const wxMenuItem* item) {
                return !item->IsSeparator() && item->IsEnabled();
            });
            menu->Append(row.id, label, items)->Enable(usable);
        }
    }
    return menu;
}

}  // namespace Ov
