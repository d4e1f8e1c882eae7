// The sub-menus that arrange objects and their texts, which the menu bar and the canvas's context menu share.
#pragma once

#include "app/widgets/menurows.h"

namespace Ov {

MenuRows layerRows();
MenuRows relativeAlignRows();
MenuRows alignToPageRows();
MenuRows sizeToRows();
MenuRows spacingRows();
MenuRows textStyleRows();
MenuRows textAlignmentRows();

}  // namespace Ov
