// Selecting objects, and the order of a page that the selection has to follow.
#pragma once

#include "engine/editing/editedspread.h"

namespace Ov {

/// Of a cover in two halves each half shows its own objects only.
bool isObjectShown(const EditedSpread& spread, int page, const OvPageObject& object);

/// All that can be seen and selected, but backgrounds and the spine text.
void selectAllSelectable(EditedSpread& spread);
/// Adds it to the selection. True when it has another half in the spread shown, which is added, too.
bool selectObject(EditedSpread& spread, int page, int index);
/// The other halves of all that is selected, where they are shown.
void selectSpanPartners(EditedSpread& spread);

/// Backgrounds to the bottom, texts to the top.
void sortObjectsByKind(EditedSpread& spread, int page);
void sortObjectsByKind(EditedSpread& spread);

/// Where the object stands on the page now; -1 when it doesn't.
int indexOf(const OvPage& page, const OvPageObject* object);

}  // namespace Ov
