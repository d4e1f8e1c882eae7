// The photo to which a sticker or a text of the user's belongs. While it stays where it is it keeps that,
// whatever photos a layout puts below it, and however much of them a frame leaves in sight.
#pragma once

#include "engine/values/ovrect.h"

class OvPage;
class OvPageObject;

namespace Ov {

/// The one on which most of an object of the page lies, if more than a little of it lies on any.
const OvPageObject* findPhotoBelow(const OvPageObject& object, const OvPage& page);

/// Nothing for what lies on the paper.
const OvPageObject* findOwnPhoto(const OvPageObject& object, const OvPage& page);

/// Layouts and frames note what they have found.
void noteOwnPhoto(OvPageObject& object, const OvPageObject* photo);
/// Nothing: it lay on the paper.
bool hasOwnPhoto(const OvPageObject& object, const OvPageObject* photo);
/// The object has moved with its whole page, from there.
void keepOwnPhoto(OvPageObject& object, const OvRect& before);

}  // namespace Ov
