#pragma once

#include <vector>

#include "app/widgets/menurows.h"

namespace Ov {

struct MainMenu {
    const char* title;
    MenuRows rows;
};

/// The menu bar as branding and preferences want it now.
std::vector<MainMenu> mainMenus();
/// The one that names the partner.
MenuRows helpRows();

}  // namespace Ov
