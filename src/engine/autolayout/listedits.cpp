// Adding, deleting and moving tiles. Each edit only says where tiles and breaks go; which pages need a new
// layout is found afterwards, by comparing what they hold with what they held.
#include "engine/autolayout/sortdoc.h"

/// The list while its tiles change rows: every row carries its break and remembers where it comes from.
class SortDoc::Rearrangement {
public:
    static constexpr int noPage = -1;
    struct Row {
        PageItem item;
        bool beginsPage = false;
        int oldPage = noPage;  // of a tile that stays where it is
        bool leaves = false;
    };

    explicit Rearrangement(SortDoc& list) : m_list(list) {
        for (const Range& page : list.getPageRanges()) {
            const int number = static_cast<int>(m_oldPhotoCounts.size());
            m_oldPhotoCounts.push_back(countPhotos(page));
            for (int i = page.start; i < page.end; ++i) {
                m_rows.push_back({list.m_items[i], i == page.start, number});
            }
        }
        m_rows.push_back({{}, list.m_items.empty() || list.isBreak(list.getCount())});
    }

    Row& operator[](int position) { return m_rows.at(position); }
    int getCount() const { return static_cast<int>(m_rows.size()) - 1; }

    /// The block joins the page of the tile that it is dropped on; when that is an empty page, it gives way.
    /// Answers where the block begins.
    int insert(Drop drop, std::vector<Row> block) {
        int start = drop.position;
        if (!drop.lowerHalf || start == 0) {
            block.front().beginsPage = std::exchange(m_rows[start].beginsPage, false);
        }
        const int end = start + static_cast<int>(block.size());
        m_rows.insert(m_rows.begin() + start, block.begin(), block.end());

        if (!m_rows[start].beginsPage && isEmptyPageThatStays(start - 1)) {
            erase(--start);
        } else if (!m_rows[end].beginsPage && isEmptyPageThatStays(end)) {
            erase(end);
        }
        return start;
    }

    /// Takes out the rows that leave, gives the rest to the list and marks the pages that have changed.
    void finish() {
        m_list.m_items.clear();
        m_list.m_breaks.clear();
        std::vector<int> oldPages;
        for (const Row& row : m_rows) {
            if (row.beginsPage) m_list.m_breaks.insert(m_list.getCount());
            if (row.leaves || &row == &m_rows.back()) continue;
            m_list.m_items.push_back(row.item);
            oldPages.push_back(row.oldPage);
        }
        m_list.m_breaks.erase(0);
        m_list.separateCalendarItems();

        for (const Range& page : m_list.getPageRanges()) {
            const int old = oldPages[page.start];
            const bool received =
                old == noPage || std::count(oldPages.begin() + page.start, oldPages.begin() + page.end, old) <
                                     page.end - page.start;
            if (received || countPhotos(page) < m_oldPhotoCounts[old]) m_list.flagPageChanged(page.start);
        }
    }

private:
    int countPhotos(const Range& page) const {
        const auto items = m_list.m_items.begin();
        return static_cast<int>(
            std::count_if(items + page.start, items + page.end, std::mem_fn(&PageItem::isPicture)));
    }

    bool isEmptyPageThatStays(int position) const {
        return position < getCount() && m_rows[position].item.isEmptyPage() && !m_rows[position].leaves;
    }

    void erase(int position) {
        m_rows[position + 1].beginsPage |= m_rows[position].beginsPage;
        m_rows.erase(m_rows.begin() + position);
    }

    SortDoc& m_list;
    std::vector<Row> m_rows;  // and one behind the last tile, for a break there
    std::vector<int> m_oldPhotoCounts;
};

int SortDoc::insertItems(Drop drop, const PageItemList& items, int photosPerPage) {
    drop.position = std::clamp(drop.position, 0, getCount());
    if (items.empty()) return drop.position;
    const bool appends = drop.position == getCount();
    if (appends) drop.lowerHalf = false;

    Rearrangement rows(*this);
    std::vector<Rearrangement::Row> block;
    for (const PageItem& item : items) block.push_back({item});
    const int start = rows.insert(drop, std::move(block));
    const int end = start + static_cast<int>(items.size());

    if (appends) {
        // The last page is filled up, but never cut: it may hold more by the user's wish.
        int lastPage = start;
        while (!rows[lastPage].beginsPage) --lastPage;
        for (int i = std::max(start, lastPage + photosPerPage); i <= end; i += photosPerPage) {
            rows[i].beginsPage = true;
        }
    } else if (end - start >= photosPerPage) {
        for (int i = start; i < end; i += photosPerPage) rows[i].beginsPage = true;
        rows[end].beginsPage = true;
    }
    rows.finish();
    return start;
}

void SortDoc::insertBackgrounds(Drop drop, PageItemList items, int photosPerPage) {
    for (PageItem& item : items) item.setBackground(true);
    SortDoc edited = *this;
    const int start = edited.insertItems(drop, items, photosPerPage);
    // One for each page, from the last one on, since those that it replaces may leave the list.
    for (int last = start + static_cast<int>(items.size()) - 1; last >= start;) {
        const int first = std::max(start, edited.pageRangeOf(last).start);
        if (!edited.makeBackground(first)) return;
        last = first - 1;
    }
    *this = std::move(edited);
}

void SortDoc::deleteItems(const Positions& positions) {
    Rearrangement rows(*this);
    for (int position : positions) rows[position].leaves = getItem(position).canDelete();
    rows.finish();
}

void SortDoc::moveItems(Drop drop, const Positions& wanted) {
    Positions positions = wanted;
    std::erase_if(positions, [this](int position) { return !getItem(position).canMoveAway(); });
    drop.position = std::clamp(drop.position, 0, getCount());
    if (positions.empty() || positions.contains(drop.position)) return;
    const int first = *positions.begin();
    const bool atOwnEnd = *positions.rbegin() + 1 == drop.position &&
                          drop.position - first == static_cast<int>(positions.size());
    if (atOwnEnd && (drop.lowerHalf || !isBreak(drop.position))) return;

    Rearrangement rows(*this);
    std::vector<Rearrangement::Row> block;
    for (int position : positions) {
        // A break between two moved tiles travels with them; one in front of them stays.
        const bool takesBreak =
            positions.contains(position - 1) && std::exchange(rows[position].beginsPage, false);
        block.push_back({getItem(position), takesBreak});
        rows[position].leaves = true;
    }
    rows.insert(drop, std::move(block));
    rows.finish();
}

SortDoc::PageItemList SortDoc::copyItems(const Positions& positions) const {
    PageItemList copies;
    for (int position : positions) {
        if (!getItem(position).isEmptyPage()) copies.push_back(m_items[position]);
    }
    return copies;
}
