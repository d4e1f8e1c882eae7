// Putting objects on a page, taking them off and exchanging them. The selection follows. Nothing here can be
// undone by itself: the commands keep the pages first.
#pragma once

#include "engine/editing/editedspread.h"

namespace Ov {

/// Adds a copy in the layer of its kind, selects it and answers its index. A background replaces the old one
/// and covers the page.
int addObject(EditedSpread& spread, int page, const OvPageObject& object);
/// Whether the page takes so many more photos; if not, the user has been told.
bool checkRoomForPhotos(const EditedSpread& spread, int page, int count);
/// Its other half goes with it.
void removeObject(EditedSpread& spread, int page, int index);

/// Of a cover that wraps around, that of this half. Null without one.
OvPageObject* getBackground(const EditedSpread& spread, int page);
/// No other background may take its place.
bool isBackgroundLocked(const EditedSpread& spread, int page);
/// Empties the page's selection; false when there is no background.
bool removeBackground(EditedSpread& spread, int page);

/// A copy as it is takes the old object's place in the order, and is selected.
void replaceObject(EditedSpread& spread, int page, int index, const OvPageObject& object, bool keepRotation);
/// The copy also takes the target's rectangle, frame and locks; in a calendar it gets the room that suits it,
/// unless others follow, whose places count on the old one. `sourceIndex`, unless negative, is an object of
/// the same page that goes afterwards. Answers where the copy stands then.
int replaceWithObject(EditedSpread& spread, int page, int targetIndex, const OvPageObject& object,
                      int sourceIndex = -1, bool othersFollow = false);
/// They change places on the page and in the order.
void swapObjects(EditedSpread& spread, int page, int first, int second);

}  // namespace Ov
