#include "engine/commands/canvascmdaddobjects.h"

#include <climits>

#include "engine/editing/arranging.h"
#include "engine/editing/placing.h"
#include "engine/editing/regions.h"
#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

namespace {

constexpr double offsetPerPaste = 10;

/// The product may say where the objects of a region belong on a page of another kind. Otherwise they keep
/// their place in the safe area, which on the back of a cover lies far to the left.
Point shiftBetweenPages(const OvDoc& document, const OvPageObject& object, int source, int target) {
    if (source == target) return {};
    const ProductRegionList from = getRegions(document, source);
    const ProductRegionList to = getRegions(document, target);
    if (const int region = from.hitTest(getLayoutBox(object)); from.contains(region)) {
        const CopyPasteRule& rule = from.find(region).copyPaste;
        if (const auto destination = rule.findFirstOf(to)) {
            const OvRect& area = to.find(*destination).layoutRect;
            return {area.x - rule.rect.x, area.y - rule.rect.y};
        }
    }
    const double back = document.getDocType().getFirstPageNumber() < 0 ? document.getSafeRect(-1).x : 0;
    return {(target < 0 ? back : 0) - (source < 0 ? back : 0), 0};
}

/// What comes from a larger product, or has been pasted too often, would lie where nobody finds it.
void keepInSight(OvPageObject& object, const OvRect& page) {
    const OvRect box = object.getBoundsAt({});
    if (box.x >= page.x + page.w || box.x + box.w <= page.x)
        moveBy(object, page.x + (page.w - box.w) / 2 - box.x, 0);
    if (box.y >= page.y + page.h || box.y + box.h <= page.y)
        moveBy(object, 0, page.y + (page.h - box.h) / 2 - box.y);
}

/// It comes to the side of a spread that it was copied from.
bool keepsSpan(const OvDoc& document, const ClipboardEntry& entry, int target) {
    const int facing = facingPage(document, target);
    return entry.isSpanned() && facing > 0 && facing == entry.object->getSpan().getNeighbourPage(target) &&
           document.getDocType().canSpanPages();
}

}  // namespace

CanvasCmdAddObjects::CanvasCmdAddObjects(EditedSpread& spread, const ClipboardPageMap& clipboard,
                                         int pasteCount)
    : CanvasCmd(spread, Changes::pictures),
      m_clipboard(clipboard),
      m_firstTarget(clipboard.pasteStart(spread.getCurrentPageIndex(), getDocument())),
      m_pasteCount(pasteCount) {
    const int last = std::min(m_firstTarget + int(clipboard.pages().size()) - 1, getDocument().getNrPages());
    for (int page = m_firstTarget; page <= last; ++page) keepPage(page);
}

bool CanvasCmdAddObjects::run() {
    if (getDocument().lockPasteAnyToPage) return false;
    m_spread.clearSelection();
    Halves reachingIn;
    int target = m_firstTarget;
    for (const auto& [source, entries] : m_clipboard.pages()) {
        if (target > getDocument().getNrPages()) break;
        Halves reachingOut;
        for (const ClipboardEntry& entry : entries) {
            spanBelow(reachingIn, entry.objectIndex);
            const PlacedObject placed = paste(entry, source, target);
            if (keepsSpan(getDocument(), entry, target))
                reachingOut.emplace(entry.object->getSpan().pointsToIndex, placed);
        }
        spanBelow(reachingIn, INT_MAX);
        reachingIn = std::move(reachingOut);
        ++target;
    }
    spanBelow(reachingIn, INT_MAX);
    respanSelection(m_spread);
    return true;
}

void CanvasCmdAddObjects::spanBelow(Halves& halves, int layer) {
    while (!halves.empty() && halves.begin()->first < layer) {
        const PlacedObject half = halves.extract(halves.begin()).mapped();
        const int index = indexOf(m_spread.getPage(half.page), half.object);
        getDocument().spanObject(half.page, index, false, false);
        selectObject(m_spread, half.page, index);
        sortObjectsByKind(m_spread, facingPage(getDocument(), half.page));
    }
}

PlacedObject CanvasCmdAddObjects::paste(const ClipboardEntry& entry, int source, int target) {
    OvDoc& document = getDocument();
    const auto object = entry.object->clone();
    object->setSpan({});
    const Point shift = shiftBetweenPages(document, *object, source, target);
    const double offset = offsetPerPaste * m_pasteCount;
    moveBy(*object, shift.x + offset, shift.y + offset);
    keepInSight(*object, document.getPageRectRelative(target));
    const int index = addObject(m_spread, target, *object);
    return {target, index, m_spread.getObject(target, index)};
}

}  // namespace Ov
