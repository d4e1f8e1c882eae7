// Menus as data, for the menu bar and for context menus.
#pragma once

#include <wx/defs.h>

#include <functional>
#include <vector>

class wxMenu;
class wxMenuItem;

namespace Ov {

/// An item of a menu, with the English text that the partner's table translates. What shortcuts the text
/// names after the tab work by themselves, those with "Num" excepted.
struct MenuRow {
    const char* label;
    int id;
    wxItemKind kind = wxITEM_NORMAL;
    bool shown = true;
    bool checked = false;
    bool enabled = true;              // until an update handler speaks; on some tabs none does
    std::vector<MenuRow> items = {};  // of a sub-menu
};
using MenuRows = std::vector<MenuRow>;

/// For writing the tables.
namespace Rows {

inline MenuRow item(const char* label, int id, bool shown = true) {
    return {label, id, wxITEM_NORMAL, shown};
}
inline MenuRow radio(const char* label, int id, bool shown = true) {
    return {label, id, wxITEM_RADIO, shown};
}
inline MenuRow check(const char* label, int id, bool checked = false) {
    return {label, id, wxITEM_CHECK, true, checked};
}
inline MenuRow subMenu(const char* label, int id, MenuRows rows) {
    return {label, id, wxITEM_NORMAL, true, false, true, std::move(rows)};
}
inline MenuRow disabled(MenuRow row) {
    row.enabled = false;
    return row;
}
inline MenuRow shownIf(bool shown, MenuRow row) {
    row.shown = shown;
    return row;
}
inline MenuRow separatorIf(bool shown) {
    return {"", wxID_SEPARATOR, wxITEM_SEPARATOR, shown};
}
inline const MenuRow separator = separatorIf(true);

}  // namespace Rows

/// `adjust` sees every item that isn't a separator, a sub-menu after its own items.
void appendRows(wxMenu& menu, const MenuRows& rows, const std::function<void(wxMenuItem&)>& adjust = {});
/// Words the items of these rows anew, as the partner in force does. None comes or goes.
void relabelRows(wxMenu& menu, const MenuRows& rows);

}  // namespace Ov
