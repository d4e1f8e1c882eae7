// The Edit menu: undo, the clipboard, deleting and selecting.
#include "app/controller/frame.h"
#include "app/layout/canvaspanel.h"
#include "app/panels/tools/imageeffectspanel.h"
#include "app/sort/view.h"
#include "engine/commands/canvascmddelete.h"
#include "engine/commands/editactions.h"
#include "engine/editing/clipboard.h"
#include "engine/editing/queries.h"
#include "engine/editing/selecting.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"

namespace Ov {

namespace {

/// A caption that is being typed, a slider that is held: it becomes the last step, before any is undone.
void endRunningEdit(Frame& frame) {
    // The sort list exists only while its tab is shown; the gesture of the canvas is ended in
    // either case.
    if (Sort::View* list = frame.getSortView()) list->commitCaptionEdit();
    frame.getSpread().getView().endGesture();
}

}  // namespace

EditedSpread& Frame::getSpread() const {
    return m_canvasPanel->getSpread();
}

void Frame::OnUndo(wxCommandEvent&) {
    endRunningEdit(*this);
    // Comes after endRunningEdit, so that what the user was just doing is the step undone, not the
    // one before it.
    windowDocument()->getCommandProcessor().Undo();
    checkPagesAfterUndo();
}

void Frame::OnRedo(wxCommandEvent&) {
    // If this submits a step, the command processor drops those that were undone, and Redo has
    // nothing left to do.
    endRunningEdit(*this);
    windowDocument()->getCommandProcessor().Redo();
    checkPagesAfterUndo();
}

void Frame::OnUpdateUndo(wxUpdateUIEvent& event) {
    // Greyed while the mouse drags, as the step of that gesture isn't complete. OnUndo ends a
    // gesture by itself if it is called all the same.
    event.Enable(windowDocument()->getCommandProcessor().CanUndo() && !m_canvasPanel->isGestureRunning());
}

void Frame::OnUpdateRedo(wxUpdateUIEvent& event) {
    event.Enable(windowDocument()->getCommandProcessor().CanRedo());
}

// ---- The clipboard

void Frame::OnCut(wxCommandEvent&) {
    // At most one of the two lines acts: getSortView is null outside the Sort tab, where the
    // layout isn't shown. On other tabs the command does nothing. Copy, paste, delete and the
    // selecting commands are built the same way.
    if (Sort::View* list = getSortView()) list->cutSelection();
    if (isLayoutShown()) cutSelection(getSpread(), *m_clipboard);
}

void Frame::OnCopy(wxCommandEvent&) {
    if (Sort::View* list = getSortView()) list->copySelection();
    if (isLayoutShown()) m_clipboard->copySelection(getSpread());
}

void Frame::OnPaste(wxCommandEvent&) {
    if (Sort::View* list = getSortView()) list->paste();
    if (isLayoutShown()) pasteClipboard(getSpread(), *m_clipboard);
}

void Frame::OnUpdateCut(wxUpdateUIEvent& event) {
    // Enable returns nothing; the return only ends the handler, so that the line below doesn't
    // overrule the list's answer with that of the canvas.
    if (Sort::View* list = getSortView()) return event.Enable(list->hasSelection());
    event.Enable(isLayoutShown() && selectionCanDelete(getSpread()));
}

void Frame::OnUpdateCopy(wxUpdateUIEvent& event) {
    if (Sort::View* list = getSortView()) return event.Enable(list->hasSelection());
    event.Enable(isLayoutShown() && selectionCanCopy(getSpread()));
}

void Frame::OnUpdatePaste(wxUpdateUIEvent& event) {
    // The list decides for itself what it can paste; m_clipboard is asked for the layout alone.
    if (Sort::View* list = getSortView()) return event.Enable(list->canPaste());
    event.Enable(isLayoutShown() && m_clipboard->canPaste());
}

// ---- Deleting and selecting

void Frame::OnDelete(wxCommandEvent&) {
    if (Sort::View* list = getSortView()) list->deleteSelection();
    // The preference for placeholders is read when the command is given and handed to the step,
    // which goes through submit so that it can be undone.
    if (isLayoutShown())
        submit<CanvasCmdDelete>(getSpread(), AppSettings::getInstance().getDeletePlaceholders());
}

void Frame::OnUpdateDelete(wxUpdateUIEvent& event) {
    if (Sort::View* list = getSortView()) return event.Enable(list->hasSelection());
    event.Enable(isLayoutShown() && selectionHasDeletable(getSpread()));
}

void Frame::OnSelectAll(wxCommandEvent&) {
    if (Sort::View* list = getSortView()) list->selectAll();
    if (!isLayoutShown()) return;
    // Changes the selection of the spread directly, with no command submitted, so the canvases are
    // redrawn from here.
    selectAllSelectable(getSpread());
    m_canvasPanel->refreshCanvases();
}

void Frame::OnDeselectAll(wxCommandEvent&) {
    if (Sort::View* list = getSortView()) list->clearSelection();
    if (!isLayoutShown()) return;
    getSpread().clearSelection();
    m_canvasPanel->refreshCanvases();
}

// ---- Preferences

void Frame::OnReplaceMode(wxCommandEvent& event) {
    // The toolkit has already switched the item when the event arrives, so IsChecked is the new
    // state and not the one before the click.
    AppSettings::getInstance().setReplaceMode(event.IsChecked());
}

void Frame::OnUpdateReplaceMode(wxUpdateUIEvent& event) {
    event.Check(AppSettings::getInstance().getReplaceMode());
}

void Frame::OnAlwaysDeletePlaceholder(wxCommandEvent& event) {
    AppSettings::getInstance().setDeletePlaceholders(event.IsChecked());
}

void Frame::OnSnapDragging(wxCommandEvent& event) {
    m_canvasPanel->setSnapDragging(event.IsChecked());
    // The canvas and the control that shows the setting are told separately; without this they
    // could disagree.
    setSnapDraggingChecked(event.IsChecked());
}

}  // namespace Ov
