/*
 * Places copies of photos and backgrounds on one page. Callers hand over the objects, and may name
 * those to be replaced, before the command is submitted. The run first matches photos with the
 * places they came from, then lets each picture take the next target, and adds what is left over
 * unless a lock forbids it. Notices follow at the end, once the page has been repainted.
 */
#include "engine/commands/piccmd.h"

#include "engine/autolayout/pagedress.h"
#include "engine/editing/placing.h"
#include "engine/editing/reminders.h"
#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"

namespace Ov {

using PageObjects::PicturePlaceHolder;

namespace {

/// The place may know the photo.
void takeIn(const OvPageObject* target, std::unique_ptr<OvPageObject>& object) {
    // Unless the target is a placeholder and the object a plain photo, the object stays as it is.
    // The place builds its result from the photo before the assignment destroys the old object.
    const auto* place = target ? asExactly<PicturePlaceHolder>(*target) : nullptr;
    const auto* photo = asExactly<OvPicture>(*object);
    if (place && photo) object = place->takeIn(*photo);
}

/// The line lies within the photo's room, and mustn't take up too much of it.
void drawLineAround(OvPageObject& photo, const FrameType& line) {
    const OvRect room = photo.getRect();
    // On a photo of 60 by 40 the line has to be thinner than 10, a quarter of the shorter side.
    if (line.style != FrameType::none && photo.canAddOrDeleteFrame() && !photo.hasFrame() &&
        4 * line.width < std::min(room.w, room.h))
        photo.applyFrameType(line, false);
}

}  // namespace

PicCmd::PicCmd(EditedSpread& spread, int page) : CanvasCmd(spread, Changes::pictures), m_page(page) {
    keepPage(page);
}

PicCmd::~PicCmd() = default;

void PicCmd::addObject(const OvPageObject& object) {
    m_objects.push_back(object.clone());
    m_objects.back()->setSpan({});
}

// Asked only for objects that take no target's place. A background from a package answers to the
// background lock alone; a photo used as background still falls under the lock for photos.
bool PicCmd::isLockedOut(const OvPageObject& object) const {
    const OvDoc& document = getDocument();
    if (object.isBackground() && isBackgroundLocked(m_spread, m_page)) return true;
    if (object.isBackgroundFromPackage()) return document.lockApplyBackgroundToPage;
    return object.isPicture() && document.lockAddPhotoToPage;
}

/// A photo that was in one of the places before comes there again, whatever their order.
void PicCmd::sortIntoPlaces(const std::deque<const OvPageObject*>& targets) {
    // With targets A and B and the photos of B and A in that order, the first round swaps them and
    // the second finds its photo in place. The search starts at i, so photos already settled are
    // not moved again. A target without a photo of its own keeps whatever stands there.
    for (size_t i = 0; i < std::min(targets.size(), m_objects.size()); ++i) {
        const auto* place = asExactly<PicturePlaceHolder>(*targets[i]);
        const auto own = std::find_if(m_objects.begin() + i, m_objects.end(), [&](const auto& object) {
            const auto* photo = asExactly<OvPicture>(*object);
            return place && photo && place->isPlaceOf(*photo);
        });
        if (own != m_objects.end()) std::swap(*own, m_objects[i]);
    }
}

bool PicCmd::run() {
    m_spread.clearSelection();
    std::deque<const OvPageObject*> targets;
    for (const int index : m_replaced) {
        // Indices without an object, such as negative ones, drop out here, so the targets close up
        // and the next picture takes the next real one.
        if (const OvPageObject* target = m_spread.getObject(m_page, index)) targets.push_back(target);
    }
    sortIntoPlaces(targets);
    // Has to be read before the loop, which empties the list.
    const bool comeTogether = m_objects.size() > 1;
    const FrameType line = findUsualLine(getDocument(), m_page);
    bool added = false;
    bool addedPicture = false;
    bool addedBackground = false;
    for (auto& object : std::exchange(m_objects, {})) {
        if (!targets.empty() && object->isPicture() && !object->isBackground()) {
            const OvPageObject* target = targets.front();
            targets.pop_front();
            if (!target->isPlaceholder() && m_spread.isReplaceMode()) confirmReplaceMode(m_spread);
            takeIn(target, object);
            // The index is looked up now because the numbers in m_replaced were taken before
            // earlier rounds changed the page.
            replaceWithObject(m_spread, m_page, indexOf(m_spread.getPage(m_page), target), *object, -1,
                              comeTogether);
        } else if (isLockedOut(*object)) {
            continue;
        } else {
            if (object->isBackground()) {
                const OvPageObject* background = getBackground(m_spread, m_page);
                takeIn(background, object);
                // The old background is dealt with here, so no later picture may be paired with
                // it.
                std::erase(targets, background);
            } else {
                drawLineAround(*object, line);
            }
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
