// The room that objects take on their page, and how they get another.
#pragma once

#include <vector>

#include "engine/values/ovrect.h"

class OvPageObject;

namespace Ov {

class FrameType;

/// The room that an object takes with its frame, after its quarter turns.
OvRect roomOf(const OvPageObject& object);
/// What its frame leaves in sight of a photo, after its quarter turns.
OvRect pictureOf(const OvPageObject& photo);
/// Whether the object hides all of that part of its page, however it is turned.
bool covers(const OvPageObject& object, const OvRect& area);
/// Gives it this room; a placeholder stays one.
void giveRoom(OvPageObject& object, const OvRect& room);
/// The same, but a photo stays zoomed in as far as it is, and the way back gives the same crop again.
void reshape(OvPageObject& object, const OvRect& room);
/// Gives a photo another one's frame, too, which takes of the room what it needs.
void giveRoomWithFrame(OvPageObject& photo, const OvRect& room, const FrameType& frame);
/// All of them get smaller together, in their proportions, until the box around them lies in the middle of
/// this one.
void fitTogether(const std::vector<OvPageObject*>& objects, const OvRect& box);

}  // namespace Ov
