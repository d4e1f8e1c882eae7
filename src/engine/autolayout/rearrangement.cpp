#include "engine/autolayout/rearrangement.h"

#include "engine/model/objects/ovpicture.h"

SortDoc::Rearrangement::Rearrangement(SortDoc& list) : m_list(list) {
    for (const Range& page : list.getPageRanges()) {
        const int number = static_cast<int>(m_oldPhotoCounts.size());
        m_oldPhotoCounts.push_back(0);
        for (int i = page.start; i < page.end; ++i) {
            const PageItem& item = list.m_items[i];
            m_oldPhotoCounts.back() += item.isPicture();
            m_rows.push_back({item, i == page.start, number, item.isBackground()});
        }
    }
    m_rows.push_back({{}, list.m_items.empty() || list.isBreak(list.getCount())});
}

int SortDoc::Rearrangement::insert(Drop drop, std::vector<Row> block) {
    for (Row& row : block) row.arrives = true;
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

std::optional<int> SortDoc::Rearrangement::fillEmptyPages(std::vector<Row>& block, int rowsPerPage) {
    std::optional<int> first;
    for (Row& row : block) row.arrives = true;
    for (int i = 0; i < getCount() && !block.empty(); ++i) {
        if (!m_rows[i].item.isEmptyPage()) continue;
        if (!first) first = i;
        const auto end = block.begin() + std::min(rowsPerPage, static_cast<int>(block.size()));
        block.front().beginsPage = m_rows[i].beginsPage;
        const auto place = m_rows.erase(m_rows.begin() + i);
        m_rows.insert(place, block.begin(), end);
        i += static_cast<int>(end - block.begin()) - 1;
        block.erase(block.begin(), end);
    }
    return first;
}

bool SortDoc::Rearrangement::isEmptyPageThatStays(int position) const {
    return position < getCount() && m_rows[position].item.isEmptyPage() && !m_rows[position].leaves;
}

void SortDoc::Rearrangement::erase(int position) {
    m_rows[position + 1].beginsPage |= m_rows[position].beginsPage;
    m_rows.erase(m_rows.begin() + position);
}

void SortDoc::Rearrangement::finish() {
    dropPapersLeftAlone();
    std::vector<Page> pages = takePages();
    for (Page& page : pages) {
        if (!hasChanged(page)) continue;
        keepOneBackground(page);
        layOnPaper(page);
        for (Row& row : page) row.item.changed = true;
    }

    const bool endsWithBreak = m_rows.back().beginsPage;
    m_list.m_items.clear();
    m_list.m_breaks.clear();
    for (const Page& page : pages) {
        if (m_list.getCount() > 0) m_list.m_breaks.insert(m_list.getCount());
        for (const Row& row : page) m_list.m_items.push_back(row.item);
    }
    if (endsWithBreak && m_list.getCount() > 0) m_list.m_breaks.insert(m_list.getCount());
}

void SortDoc::Rearrangement::dropPapersLeftAlone() {
    const auto isBarePaper = [](const Row& row) {
        return row.leaves || (row.item.isPaper() && row.item.canDelete() && !row.arrives);
    };
    const auto last = m_rows.end() - 1;
    for (auto start = m_rows.begin(); start != last;) {
        const auto end = std::find_if(start + 1, last, std::mem_fn(&Row::beginsPage));
        if (std::any_of(start, end, std::mem_fn(&Row::leaves)) && std::all_of(start, end, isBarePaper))
            std::for_each(start, end, [](Row& row) { row.isLeftAlone = !row.leaves; });
        start = end;
    }
}

/// Without the rows that leave, whose breaks go on to the next one.
std::vector<SortDoc::Rearrangement::Page> SortDoc::Rearrangement::takePages() {
    std::vector<Page> wanted(1);
    for (size_t i = 0; i + 1 < m_rows.size(); ++i) {
        if (m_rows[i].beginsPage && !wanted.back().empty()) wanted.emplace_back();
        if (!m_rows[i].leaves && !m_rows[i].isLeftAlone) wanted.back().push_back(m_rows[i]);
    }
    if (wanted.back().empty()) {
        wanted.pop_back();
        m_rows.back().beginsPage = true;
    }

    std::vector<Page> pages;
    const auto isEmptyPage = [](const Page& page) { return page.front().item.isEmptyPage(); };
    bool takesNext = false;
    for (Page& page : wanted) {
        // An empty page gives way to what joins it.
        const auto content =
            std::ranges::stable_partition(page, std::not_fn(&PageItem::isEmptyPage), &Row::item);
        page.erase(content.begin() == page.begin() ? page.begin() + 1 : content.begin(), page.end());

        const bool isFree = isEmptyPage(page);
        if (std::exchange(takesNext, false) && isFree) continue;
        std::vector<Page> parts = partFromWeeks(page);
        // What has left a week's page fills the free one beside it.
        if (parts.size() > 1) {
            const auto holdsWeek = [](const Page& part) {
                return std::ranges::any_of(part, &PageItem::isCalendar, &Row::item);
            };
            if (!pages.empty() && isEmptyPage(pages.back()) && !holdsWeek(parts.front())) pages.pop_back();
            takesNext = !holdsWeek(parts.back());
        }
        std::ranges::move(parts, std::back_inserter(pages));
    }
    return pages;
}

/// Each week gets a page with what has been there before, and so does what stands between them.
std::vector<SortDoc::Rearrangement::Page> SortDoc::Rearrangement::partFromWeeks(const Page& page) const {
    std::set<int> weeks;
    for (const Row& row : page) {
        if (row.item.isCalendar()) weeks.insert(row.oldPage);
    }
    if (weeks.empty()) return {page};
    std::vector<Page> parts;
    const auto belongsTo = [&](const Row& row, const Page& part) {
        const int week = part.front().oldPage;
        return weeks.contains(row.oldPage) ? week == row.oldPage : !weeks.contains(week);
    };
    for (const Row& row : page) {
        const bool isFree = !weeks.contains(row.oldPage);
        const auto first = isFree && !parts.empty() ? parts.end() - 1 : parts.begin();
        const auto part =
            std::find_if(first, parts.end(), [&](const Page& each) { return belongsTo(row, each); });
        (part == parts.end() ? parts.emplace_back() : *part).push_back(row);
    }
    return parts;
}

/// Because it has received or lost something, or its background is another one.
bool SortDoc::Rearrangement::hasChanged(const Page& page) const {
    const int old = page.front().oldPage;
    const auto isNew = [old](const Row& row) {
        return row.arrives || row.oldPage != old || row.item.isBackground() != row.wasBackground;
    };
    return std::ranges::any_of(page, isNew) ||
           std::ranges::count_if(page, &PageItem::isPicture, &Row::item) < m_oldPhotoCounts[old];
}

/// The one that the page goes on from; for a new page that on which its first photo lay.
int SortDoc::Rearrangement::findOwnOldPage(const Page& page) const {
    const auto isInFront = [](const Row& row) { return !row.item.isBackground(); };
    const auto hasStayed = [&](const Row& row) { return isInFront(row) && !row.arrives; };
    const auto isPhoto = [&](const Row& row) { return isInFront(row) && row.item.isPicture(); };
    auto first = std::ranges::find_if(page, hasStayed);
    if (first == page.end()) first = std::ranges::find_if(page, isPhoto);
    return first == page.end() ? noPage : first->oldPage;
}

/// That which has just been chosen, else the page's own. Of the others only the user's photos stay.
void SortDoc::Rearrangement::keepOneBackground(Page& page) const {
    const int own = findOwnOldPage(page);
    const auto rankOf = [own](const Row& row) {
        if (!row.item.isBackground()) return 0;
        if (row.item.isLockedBackground()) return 4;
        if (!row.wasBackground) return 3;
        return row.oldPage == own && !row.arrives ? 2 : 1;
    };
    const auto kept = std::ranges::max_element(page, {}, rankOf) - page.begin();
    for (auto i = std::ssize(page) - 1; i >= 0; --i) {
        if (i == kept) continue;
        if (page[i].item.isPaper()) {
            page.erase(page.begin() + i);
        } else {
            page[i].item.setBackground(false);
        }
    }
    std::ranges::stable_partition(page, std::not_fn(&PageItem::isPaper), &Row::item);  // it lies below all
}

/// A new page takes the paper that its first photo lay on, unless that has been taken away.
void SortDoc::Rearrangement::layOnPaper(Page& page) const {
    if (std::ranges::any_of(page, &PageItem::isBackground, &Row::item)) return;
    const int own = findOwnOldPage(page);
    if (own == noPage) {
        if (const auto paper = findPaperOfBook()) page.push_back({paper->asPaperOfAnother()});
        return;
    }
    const auto isOwnPaper = [own](const Row& row) {
        return row.oldPage == own && !row.arrives && !row.leaves && row.item.isPaper();
    };
    const auto paper = std::ranges::find_if(m_rows, isOwnPaper);
    if (paper != m_rows.end()) page.push_back({paper->item.asPaperOfAnother()});
}

/// That of a style, which lies below most of the pages. Photos that are new to the book get it, too.
std::optional<SortDoc::PageItem> SortDoc::Rearrangement::findPaperOfBook() const {
    std::map<wxString, size_t> pages;
    for (const PageItem& item : m_list.m_items) {
        const OvPicture* paper = item.isPaper() ? item.getPicture() : nullptr;
        if (paper && 2 * ++pages[paper->getImageReference().location] > m_oldPhotoCounts.size()) return item;
    }
    return std::nullopt;
}
