// Notices about editing that the user can silence.
#pragma once

#include "engine/editing/editedspread.h"

namespace Ov {

void confirmReplaceMode(const EditedSpread& spread);
void confirmSwapMode(const EditedSpread& spread);
/// About the first selected object of the page that cutting may spoil, if there is one.
void warnObjectsNearEdge(const EditedSpread& spread, int page);
/// After a background has come onto the page: on a cover in two halves it fills one half only.
void remindOfCoverBackground(const EditedSpread& spread, int page);

}  // namespace Ov
