#include "engine/commands/canvascmdmovepageobjects.h"

#include "engine/editing/placing.h"
#include "engine/editing/reminders.h"
#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/calendar/monthlayout.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"

namespace Ov {

bool CanvasCmdMovePageObjects::run() {
    if (!m_source || !m_destination) return true;
    const int sourcePage = m_source->page;
    const int targetPage = m_destination->page;
    // They are held by pointer: indexes shift when other halves come and go.
    const OvPageObject* source = m_spread.getPage(sourcePage).getObject(m_source->index);
    const OvPageObject* target = m_spread.getPage(targetPage).getObject(m_destination->index);
    if (source == target || getDocument().getSpanPartnerOf(sourcePage, *source) == target) return true;
    const auto sourceIndex = [&] { return indexOf(m_spread.getPage(sourcePage), source); };
    const auto targetIndex = [&] { return indexOf(m_spread.getPage(targetPage), target); };

    handOverWords();
    const bool swaps = m_spread.isReplaceMode();
    if (swaps && !target->isPlaceholder()) confirmSwapMode(m_spread);

    // No command would bring back the place in a day.
    const bool isFromDay = isCalendarSlot(source->getObjectType());
    const OvPageObject* arrived = source;
    // The next photo of a month takes its place whole, and leaves none behind that would lie on it.
    const auto isNextOfMonth = [&] {
        return target->isPlaceholder() &&
               findRoomForNext(getDocument(), m_spread.getPage(targetPage), *target, *source).has_value();
    };
    if (sourcePage == targetPage && swaps && !isNextOfMonth()) {
        swapObjects(m_spread, sourcePage, sourceIndex(), targetIndex());
    } else if (sourcePage == targetPage && !isFromDay) {
        arrived = m_spread.getObject(
            targetPage, replaceWithObject(m_spread, targetPage, targetIndex(), *source, sourceIndex()));
    } else {
        const auto displaced = target->clone();
        arrived =
            m_spread.getObject(targetPage, replaceWithObject(m_spread, targetPage, targetIndex(), *source));
        if (swaps || isFromDay) {
            replaceWithObject(m_spread, sourcePage, sourceIndex(), *displaced);
        } else {
            removeObject(m_spread, sourcePage, sourceIndex());
        }
    }
    m_spread.clearSelection();
    selectObject(m_spread, targetPage, indexOf(m_spread.getPage(targetPage), arrived));
    unspanObjectsOffGutter(m_spread);
    return true;
}

/// The place may go where the photo was, and has nothing left to give there.
void CanvasCmdMovePageObjects::handOverWords() {
    auto* photo = asExactly<OvPicture>(*m_spread.getPage(m_source->page).getObject(m_source->index));
    auto* place = asExactly<PageObjects::PicturePlaceHolder>(
        *m_spread.getPage(m_destination->page).getObject(m_destination->index));
    if (place && photo && place->giveWordsTo(*photo)) place->forgetPhoto();
}

EditedParts CanvasCmdMovePageObjects::getEditedParts() const {
    EditedParts parts = CanvasCmd::getEditedParts();
    parts.pictures |= m_source && m_destination;
    return parts;
}

}  // namespace Ov
