/*
 * Narrows the selection to photos that the chosen direction can change, picks one and lets the
 * document span or unspan it by page and index.
 */
#include "engine/commands/canvascmdspanphoto.h"

#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

bool CanvasCmdSpanPhoto::run() {
    std::vector<PlacedObject> photos = m_spread.getSelected();
    std::erase_if(photos, [this](const PlacedObject& placed) {
        return m_span ? !placed.object->canSpan() || isSpanned(*placed.object) : !isSpanned(*placed.object);
    });
    // Nothing to change still counts as success, and front() below needs at least one photo.
    if (photos.empty()) return true;
    // Of two selected halves the one on the current page stays.
    const auto current = std::ranges::find(photos, m_spread.getCurrentPageIndex(), &PlacedObject::page);
    const PlacedObject photo = current != photos.end() ? *current : photos.front();
    if (m_span) {
        getDocument().spanObject(photo.page, photo.index, true, false);
        // The photo is selected anew only after spanning.
        selectObject(m_spread, photo.page, photo.index);
    } else {
        getDocument().unSpanPicture(photo.page, photo.index, false);
    }
    return true;
}

}  // namespace Ov
