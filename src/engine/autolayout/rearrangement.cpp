/*
 * Turns the list into rows that remember their old page, lets edits move, add or mark these rows,
 * and writes lawful pages back at the end. Breaks are flags on the rows, so that they move along
 * with insertions and have to be handed on when a row goes. The old page numbers tell later which
 * pages have changed and which paper or background is their own. Until finish has settled the
 * pages, the list itself keeps its old tiles, which the search for the book's paper still reads.
 */
#include "engine/autolayout/rearrangement.h"

#include <climits>

#include "engine/model/objects/ovpicture.h"

SortDoc::Rearrangement::Rearrangement(SortDoc& list) : m_list(list) {
    for (const Range& page : list.getPageRanges()) {
        const int number = static_cast<int>(m_oldPhotoCounts.size());
        m_oldPhotoCounts.push_back(0);
        m_isClosed.push_back(list.isClosed(page));
        m_isStaying.push_back(list.isStaying(page));
        // The flag counts as 1 for a right page, so both pages of a spread get the number of the
        // left one: 4 stays 4, and 5 becomes 4.
        m_filledSpreads.push_back(list.isFilled(page) ? number - list.isFilledFromLeft(page) : noPage);
        for (int i = page.start; i < page.end; ++i) {
            const PageItem& item = list.m_items[i];
            m_oldPhotoCounts.back() += item.isPicture();
            m_rows.push_back({item, i == page.start, number, item.isBackground()});
        }
    }
    // This row stands for no tile. It holds the break at the end, and gives each tile a row behind
    // it to hand its break to.
    m_rows.push_back({{}, list.m_items.empty() || list.isBreak(list.getCount())});
}

int SortDoc::Rearrangement::insert(Drop drop, std::vector<Row> block) {
    for (Row& row : block) row.arrives = true;
    int start = drop.position;
    // In the middle of a page the block joins that page in either case. At the first row of a
    // page, the upper half means the page that begins there, the lower half that of the row above;
    // hence the subtraction below.
    const bool joinsAbove = start > 0 && (drop.lowerHalf || !m_rows[start].beginsPage);
    if (isFilledFor(block, start - joinsAbove)) {
        start = passFilledPages(start, joinsAbove, block);
    } else if (isClosedTo(block, start - joinsAbove)) {
        const int week = m_rows[start - joinsAbove].oldPage;
        const bool followsAll = start == getCount() && !drop.lowerHalf;
        const auto wayTo = [&](const Row& row) {  // of two pages as near that in front
            const bool isOpen = !followsAll && (row.oldPage == noPage || !m_isClosed[row.oldPage]);
            // Doubling leaves room for the tie: from page 4, page 3 is rated 2, page 5 is 3, page
            // 2 is 4 and page 6 is 5.
            return isOpen ? 2 * std::abs(row.oldPage - week) + (row.oldPage > week) : INT_MAX;
        };
        // The search runs from the last tile backwards, so that of the equally rated rows of a
        // page its last one is found. The base of that reverse iterator lies just behind it, which
        // puts the block at the end of the page.
        const std::ranges::subrange fromLast(m_rows.rbegin() + 1, m_rows.rend());
        const auto nearest = std::ranges::min_element(fromLast, {}, wayTo);
        start = static_cast<int>(nearest.base() - m_rows.begin());
        // When no page is open, the search ends on the last tile, and the block begins a page
        // behind it.
        block.front().beginsPage = wayTo(*nearest) == INT_MAX;
    } else if (!joinsAbove) {
        // The block becomes the first on the page, so it takes the break from the row that it
        // pushes down.
        block.front().beginsPage = std::exchange(m_rows[start].beginsPage, false);
    }
    const int end = start + static_cast<int>(block.size());
    m_rows.insert(m_rows.begin() + start, block.begin(), block.end());

    // The block has joined the page of the row in front or of the one behind. If that is an empty
    // page, its tile goes; in front, the block moves up by one and inherits the break.
    if (!m_rows[start].beginsPage && isFreePage(start - 1)) {
        erase(--start);
    } else if (!m_rows[end].beginsPage && isFreePage(end)) {
        erase(end);
    }
    return start;
}

void SortDoc::Rearrangement::fillEmptyPages(std::vector<Row>& block, int rowsPerPage) {
    for (Row& row : block) row.arrives = true;
    for (int i = 0; i < getCount() && !block.empty(); ++i) {
        if (!isFreePage(i)) continue;
        const auto end = block.begin() + std::min(rowsPerPage, static_cast<int>(block.size()));
        block.front().beginsPage = m_rows[i].beginsPage;
        const auto place = m_rows.erase(m_rows.begin() + i);
        m_rows.insert(place, block.begin(), end);
        // Goes to the last row put in, so that the loop continues behind it: three rows put in at
        // 5 leave 7 here, and 8 comes next.
        i += static_cast<int>(end - block.begin()) - 1;
        block.erase(block.begin(), end);
    }
}

bool SortDoc::Rearrangement::isClosedTo(const std::vector<Row>& block, int position) const {
    // Rows that come from this page may be reordered on it, and papers may come from elsewhere.
    const int page = m_rows[position].oldPage;
    const auto mayLieThere = [page](const Row& row) { return row.oldPage == page || row.item.isPaper(); };
    return page != noPage && m_isClosed[page] && !std::ranges::all_of(block, mayLieThere);
}

bool SortDoc::Rearrangement::goesOnOverNext(int position) const {
    // Rows are matched by their old page, so a photo that has been moved still counts for the page
    // it came from. The page behind it then isn't free, though its tile looks empty.
    return std::ranges::any_of(m_rows, [&](const Row& row) {
        return position >= 0 && row.oldPage == m_rows[position].oldPage && row.item.isSpanned() &&
               !row.item.bringsRightPage();
    });
}

bool SortDoc::Rearrangement::isFreePage(int position) const {
    return position < getCount() && m_rows[position].item.isEmptyPage() && !m_rows[position].leaves &&
           !goesOnOverNext(position - 1);
}

int SortDoc::Rearrangement::findLastWeek() const {
    int position = getCount();
    while (position >= 0 && !m_rows[position].item.isCalendar()) --position;
    return position;
}

void SortDoc::Rearrangement::erase(int position) {
    // The next row inherits the break, else its page would run into the one in front. The position
    // must be that of a tile, never of the row behind the last.
    m_rows[position + 1].beginsPage |= m_rows[position].beginsPage;
    m_rows.erase(m_rows.begin() + position);
}

void SortDoc::Rearrangement::finish() {
    // The order matters: papers are marked before takePages skips them, a page gets paper only
    // after its backgrounds are sorted out, and the list is emptied last, since layOnPaper still
    // reads it.
    dropPapersLeftAlone();
    std::vector<Page> pages = takePages();
    for (Page& page : pages) {
        if (!hasChanged(page)) continue;
        keepOneBackground(page);
        layOnPaper(page);
        for (Row& row : page) row.item.changed = true;
    }
    settlePanoramas(pages);
    for (size_t i = 1; i < pages.size(); ++i) makeRoomForHalf(pages[i - 1], pages[i]);

    // Read only now, as takePages may have set it.
    const bool endsWithBreak = m_rows.back().beginsPage;
    m_list.m_items.clear();
    m_list.m_breaks.clear();
    for (const Page& page : pages) {
        // A break is the index of a page's first tile: pages of 3 and 2 tiles give one at 3, and
        // one at 5 if the list ends with a break.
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
    const int lastWeek = findLastWeek();
    for (auto start = m_rows.begin(); start != last;) {
        const auto end = std::find_if(start + 1, last, std::mem_fn(&Row::beginsPage));
        // Something must have left, and the rest must be old papers that can be deleted. Pages in
        // front of the last week stay, as losing one would turn the weeks over.
        if (std::any_of(start, end, std::mem_fn(&Row::leaves)) && std::all_of(start, end, isBarePaper) &&
            end - m_rows.begin() > lastWeek)
            std::for_each(start, end, [](Row& row) { row.isLeftAlone = !row.leaves; });
        start = end;
    }
}

/// Without the rows that leave, whose breaks go on to the next one.
std::vector<SortDoc::Rearrangement::Page> SortDoc::Rearrangement::takePages() {
    std::vector<Page> pages(1);
    std::map<int, size_t> staying;  // pages that are dropped into one of these follow it
    const int lastWeek = findLastWeek();
    for (int i = 0; i < getCount(); ++i) {
        // A page whose rows have all left is still empty here, so the next break reuses it instead
        // of opening another.
        if (m_rows[i].beginsPage && !pages.back().empty()) pages.emplace_back();
        if (!m_rows[i].leaves && !m_rows[i].isLeftAlone) {
            size_t page = pages.size() - 1;
            // The first row of a staying page fixes where the others go. If a tile with a break is
            // dropped between its rows, the later ones still return to it.
            if (!m_rows[i].arrives && m_isStaying[m_rows[i].oldPage])
                page = staying.try_emplace(m_rows[i].oldPage, page).first->second;
            pages[page].push_back(m_rows[i]);
        }
        // An empty page stays where the weeks behind it would turn to the other side.
        if (m_rows[i].leaves && !m_rows[i].item.isEmptyPage() && i <= lastWeek)
            pages.back().push_back({.oldPage = m_rows[i].oldPage});
    }
    if (pages.back().empty()) {
        pages.pop_back();
        // The last tiles may only have followed their page.
        const int last = getCount() - 1;
        // If the last tile has gone, a break remains in its place, so that what is added there
        // doesn't join the page in front.
        m_rows.back().beginsPage |= last < 0 || m_rows[last].leaves || m_rows[last].isLeftAlone;
    }
    for (Page& page : pages) {
        // An empty page gives way to what joins it.
        const auto content =
            std::ranges::stable_partition(page, std::not_fn(&PageItem::isEmptyPage), &Row::item);
        // Where there are only empty tiles, one is kept, so no page ends up without rows;
        // hasChanged relies on that when it takes the first one.
        page.erase(content.begin() == page.begin() ? page.begin() + 1 : content.begin(), page.end());
    }
    return pages;
}

/// Because it has received or lost something, or its background is another one.
bool SortDoc::Rearrangement::hasChanged(const Page& page) const {
    const int old = page.front().oldPage;
    const auto isNew = [old](const Row& row) {
        return row.arrives || row.oldPage != old || row.item.isBackground() != row.wasBackground;
    };
    // Moved rows show by themselves, but a loss shows only in the count. A tile that is no picture
    // can leave without marking the page.
    return std::ranges::any_of(page, isNew) ||
           std::ranges::count_if(page, &PageItem::isPicture, &Row::item) < m_oldPhotoCounts[old];
}

bool SortDoc::Rearrangement::isPhoto(const Row& row) {
    return row.item.getKind() == PageItem::Kind::placeholder ||
           (row.item.isPicture() && !row.item.getPageObject()->isPackageImage());
}

/// The one that the page goes on from; for a new page that on which its first photo lay.
int SortDoc::Rearrangement::findOwnOldPage(const Page& page) const {
    const auto isInFront = [](const Row& row) { return !row.item.isBackground(); };
    const auto hasStayed = [&](const Row& row) { return isInFront(row) && !row.arrives; };
    const auto isPhotoInFront = [&](const Row& row) { return isInFront(row) && isPhoto(row); };
    // Three tries, each less strict: a tile that hasn't moved, then a photo, then whatever lies in
    // front. A page of backgrounds only has no old page of its own.
    auto first = std::ranges::find_if(page, hasStayed);
    if (first == page.end()) first = std::ranges::find_if(page, isPhotoInFront);
    if (first == page.end()) first = std::ranges::find_if(page, isInFront);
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
    // Of equal ranks the first wins. A background just chosen (3) beats the page's own (2), which
    // beats one that was moved here (1).
    const auto kept = std::ranges::max_element(page, {}, rankOf) - page.begin();
    // Runs backwards, so that erasing a paper shifts neither the rows still to come nor the kept
    // one before it is reached.
    for (auto i = std::ssize(page) - 1; i >= 0; --i) {
        if (i == kept) continue;
        if (page[i].item.isPaper()) {
            page.erase(page.begin() + i);
        } else {
            page[i].item.setBackground(false);
        }
    }
    std::ranges::stable_partition(page, std::not_fn(&PageItem::isPaper), &Row::item);  // it lies below all
    // What has become a background over two pages is one photo like the others when these have joined it.
    for (Row& row : page) {
        const auto hasJoined = [&row](const Row& other) {
            return isPhoto(other) && other.item.getPlace().page != row.item.getPlace().page;
        };
        if (row.wasBackground && row.item.fillsLeftPage() && std::ranges::any_of(page, hasJoined))
            row.item = *PageItem::create(*row.item.getPageObject());
    }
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
    // Searches all rows, not just this page: the paper mostly stayed behind on the old page, and
    // counts even if it is left alone there.
    const auto paper = std::ranges::find_if(m_rows, isOwnPaper);
    if (paper != m_rows.end()) page.push_back({paper->item.asPaperOfAnother()});
}

/// That of a style, which lies below most of the pages. Photos that are new to the book get it, too.
std::optional<SortDoc::PageItem> SortDoc::Rearrangement::findPaperOfBook() const {
    std::map<wxString, size_t> pages;
    for (const PageItem& item : m_list.m_items) {
        const OvPicture* paper = item.isPaper() ? item.getPicture() : nullptr;
        // More than half of the old pages must have the same image: of 10 pages, the sixth find
        // answers, and five aren't enough.
        if (paper && 2 * ++pages[paper->getImageReference().location] > m_oldPhotoCounts.size()) return item;
    }
    return std::nullopt;
}
