/*
 * Turns media items into pictures and adds them to one page, all as one step. Items whose kind is
 * locked, or that yield no picture, are passed over one by one, so the rest still arrive.
 */
#include "engine/commands/mediaitemaddcmd.h"

#include "engine/editing/placing.h"
#include "engine/editing/reminders.h"
#include "engine/editing/spans.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/templates/itempictures.h"

namespace Ov {

bool MediaItemAddCmd::run() {
    constexpr double step = 10;  // millimetres, so that none hides the one before
    const OvDoc& document = getDocument();
    m_spread.clearSelection();
    int placed = 0;
    bool addedBackground = false;
    for (const auto& item : m_items.getItems()) {
        const auto picture = Media::makePicture(*item, document.getDocType());
        if (!picture) continue;
        if (picture->isBackground()) {
            if (document.lockApplyBackgroundToPage || isBackgroundLocked(m_spread, m_page)) continue;
            addedBackground = true;
        } else {
            if (document.lockAddEmbToPage) continue;
            const OvRect size = picture->getRect();
            // The first picture is centred on the point, the second 10 mm further along both axes,
            // the third 20. Skipped items and backgrounds don't advance the count.
            const double offset = step * placed++;
            picture->setRect(
                {m_point.x + offset - size.w / 2, m_point.y + offset - size.h / 2, size.w, size.h});
        }
        addObject(m_spread, m_page, *picture);
    }
    // The selection is already cleared by now; answering false lets the base put it back.
    if (placed == 0 && !addedBackground) return false;

    respanSelection(m_spread);
    if (addedBackground) {
        m_spread.getView().repaint();  // the user sees what the notice speaks of
        remindOfCoverBackground(m_spread, m_page);
    }
    return true;
}

}  // namespace Ov
