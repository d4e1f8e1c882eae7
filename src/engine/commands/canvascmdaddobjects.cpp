#include "engine/commands/canvascmdaddobjects.h"

#include <climits>

#include "engine/editing/arranging.h"
#include "engine/editing/locks.h"
#include "engine/editing/placing.h"
#include "engine/editing/regions.h"
#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/photoorder.h"
#include "engine/values/rects.h"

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

/// What lay over two pages comes onto one as a whole.
void fitOntoPage(OvPageObject& object, const OvRect& page) {
    const double width = object.getBoundsAt({}).w;
    if (width > page.w) object.scale(page.w / width);
    const OvRect box = object.getBoundsAt({});
    moveBy(object, movedInto(page, box).x - box.x, 0);
}

/// It comes to the side of a spread that it was copied from.
bool keepsSpan(const OvDoc& document, const ClipboardEntry& entry, int target) {
    const int facing = facingPage(document, target);
    const DocType::Base& product = document.getDocType();
    return entry.isSpanned() && facing > 0 && facing == entry.object->getSpan().getNeighbourPage(target) &&
           product.isDoublePageView() && product.canSpanPages();
}

OvPage pageOf(const ClipboardPageMap::Entries& entries) {
    OvPage page;
    for (const ClipboardEntry& entry : entries) page.addObject(*entry.object);
    return page;
}

}  // namespace

CanvasCmdAddObjects::CanvasCmdAddObjects(EditedSpread& spread, const ClipboardPageMap& clipboard,
                                         int pasteCount)
    : CanvasCmd(spread, Changes::pictures),
      m_clipboard(clipboard),
      m_targets(clipboard.findTargets(spread.getCurrentPageIndex(), getDocument())),
      m_pasteCount(pasteCount) {
    for (const int page : m_targets) keepPage(page);
}

bool CanvasCmdAddObjects::run() {
    if (getDocument().lockPasteAnyToPage) return false;
    m_spread.clearSelection();
    Halves reachingIn;
    // Two that come onto one page must not hide each other, nor what is pasted next.
    const bool shareOnePage = m_targets.front() == m_targets.back();
    int copies = m_pasteCount * (shareOnePage ? int(m_targets.size()) : 1);
    for (auto next = m_targets.begin(); const auto& [source, entries] : m_clipboard.pages()) {
        const int target = *next++;
        Halves reachingOut;
        const std::vector<long> numbers = getPhotoNumbersOn(m_spread.getPage(target), pageOf(entries));
        auto number = numbers.begin();
        for (const ClipboardEntry& entry : entries) {
            spanBelow(reachingIn, entry.objectIndex);
            const PlacedObject placed = paste(entry, source, target, copies * offsetPerPaste);
            setPhotoNumber(*placed.object, *number++);
            if (keepsSpan(getDocument(), entry, target))
                reachingOut.emplace(entry.object->getSpan().pointsToIndex, placed);
        }
        spanBelow(reachingIn, INT_MAX);
        reachingIn = std::move(reachingOut);
        if (shareOnePage) ++copies;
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

PlacedObject CanvasCmdAddObjects::paste(const ClipboardEntry& entry, int source, int target, double offset) {
    OvDoc& document = getDocument();
    const auto object = entry.object->clone();
    object->setSpan({});
    unlockCopy(*object);
    // A calendar has a layer of its own for stickers.
    object->setEmbellishmentKind(document.getDocType().getNewEmbellishmentKind());
    // On the other side of a spread it is to leave out another strip.
    if (offset == 0 && target > 0 && !entry.isSpanned() && fillsPage(*object, {document, source}))
        moveToPage(*object, {document, source}, {document, target});
    const Point shift = shiftBetweenPages(document, *object, source, target);
    moveBy(*object, shift.x + offset, shift.y + offset);
    const OvRect page = document.getPageRectRelative(target);
    if (entry.isSpanned() && !keepsSpan(document, entry, target)) fitOntoPage(*object, page);
    keepInSight(*object, page);
    const int index = addObject(m_spread, target, *object);
    return {target, index, m_spread.getObject(target, index)};
}

}  // namespace Ov
