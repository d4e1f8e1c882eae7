// The Layout menu: turning, aligning, layering, sizing and spacing the selection, and backgrounds.
#include "app/controller/frame.h"
#include "app/layout/canvaspanel.h"
#include "app/sort/sortpanel.h"
#include "app/sort/view.h"
#include "app/widgets/commandid.h"
#include "engine/commands/canvascmdabsalign.h"
#include "engine/commands/canvascmdlayering.h"
#include "engine/commands/canvascmdmirrorlayout.h"
#include "engine/commands/canvascmdpicfill.h"
#include "engine/commands/canvascmdrelalign.h"
#include "engine/commands/canvascmdrotate.h"
#include "engine/commands/canvascmdsetbackground.h"
#include "engine/commands/canvascmdsizeto.h"
#include "engine/commands/canvascmdspacelayout.h"
#include "engine/commands/canvascmdtidypage.h"
#include "engine/commands/editactions.h"
#include "engine/editing/queries.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

namespace {

static_assert(int(PageAlignment::topLeft) == CommandId::alignToPageTopLeft &&
              int(PageAlignment::right) == CommandId::alignToPageRight &&
              int(RelativeAlignment::horizontalCentre) == CommandId::centreHorizontally);

const std::map<int, double> degreesOfCommand{
    {CommandId::rotateRight, 90}, {CommandId::rotateRightButton, 90}, {CommandId::rotateRightFinely, 1},
    {CommandId::rotateLeft, -90}, {CommandId::rotateLeftButton, -90}, {CommandId::rotateLeftFinely, -1}};
const std::map<int, Layering> layeringOfCommand{{CommandId::bringToFront, Layering::bringToFront},
                                                {CommandId::bringForward, Layering::bringForward},
                                                {CommandId::sendBackward, Layering::sendBackward},
                                                {CommandId::sendToBack, Layering::sendToBack}};
const std::map<int, Filling> fillingOfCommand{{CommandId::fitPage, Filling::fitPage},
                                              {CommandId::fillSafeArea, Filling::fillSafeArea},
                                              {CommandId::fitSafeArea, Filling::fitSafeArea}};
const std::map<int, SizeTo> modelOfCommand{
    {CommandId::sizeToLargest, SizeTo::largest}, {CommandId::sizeToSmallest, SizeTo::smallest},
    {CommandId::sizeToWidest, SizeTo::widest},   {CommandId::sizeToNarrowest, SizeTo::narrowest},
    {CommandId::sizeToTallest, SizeTo::tallest}, {CommandId::sizeToShortest, SizeTo::shortest}};
const std::map<int, Spacing> spacingOfCommand{{CommandId::equalHorizontalSpacing, Spacing::equalHorizontal},
                                              {CommandId::equalVerticalSpacing, Spacing::equalVertical},
                                              {CommandId::clearHorizontalSpacing, Spacing::clearHorizontal},
                                              {CommandId::clearVerticalSpacing, Spacing::clearVertical}};

bool canFillOrFit(const EditedSpread& spread) {
    return spread.getDocument().getDocType().canSizeObjects() && isOnePicturePerSelectedPage(spread);
}

bool canSizeToEachOther(const EditedSpread& spread) {
    return spread.getDocument().getDocType().canSizeObjects() && countSelectedResizable(spread) >= 2 &&
           (selectionHasPicture(spread) || selectionHasPlaceholder(spread)) && !selectionHasText(spread);
}

}  // namespace

// ---- Turning

void Frame::OnRotate(wxCommandEvent& event) {
    if (getSortView()) return m_sortPanel->rotatePhotos(degreesOfCommand.at(event.GetId()) > 0);
    if (!isLayoutShown() || !getSpread().hasSelection()) return;
    submit<CanvasCmdRotate>(getSpread(), degreesOfCommand.at(event.GetId()), true);
    m_canvasPanel->SetFocus();
}

void Frame::OnUpdateRotate(wxUpdateUIEvent& event) {
    if (Sort::View* list = getSortView()) return event.Enable(list->getPicCount() > 0);
    event.Enable(isLayoutShown() && selectionHasRotatable(getSpread()));
}

void Frame::OnResetRotation(wxCommandEvent&) {
    if (isLayoutShown() && getSpread().hasSelection()) submit<CanvasCmdRotate>(getSpread(), 0, false);
}

void Frame::OnUpdateResetRotation(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && selectionHasRotation(getSpread()));
}

// ---- Aligning

void Frame::OnAlignToPage(wxCommandEvent& event) {
    const bool asGroup =
        AppSettings::getInstance().getAdjustSelectionAsGroup() && selectionHasSeveralInOneRegion(getSpread());
    submit<CanvasCmdAbsAlign>(getSpread(), PageAlignment(event.GetId()), asGroup);
}

void Frame::OnUpdateAlignToPageEdges(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && selectionCanMoveFreely(getSpread()));
}

void Frame::OnUpdateAlignToPageCorners(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && selectionCanMoveFreelyUnspanned(getSpread()));
}

void Frame::OnRelativeAlign(wxCommandEvent& event) {
    submit<CanvasCmdRelAlign>(getSpread(), RelativeAlignment(event.GetId()));
}

void Frame::OnUpdateRelativeAlign(wxUpdateUIEvent& event) {
    const EditedSpread& spread = getSpread();
    // A single page doesn't show where the other half of a photo would go.
    event.Enable(isLayoutShown() && hasSeveralMovableSelected(spread) &&
                 (spread.isCurrentPageSpread() || !selectionHasSpanned(spread)));
}

void Frame::OnSnapAll(wxCommandEvent&) {
    submit<CanvasCmdTidyPage>(getSpread());
}

void Frame::OnUpdateSnapAll(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && countMovableUnspannedOnShownPages(getSpread()) > 1);
}

void Frame::OnMirrorLayout(wxCommandEvent&) {
    submit<CanvasCmdMirrorLayout>(getSpread());
}

void Frame::OnUpdateMirrorLayout(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && currentPageHasAlignable(getSpread()) &&
                 (getCurrentPageIndex() > 0 || !windowDocument()->getDocType().isCoverWrapAround()));
}

void Frame::OnSpacing(wxCommandEvent& event) {
    const Spacing spacing = spacingOfCommand.at(event.GetId());
    if (wouldSpacingOverflow(getSpread(), spacing)) {
        postNotice(
            PartnerTextVariables::translate("This will result in some photos being moved off the page.\n\n"
                                            "Try moving the photos or selecting fewer."),
            PartnerTextVariables::translate("Warning"));
        return;
    }
    submit<CanvasCmdSpaceLayout>(getSpread(), spacing);
}

void Frame::OnUpdateSpacing(wxUpdateUIEvent& event) {
    const int id = event.GetId();
    const bool isEqual = id == CommandId::equalHorizontalSpacing || id == CommandId::equalVerticalSpacing;
    event.Enable(isLayoutShown() && hasMoreMoveUnlockedThan(getSpread(), isEqual ? 2 : 1));
}

// ---- Layers and backgrounds

void Frame::OnLayering(wxCommandEvent& event) {
    submit<CanvasCmdLayering>(getSpread(), layeringOfCommand.at(event.GetId()));
}

void Frame::OnUpdateBringForward(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && selectionCanBringForward(getSpread()));
}

void Frame::OnUpdateSendBackward(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && selectionCanChangeLayer(getSpread()));
}

void Frame::OnSetAsBackground(wxCommandEvent&) {
    if (Sort::View* list = getSortView()) list->requestBackgroundToggleForSelection();
    if (isLayoutShown()) submit<CanvasCmdSetBackground>(getSpread(), CanvasCmdSetBackground::Mode::set);
}

void Frame::OnUpdateSetAsBackground(wxUpdateUIEvent& event) {
    if (Sort::View* list = getSortView()) {
        return event.Enable(list->getSelectedItem() && !list->getSelectedItem()->isBackground());
    }
    event.Enable(isLayoutShown() && selectionCanSetAsBackground(getSpread()));
}

void Frame::OnClearBackgroundImage(wxCommandEvent&) {
    if (Sort::View* list = getSortView()) list->requestBackgroundToggleForSelection();
    if (isLayoutShown()) submit<CanvasCmdSetBackground>(getSpread(), CanvasCmdSetBackground::Mode::clear);
}

void Frame::OnUpdateClearBackgroundImage(wxUpdateUIEvent& event) {
    if (Sort::View* list = getSortView()) {
        return event.Enable(list->getSelectedItem() && list->getSelectedItem()->isBackground());
    }
    event.Enable(isLayoutShown() && canClearBackground(getSpread()));
}

// ---- Sizing

void Frame::OnFillPage(wxCommandEvent&) {
    fillPage(getSpread());
}

void Frame::OnFillOrFit(wxCommandEvent& event) {
    submit<CanvasCmdPicFill>(getSpread(), fillingOfCommand.at(event.GetId()));
}

void Frame::OnUpdateFillFit(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && canFillOrFit(getSpread()));
}

void Frame::OnSizeTo(wxCommandEvent& event) {
    submit<CanvasCmdSizeTo>(getSpread(), modelOfCommand.at(event.GetId()));
}

void Frame::OnUpdateSizeTo(wxUpdateUIEvent& event) {
    event.Enable(isLayoutShown() && canSizeToEachOther(getSpread()));
}

void Frame::OnUpdateSizeToMenu(wxUpdateUIEvent& event) {
    const EditedSpread& spread = getSpread();
    event.Enable(isLayoutShown() &&
                 (canFillOrFit(spread) || (canSizeToEachOther(spread) && !selectionHasSpanned(spread))));
}

}  // namespace Ov
