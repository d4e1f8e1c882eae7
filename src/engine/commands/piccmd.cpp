#include "engine/commands/piccmd.h"

#include <deque>

#include "engine/editing/placing.h"
#include "engine/editing/reminders.h"
#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

PicCmd::PicCmd(EditedSpread& spread, int page) : CanvasCmd(spread, Changes::pictures), m_page(page) {
    keepPage(page);
}

PicCmd::~PicCmd() = default;

void PicCmd::addObject(const OvPageObject& object) {
    m_objects.push_back(object.clone());
    m_objects.back()->setSpan({});
}

void PicCmd::takeSnapshot() {
    if (isUndone()) keepPagesAnew();
}

bool PicCmd::isLockedOut(const OvPageObject& object) const {
    const OvDoc& document = getDocument();
    if (object.isBackground() && isBackgroundLocked(m_spread, m_page)) return true;
    if (object.isBackgroundFromPackage()) return document.lockApplyBackgroundToPage;
    return object.isPicture() && document.lockAddPhotoToPage;
}

bool PicCmd::run() {
    m_spread.clearSelection();
    std::deque<const OvPageObject*> targets;
    for (const int index : m_replaced) {
        if (const OvPageObject* target = m_spread.getObject(m_page, index)) targets.push_back(target);
    }
    bool added = false;
    bool addedPicture = false;
    bool addedBackground = false;
    for (const auto& object : std::exchange(m_objects, {})) {
        if (!targets.empty() && object->isPicture() && !object->isBackground()) {
            const OvPageObject* target = targets.front();
            targets.pop_front();
            if (!target->isPlaceholder() && m_spread.isReplaceMode()) confirmReplaceMode(m_spread);
            replaceWithObject(m_spread, m_page, indexOf(m_spread.getPage(m_page), target), *object);
        } else if (isLockedOut(*object)) {
            continue;
        } else {
            if (object->isBackground()) std::erase(targets, getBackground(m_spread, m_page));
            Ov::addObject(m_spread, m_page, *object);
        }
        added = true;
        addedPicture |= object->isPicture();
        addedBackground |= object->isBackground();
    }
    if (!added) return false;

    if (addedPicture) {
        respanSelection(m_spread);
        m_spread.getView().repaint();  // the user sees what the notices speak of
        if (addedBackground) remindOfCoverBackground(m_spread, m_page);
        warnObjectsNearEdge(m_spread, m_page);
    }
    return true;
}

}  // namespace Ov
