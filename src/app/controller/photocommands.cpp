// Those of the Photos menu that need the window: Auto Enhance and the last frame.
#include <wx/utils.h>

#include "app/controller/frame.h"
#include "app/dialogs/messageboxes.h"
#include "app/layout/canvaspanel.h"
#include "app/sort/view.h"
#include "engine/commands/editactions.h"
#include "engine/commands/edits.h"
#include "engine/editing/arranging.h"
#include "engine/editing/queries.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

bool confirmForAllPhotos(wxWindow* parent, const wxString& question) {
    return confirm(translate(question), "Auto Enhance", parent);
}

}  // namespace

// ---- Auto Enhance

bool Frame::areSelectedPicturesEnhanced() const {
    // A sort view, if there is one, answers for its own selection; otherwise the spread does.
    if (Sort::View* list = getSortView()) return list->isSelectionCorrected();
    if (!isLayoutShown()) return false;
    // An empty selection counts as not enhanced, and so does a mixed one: with 3 photos of which 2
    // are corrected the answer is false, and the next toggle switches correction on.
    const int photos = countSelectedCanApplyEffects(getSpread());
    return photos > 0 && countSelectedWithAutoColourCorrection(getSpread()) >= photos;
}

void Frame::OnEnhanced(wxCommandEvent&) {
    if (Sort::View* list = getSortView()) list->autoEnhanceSelected(!list->isSelectionCorrected());
    if (!isLayoutShown()) return;
    // The new state is the opposite of the present one, worked out before changePictures touches
    // the selection.
    changePictures(getSpread(), setSelectionAutoColourCorrection, !areSelectedPicturesEnhanced());
    m_canvasPanel->SetFocus();
}

void Frame::OnUpdateEnhanced(wxUpdateUIEvent& event) {
    const Sort::View* list = getSortView();
    event.Enable(list ? list->hasSelectedCorrectable()
                      : isLayoutShown() && selectionCanApplyEffects(getSpread()));
    // The toggle asks the same question, so a tick means that the next click clears the
    // enhancement.
    event.Check(areSelectedPicturesEnhanced());
}

void Frame::enhanceAllPhotos(bool on) {
    // The busy cursor lasts until the function returns, on either path.
    const wxBusyCursor busy;
    if (Sort::View* list = getSortView()) list->autoEnhanceAll(on);
    if (!isLayoutShown()) return;
    changeBook(getSpread(), "apply Auto Colour Correction to all the photos",
               on ? &OvDoc::enableAutoColourCorrection : &OvDoc::disableAutoColourCorrection);
}

void Frame::OnApplyToAll(wxCommandEvent&) {
    if (confirmForAllPhotos(this, "Apply Auto Enhance to all photos in all layouts?")) enhanceAllPhotos(true);
}

void Frame::OnClearAll(wxCommandEvent&) {
    if (confirmForAllPhotos(this, "Clear Auto Enhance from all photos in all layouts?"))
        enhanceAllPhotos(false);
}

void Frame::OnUpdateAutoEnhanceAll(wxUpdateUIEvent& event) {
    // The whole list or document is asked here, not the selection, because the commands apply to
    // all photos.
    if (Sort::View* list = getSortView()) return event.Enable(list->getList().hasColourCorrectable());
    event.Enable(isLayoutShown() && windowDocument()->anyObjectCanApplyEffects());
}

void Frame::OnAlwaysApplyToNewPhotos(wxCommandEvent& event) {
    // IsChecked tells the state after the click, so it can be stored as it is.
    AppSettings::getInstance().setACCApplyToNewPhotos(event.IsChecked());
}

void Frame::OnUpdateAlwaysApplyToNewPhotos(wxUpdateUIEvent& event) {
    event.Check(AppSettings::getInstance().getACCApplyToNewPhotos());
}

// ---- The last frame

void Frame::setLastFrame(const FrameType& frame) {
    // Keeps a copy, so the caller's frame may change or go away. A later call frees the earlier
    // copy.
    m_lastFrame = std::make_unique<FrameType>(frame);
}

void Frame::OnApplyLastFrame(wxCommandEvent&) {
    // Null until setLastFrame has been called; the update handler greys the command in that case
    // too.
    if (m_lastFrame) applyFrameToSelection(getSpread(), *m_lastFrame);
}

void Frame::OnUpdateApplyLastFrame(wxUpdateUIEvent& event) {
    event.Enable(m_lastFrame && isLayoutShown() && selectionHasPicture(getSpread()));
}

}  // namespace Ov
