#pragma once

#include <map>
#include <memory>

#include "engine/editing/editedspread.h"

namespace Ov {

/// A copied object. A photo over two pages is kept as one half, which is spanned again where it is pasted.
struct ClipboardEntry {
    ClipboardEntry(const OvPageObject& object, int objectIndex);
    bool isSpanned() const;

    int objectIndex;
    std::shared_ptr<const OvPageObject> object;
};

/// Copied objects by the page that they come from, and there from the bottom up.
class ClipboardPageMap {
public:
    using Entries = std::vector<ClipboardEntry>;

    /// Nothing happens when its other half is there already.
    void add(int page, const ClipboardEntry& entry);
    void clear() { m_pages.clear(); }
    bool isEmpty() const { return m_pages.empty(); }
    const std::map<int, Entries>& pages() const { return m_pages; }

    /// For each of its pages the one that it goes to when the user pastes on this one. What belongs to a
    /// spread keeps its side, and a page that stands alone takes it all.
    std::vector<int> findTargets(int page, const OvDoc& document) const;
    /// Those that count against the limit of a page: backgrounds too, but no embellishments.
    static int countPhotos(const Entries& entries);

private:
    std::map<int, Entries> m_pages;
};

/// The program's own clipboard. It outlives pages and projects.
class Clipboard {
public:
    /// Leaves out what may not be copied, and tells the user. Without a selection nothing happens.
    void copySelection(const EditedSpread& spread);
    const ClipboardPageMap& getContent() const { return m_content; }
    bool canPaste() const { return !m_content.isEmpty(); }
    /// Notes a paste that begins on this page, and answers how many copies lie there already.
    int countPaste(int page);

private:
    ClipboardPageMap m_content;
    int m_pastePage = -1;
    int m_pasteCount = 0;
};

}  // namespace Ov
