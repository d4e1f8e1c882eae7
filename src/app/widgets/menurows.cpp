#include "app/widgets/menurows.h"

#include <wx/menu.h>

#include <map>
#include <string>

#include "app/widgets/commandid.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

/// The toolkit has other names for the keys of the keypad and leaves the tab key to the main window.
wxString itemLabel(const MenuRow& row) {
    wxString label = translate(wxString::FromUTF8(row.label));
    label.Replace("\tTAB", "");
    label.Replace("& ", "&& ");  // no mnemonic, but the word
    label.Replace("Num +", "KP_Add");
    label.Replace("Num -", "KP_Subtract");
    for (const char digit : wxString("0123456789").ToStdString()) {
        label.Replace(wxString("Num ") + digit, wxString("KP_") + digit);
    }
    return label;
}

/// For a command that has no name in commandid.h. Menus are built more than once, and its number stays.
int numberOf(const std::string& label) {
    static std::map<std::string, int> numbers;
    return numbers.try_emplace(label, CommandId::firstUnnamed + int(numbers.size())).first->second;
}

/// Choosing what is ticked already has a meaning: it leads from the cover back to the pages, brings a hidden
/// panel back, or opens the fonts again.
void keepChoosable(wxMenuItem& item) {
    item.wxMenuItemBase::Check(false);  // what the toolkit compares with; the tick stays
}

}  // namespace

MenuRow Rows::editRow(const char* label, int id, MenuEdit::Condition isPossible,
                      std::function<void(EditedSpread&)> run) {
    MenuRow row = item(label, id == unnamed ? numberOf(label) : id);
    row.edit = {std::move(isPossible), std::move(run), {}};
    return row;
}

void appendRows(wxMenu& menu, const MenuRows& rows) {
    for (const MenuRow& row : rows) {
        if (!row.shown) continue;
        if (row.kind == wxITEM_SEPARATOR) {
            menu.AppendSeparator();
            continue;
        }
        wxMenuItem* item = nullptr;
        if (row.items.empty()) {
            item = menu.Append(row.id, itemLabel(row), "", row.kind);
            item->Enable(row.enabled);
            if (row.checked) item->Check();
        } else {
            auto* items = new wxMenu;
            appendRows(*items, row.items);
            item = menu.Append(row.id, itemLabel(row), items);
        }
        if (item->IsRadio()) keepChoosable(*item);
    }
}

void tickRadio(wxMenuItem& item) {
    item.Check();
    keepChoosable(item);
}

void relabelRows(wxMenu& menu, const MenuRows& rows) {
    for (const MenuRow& row : rows) {
        if (row.kind == wxITEM_SEPARATOR) continue;
        if (wxMenuItem* item = menu.FindChildItem(row.id)) item->SetItemLabel(itemLabel(row));
    }
}

}  // namespace Ov
