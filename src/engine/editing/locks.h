// How the author of a template says what its users may not do. None of it is a step of undo, but it marks the
// project as modified. Other halves follow.
#pragma once

#include "engine/editing/editedspread.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

using ObjectLock = bool PageObjectLocks::*;

/// Effects may also be locked by the package that a picture comes from.
bool isLocked(const OvPageObject& object, ObjectLock lock);
/// Of the first selected object of each page shown. What can't be moved can't be resized either, and a locked
/// font no longer follows the book's styles.
void toggleLock(EditedSpread& spread, ObjectLock lock);
/// What is pasted is the user's own. Only the author of a template copies locks along.
void unlockCopy(OvPageObject& copy);
/// Makes the object's locks differ as these two do: it is the same one in another state of its page.
void applyLockChanges(OvPageObject& object, const PageObjectLocks& before, const PageObjectLocks& now);

enum class LockedKind { everything, photos, placeholders, backgrounds, embellishments, frames, texts };
/// All locks that mean something for this kind of object, on the pages shown.
void setLocksInPage(EditedSpread& spread, LockedKind kind, bool on);

}  // namespace Ov
