/*
 * Answers yes-or-no questions, counts and lookups about the selection and the shown pages, and
 * changes nothing. Tests on a single object are handed to the helpers: any rests on first, which
 * stops at the first match, while count goes through a whole list. The list decides how a photo
 * over both pages counts: getSelected gives each half, getSelectedOnce gives the photo once. The
 * pointers answered lead to the objects on the pages themselves, so a caller can change those
 * through them.
 */
#include "engine/editing/queries.h"

#include "engine/editing/placing.h"
#include "engine/editing/regions.h"
#include "engine/editing/spans.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/ovtext.h"

namespace Ov {

namespace {

using Object = const OvPageObject&;

// The test is called through std::invoke, so a free function, a lambda or a member function of
// OvPageObject will do. The caller picks the list, and with it whether halves count singly.
template <class Test>
int count(const std::vector<PlacedObject>& objects, Test test) {
    return int(std::ranges::count_if(
        objects, [&](const PlacedObject& placed) { return std::invoke(test, *placed.object); }));
}

// What comes back is the object on the page and not the entry of the list, so it outlives the
// list. Null when nothing passes or nothing is selected.
template <class Test>
OvPageObject* first(const EditedSpread& spread, Test test) {
    for (const PlacedObject& placed : spread.getSelected()) {
        if (std::invoke(test, *placed.object)) return placed.object;
    }
    return nullptr;
}

// False for an empty selection, even when the test itself is a negation such as "not locked".
template <class Test>
bool any(const EditedSpread& spread, Test test) {
    return first(spread, test) != nullptr;
}

// Classes derived from OvPicture don't pass. The casts in getFirstSelectedPicture and
// getFirstSelectedEffectsPicture rest on this test.
bool isPlainPicture(Object object) {
    return isExactly<OvPicture>(object);
}

bool hasUnlockedEffects(Object object) {
    return isPlainPicture(object) && !object.isEffectsLocked();
}

// Looks at one page by itself: exactly one object must be selected there, whatever is selected on
// the facing page. A photo over both pages is one object on each, so it has to be ruled out by its
// span.
bool canSetAsBackground(const EditedSpread& spread, int page) {
    const std::vector<PlacedObject> selected = spread.getSelected(page);
    if (isBackgroundLocked(spread, page) || selected.size() != 1) return false;
    Object object = *selected.front().object;
    return isPlainPicture(object) && object.canSetAsBackground() && !isSpanned(object) &&
           !object.lockSetOrClearBackground;
}

}  // namespace

// ---- What is selected

bool selectionHasPicture(const EditedSpread& spread) {
    return any(spread, isPlainPicture);
}

bool selectionHasNonEmbellishmentPicture(const EditedSpread& spread) {
    return any(spread, [](Object object) { return isPlainPicture(object) && !object.isEmbellishment(); });
}

bool selectionHasEffectsUnlockedPicture(const EditedSpread& spread) {
    return any(spread, hasUnlockedEffects);
}

bool selectionHasPlaceholder(const EditedSpread& spread) {
    return any(spread, &OvPageObject::isPlaceholder);
}

bool selectionHasText(const EditedSpread& spread) {
    // Both template arguments are spelled out because a function template passed by name leaves
    // nothing to deduce them from.
    return any(spread, isExactly<OvText, OvPageObject>);
}

bool selectionHasSpanned(const EditedSpread& spread) {
    return any(spread, isSpanned);
}

bool selectionHasCropping(const EditedSpread& spread) {
    // All conditions must hold for the same object. A cropped photo with its crop locked beside an
    // unlocked one that is uncropped gives false.
    return any(spread, [](Object object) {
        return isPlainPicture(object) && !object.isUncropped() && !object.lockCrop;
    });
}

bool selectionHasRotation(const EditedSpread& spread) {
    return any(spread, [](Object object) {
        // Any angle other than exactly 0 counts, however small. Backgrounds are left out even when
        // turned.
        return isPlainPicture(object) && !object.isBackground() && object.getRotation() != 0;
    });
}

bool selectionHasFrame(const EditedSpread& spread) {
    return any(spread, [](Object object) { return object.canAddOrDeleteFrame() && object.hasFrame(); });
}

bool isSingleObjectSelected(const EditedSpread& spread) {
    return spread.getSelection().isSingleObject(spread.getDocument());
}

bool isFirstSelectedSpanned(const EditedSpread& spread) {
    const OvPageObject* object = getFirstSelected(spread);
    return object && isSpanned(*object);
}

bool isOnePicturePerSelectedPage(const EditedSpread& spread) {
    // The halves of a photo over both pages count singly, so such a photo alone gives 2 pictures
    // on 2 pages and passes. Without the first condition, a selection with neither pictures nor
    // pages would pass as 0 equal to 0.
    const int pictures = count(spread.getSelected(), isPlainPicture);
    return pictures > 0 && pictures == spread.getSelection().countPages();
}

bool selectionHasSeveralInOneRegion(const EditedSpread& spread) {
    for (const int page : spread.getShownPages()) {
        // Fewer than two objects can't share a region, so the grouping is spared.
        if (spread.getSelection(page).size() < 2) continue;
        for (const RegionGroup& group : groupSelectionByRegion(spread, page, false)) {
            if (group.objects.size() > 1) return true;
        }
    }
    return false;
}

// ---- What may be done with it

bool selectionCanCopy(const EditedSpread& spread) {
    return any(spread, [](Object object) { return object.isMovable() && !object.lockCopy; });
}

bool selectionCanDelete(const EditedSpread& spread) {
    return any(spread, [](Object object) { return object.isMovable() && !object.lockDelete; });
}

bool selectionHasDeletable(const EditedSpread& spread) {
    return any(spread, [](Object object) {
        // A plain picture passes even when canDelete says no, but lockDelete overrules both.
        return (object.canDelete() || isPlainPicture(object)) && !object.lockDelete;
    });
}

bool selectionHasDeletablePhoto(const EditedSpread& spread) {
    return any(spread, [](Object object) {
        // Plain pictures get no exception here: canDelete has to agree.
        return object.canDelete() && (object.isUserPhoto() || object.isPlaceholder());
    });
}

bool selectionCanApplyEffects(const EditedSpread& spread) {
    return any(spread, &OvPageObject::canApplyEffects);
}

bool selectionCanMoveFreely(const EditedSpread& spread) {
    return any(spread, &OvPageObject::canMoveFreely);
}

bool selectionCanMoveFreelyUnspanned(const EditedSpread& spread) {
    return any(spread, &OvPageObject::canMoveFreelyUnspanned);
}

bool selectionCanAddOrDeleteFrame(const EditedSpread& spread) {
    return any(spread, &OvPageObject::canAddOrDeleteFrame);
}

bool selectionCanChangeLayer(const EditedSpread& spread) {
    // A background is refused whatever its locks, unlike in selectionCanBringForward, where only
    // lockSetOrClearBackground holds it back.
    return any(spread, [](Object object) { return object.canChangeLayer() && !object.isBackground(); });
}

bool selectionCanBringForward(const EditedSpread& spread) {
    return any(spread, [](Object object) {
        return object.canChangeLayer() && !(object.isBackground() && object.lockSetOrClearBackground);
    });
}

bool selectionHasRotatable(const EditedSpread& spread) {
    return any(spread, [](Object object) {
        // Either kind of rotation will do, but not for a background.
        return (object.canRotate() || object.canRotateObjectType3()) && !object.isBackground();
    });
}

bool selectionFontUnlocked(const EditedSpread& spread) {
    return any(spread, [](Object object) { return !object.lockFont; });
}

bool selectionCanSetAsBackground(const EditedSpread& spread) {
    // Each page is judged alone, so one suitable photo on either page is enough, even if the other
    // page has several objects selected.
    return std::ranges::any_of(spread.getShownPages(),
                               [&](int page) { return canSetAsBackground(spread, page); });
}

bool canSpanSelection(const EditedSpread& spread) {
    const OvDoc& document = spread.getDocument();
    // When the current page is a spread in itself, no facing page is needed. Otherwise the product
    // must allow spanning and a facing page must exist, 0 meaning that there is none.
    if (!spread.isCurrentPageSpread() &&
        (!document.getDocType().canSpanPages() || facingPage(document, spread.getCurrentPageIndex()) == 0))
        return false;
    // Only objects that can span are counted: one such photo together with a text gives 1 and
    // passes, two such photos give 2 and don't.
    return count(getSelectedOnce(spread), &OvPageObject::canSpan) == 1;
}

// ---- How many

int countSelected(const EditedSpread& spread) {
    return int(getSelectedOnce(spread).size());
}

int countSelectedPictures(const EditedSpread& spread) {
    return count(getSelectedOnce(spread), isPlainPicture);
}

int countSelectedCanApplyEffects(const EditedSpread& spread) {
    // Works on the list with both halves, so one photo over two pages adds 2 if both halves pass.
    return count(spread.getSelected(), &OvPageObject::canApplyEffects);
}

int countSelectedWithAutoColourCorrection(const EditedSpread& spread) {
    return count(spread.getSelected(), &OvPageObject::getAutoColourCorrection);
}

int countSelectedResizable(const EditedSpread& spread) {
    // Movable is asked as well as the resize lock, so an object that can't be moved doesn't count
    // as resizable.
    return count(getSelectedOnce(spread),
                 [](Object object) { return object.isMovable() && !object.lockResize; });
}

bool hasSeveralMovableSelected(const EditedSpread& spread) {
    // With the halves counted singly, one photo over both pages would already pass for several.
    return count(getSelectedOnce(spread),
                 [](Object object) { return object.isMovable() && !object.lockMove; }) > 1;
}

bool hasMoreMoveUnlockedThan(const EditedSpread& spread, int number) {
    // The comparison is strict and halves count singly: with a number of 1, the two halves of one
    // photo are enough if both are unlocked.
    return count(spread.getSelected(), &OvPageObject::isMoveUnlocked) > number;
}

// ---- The first of its kind

OvPageObject* getFirstSelected(const EditedSpread& spread) {
    // The test accepts everything, so this is the first entry in the order of getSelected.
    return first(spread, [](Object) { return true; });
}

OvPicture* getFirstSelectedPicture(const EditedSpread& spread) {
    // The static cast holds only because isPlainPicture demands exactly OvPicture; a wider test
    // would make it invalid. A null pointer stays null through it.
    return static_cast<OvPicture*>(first(spread, isPlainPicture));
}

OvPicture* getFirstSelectedEffectsPicture(const EditedSpread& spread) {
    // hasUnlockedEffects includes the test for a plain picture, which this cast needs too.
    return static_cast<OvPicture*>(first(spread, hasUnlockedEffects));
}

OvPageObject* getFirstSelectedFrameable(const EditedSpread& spread) {
    return first(spread, &OvPageObject::canAddOrDeleteFrame);
}

FrameType getSelectedKeylineFrame(const EditedSpread& spread) {
    // Objects with another frame are passed over, so the answer can come from a later one. With a
    // plain frame first and a keyline second, the keyline is given.
    const OvPageObject* framed = first(spread, [](Object object) {
        return object.canAddOrDeleteFrame() && object.getFrameType().style == FrameType::keyline;
    });
    return framed ? framed->getFrameType() : FrameType();
}

// ---- The pages shown

bool pagesHavePlaceholders(const EditedSpread& spread) {
    // Goes through all objects on the shown pages, selected or not. Those that could become
    // placeholders count like those that are.
    return std::ranges::any_of(spread.getShownPages(), [&](int page) {
        return std::ranges::any_of(spread.getPage(page).objects(), [](Object object) {
            return object.isPlaceholder() || object.canBePlaceholder();
        });
    });
}

bool canClearBackground(const EditedSpread& spread) {
    // Asks getBackground, so on a wrapped cover only a background centred on that half counts for
    // it.
    return std::ranges::any_of(spread.getShownPages(),
                               [&](int page) { return getBackground(spread, page) != nullptr; });
}

bool currentPageHasAlignable(const EditedSpread& spread) {
    const OvPage& page = spread.getPage(spread.getCurrentPageIndex());
    return std::ranges::any_of(page.objects(), [&page](Object object) {
        // The page is needed for the second test, because whether an object lies in the days can't
        // be told from the object alone.
        return object.canAlign() && !PageObjects::liesInDays(page, object);
    });
}

int countMovableUnspannedOnShownPages(const EditedSpread& spread) {
    int number = 0;
    for (const int page : spread.getShownPages())
        number += spread.getPage(page).countMovableUnspannedObjects();
    return number;
}

PageSelection getFrameCandidates(const EditedSpread& spread) {
    PageSelection candidates;
    for (const int page : spread.getShownPages()) {
        // The loop ends when getObject answers null for the index after the last object. The
        // selection plays no part. The candidates are kept as indexes, so they hold only until
        // objects on the page are added, removed or reordered.
        for (int index = 0; const OvPageObject* object = spread.getObject(page, index); ++index) {
            if (object->canAddOrDeleteFrame() && !object->isBackground()) candidates.add(page, index);
        }
    }
    return candidates;
}

}  // namespace Ov
