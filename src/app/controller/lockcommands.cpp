// The Lock menu of template authors: which item stands for which lock.
#include "app/controller/frame.h"
#include "app/panels/leftpanel.h"
#include "app/widgets/commandid.h"
#include "engine/editing/locks.h"
#include "engine/editing/queries.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

namespace {

using Locks = PageObjectLocks;

// Each id leads to a pointer to the member of an object's locks that the item stands for, so one
// handler pair serves the whole list. Both handlers look ids up with `at`, which throws for an id
// without a row here, so an item bound to them needs its entry first.
const std::map<int, ObjectLock> locksOfObjects{
    {CommandId::lockSelect, &Locks::lockSelect},
    {CommandId::lockCopy, &Locks::lockCopy},
    {CommandId::lockDelete, &Locks::lockDelete},
    {CommandId::lockMove, &Locks::lockMove},
    {CommandId::lockResize, &Locks::lockResize},
    {CommandId::lockCrop, &Locks::lockCrop},
    {CommandId::lockMovingCroppedArea, &Locks::lockMovingCroppedArea},
    {CommandId::lockRotate, &Locks::lockRotate},
    {CommandId::lockEffects, &Locks::lockEffects},
    {CommandId::lockLayers, &Locks::lockLayers},
    {CommandId::lockSpanPages, &Locks::lockSpanPages},
    {CommandId::lockSetOrClearBackground, &Locks::lockSetOrClearBackground},
    {CommandId::lockAddOrDeleteFrame, &Locks::lockAddOrDeleteFrame},
    {CommandId::lockReplacemode, &Locks::lockReplaceMode},
    {CommandId::neverDeletePlaceholder, &Locks::neverDeletePlaceholder},
    {CommandId::lockAlwaysDeletePlaceholder, &Locks::lockDeletePlaceholder},
    {CommandId::lockText, &Locks::lockText},
    {CommandId::lockFont, &Locks::lockFont},
};

// One row joins the two menu items that set and lift the locks of the same kind of object.
struct KindCommands {
    LockedKind kind;
    int lock;
    int unlock;
};

constexpr KindCommands locksOfKinds[]{
    {LockedKind::everything, CommandId::lockAllInPage, CommandId::unlockAllInPage},
    {LockedKind::photos, CommandId::lockAllPhotosInPage, CommandId::unlockAllPhotosInPage},
    {LockedKind::placeholders, CommandId::lockAllPlaceholdersInPage, CommandId::unlockAllPlaceholdersInPage},
    {LockedKind::backgrounds, CommandId::lockBackgroundInPage, CommandId::unlockBackgroundInPage},
    {LockedKind::embellishments, CommandId::lockAllEmbellishmentsInPage,
     CommandId::unlockAllEmbellishmentsInPage},
    {LockedKind::frames, CommandId::lockAllFramesInPage, CommandId::unlockAllFramesInPage},
    {LockedKind::texts, CommandId::lockAllTextInPage, CommandId::unlockAllTextInPage},
};

// The members belong to `BookLocks`, which `OvDoc` must derive from, since the handlers apply
// these pointers straight to the document.
const std::map<int, bool BookLocks::*> locksOfBook{
    {CommandId::lockNewPage, &BookLocks::lockAddNewPage},
    {CommandId::lockDeletePage, &BookLocks::lockDeletePage},
    {CommandId::lockMovePage, &BookLocks::lockMovePage},
    {CommandId::lockApplyTemplateToPage, &BookLocks::lockApplyTemplateToPage},
    {CommandId::lockApplyAceToPage, &BookLocks::lockApplyAceToPage},
    {CommandId::lockAddPhotoToPage, &BookLocks::lockAddPhotoToPage},
    {CommandId::lockAddEmbToPage, &BookLocks::lockAddEmbToPage},
    {CommandId::lockAddTextToPage, &BookLocks::lockAddTextToPage},
    {CommandId::lockPasteAnyToPage, &BookLocks::lockPasteAnyToPage},
    {CommandId::lockCoverBackgroundColour, &BookLocks::lockCoverBkColour},
    {CommandId::lockSpineTextTitle, &BookLocks::lockSpineText},
    {CommandId::lockApplyBackgroundToPage, &BookLocks::lockApplyBackgroundToPage},
    {CommandId::lockPageSize, &BookLocks::lockPageSize},
};

}  // namespace

void Frame::OnLockObject(wxCommandEvent& event) {
    toggleLock(getSpread(), locksOfObjects.at(event.GetId()));
    // Replacing a photo is another way to get rid of it.
    if (event.GetId() == CommandId::lockDelete) toggleLock(getSpread(), &Locks::lockReplaceMode);
}

// With nothing selected the tick isn't touched. With several objects selected, the first one alone
// decides it.
void Frame::OnUpdateLockObject(wxUpdateUIEvent& event) {
    if (const OvPageObject* object = getFirstSelected(getSpread()))
        event.Check(isLocked(*object, locksOfObjects.at(event.GetId())));
}

void Frame::OnUpdateLock(wxUpdateUIEvent& event) {
    const EditedSpread& spread = getSpread();
    // Two reasons turn an item off here: more than one selected object, or a selection that holds
    // something not movable. A single movable object leaves the event as it came.
    if (countSelected(spread) > 1 || spread.getSelection().anyNotMovable(spread.getDocument()))
        event.Enable(false);
}

// The id is compared with both ends of each row, and the same comparison gives the new state.
// `unlockAllTextInPage` finds the row of the texts, differs from its `lock`, and so passes false.
// An id without a row does nothing here, unlike the lookups with `at`.
void Frame::OnLockInPage(wxCommandEvent& event) {
    for (const auto& [kind, lock, unlock] : locksOfKinds) {
        if (event.GetId() == lock || event.GetId() == unlock)
            setLocksInPage(getSpread(), kind, event.GetId() == lock);
    }
}

void Frame::OnLockBook(wxCommandEvent& event) {
    OvDoc& document = *windowDocument();
    // The lock takes over the tick that the click has left, rather than flipping its own value, so
    // menu and document can't drift apart.
    document.*locksOfBook.at(event.GetId()) = event.IsChecked();
    document.setModified(true);
    getLeftPanel()->refreshVisibleGrid();  // it leaves out what is locked
}

void Frame::OnUpdateLockBook(wxUpdateUIEvent& event) {
    // The unary star binds tighter than `.*`, so this reads the member of the document that
    // `windowDocument()` points to, without further brackets.
    event.Check(*windowDocument().*locksOfBook.at(event.GetId()));
}

}  // namespace Ov
