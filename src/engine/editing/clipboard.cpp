/*
 * Keeps copies of the selected objects, sorted by source page and index, and works out where a
 * paste should put them. copySelection refills the page map, findTargets turns the source pages
 * into target pages, and countPaste tracks repeated pastes on one page. The page noted at copying
 * must be a first target as findTargets gives it, or the count would start wrong.
 */
#include "engine/editing/clipboard.h"

#include "engine/core/messagetext.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/platform/guithread.h"
#include "engine/settings/translate.h"

namespace Ov {

// The clone keeps the copy as it was, whatever happens to the object on the page later.
ClipboardEntry::ClipboardEntry(const OvPageObject& object, int objectIndex)
    : objectIndex(objectIndex), object(object.clone()) {}

bool ClipboardEntry::isSpanned() const {
    return Ov::isSpanned(*object);
}

void ClipboardPageMap::add(int page, const ClipboardEntry& entry) {
    const auto neighbour = m_pages.find(entry.object->getSpan().getNeighbourPage(page));
    const auto isOtherHalf = [&](const ClipboardEntry& other) {
        // The halves know each other by index: a half stored for the neighbouring page is the
        // partner if it points to this entry's index.
        return other.isSpanned() && other.object->getSpan().pointsToIndex == entry.objectIndex;
    };
    if (entry.isSpanned() && neighbour != m_pages.end() &&
        std::ranges::any_of(neighbour->second, isOtherHalf))
        return;
    Entries& entries = m_pages[page];
    // Keeps the indexes ascending: 3 goes between 2 and 5.
    entries.insert(std::ranges::upper_bound(entries, entry.objectIndex, {}, &ClipboardEntry::objectIndex),
                   entry);
}

std::vector<int> ClipboardPageMap::findTargets(int page, const OvDoc& document) const {
    const int facing = document.getDocType().isDoublePageView() ? facingPage(document, page) : 0;
    // Without a facing page all sources go to this one. An empty map gives an empty list, so
    // callers that take the front must check canPaste first.
    if (facing == 0) return std::vector(m_pages.size(), page);
    const int left = std::min(page, facing);
    // Pasting on 5 with 4 facing it gives 4 and 5, the same as pasting on 4.
    if (m_pages.size() == 2) return {left, left + 1};
    for (const ClipboardEntry& entry : m_pages | std::views::values | std::views::join) {
        // The half that was kept decides: if its partner lies to the right, it must go on the left
        // page.
        if (entry.isSpanned())
            return {entry.object->getSpan().direction == SpanRecord::right ? left : left + 1};
    }
    return {page};
}

int ClipboardPageMap::countPhotos(const Entries& entries) {
    return int(std::ranges::count_if(entries, [](const ClipboardEntry& entry) {
        return isExactly<OvPicture>(*entry.object) && !entry.object->isEmbellishment();
    }));
}

void Clipboard::copySelection(const EditedSpread& spread) {
    // Returns before clearing, so the earlier content survives. A selection with nothing that may
    // be copied does empty the clipboard.
    if (!spread.hasSelection()) return;
    m_content.clear();
    bool anyLocked = false;
    for (const auto& [page, index, object] : spread.getSelected()) {
        anyLocked |= object->lockCopy;
        if (object->isMovable() && !object->lockCopy) m_content.add(page, {*object, index});
    }
    m_pasteCount = 0;
    m_pastePage = spread.getCurrentPageIndex();
    // The originals count as a first copy here, so the first paste on this page answers 1, the
    // next 2, and one on another page 0.
    if (canPaste()) m_pastePage = m_content.findTargets(m_pastePage, spread.getDocument()).front();

    if (!anyLocked) return;
    constexpr int width = 345;
    postNotice(
        wrapMessageText(translate("Copying is not allowed on one or more of the selected items."), width),
        translate("Copy Not Allowed"));
}

int Clipboard::countPaste(int page) {
    m_pasteCount = page == m_pastePage ? m_pasteCount + 1 : 0;
    m_pastePage = page;
    return m_pasteCount;
}

}  // namespace Ov
