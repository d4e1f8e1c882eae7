/*
 * Moves the selected objects of a row or column so that the gaps between them are equal or gone.
 * They are measured in coordinates of the whole spread and sorted by where they start, and the
 * moves are worked out from these first measurements. A row can carry objects over the gutter, so
 * the halves of photos are put right afterwards.
 */
#include "engine/editing/spacing.h"

#include "engine/editing/aligning.h"
#include "engine/editing/arranging.h"
#include "engine/editing/spans.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

namespace {

/// An object and what it covers along the row or column.
struct Member {
    double end() const { return start + length; }

    PlacedObject placed;
    double start;
    double length;
};

bool isHorizontal(Spacing spacing) {
    return spacing == Spacing::equalHorizontal || spacing == Spacing::clearHorizontal;
}

bool isEqual(Spacing spacing) {
    return spacing == Spacing::equalHorizontal || spacing == Spacing::equalVertical;
}

std::vector<Member> lineUp(const EditedSpread& spread, bool horizontal) {
    std::vector<Member> members;
    for (const PlacedObject& placed : getSelectedOnce(spread)) {
        // Locked objects neither move nor count towards the room or the lengths.
        if (!placed.object->isMoveUnlocked()) continue;
        const OvRect bounds = toSpread(spread, placed.page, placed.object->getBoundsAt({}));
        members.push_back(horizontal ? Member{placed, bounds.x, bounds.w}
                                     : Member{placed, bounds.y, bounds.h});
    }
    std::ranges::stable_sort(members, {}, &Member::start);
    return members;
}

double totalLength(const std::vector<Member>& members) {
    double total = 0;
    for (const Member& member : members) total += member.length;
    return total;
}

double farEdge(const EditedSpread& spread, bool horizontal) {
    const OvDoc& document = spread.getDocument();
    const int page = spread.getLastShownPage();
    const OvRect rect = toSpread(spread, page, document.getPageRectRelative(page));
    if (!horizontal) return rect.y + rect.h;
    // If the last page shown is a left one, its overlap at the gutter is not counted as room.
    return rect.x + rect.w - (document.isLeftPage(page) ? document.getSpanOverlap(page) : 0);
}

}  // namespace

void spaceSelection(EditedSpread& spread, Spacing spacing) {
    const bool horizontal = isHorizontal(spacing);
    const std::vector<Member> members = lineUp(spread, horizontal);
    if (members.size() < 2) return;

    // The object that starts last need not reach farthest, so the far end is sought among all of
    // them.
    const double room = std::ranges::max(members, {}, &Member::end).end() - members.front().start;
    // Objects at 0 to 20, 30 to 50 and 90 to 100 have a room of 100 and lengths of 50, so the gap
    // is 25 and the second moves to 45. If the lengths exceed the room, the gap is negative and
    // the objects overlap evenly.
    const double gap = isEqual(spacing) ? (room - totalLength(members)) / double(members.size() - 1) : 0;
    double place = members.front().end() + gap;
    for (const Member& member : members | std::views::drop(1)) {
        const double distance = place - member.start;
        moveObjectBy(spread, member.placed, horizontal ? distance : 0, horizontal ? 0 : distance);
        place += member.length + gap;
    }

    if (!horizontal) return;
    // Handing over skips photos that have two halves, so it must come after halves have been added
    // and removed.
    spanSelectionInSpread(spread);
    for (const int page : spread.getShownPages()) unspanObjectsOffGutter(spread, page);
    handOverToFacingPage(spread);
}

bool wouldSpacingOverflow(const EditedSpread& spread, Spacing spacing) {
    const std::vector<Member> members = lineUp(spread, isHorizontal(spacing));
    if (isEqual(spacing) || members.empty()) return false;
    // Only the start of the last object counts: from 10, with lengths of 40, 50 and 30, it would
    // begin at 100.
    const double lastStart = members.front().start + totalLength(members) - members.back().length;
    return lastStart >= farEdge(spread, isHorizontal(spacing));
}

}  // namespace Ov
