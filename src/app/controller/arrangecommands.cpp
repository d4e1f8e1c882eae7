// Those of the Layout menu that have a meaning in the Sort tab, too: turning photos and backgrounds.
#include <map>

#include "app/controller/frame.h"
#include "app/layout/canvaspanel.h"
#include "app/sort/sortpanel.h"
#include "app/sort/view.h"
#include "app/widgets/commandid.h"
#include "engine/commands/canvascmdsetbackground.h"
#include "engine/commands/edits.h"
#include "engine/editing/arranging.h"
#include "engine/editing/queries.h"

namespace Ov {

namespace {

// The sign gives the direction, and the size tells a quarter turn from a fine one. OnRotate looks
// its command up with at(), which throws for a missing id, so a new rotate command needs an entry
// here.
const std::map<int, double> degreesOfCommand{
    {CommandId::rotateRight, 90}, {CommandId::rotateRightButton, 90}, {CommandId::rotateRightFinely, 1},
    {CommandId::rotateLeft, -90}, {CommandId::rotateLeftButton, -90}, {CommandId::rotateLeftFinely, -1}};

}  // namespace

void Frame::OnRotate(wxCommandEvent& event) {
    // Only the sign gets through: 90 gives true and -90 false. A fine turn of 1 would look just
    // like 90, which is why OnUpdateRotate disables the fine commands here.
    if (getSortView()) return m_sortPanel->rotatePhotos(degreesOfCommand.at(event.GetId()) > 0);
    if (!isLayoutShown() || !getSpread().hasSelection()) return;
    changePages(getSpread(), turnSelection, degreesOfCommand.at(event.GetId()), true);
    m_canvasPanel->SetFocus();
}

void Frame::OnUpdateRotate(wxUpdateUIEvent& event) {
    if (Sort::View* list = getSortView()) {
        // Unlike at(), find() lets an id without an entry pass, and it then counts as not fine.
        const auto degrees = degreesOfCommand.find(event.GetId());
        const bool isFine = degrees != degreesOfCommand.end() && std::abs(degrees->second) == 1;
        return event.Enable(list->getPicCount() > 0 && !isFine);  // it knows quarter turns only
    }
    event.Enable(isLayoutShown() && selectionHasRotatable(getSpread()));
}

void Frame::OnSetAsBackground(wxCommandEvent&) {
    // The Sort tab knows only a toggle, so setting and clearing send the same request. The update
    // handlers keep them apart: setting is enabled for a photo that isn't the background, clearing
    // for one that is.
    if (Sort::View* list = getSortView()) list->requestBackgroundToggleForSelection();
    if (isLayoutShown()) submit<CanvasCmdSetBackground>(getSpread(), CanvasCmdSetBackground::Mode::set);
}

void Frame::OnUpdateSetAsBackground(wxUpdateUIEvent& event) {
    if (Sort::View* list = getSortView()) {
        // Null when nothing is selected, which disables the command.
        const Sort::PageItem* item = list->getSelectedItem();
        return event.Enable(item && !item->isBackground() && item->canBecomeBackground());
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
    // In the Layout tab the spread decides instead of a single item.
    event.Enable(isLayoutShown() && canClearBackground(getSpread()));
}

}  // namespace Ov
