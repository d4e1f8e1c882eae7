// What dropping photos and frames on a page does. Each is one step of undo.
#pragma once

#include "engine/editing/editedspread.h"
#include "engine/values/ovrect.h"
#include "engine/values/point.h"

namespace Ov {

class FrameType;

/// The first one is centred on the point, and the others cascade below it, and turn back at the edges of the
/// safe area. With an object at `replaceIndex` they are added as below, and the first one takes its place.
/// Tells the user when the page would get too many.
void dropPhotos(EditedSpread& spread, int page, const OvPage& pictures, const Point& point, int replaceIndex);
/// The same without a point: they take the empty places for photos of the page, or of that half of the cover,
/// as one reads, after `firstPlace` if there is one, and those for which none is left come to lie where they
/// hide no other and no words.
void addPhotos(EditedSpread& spread, int page, const OvPage& pictures, int firstPlace = -1);
/// In the middle of the page, or beside the pictures that have been put there one by one.
Point getPlaceForNext(const EditedSpread& spread, int page, const OvPageObject& picture);
/// Where the first picture lies when it is centred on the point.
OvRect getDroppedRect(const OvPageObject& picture, const Point& point);
/// Selects the page's backgrounds alone.
void selectBackgrounds(EditedSpread& spread, int page);

/// Nothing happens to an object that takes no frame.
void dropFrame(EditedSpread& spread, int page, int index, const FrameType& frame);

}  // namespace Ov
