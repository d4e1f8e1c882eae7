// From the document's pages to the sort list and back. Tiles remember where their objects stood, so that a
// page on which nothing has been rearranged gets its own order again.
#include <climits>
#include <span>

#include "engine/autolayout/joinedpages.h"
#include "engine/autolayout/pagedress.h"
#include "engine/autolayout/placement.h"
#include "engine/autolayout/sortdoc.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/document/photocut.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/photoorder.h"
#include "engine/model/product/record.h"

using Ov::Sort::PageItem;
using Ov::Sort::Place;

namespace {

constexpr double cascadeStep = 5;
constexpr double cascadeEndsBefore = 63.5;  // the page's right edge

// ---- From pages

/// The other half of the object at this place, if both name each other across the gutter.
std::optional<Place> findOtherHalf(const OvDoc& document, Place place) {
    const SpanRecord& span = document.getPage(place.page).getObject(place.index)->getSpan();
    if (span.direction != (document.isLeftPage(place.page) ? SpanRecord::right : SpanRecord::left)) return {};
    const Place other{span.getNeighbourPage(place.page), span.pointsToIndex};
    if (other.page < 1 || other.page > document.getNrPages()) return {};
    const OvPage& facing = document.getPage(other.page);
    if (other.index < 0 || other.index >= facing.getObjectCount()) return {};
    const SpanRecord& back = facing.getObject(other.index)->getSpan();
    const bool namesIt = back.direction != SpanRecord::none && back.direction != span.direction &&
                         back.pointsToIndex == place.index;
    return namesIt ? std::optional(other) : std::nullopt;
}

/// None for the right half of a photo over two pages: the left one's tile holds it.
std::optional<PageItem> makeItem(const OvDoc& document, Place place) {
    const std::optional<Place> other = findOtherHalf(document, place);
    if (other && other->page < place.page) return std::nullopt;
    auto item = PageItem::create(*document.getPage(place.page).getObject(place.index), place);
    if (item && other) item->setOtherHalf(*document.getPage(other->page).getObject(other->index), *other);
    return item;
}

/// The paper of a style, on which both lie.
bool holdsOnlyPaperOf(const OvPage& page, const OvPage& other) {
    if (page.getObjectCount() != 1 || !page.hasBackground() || !other.hasBackground()) return false;
    const auto* own = dynamic_cast<const OvPicture*>(page.getObject(0));
    const auto* next = dynamic_cast<const OvPicture*>(other.getObject(0));
    return own && next && own->isPackageImage() && own->getImageReference() == next->getImageReference();
}

/// Photos over two pages begin on left ones, and sometimes a page stays free for that.
bool isBlankBeforePanorama(const OvDoc& document, int page) {
    if (page >= document.getNrPages() || !document.isRightPage(page)) return false;
    const auto isPanorama = [](const OvPageObject& object) {
        return object.getSpan().direction == SpanRecord::right && !object.isEmbellishment();
    };
    const OvPage& blank = document.getPage(page);
    const OvPage& next = document.getPage(page + 1);
    return (blank.getObjectCount() == 0 || holdsOnlyPaperOf(blank, next)) &&
           std::ranges::any_of(next.objects(), isPanorama);
}

// ---- To pages

/// The tiles of one page from the bottom to the top.
struct Stack {
    std::vector<const PageItem*> items;
    int oldPage = 0;                        // when all come from one page and have kept their order
    const PageItem* firstListed = nullptr;  // when they don't lie as they are listed from here on
};

/// Of photos that somebody has added the first may lie under all others, and mustn't come to hide them. So
/// what comes from one page lies there as before, and new photos lie on top.
void keepLayers(std::vector<const PageItem*>& items) {
    std::ranges::stable_sort(items, {}, [](const PageItem* item) {
        return std::pair(item->getPageObject()->getStackRank(), item->isInserted());
    });
    std::vector<const PageItem*> layers = items;
    std::ranges::stable_sort(layers, {}, [](const PageItem* item) { return item->getPlace().index; });
    for (const PageItem*& item : items) {
        const auto lowest = std::ranges::find(layers, item->getPlace().page,
                                              [](const PageItem* each) { return each->getPlace().page; });
        item = *lowest;
        layers.erase(lowest);
    }
}

Stack stackOf(std::span<const PageItem> tiles) {
    Stack stack;
    for (const PageItem& item : tiles | std::views::reverse) {
        if (!item.isEmptyPage()) stack.items.push_back(&item);
    }
    if (stack.items.empty()) return stack;

    const int page = stack.items.front()->getPlace().page;
    const auto indexOf = [](const PageItem* item) { return item->getPlace().index; };
    const auto rowOf = [](const PageItem* item) { return item->getPlace().row; };
    const auto isFromThere = [page](const PageItem* item) { return item->getPlace().page == page; };
    const auto liesElsewhere = [](const PageItem* item) {  // than it is listed
        return !item->isInserted() &&
               (Ov::hasPhotoNumber(*item->getPageObject()) || Ov::hasColumn(*item->getPageObject()));
    };
    if (page > 0 && std::ranges::all_of(stack.items, isFromThere) &&
        std::ranges::is_sorted(stack.items, std::greater(), rowOf)) {
        std::ranges::sort(stack.items, {}, indexOf);
        stack.oldPage = page;
    } else if (std::ranges::any_of(stack.items, liesElsewhere)) {
        keepLayers(stack.items);
        stack.firstListed = tiles.data();
    }
    std::ranges::stable_partition(stack.items, &PageItem::isBackground);
    return stack;
}

bool backgroundNeedsFitting(const PageItem& item) {
    const OvPageObject& before = *item.getObjectAsPlaced();
    return item.isInserted() || !before.isBackground() ||
           before.getRotation() != item.getPageObject()->getRotation();
}

double boxFor(Priority priority) {
    return priority == Priority::Low ? 37 : priority == Priority::High ? 127 : 82;
}

/// Gives the page's objects what they still lack: backgrounds their fit, new photos a frame, a size and a
/// place.
void placeObjects(OvPage& page, const Stack& stack, const OvDoc& document, int index,
                  const Ov::FrameType& frame) {
    double offset = 0;
    for (int i = page.getObjectCount() - 1; i >= 0; --i) {
        const PageItem& item = *stack.items[i];
        OvPageObject& object = *page.getObject(i);
        if (object.isBackground()) {
            if (backgroundNeedsFitting(item)) Ov::fitBackgroundToPage(object, document, index);
            continue;
        }
        // What has been a background would hide the whole page.
        const bool wasBackground = item.getObjectAsPlaced()->isBackground();
        if (!(item.isInserted() || wasBackground) || object.isText() || item.isSpanned()) continue;
        if (wasBackground && !Ov::hasOwnCrop(object)) object.resetCrop();
        if (wasBackground && stack.oldPage > 0) {
            // It was the last one in the list, and without a number it would come before those that have one.
            const long next = Ov::getNextPhotoNumber(page);
            if (next > 1) Ov::setPhotoNumber(object, next);
        }
        const bool isBare = object.canAddOrDeleteFrame() && !object.hasFrame() && !object.isPlaceholder();
        if (isBare && frame.style != Ov::FrameType::none) object.applyFrameType(frame, false);
        if (wasBackground || (!object.isEmbellishment() && object.canMove())) {
            const double box = boxFor(item.getPriority());
            Ov::fitWithFrame(object, {0, 0, box, box});
        }
        Ov::moveSeenBoundsTo(object, offset, offset);
        offset += cascadeStep;
        if (offset > document.getPageRect(index).w - cascadeEndsBefore) offset = 0;
    }
}

/// What goes on there no more lies beside the gutter, or it would be cut off.
void moveToGutter(OvPageObject& object, const OvDoc& document, int index) {
    const OvRect page = document.getPageRectRelative(index);
    const double width = Ov::seenBounds(object).w;
    Ov::moveSeenBoundsTo(object, document.isLeftPage(index) ? page.x + page.w - width : page.x,
                         Ov::seenBounds(object).y);
}

OvPage makePage(const Stack& stack, const OvDoc& document, int index, bool hasFacing,
                const Ov::FrameType& frame) {
    OvPage page;
    for (const PageItem* item : stack.items) page.addObject(*item->getPageObject());
    const int oldPage = stack.oldPage;
    const bool isMoved = oldPage > 0 && document.isValidPageIndex(oldPage) &&
                         Ov::swapMargins(page, {document, oldPage}, {document, index});
    std::set<int> pagesOfWords;
    for (const PageItem* item : stack.items) {
        if (Ov::isWritten(*item->getPageObject())) pagesOfWords.insert(item->getPlace().page);
    }
    for (int i = 0; i < page.getObjectCount(); ++i) {
        const PageItem* item = stack.items[i];
        OvPageObject& object = *page.getObject(i);
        object.needsLayout = item->changed;
        if (pagesOfWords.size() > 1) Ov::noteFormerPage(object, item->getPlace().page);
        if (oldPage == 0) Ov::setPhotoNumber(object, stack.firstListed ? item - stack.firstListed + 1 : 0);
        const bool isCutOff = item->isSpanned() && !hasFacing;
        if (Ov::isSpanned(object) && (!item->isSpanned() || isCutOff)) object.setSpan({});
        if (const int from = item->getPlace().page; !isMoved && from > 0 && document.isValidPageIndex(from))
            Ov::moveToPage(object, {document, from}, {document, index});
        if (isCutOff && object.isBackground()) Ov::fitBackgroundToPage(object, document, index);
        if (isCutOff && !object.isBackground()) moveToGutter(object, document, index);
    }
    placeObjects(page, stack, document, index, frame);
    return page;
}

/// How many of the right page's own objects lie under the half that had this place. Where others face it now
/// it would hide them.
int countObjectsUnder(Place half, const Stack& right) {
    const bool facesItsOwn = right.oldPage > 0 && right.oldPage == half.page;
    return static_cast<int>(std::ranges::count_if(right.items, [&](const PageItem* item) {
        return item->isBackground() || (facesItsOwn && item->getPlace().index < half.index);
    }));
}

/// Puts the other halves of the left page's photos on the right page, and lets both name each other.
void restoreSpans(OvPage& leftPage, const Stack& left, OvPage& rightPage, const Stack& right) {
    std::vector<int> spans;
    for (int i = 0; i < leftPage.getObjectCount(); ++i) {
        if (left.items[i]->isSpanned()) spans.push_back(i);
    }
    // Photos that have been rearranged lie in their new order on both pages.
    if (left.oldPage > 0) {
        std::ranges::stable_sort(spans, {},
                                 [&](int i) { return left.items[i]->getPlaceOfOtherHalf().index; });
    }
    int halves = 0;
    int under = 0;
    for (int index : spans) {
        const PageItem& item = *left.items[index];
        under = std::max(under, countObjectsUnder(item.getPlaceOfOtherHalf(), right));
        const int position = rightPage.insertObject(under + halves++, *item.getOtherHalf());
        rightPage.getObject(position)->setSpan({SpanRecord::left, index});
        leftPage.getObject(index)->setSpan({SpanRecord::right, position});
    }
}

/// The last that the product has measures for.
int findLastPage(const OvDoc& document) {
    try {
        int last = 0;
        for (const ProductPage& range : document.getDocType().getProductRecord()->pages.ranges)
            last = std::max(last, range.step > 0 ? range.end : range.start);
        return last;
    } catch (const std::exception&) {
        return INT_MAX;  // the database lacks the product, which then needs none
    }
}

}  // namespace

SortDoc SortDoc::convertFrom(const OvDoc& document) {
    SortDoc list;
    const int coverPages =
        std::min(Ov::DocType::countCoverPages(document.getDocType()), document.getNrPages());
    PageList cover;
    for (int page = 0; page <= coverPages; ++page) cover.push_back(document.getPage(page));
    list.m_cover = std::make_shared<PageList>(std::move(cover));
    list.m_beginsOnLeft = document.isLeftPage(coverPages + 1);
    for (int page = coverPages + 1; page <= document.getNrPages(); ++page) {
        if (isBlankBeforePanorama(document, page)) continue;  // it comes back where one is still needed
        const int start = list.getCount();
        if (start > 0) list.m_breaks.insert(start);
        int row = 0;
        for (int index : Ov::listByColumns(document.getPage(page))) {
            if (auto item = makeItem(document, {page, index, row++}))
                list.m_items.push_back(std::move(*item));
        }
        if (list.getCount() == start) list.m_items.emplace_back();
        list.matchLastPage(document);
    }
    return list;
}

std::vector<SortDoc::Range> SortDoc::planPages(const OvDoc& document) const {
    std::vector<Range> pages(countInnerCoverPages());
    bool spans = false;
    for (const Range& page : getPageRanges()) {
        spans = holds(page, &PageItem::isPanorama);
        if (spans && document.isRightPage(static_cast<int>(pages.size()) + 1)) pages.emplace_back();
        pages.push_back(page);
        if (!holds(page, &PageItem::bringsRightPage)) continue;
        pages.emplace_back();
        spans = false;
    }
    if (spans || pages.empty()) pages.emplace_back();
    return pages;
}

int SortDoc::countInnerCoverPages() const {
    return m_cover ? static_cast<int>(m_cover->getPageCount()) - 1 : 0;
}

int SortDoc::countPages(const OvDoc& document) const {
    return static_cast<int>(planPages(document).size());
}

std::vector<int> SortDoc::getPageNumbers(const OvDoc& document) const {
    const std::vector<Range> plan = planPages(document);
    std::vector<int> numbers;
    for (int i = 0; i < static_cast<int>(plan.size()); ++i) {
        if (plan[i].end > plan[i].start) numbers.push_back(i + 1);
    }
    return numbers;
}

void SortDoc::storeCover(OvDoc& document) const {
    if (m_cover) document.getPage(0) = m_cover->at(0);
}

PageList SortDoc::convertTo(const OvDoc& document) const {
    PageList pages;
    for (int page = 1; page <= countInnerCoverPages(); ++page) pages.push_back(m_cover->at(page));
    Stack previous;
    const Ov::FrameType frame = Ov::findUsualFrame(document);
    const std::vector<Range> plan = planPages(document);
    for (const Range& range : std::span(plan).subspan(pages.getPageCount())) {
        const int count = static_cast<int>(pages.getPageCount());
        Stack stack = stackOf(std::span(m_items).subspan(range.start, range.end - range.start));
        const auto paper = range.start == range.end ? findPaperBeside(plan, count) : std::nullopt;
        if (paper) stack = stackOf({&*paper, 1});
        const bool hasFacing = document.isLeftPage(count + 1) && count + 1 < std::ssize(plan);
        OvPage page = makePage(stack, document, count + 1, hasFacing, frame);
        if (!previous.items.empty() && document.isLeftPage(count))
            restoreSpans(pages.at(count - 1), previous, page, stack);
        pages.push_back(std::move(page));
        previous = paper ? Stack() : std::move(stack);
    }
    return pages;
}

PageList SortDoc::convertAllTo(const OvDoc& document) const {
    SortDoc list = *this;
    const int last = findLastPage(document);
    for (int excess; !list.m_breaks.empty() && (excess = list.countPages(document) - last) > 0;) {
        const auto left = std::max<std::ptrdiff_t>(std::ssize(list.m_breaks) - excess, 0);
        const auto firstLost = std::next(list.m_breaks.begin(), left);
        // Backgrounds that share a page would lie below its photos, and come back behind them.
        for (int i = left > 0 ? *std::prev(firstLost) : 0; i < getCount(); ++i)
            list.m_items[i].setBackground(false);
        list.m_breaks.erase(firstLost, list.m_breaks.end());
    }
    return list.convertTo(document);
}
