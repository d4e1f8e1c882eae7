/*
 * Refits the words of pages to changed styles in two passes: the rooms are measured while the old
 * style sheet is current, then the words are fitted into them with the new one. The version for a
 * document does this page by page.
 */
#include "engine/templates/followstyles.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/document/pagewords.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textroom.h"
#include "engine/templates/textplaces.h"
#include "engine/text/stylesheet.h"

namespace Ov {

// `before` is a copy because the swap parks the new styles in it meanwhile.
void followStyles(OvPage& page, const OvDoc& document, int index, StyleSheet before) {
    const OvRect safe = PageArea::of(document, index).safe;
    const bool hasPlaces = index > 0 && std::ranges::none_of(page.objects(), &OvPageObject::isCalendarObject);
    std::vector<std::pair<OvPageObject*, TextRoom>> kept;
    std::swap(*StyleSheet::current(), before);
    for (OvPageObject& object : page.objects()) {
        const bool follows = !object.getText().empty() && !object.getTextStyle().isCustom();
        if (hasPlaces && follows) Template::limitToPlace(object, page, safe);
        const auto room = fitLettersToRoom(object);
        if (!room) continue;
        leaveRoom(object);
        kept.emplace_back(&object, *room);
    }
    // Has to come before any fitting, and nothing may return earlier, or the old styles would stay
    // current.
    std::swap(*StyleSheet::current(), before);
    for (const auto& [object, room] : kept) keepInRoom(*object, room);
    measureWords(page);
    // Others than those of `limitToPlace` are of a design, which keeps them.
    for (const auto& [object, room] : kept) {
        if (hasPlaces && room.breaksWords) leaveNeedlessRoom(*object);
    }
}

void followStyles(OvDoc& document, const StyleSheet& before) {
    const WorkingDocument working(document);
    // Page 0 is included, but `hasPlaces` is false there.
    for (int page = 0; page <= document.getNrPages(); ++page)
        followStyles(document.getPage(page), document, page, before);
}

}  // namespace Ov
