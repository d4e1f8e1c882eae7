// The sub-menus that arrange objects, which the menu bar and the canvas's context menu share.
#pragma once

#include "app/widgets/menurows.h"

namespace Ov {

MenuRows layerRows();
MenuRows relativeAlignRows();
MenuRows alignToPageRows();
MenuRows sizeToRows();
MenuRows spacingRows();

}  // namespace Ov
