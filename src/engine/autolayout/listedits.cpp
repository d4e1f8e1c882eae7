// Adding, deleting and moving tiles.
#include "engine/autolayout/rearrangement.h"
#include "engine/settings/appsettings.h"

namespace {

bool isFromPackage(const Ov::Sort::PageItem& item) {
    return item.isPicture() && item.getPageObject()->isPackageImage();
}

/// Several, or a full one.
bool arePagesWithWords(const Ov::Sort::PageItemList& items, int photosPerPage) {
    const auto isText = [](const auto& item) { return item.getKind() == Ov::Sort::PageItem::Kind::text; };
    const int first = items.front().copiedPage, last = items.back().copiedPage;
    return (first != last || (last > 0 && std::ssize(items) >= photosPerPage)) &&
           std::ranges::any_of(items, isText);
}

}  // namespace

void SortDoc::insert(Drop drop, const PageItemList& items, int photosPerPage, bool asBackgrounds) {
    if (items.empty()) return;
    drop.position = std::clamp(drop.position, 0, getCount());
    const bool appends = drop.position == getCount();
    const bool comeAsPages = arePagesWithWords(items, photosPerPage) && !isClosed({0, getCount()});
    if (comeAsPages && !appends) drop = {pageRangeOf(drop.position).start};

    Rearrangement rows(*this);
    std::vector<Rearrangement::Row> block;
    for (const PageItem& item : items)
        block.push_back({.item = item, .wasBackground = item.isBackground() && !asBackgrounds});
    if (appends) {
        // A diary has its photo pages among the weeks, and what follows it begins a page.
        if (!drop.lowerHalf) {
            isClosed({0, getCount()}) ? rows.fillEmptyPages(block, photosPerPage)
                                      : rows.fillLastPages(block, photosPerPage);
        }
        if (block.empty()) return rows.finish();
        drop = {rows.getCount(), drop.lowerHalf && isClosed(pageRangeOf(getCount() - 1))};
    }
    const int count = static_cast<int>(block.size());
    int start = rows.insert(drop, std::move(block));
    int end = start + count;
    if (end <= rows.findLastWeek()) photosPerPage = Ov::AppSettings::getInstance().getMaxPhotosPerPage();

    const bool bringsPhotos = !std::ranges::all_of(items, isFromPackage);
    // Papers stay with the photos in front of them, and so do stickers with no photo behind them.
    const auto passPapers = [&](int first) {
        int next = first;
        while (next < end && isFromPackage(rows[next].item)) ++next;
        while (first < next && next < end && !rows[next - 1].item.isPaper()) --next;
        return next;
    };
    const auto beginPages = [&](int first) {
        for (int i = first; i <= end; i += photosPerPage) {
            if (bringsPhotos && i > start) i = passPapers(i);
            rows[i].beginsPage = true;
        }
    };

    if (comeAsPages) {
        for (int i = start; i <= end; ++i)
            rows[i].beginsPage =
                i == start || i == end || rows[i].item.copiedPage != rows[i - 1].item.copiedPage;
    } else if (appends) {
        // The last page is filled up, but never cut: it may hold more by the user's wish.
        int lastPage = start;
        while (!rows[lastPage].beginsPage) --lastPage;
        beginPages(std::max(start, lastPage + photosPerPage));
    } else if (count >= photosPerPage && !std::ranges::all_of(items, &PageItem::isPaper)) {
        // Papers and stickers that end the page stay there: they would get one to themselves.
        int next = end;
        while (!rows[next].beginsPage && isFromPackage(rows[next].item)) ++next;
        if (!rows[start].beginsPage && (rows[next].beginsPage || next == rows.getCount())) {
            std::rotate(&rows[start], &rows[end], &rows[next]);
            start += next - end;
            end = next;
        }
        beginPages(start);
        rows[end].beginsPage = true;
    }
    rows.finish();
}

int SortDoc::insertItems(Drop drop, const PageItemList& items, int photosPerPage) {
    insert(drop, items, photosPerPage, false);
    return items.empty() ? drop.position : findTile(items.front());
}

void SortDoc::insertBackgrounds(Drop drop, PageItemList items, int photosPerPage) {
    for (PageItem& item : items) item.setBackground(true);
    SortDoc edited = *this;
    edited.insert(drop, items, photosPerPage, true);
    const auto isRefused = [&edited](const PageItem& item) {
        const int position = edited.findTile(item);
        return position < edited.getCount() && edited.hasLockedBackground(position);
    };
    if (std::ranges::none_of(items, isRefused)) *this = std::move(edited);
}

void SortDoc::deleteItems(const Positions& positions) {
    Rearrangement rows(*this);
    for (int position : positions) rows[position].leaves = getItem(position).canDelete();
    rows.finish();
}

void SortDoc::moveItems(Drop drop, const Positions& wanted) {
    Positions positions = wanted;
    const bool isDiary = isClosed({0, getCount()});
    std::erase_if(positions, [&](int position) {
        return !getItem(position).canMoveAway() || (isDiary && getItem(position).isEmptyPage());
    });
    drop.position = std::clamp(drop.position, 0, getCount());
    if (positions.empty()) return;
    const int first = *positions.begin();
    const bool joinsPageAbove = drop.position == first && drop.lowerHalf && isBreak(first);
    if (positions.contains(drop.position) && !joinsPageAbove) return;
    const bool atOwnEnd = *positions.rbegin() + 1 == drop.position &&
                          drop.position - first == static_cast<int>(positions.size());
    if (atOwnEnd && (drop.lowerHalf || !isBreak(drop.position))) return;
    // What is dropped on its own week stays there when the others have to go on.
    const Range target = pageRangeOf(std::max(0, drop.position - drop.lowerHalf));
    const auto isThere = [target](int position) { return target.contains(position); };
    if (isClosed(target) && !std::ranges::all_of(positions, isThere)) std::erase_if(positions, isThere);

    const SortDoc before = *this;
    Rearrangement rows(*this);
    std::vector<Rearrangement::Row> block;
    for (int position : positions) {
        // A break between two moved tiles travels with them; one in front of them stays, and so do a diary's.
        const bool takesBreak =
            !isDiary && positions.contains(position - 1) && isBreak(position) && canRemoveBreak(position);
        if (takesBreak) rows[position].beginsPage = false;
        block.push_back(rows[position]);
        block.back().beginsPage = takesBreak;
        rows[position].leaves = true;
    }
    rows.insert(drop, std::move(block));
    rows.finish();
    // Beside a photo that fills two pages all may have stayed in their places.
    constexpr auto tileOf = &PageItem::getObjectAsPlaced;
    if (holds({0, getCount()}, &PageItem::fillsLeftPage) && m_breaks == before.m_breaks &&
        std::ranges::equal(m_items, before.m_items, {}, tileOf, tileOf))
        *this = before;
}

SortDoc::PageItemList SortDoc::copyItems(const Positions& positions) const {
    PageItemList copies;
    // The count begins at 1 if all tiles come from one page, and else at 0, or tiles from all over the book
    // would come as a page, too.
    int page = !positions.empty() && pageRangeOf(*positions.begin()).contains(*positions.rbegin());
    for (int position : positions) {
        page += isBreak(position) && positions.contains(position - 1);
        if (getItem(position).isEmptyPage()) continue;
        copies.push_back(m_items[position]);
        copies.back().copiedPage = page;
    }
    return copies;
}
