/*
 * Checks how the locks on page objects limit what the selection may do. Each test builds an
 * EditedBook, whose newly added objects are selected, acts on its spread through toggleLock,
 * clearSelectionCropping or setLocksInPage, and then reads the queries and the objects' own
 * fields. The queries speak for the selection; the fields show which object took the lock.
 */
#include "engine/editing/locks.h"

#include "engine/editing/arranging.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/queries.h"
#include "engine/model/objects/pictureplaceholder.h"

using namespace Ov;

TEST(Locks, EachTakesAwayWhatItNamesFromBothHalves) {
    using Locks = PageObjectLocks;
    // Pairs a pointer to a lock's field with the query that must turn false once that field is
    // set.
    const std::pair<ObjectLock, bool (*)(const EditedSpread&)> cases[]{
        {&Locks::lockCopy, selectionCanCopy},
        {&Locks::lockDelete, selectionHasDeletable},
        {&Locks::lockMove, selectionCanMoveFreely},
        {&Locks::lockRotate, selectionHasRotatable},
        {&Locks::lockEffects, selectionCanApplyEffects},
        {&Locks::lockLayers, selectionCanChangeLayer},
        {&Locks::lockSpanPages, canSpanSelection},
        {&Locks::lockAddOrDeleteFrame, selectionCanAddOrDeleteFrame},
        {&Locks::lockFont, selectionFontUnlocked}};
    for (const bool facing : {false, true}) {
        for (const auto& [lock, isAllowed] : cases) {
            EditedBook book(makeBook(6), 2, facing);
            book.addSpanned(2, "a");
            EXPECT_TRUE(isAllowed(book.spread));
            toggleLock(book.spread, lock);
            EXPECT_FALSE(isAllowed(book.spread));
            // The photo was added from page 2, so finding the lock on page 3 shows that toggling
            // reached the other half.
            EXPECT_TRUE(book.find(3, "a").*lock);
            EXPECT_TRUE(book.document.isModified());
            toggleLock(book.spread, lock);
            EXPECT_TRUE(isAllowed(book.spread));
        }
    }
}

TEST(Locks, ALockedCropStaysWhenOthersAreCleared) {
    EditedBook book;
    for (const char* name : {"a", "b"}) book.add(2, name, {0, 0, 60, 40}).setSize({10, 10, 20, 20});
    book.find(2, "a").lockCrop = true;
    EXPECT_TRUE(clearSelectionCropping(book.spread));
    EXPECT_FALSE(book.find(2, "a").isUncropped());
    EXPECT_TRUE(book.find(2, "b").isUncropped());
    // The locked photo is still cropped, but cropping that can't be cleared doesn't count here.
    EXPECT_FALSE(selectionHasCropping(book.spread));
}

TEST(Locks, MovingTakesResizingAlongAndALockedFontLeavesTheBooksStyles) {
    EditedBook book;
    const OvPageObject& text = book.add(2, makeText("Hello", {0, 0, 50, 10}));
    toggleLock(book.spread, &PageObjectLocks::lockMove);
    toggleLock(book.spread, &PageObjectLocks::lockMove);
    // Two toggles don't cancel out: lockMove is off again, while lockResize stays on.
    EXPECT_TRUE(!text.lockMove && text.lockResize);
    toggleLock(book.spread, &PageObjectLocks::lockFont);
    EXPECT_TRUE(text.getTextStyle().isCustom());
}

TEST(Locks, AKindLocksItsOwnObjectsOnly) {
    using enum LockedKind;
    // The order matters: the kind at index n belongs to the object added as number n below, from
    // the photo at 0 to the text at 5.
    const LockedKind kinds[]{photos, backgrounds, embellishments, placeholders, frames, texts, everything};
    for (int chosen = 0; chosen < 7; ++chosen) {
        EditedBook book;
        const OvRect rect(0, 0, 50, 50);
        book.add(3, "a", rect);
        book.add(3, "b", rect).setBackground(true);
        book.add(3, "c", rect).setEmbellishment(true);
        book.add(3, PageObjects::PicturePlaceHolder(rect));
        book.add(3, PageObjects::PicturePlaceHolder(rect)).setFrameType({OvColour(0, 0, 0), 1});
        book.add(3, makeText("Hello", rect));
        setLocksInPage(book.spread, kinds[chosen], true);
        for (int index = 0; const OvPageObject* object = book.spread.getObject(3, index); ++index) {
            EXPECT_EQ(object->lockMove, index == chosen || kinds[chosen] == everything) << chosen << index;
            // The crop lock goes along with the move lock, except on texts.
            EXPECT_EQ(object->lockCrop, object->lockMove && !object->isText());
            EXPECT_FALSE(object->neverDeletePlaceholder);
        }
    }
}
