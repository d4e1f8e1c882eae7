#pragma once

#include <map>

#include "app/widgets/menurows.h"

namespace Ov {

/// The commands that stand complete in their menu's row, by their numbers, and the conditions of sub-menus.
/// The main window only carries them out.
const std::map<int, MenuEdit>& pageEdits();

}  // namespace Ov
