// What places and pages cut off a photo, and how that is told from what the user has cut off.
#pragma once

#include <functional>

#include "engine/values/ovrect.h"

class OvPageObject;

namespace Ov {

/// Whether the user has chosen what of the photo is seen. A crop is no choice if a place or a page would make
/// it again: places cut off as much at two opposite sides, and `coverPage` spares the head.
bool hasOwnCrop(const OvPageObject& photo);

/// Whether `coverPage` has cut it so that it keeps its head.
bool isCutByPage(const OvPageObject& photo);

/// What the photo shows in its next place: all but what the user has cut off. So does a missing one, whatever
/// place it waits in.
OvRect roomWithoutPlace(const OvPageObject& photo);

/// Lays a picture over a page by `cover`. A photo loses no more of its top than in other places, where heads
/// are, and the rest at its foot; what it has lost to its last place comes back first. The user's own crop
/// stays.
void coverPage(OvPageObject& picture, const std::function<void()>& cover);

/// Gives a photo these quarter turns. It keeps its room on the page, and is cut anew for it.
void turnInRoom(OvPageObject& photo, double degrees);

}  // namespace Ov
