// The Layout menu. The canvas's context menu shares its sub-menus and those of texts, and the Tools page has
// buttons for most of its commands.
#pragma once

#include "app/widgets/menurows.h"

namespace Ov {

MenuRows layoutRows();
MenuRow layersSubMenu();
MenuRow relativeAlignSubMenu();
MenuRow alignToPageSubMenu();
MenuRow sizeToSubMenu();
MenuRow spacingSubMenu();

MenuRows textStyleRows();
MenuRows textAlignmentRows();

}  // namespace Ov
