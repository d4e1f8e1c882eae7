#pragma once

#include <wx/defs.h>

#include <vector>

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

struct MainMenu {
    const char* title;
    MenuRows rows;
};

/// The menu bar as branding and preferences want it now.
std::vector<MainMenu> mainMenus();

}  // namespace Ov
