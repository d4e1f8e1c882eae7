#pragma once

#include "engine/editing/editedspread.h"

namespace Ov {

/// Nothing that is selected lies where it can't be seen and picked up again. Of a photo over both pages of
/// the spread shown either half will do.
bool checkNotOffPage(const EditedSpread& spread);
/// How much lies there on the pages shown, selected or not. On half a cover what belongs to the other half
/// counts, too.
int countOffPage(const EditedSpread& spread);
void remindOfOffPage(const EditedSpread& spread);

}  // namespace Ov
