/*
 * Switches the flags that keep an object from being changed, either one flag for the selection or
 * a whole set for one kind of object. Flags are passed as member pointers, so that one setter can
 * write whichever is asked for. Both ways empty the object's template tag before they write, and
 * carry the result to the other half of a photo over two pages. Then they mark the document and
 * repaint; applyLockChanges leaves both to its caller.
 */
#include "engine/editing/locks.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/page/decoration.h"
#include "engine/settings/appsettings.h"
#include "engine/text/textstylecustom.h"

namespace Ov {

namespace {

using Locks = PageObjectLocks;

constexpr ObjectLock locksOfTexts[] = {&Locks::lockSelect, &Locks::lockCopy,   &Locks::lockDelete,
                                       &Locks::lockMove,   &Locks::lockResize, &Locks::lockText,
                                       &Locks::lockFont};
/// Besides those of texts.
constexpr ObjectLock locksOfPictures[] = {&Locks::lockCrop,
                                          &Locks::lockMovingCroppedArea,
                                          &Locks::lockRotate,
                                          &Locks::lockEffects,
                                          &Locks::lockLayers,
                                          &Locks::lockSpanPages,
                                          &Locks::lockSetOrClearBackground,
                                          &Locks::lockAddOrDeleteFrame,
                                          &Locks::lockReplaceMode,
                                          &Locks::lockDeletePlaceholder};

// An object without the tag isn't given one.
void claimLocks(OvPageObject& object) {
    if (object.getTagTable().find(templateLockTag)) object.setTag(templateLockTag, {});
}

void setLock(OvPageObject& object, ObjectLock lock, bool on) {
    claimLocks(object);
    // One way only: unlocking the move leaves resizing as locked as it was.
    if (on && lock == &Locks::lockMove) object.lockResize = true;
    // The custom style is built from the style in force now, so the text keeps its look when the
    // font is locked. Unlocking doesn't bring the former style object back.
    if (on && lock == &Locks::lockFont)
        object.setTextStyle(std::make_shared<TextStyleCustom>(object.getTextStyle().getStyle()));
    object.*lock = on;
}

bool isOfKind(const OvPageObject& object, LockedKind kind) {
    using enum LockedKind;
    const bool isSlot = isExactly<PageObjects::PicturePlaceHolder>(object) && object.isMovable();
    switch (kind) {
        case photos:
            return isExactly<OvPicture>(object) && object.isMovable() && object.isUserPhoto();
        case placeholders:
            return isSlot && !object.hasFrame();
        case frames:
            return isSlot && object.hasFrame();
        case backgrounds:
            return object.isBackground();
        case embellishments:
            return object.isEmbellishment();
        case texts:
            return isExactly<OvText>(object) && object.isMovable();
        case everything:
            break;
    }
    // Asks for the six kinds in turn. None of them is everything, so the recursion ends after one
    // level. An object of none of these kinds stays as it is even when everything is locked.
    return std::ranges::any_of(std::array{photos, placeholders, frames, backgrounds, embellishments, texts},
                               [&](LockedKind each) { return isOfKind(object, each); });
}

void markChanged(EditedSpread& spread) {
    spread.getDocument().setModified(true);
    spread.getView().repaint();
}

}  // namespace

bool isLocked(const OvPageObject& object, ObjectLock lock) {
    return lock == &Locks::lockEffects ? object.isEffectsLocked() : object.*lock;
}

void toggleLock(EditedSpread& spread, ObjectLock lock) {
    // A photo over two pages can be selected on both. Its first half switches the two together;
    // without this the second turn would find the lock on and switch both off again.
    const OvPageObject* doneAsPartner = nullptr;
    for (const int page : spread.getShownPages()) {
        const std::vector<PlacedObject> selected = spread.getSelected(page);
        if (selected.empty() || selected.front().object == doneAsPartner) continue;
        OvPageObject& object = *selected.front().object;
        const bool on = !isLocked(object, lock);
        setLock(object, lock, on);
        if (OvPageObject* partner = spread.getDocument().getSpanPartnerOf(page, object)) {
            setLock(*partner, lock, on);
            doneAsPartner = partner;
        }
        markChanged(spread);
    }
}

void unlockCopy(OvPageObject& copy) {
    // Assigns through the base class, so only the locks go back to their defaults and the rest of
    // the copy stays.
    if (!AppSettings::getInstance().getCreatorMode()) static_cast<PageObjectLocks&>(copy) = {};
}

void applyLockChanges(OvPageObject& object, const PageObjectLocks& before, const PageObjectLocks& now) {
    const auto follow = [&](ObjectLock lock) {
        // A lock that is alike in both states isn't written. As lockMove comes before lockResize
        // in the list, a resize lock that differs is written last and has the final word.
        if (before.*lock != now.*lock) setLock(object, lock, now.*lock);
    };
    std::ranges::for_each(locksOfTexts, follow);
    std::ranges::for_each(locksOfPictures, follow);
    // This one is in neither list, so setLocksInPage doesn't touch it.
    follow(&Locks::neverDeletePlaceholder);
}

void setLocksInPage(EditedSpread& spread, LockedKind kind, bool on) {
    for (const int page : spread.getShownPages()) {
        for (OvPageObject& object : spread.getPage(page).objects()) {
            if (!isOfKind(object, kind)) continue;
            claimLocks(object);
            for (const ObjectLock lock : locksOfTexts) object.*lock = on;
            if (!object.isText()) {
                for (const ObjectLock lock : locksOfPictures) object.*lock = on;
            }
            // The partner takes over the locks without being asked for its kind, so the halves
            // can't differ.
            if (OvPageObject* partner = spread.getDocument().getSpanPartnerOf(page, object))
                partner->copyLocks(object);
        }
    }
    markChanged(spread);
}

}  // namespace Ov
