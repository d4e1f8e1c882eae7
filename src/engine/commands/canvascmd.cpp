/*
 * Keeps copies of just those pages that a command may touch, by page index, and swaps them with
 * the document's for undo and redo. The constructor keeps the current page and its facing one;
 * derived commands add others through keepPage before they change anything. Afterwards settle
 * compares the copies with the pages in place to find out whether there is a step at all.
 */
#include "engine/commands/canvascmd.h"

#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagewords.h"

namespace Ov {

CanvasCmd::CanvasCmd(EditedSpread& spread, Changes changes, Kind kind)
    : SnapshotCmd(spread, kind), m_changes(changes) {
    keepPage(spread.getCurrentPageIndex());
}

void CanvasCmd::keepPage(int page) {
    OvDoc& document = getDocument();
    const auto keep = [&](int index) {
        // A page that is kept already stays as it was first copied, and its locks are not added
        // twice.
        if (m_pages.try_emplace(index, document.getPage(index)).second)
            m_locks.addPage(index, document.getPage(index));
    };
    // The back of a cover has a negative index and is kept with page 0: -1 becomes 0. The facing
    // page is still looked up by the index as given, and 0 there means none.
    keep(std::max(page, 0));
    if (const int facing = facingPage(document, page)) keep(facing);
}

bool CanvasCmd::settle() {
    bool changed = false;
    for (const auto& [index, page] : getPagesInPlace()) {
        if (page->hasSameContent(m_pages.at(index))) continue;
        page->setNeedsLayout(false);
        measureWords(*page);
        changed = true;
    }
    if (!changed) return false;
    // The pages shown lose the flag even if they stayed the same themselves, but only once
    // something has changed.
    for (const int page : m_spread.getShownPages()) m_spread.getPage(page).setNeedsLayout(false);
    return true;
}

void CanvasCmd::exchangePages() {
    // The copies now hold what was in place, so the same call serves both directions.
    for (const auto& [index, page] : getPagesInPlace()) std::swap(m_pages.at(index), *page);
}

NumberedPages CanvasCmd::getPagesInPlace() const {
    NumberedPages pages;
    for (const auto& [index, kept] : m_pages) {
        // A kept index beyond the document's last page is passed over, as there is no page to
        // fetch.
        if (index <= getDocument().getNrPages()) pages.emplace(index, &getDocument().getPage(index));
    }
    return pages;
}

NumberedPages CanvasCmd::getKeptPages() {
    NumberedPages pages;
    for (auto& [index, page] : m_pages) pages.emplace(index, &page);
    return pages;
}

EditedParts CanvasCmd::getEditedParts() const {
    EditedParts parts;
    for (const auto& [index, page] : m_pages) parts.pages.insert(index);
    // A photo that comes onto the gutter or off it counts on its page no longer, or again.
    parts.pictures =
        m_changes == Changes::pictures || std::ranges::any_of(getPagesInPlace(), [this](const auto& page) {
            return page.second->countPlaceholders() != m_pages.at(page.first).countPlaceholders();
        });
    return parts;
}

}  // namespace Ov
