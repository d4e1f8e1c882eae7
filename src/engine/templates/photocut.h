// What places and pages cut off a photo, and how that is told from what the user has cut off.
#pragma once

#include "engine/values/ovrect.h"

class OvPageObject;
class OvPicture;

namespace Ov::Template {

/// Whether the user has chosen what of the photo is seen. A place cuts off as much at two opposite sides, or
/// spares the head; crops of users seldom do.
bool hasOwnCrop(const OvPageObject& photo);

/// What the photo shows in its next place: all but what the user has cut off.
OvRect roomWithoutPlace(const OvPageObject& photo);

/// A photo that covers a page which is flatter loses no more of its top than in other places, where heads
/// are, and the rest at its foot. The user's own crop stays.
void keepHead(OvPicture& photo);

}  // namespace Ov::Template
