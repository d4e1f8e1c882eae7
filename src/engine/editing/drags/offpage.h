#pragma once

#include "engine/editing/editedspread.h"

namespace Ov {

/// How much of the pages shown lies where it can't be seen and picked up again. Of a photo over both pages of
/// the spread shown either half will do. On half a cover what belongs to the other half counts, too. An edit
/// is refused when it makes that more: older projects have texts there.
int countOffPage(const EditedSpread& spread);
void remindOfOffPage(const EditedSpread& spread);

}  // namespace Ov
