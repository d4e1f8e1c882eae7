// The Photos menu: Auto Enhance, frames, cropping and photos over two pages.
#include <wx/utils.h>

#include "app/controller/frame.h"
#include "app/dialogs/messageboxes.h"
#include "app/layout/canvaspanel.h"
#include "app/sort/view.h"
#include "engine/commands/bookautocolourcorrectioncmd.h"
#include "engine/commands/editactions.h"
#include "engine/commands/selectedpicturesautocolourcorrectioncmd.h"
#include "engine/editing/queries.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

namespace {

bool confirmForAllPhotos(wxWindow* parent, const wxString& question) {
    return confirm(PartnerTextVariables::translate(question), "Auto Enhance", parent);
}

}  // namespace

// ---- Auto Enhance

bool Frame::areSelectedPicturesEnhanced() const {
    if (Sort::View* list = getSortView()) return list->isSelectionCorrected();
    if (!isLayoutShown()) return false;
    const int photos = countSelectedCanApplyEffects(getSpread());
    return photos > 0 && countSelectedWithAutoColourCorrection(getSpread()) >= photos;
}

void Frame::OnEnhanced(wxCommandEvent&) {
    if (Sort::View* list = getSortView()) list->autoEnhanceSelected(!list->isSelectionCorrected());
    if (!isLayoutShown()) return;
    submit<SelectedPicturesAutoColourCorrectionCmd>(getSpread(), !areSelectedPicturesEnhanced());
    m_canvasPanel->SetFocus();
}

void Frame::OnUpdateEnhanced(wxUpdateUIEvent& event) {
    const Sort::View* list = getSortView();
    event.Enable(list ? list->hasSelectedCorrectable()
                      : isLayoutShown() && selectionCanApplyEffects(getSpread()));
    event.Check(areSelectedPicturesEnhanced());
}

void Frame::enhanceAllPhotos(bool on) {
    const wxBusyCursor busy;
    if (Sort::View* list = getSortView()) list->autoEnhanceAll(on);
    if (isLayoutShown()) submit<BookAutoColourCorrectionCmd>(getSpread(), on);
}

void Frame::OnApplyToAll(wxCommandEvent&) {
    if (confirmForAllPhotos(this, "Apply Auto Enhance to all photos in all layouts?")) enhanceAllPhotos(true);
}

void Frame::OnClearAll(wxCommandEvent&) {
    if (confirmForAllPhotos(this, "Clear Auto Enhance from all photos in all layouts?"))
        enhanceAllPhotos(false);
}

void Frame::OnUpdateAutoEnhanceAll(wxUpdateUIEvent& event) {
    if (Sort::View* list = getSortView()) return event.Enable(list->getList().hasColourCorrectable());
    event.Enable(isLayoutShown() && windowDocument()->anyObjectCanApplyEffects());
}

void Frame::OnAlwaysApplyToNewPhotos(wxCommandEvent& event) {
    AppSettings::getInstance().setACCApplyToNewPhotos(event.IsChecked());
}

void Frame::OnUpdateAlwaysApplyToNewPhotos(wxUpdateUIEvent& event) {
    event.Check(AppSettings::getInstance().getACCApplyToNewPhotos());
}

// ---- Frames, cropping, spans

void Frame::setLastFrame(const FrameType& frame) {
    m_lastFrame = std::make_unique<FrameType>(frame);
}

void Frame::OnApplyLastFrame(wxCommandEvent&) {
    if (m_lastFrame) applyFrameToSelection(getSpread(), *m_lastFrame);
}

void Frame::OnUpdateApplyLastFrame(wxUpdateUIEvent& event) {
    event.Enable(m_lastFrame && isLayoutShown() && selectionHasPicture(getSpread()));
}

void Frame::OnClearFrame(wxCommandEvent&) {
    applyFrameToSelection(getSpread(), {});
}

void Frame::OnUpdateClearFrame(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && selectionHasFrame(getSpread()));
}

void Frame::OnClearCropping(wxCommandEvent&) {
    if (selectionHasPicture(getSpread())) clearCropping(getSpread());
}

void Frame::OnUpdateClearCropping(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && selectionHasCropping(getSpread()));
}

void Frame::OnSpanPages(wxCommandEvent&) {
    spanSelection(getSpread());
}

void Frame::OnUpdateSpanPages(wxUpdateUIEvent& event) {
    const bool isOnPages = m_activeTab == MainTab::layout;
    event.Enable(isOnPages && canSpanSelection(getSpread()));
    event.Check(isOnPages && isFirstSelectedSpanned(getSpread()));
}

}  // namespace Ov
