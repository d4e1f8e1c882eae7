// What menus and panels ask about the selection and the pages shown. Unless it says otherwise, a question
// about the selection is whether ANY selected object is so.
#pragma once

#include "engine/editing/editedspread.h"
#include "engine/values/frametype.h"

class OvPicture;

namespace Ov {

// What is selected
bool selectionHasPicture(const EditedSpread& spread);
bool selectionHasNonEmbellishmentPicture(const EditedSpread& spread);
bool selectionHasEffectsUnlockedPicture(const EditedSpread& spread);
bool selectionHasPlaceholder(const EditedSpread& spread);
bool selectionHasText(const EditedSpread& spread);
bool selectionHasSpanned(const EditedSpread& spread);
bool selectionHasCropping(const EditedSpread& spread);
bool selectionHasRotation(const EditedSpread& spread);
/// A frame that may be taken off.
bool selectionHasFrame(const EditedSpread& spread);
/// One object, or the two halves of one.
bool isSingleObjectSelected(const EditedSpread& spread);
bool isFirstSelectedSpanned(const EditedSpread& spread);
bool isOnePicturePerSelectedPage(const EditedSpread& spread);
/// Two or more that may be dragged lie in the same layout region of a page.
bool selectionHasSeveralInOneRegion(const EditedSpread& spread);

// What may be done with it
bool selectionCanCopy(const EditedSpread& spread);
/// For cutting; deleting asks selectionHasDeletable.
bool selectionCanDelete(const EditedSpread& spread);
bool selectionHasDeletable(const EditedSpread& spread);
bool selectionHasDeletablePhoto(const EditedSpread& spread);
bool selectionCanApplyEffects(const EditedSpread& spread);
bool selectionCanMoveFreely(const EditedSpread& spread);
bool selectionCanMoveFreelyUnspanned(const EditedSpread& spread);
bool selectionCanAddOrDeleteFrame(const EditedSpread& spread);
/// For sending back; a background can only be brought forward.
bool selectionCanChangeLayer(const EditedSpread& spread);
bool selectionCanBringForward(const EditedSpread& spread);
bool selectionHasRotatable(const EditedSpread& spread);
bool selectionFontUnlocked(const EditedSpread& spread);
bool selectionCanSetAsBackground(const EditedSpread& spread);
/// Exactly one photo that may span, on a page that has a facing one.
bool canSpanSelection(const EditedSpread& spread);

// How many. A photo over both pages is one.
int countSelected(const EditedSpread& spread);
int countSelectedPictures(const EditedSpread& spread);
// Here its halves count, except as resizable or movable.
int countSelectedCanApplyEffects(const EditedSpread& spread);
int countSelectedWithAutoColourCorrection(const EditedSpread& spread);
int countSelectedResizable(const EditedSpread& spread);
bool hasSeveralMovableSelected(const EditedSpread& spread);
bool hasMoreMoveUnlockedThan(const EditedSpread& spread, int number);

// The first of its kind; null without one
OvPageObject* getFirstSelected(const EditedSpread& spread);
OvPicture* getFirstSelectedPicture(const EditedSpread& spread);
OvPicture* getFirstSelectedEffectsPicture(const EditedSpread& spread);
OvPageObject* getFirstSelectedFrameable(const EditedSpread& spread);
/// No frame when nothing selected has a keyline.
FrameType getSelectedKeylineFrame(const EditedSpread& spread);

// The pages shown
bool pagesHavePlaceholders(const EditedSpread& spread);
bool canClearBackground(const EditedSpread& spread);
/// Something on the current page can be mirrored.
bool currentPageHasAlignable(const EditedSpread& spread);
int countMovableUnspannedOnShownPages(const EditedSpread& spread);
/// All that can take a frame, but backgrounds.
PageSelection getFrameCandidates(const EditedSpread& spread);

}  // namespace Ov
