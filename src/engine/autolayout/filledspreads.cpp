// Photos over two pages that leave no room for another one there have these to themselves.
#include <ranges>

#include "engine/autolayout/rearrangement.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/objectroom.h"
#include "engine/templates/layoutroom.h"
#include "engine/values/rects.h"

namespace {

/// For another photo beside half of one over two pages. A diary's pages always have some.
bool hasRoomBeside(const OvPageObject& half, const OvDoc& document, int page) {
    OvPage alone;
    alone.addObject(half);
    // A half in the background counts as leaving room, so matchLastPage doesn't mark it as filling
    // its page.
    return half.isBackground() || document.getDocType().hasNonPhotoPages() ||
           Ov::Template::findRoomBeside(Ov::PageArea::of(document, page), alone, {}, 1);
}

}  // namespace

// A photo that brings its right page keeps that page out of the list, so what follows in the list
// is a later page that the photo doesn't reach.
bool SortDoc::isFilledFromLeft(const Range& page) const {
    const Range left = page.start > 0 ? pageRangeOf(page.start - 1) : Range();
    return holds(left, &PageItem::fillsRightPage) && !holds(left, &PageItem::bringsRightPage);
}

bool SortDoc::isFilled(const Range& page) const {
    return holds(page, &PageItem::fillsLeftPage) || isFilledFromLeft(page);
}

void SortDoc::matchLastPage(const OvDoc& document) {
    const Range page = pageRangeOf(getCount() - 1);
    for (PageItem& item : m_items | std::views::drop(page.start)) {
        if (!item.isPanorama()) continue;
        item.setFilled(!hasRoomBeside(*item.getPageObject(), document, item.getPlace().page),
                       !hasRoomBeside(*item.getOtherHalf(), document, item.getPlaceOfOtherHalf().page));
    }
    // A copy, as the item is removed from the list before the photo gets it.
    const PageItem paper = m_items.back();
    const bool isBare = paper.isEmptyPage() || (paper.isPaper() && !paper.isLockedBackground());
    if (!isBare || page.end - page.start > 1 || !isFilledFromLeft(page)) return;
    m_items.pop_back();
    m_breaks.erase(page.start);
    // The search can't fail: isFilledFromLeft has just found such a photo on the page before. From
    // the back, the nearest one is met first.
    std::find_if(m_items.rbegin(), m_items.rend(), std::mem_fn(&PageItem::fillsRightPage))
        ->bringRightPage(paper);
}

/// The blank page that a photo over two pages needs isn't white among others.
std::optional<SortDoc::PageItem> SortDoc::findPaperBeside(const std::vector<Range>& plan, int blank) const {
    const bool isBrought = blank > 0 && holds(plan[blank - 1], &PageItem::bringsRightPage);
    // With blank page 4 of a plan of six, the photo is looked for on page 5, or on page 3 if that
    // one brings its right page. After the last page only the one before is left, which may be -1
    // and is caught by the next check.
    const int panorama = !isBrought && blank + 1 < std::ssize(plan) ? blank + 1 : blank - 1;
    if (panorama < countInnerCoverPages()) return std::nullopt;
    const auto begin = m_items.begin() + plan[panorama].start, end = m_items.begin() + plan[panorama].end;
    const auto paper = std::find_if(begin, end, std::mem_fn(&PageItem::isPaper));
    if (isBrought) {
        // It has its own, unless the photo lies on another one than before.
        const PageItem& photo = *std::find_if(begin, end, std::mem_fn(&PageItem::bringsRightPage));
        const PageItem& own = *photo.getRightPaper();
        if (paper == end ? !photo.isInserted() : paper->getPlace().page == photo.getPlace().page)
            return own.isEmptyPage() ? std::nullopt : std::optional(own);
    }
    return paper == end ? std::nullopt : PageItem::create(*paper->getPageObject());
}

// Rows without an old page share nothing, not even with themselves. Passing the same row twice
// therefore asks whether it lies on a filled spread at all.
bool SortDoc::Rearrangement::shareFilledSpread(const Row& a, const Row& b) const {
    const auto spreadOf = [this](const Row& row) {
        return row.oldPage == noPage ? noPage : m_filledSpreads[row.oldPage];
    };
    return spreadOf(a) != noPage && spreadOf(a) == spreadOf(b);
}

// Two cases keep a photo of the block away from the page at this position: it fills a page itself,
// or that page belongs to a filled spread. Photos of this same spread may stay together.
bool SortDoc::Rearrangement::isFilledFor(const std::vector<Row>& block, int position) const {
    const Row& there = m_rows[position];
    return std::ranges::any_of(block, [&](const Row& row) {
        return isPhoto(row) && !shareFilledSpread(row, there) &&
               (row.item.fillsLeftPage() || shareFilledSpread(there, there));
    });
}

// Moves the place for the block past a filled spread that it would split, and settles which rows
// begin a page there. Answers the new place; the block itself isn't inserted here.
int SortDoc::Rearrangement::passFilledPages(int start, bool joinsAbove, std::vector<Row>& block) {
    const Row& target = m_rows[start - joinsAbove];
    const auto isThere = [&](int position) {
        return position >= 0 && shareFilledSpread(m_rows[position], target);
    };
    // In front, the block may join the page above it. Otherwise it goes behind the rest of the
    // target's page and all that shares its filled spread, and the page below may join the block.
    const bool isInFront = !joinsAbove && !isThere(start - 1);
    while (!isInFront && start < getCount() && (!m_rows[start].beginsPage || isThere(start))) ++start;
    const int beside = start - isInFront;
    const bool isOpen = beside >= 0 && beside < getCount() && !isFilledFor(block, beside);
    if (!isInFront && (isOpen || start == getCount())) m_rows[start].beginsPage = false;
    block.front().beginsPage = !isInFront || !isOpen;
    if (std::ranges::none_of(block, &PageItem::fillsLeftPage, &Row::item)) return start;

    // The pages come as they were, and of copies the photos over two pages stay alone.
    bool hasPhoto = false, isFull = false, isBare = true;
    for (size_t i = 0; i < block.size(); ++i) {
        const bool fills = block[i].item.fillsLeftPage(), isCopy = block[i].oldPage == noPage;
        const bool hasNoRoom = isCopy && isPhoto(block[i]) && (isFull || (hasPhoto && fills));
        // A page with nothing but paper so far takes the next row in any case, which also keeps i
        // - 1 from being read for the first one. Copies of a plain photo, a filling one and
        // another plain one get three pages: the second fills and finds a photo there, the third
        // finds the page full.
        if (!isBare && (hasNoRoom || block[i].oldPage != block[i - 1].oldPage)) {
            block[i].beginsPage = true;
            hasPhoto = isFull = false;
            isBare = true;
        }
        hasPhoto |= isPhoto(block[i]);
        isFull |= fills;
        isBare &= block[i].item.isPaper();
    }
    return start;
}

// Goes through the pages in order and keeps track of the side each lies on. The size is read anew
// each time, as matchRightPage may insert or erase the page after the current one.
void SortDoc::Rearrangement::settlePanoramas(std::vector<Page>& pages) const {
    const auto holds = [](const Page& page, bool (PageItem::*what)() const) {
        return std::ranges::any_of(page, what, &Row::item);
    };
    const auto hasCome = [](const Page& page) {
        const auto arrives = [](const Row& row) { return row.arrives && row.item.fillsLeftPage(); };
        return std::ranges::any_of(page, arrives);
    };
    bool isLeft = m_list.m_beginsOnLeft;
    for (size_t i = 0; i < pages.size(); ++i) {
        const auto page = pages.begin() + i;
        if (!isLeft && hasCome(*page)) {
            // A photo over two pages that has come to a right page needs a left one. The first
            // later page that neither has such a newcomer nor shares the filled spread is put
            // before it: of A, B, C with B on the right, the order becomes A, C, B.
            const auto other = std::find_if_not(page, pages.end(), [&](const Page& each) {
                return hasCome(each) || shareFilledSpread(each.front(), page->front());
            });
            if (other != pages.end() && !holds(*other, &PageItem::isPanorama))
                std::rotate(page, other, other + 1);
        }
        matchRightPage(pages, i);
        // Only after matchRightPage is it known whether the photo brings its right page. If it
        // does, the next page in the list is a left one again; if not, the next one is its right
        // page.
        isLeft =
            holds(pages[i], &PageItem::isPanorama) ? holds(pages[i], &PageItem::bringsRightPage) : !isLeft;
    }
}

void SortDoc::Rearrangement::matchRightPage(std::vector<Page>& pages, size_t left) const {
    const auto photo = std::ranges::find_if(
        pages[left], [](const Row& row) { return row.item.fillsRightPage() || row.item.getRightPaper(); });
    if (photo == pages[left].end()) return;
    const PageItem* const paper = photo->item.getRightPaper();
    const auto next = pages.begin() + left + 1;
    // The right page from before is still there: of the same filled spread, with a later old page,
    // and not newly arrived unless the photo is, too.
    const auto liesBelow = [&](const Row& row) {
        return shareFilledSpread(row, *photo) && row.oldPage > photo->oldPage &&
               row.arrives <= photo->arrives;
    };
    if (photo->item.isBackground()) {
        // A photo that has just become the background no longer carries its right page, so its
        // paper becomes a page of the list. The way back is below: that page is erased if it holds
        // nothing but this paper, or it would be there twice.
        if (!photo->wasBackground) pages.insert(next, {{*paper}});
    } else if (paper) {
        if (photo->wasBackground && next != pages.end() && next->size() == 1 && next->front().item == *paper)
            pages.erase(next);
    } else if (next == pages.end() || std::ranges::none_of(*next, liesBelow)) {
        const auto own = std::ranges::find_if(pages[left], &PageItem::isPaper, &Row::item);
        // Without a page of its own to follow, the photo gets a right page with the same paper as
        // the left one, or an empty one if there is none.
        photo->item.bringRightPage(own == pages[left].end() ? PageItem()
                                                            : *PageItem::create(*own->item.getPageObject()));
    }
}

void SortDoc::Rearrangement::makeRoomForHalf(const Page& left, Page& right) {
    const auto isHit = [&](const Row& photo) {
        // Pages that followed each other before are left alone, even where the half overlaps
        // photos. So are photos that bring their right page, since their other half doesn't lie on
        // this one.
        if (!photo.item.isPanorama() || photo.item.isBackground() || photo.item.bringsRightPage() ||
            photo.oldPage + 1 == right.front().oldPage)
            return false;
        const OvRect half = Ov::roomOf(*photo.item.getOtherHalf());
        return std::ranges::any_of(right, [&](const Row& row) {
            return isPhoto(row) && !row.item.isBackground() &&
                   Ov::overlaps(half, Ov::roomOf(*row.item.getPageObject()));
        });
    };
    if (std::ranges::none_of(left, isHit)) return;
    // One hit marks the whole page as changed, not just the photo under the half.
    for (Row& row : right) row.item.changed = true;
}
