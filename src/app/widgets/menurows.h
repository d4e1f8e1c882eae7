// Menus as data, for the menu bar and for context menus.
#pragma once

#include <wx/defs.h>

#include <functional>
#include <vector>

#include "engine/commands/edits.h"

class wxMenu;
class wxMenuItem;

namespace Ov {

/// What an item does to the pages shown, where that takes no window. The main window runs and enables it, and
/// while it shows no pages the item is disabled.
struct MenuEdit {
    using Condition = std::function<bool(const EditedSpread&)>;

    Condition isPossible;
    std::function<void(EditedSpread&)> run;  // null for a sub-menu
    Condition isTicked;                      // null for an item without a tick
};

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
    MenuEdit edit = {};               // empty when the command is one of the main window's own
    const char* icon = "";            // "tools-ICON.png" on its button of the Tools page
    int iconTitle = 0;                // the sub-menu whose title that button's words need, as "Left" does
};
using MenuRows = std::vector<MenuRow>;

/// For writing the tables.
namespace Rows {

constexpr int unnamed = wxID_ANY;

MenuRow editRow(const char* label, int id, MenuEdit::Condition isPossible,
                std::function<void(EditedSpread&)> run);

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

/// A complete command: its text and key, when it is possible, and the function of the spread that it carries
/// out as one step of undo, with what that takes besides. Nothing else needs to know of it. The number is for
/// code that has to name the command; else it is `unnamed`, and its text tells it from others.
template <class Function, class... Arguments>
MenuRow edit(const char* label, int id, MenuEdit::Condition isPossible, Function function,
             Arguments... arguments) {
    return editRow(label, id, std::move(isPossible),
                   [edit = makeEdit(function, arguments...)](EditedSpread& spread) {
                       submitEdit(spread, EditReach::pages, edit);
                   });
}
/// The same for a function that sees to its step itself: because it asks the user first, or because what it
/// changes takes changePictures() or changeBook().
template <class Function, class... Arguments>
MenuRow action(const char* label, int id, MenuEdit::Condition isPossible, Function function,
               Arguments... arguments) {
    return editRow(label, id, std::move(isPossible),
                   [=](EditedSpread& spread) { function(spread, arguments...); });
}
inline MenuRow possibleIf(MenuEdit::Condition isPossible, MenuRow subMenu) {
    subMenu.edit.isPossible = std::move(isPossible);
    return subMenu;
}
inline MenuRow disabled(MenuRow row) {
    row.enabled = false;
    return row;
}
inline MenuRow shownIf(bool shown, MenuRow row) {
    row.shown = shown;
    return row;
}
inline MenuRow tickedIf(MenuEdit::Condition isTicked, MenuRow row) {
    row.kind = wxITEM_CHECK;
    row.edit.isTicked = std::move(isTicked);
    return row;
}
inline MenuRow withIcon(const char* icon, MenuRow row, int title = 0) {
    row.icon = icon;
    row.iconTitle = title;
    return row;
}
inline MenuRow separatorIf(bool shown) {
    return {"", wxID_SEPARATOR, wxITEM_SEPARATOR, shown};
}
inline const MenuRow separator = separatorIf(true);

}  // namespace Rows

void appendRows(wxMenu& menu, const MenuRows& rows);
/// Ticks one of several. It can be chosen again, which the toolkit would ignore.
void tickRadio(wxMenuItem& item);
/// Words the items of these rows anew, as the partner in force does. None comes or goes.
void relabelRows(wxMenu& menu, const MenuRows& rows);

}  // namespace Ov
