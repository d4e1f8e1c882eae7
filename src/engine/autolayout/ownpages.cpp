/*
 * Makes room on spreads where a photo fills two pages, and keeps the two halves of such a photo in
 * step. Before the layout, `partFromPanoramas` moves covered spanning photos, and loose ones that
 * find no room, to other pages. After it, `matchOtherHalves` makes both halves look alike, and
 * `raiseFromUnderPanoramas` brings covered photos to the top. Halves refer to each other by their
 * index in the facing page's list, so what removes or reorders objects here calls
 * `relinkOtherHalves` afterwards.
 */
#include "engine/autolayout/ownpages.h"

#include <algorithm>
#include <optional>

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/photoplaces.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/page/photoorder.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/layoutroom.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

int countLoosePhotos(const OvPage& page) {
    return static_cast<int>(std::ranges::count_if(page.objects(), isArranged));
}

bool isHidden(const OvPageObject& photo, const OvPageObject& above) {
    // The bounds are those of the rotated photos. A share of exactly `mostHidden` doesn't count as
    // hidden yet.
    return hiddenShare(photo.getRotatedBounds(), above.getRotatedBounds()) > mostHidden;
}

/// The two pages of a spread, while what has no room there leaves them.
class Spread {
public:
    Spread(PageList& pages, int left, const OvDoc& document, const LayoutOptions& options)
        : m_pages(pages), m_left(left), m_document(document), m_options(options) {}

    /// Answers how many pages it has added behind the spread.
    int part() {
        if (findSpans().empty()) return 0;
        int added = 0;
        if (m_options.arranges(page(0)) || m_options.arranges(page(1))) {
            while (const auto hidden = findHiddenSpan()) added += moveSpan(*hidden);
        }
        return added + movePhotos(added);
    }

private:
    // Looked up at each call, because the list changes while the spread is parted.
    OvPage& page(int side) const { return m_pages.at(unsigned(m_left + side)); }

    bool hasPagesFor(int more) const {
        // A negative limit means none. With a limit of 40, a list of 38 pages has room for 2 more,
        // one of 39 has not.
        const int limit = m_document.getDocType().getMaxPageCount();
        return m_document.getDocType().canAddPages() &&
               (limit < 0 || int(m_pages.getPageCount()) + more <= limit);
    }

    // Indices on the left page, in ascending order. Backgrounds across both pages don't count, nor
    // does a half whose index lies beyond the right page's list.
    std::vector<int> findSpans() const {
        std::vector<int> spans;
        for (int i = 0; i < page(0).getObjectCount(); ++i) {
            const OvPageObject& object = *page(0).getObject(i);
            if (object.getSpan().direction == SpanRecord::right && !object.isBackground() &&
                object.getSpan().pointsToIndex < page(1).getObjectCount())
                spans.push_back(i);
        }
        return spans;
    }

    /// The topmost comes first in every list, and stays.
    std::optional<int> findHiddenSpan() const {
        const std::vector<int> spans = findSpans();
        for (const int low : spans) {
            for (const int high : spans) {
                // A higher index lies further up. So the last spanning photo is never the answer,
                // and at least one stays on the spread.
                if (high > low && isHidden(*page(0).getObject(low), *page(0).getObject(high))) return low;
            }
        }
        return std::nullopt;
    }

    /// To a spread of its own; where the product has no more pages it becomes one of the other photos.
    int moveSpan(int index) {
        OvPageObject& half = *page(0).getObject(index);
        const int position = half.getSpan().pointsToIndex;
        if (!hasPagesFor(2)) {
            // The left half stays as a photo of one page. Its link goes first, or it would point
            // at whatever takes the place of the deleted right half.
            half.setSpan({});
            remove(1, position);
            return 0;
        }
        OvPage left, right;
        // Both halves are copied before either is removed, since `half` refers into the page. Each
        // is alone on its new page, so both links point to index 0.
        left.addObject(half);
        right.addObject(*page(1).getObject(position));
        left.getObject(0)->setSpan({SpanRecord::right, 0});
        right.getObject(0)->setSpan({SpanRecord::left, 0});
        remove(0, index);
        remove(1, position);
        // Directly behind the spread: with the left page at 4 they go to 6 and 7, and what an
        // earlier pass has put there moves on to 8 and 9.
        insert({left, right}, 2);
        return 2;
    }

    void remove(int side, int index) {
        page(side).deleteObject(index);
        // The objects behind the deleted one have moved down by one, which their halves on the
        // facing page must learn.
        relinkOtherHalves(m_pages, m_left + side);
    }

    void insert(const std::vector<OvPage>& pages, int distance) {
        for (int i = 0; i < int(pages.size()); ++i) {
            m_pages.insert(unsigned(m_left + distance + i), pages[size_t(i)]);
            // Otherwise a run that takes only the pages in need would pass over the new ones.
            m_pages.at(unsigned(m_left + distance + i)).setNeedsLayout(true);
        }
    }

    bool hasRoom(int side) const {
        // `PageArea` counts pages from 1, the list from 0.
        return Template::findRoomBeside(PageArea::of(m_document, m_left + side + 1), page(side), {},
                                        countLoosePhotos(page(side)))
            .has_value();
    }

    int movePhotos(int added) {
        OvPage all;  // the first in the list lies on top
        // The right page comes first, because the front part of `all` goes to the second new page
        // below.
        for (const int side : {1, 0}) {
            if (!m_options.arranges(page(side)) || hasRoom(side)) continue;
            const OvPage inOrder = withPhotosInOrder(page(side));
            for (const OvPageObject& object : inOrder.objects()) {
                if (isArranged(object)) all.addObject(object);
            }
        }
        const int count = all.getObjectCount();
        // The first page behind the spread and the pages already added: with the left page at 4
        // and 2 added, position 8.
        const int next = m_left + 2 + added;
        const bool joinsNext = count == 1 && next < int(m_pages.getPageCount()) && takesAnother(next);
        // One photo alone would leave its new spread half empty.
        if (count == 0 || (!joinsNext && (count == 1 || !hasPagesFor(2)))) return 0;
        for (const int side : {0, 1}) {
            // This must choose the same pages as the loop above, or photos would be lost or
            // doubled. It does, as emptying one side leaves the other's photos alone.
            if (!m_options.arranges(page(side)) || hasRoom(side)) continue;
            // Backwards, so that a removal doesn't shift the indices still to come.
            for (int i = page(side).getObjectCount() - 1; i >= 0; --i) {
                if (isArranged(*page(side).getObject(i))) remove(side, i);
            }
            page(side).setNeedsLayout(true);
        }
        if (joinsNext) {
            m_pages.at(unsigned(next)).addObject(*all.getObject(0));
            return 0;
        }
        OvPage first, second;
        // Of 5 photos, 0 and 1 go to the second page and 2 to 4 to the first, which gets the odd
        // one.
        for (int i = 0; i < count; ++i) (i < count / 2 ? second : first).addObject(*all.getObject(i));
        insert({first, second}, 2 + added);
        return 2;
    }

    bool takesAnother(int position) const {
        constexpr int mostPhotos = 6;
        const OvPage& page = m_pages.at(unsigned(position));
        // A page with 5 photos takes a sixth; one with 6 is full.
        return m_options.arranges(page) && !page.hasSpannedObject() && countLoosePhotos(page) < mostPhotos;
    }

    PageList& m_pages;
    const int m_left;  // its position in the list
    const OvDoc& m_document;
    const LayoutOptions& m_options;
};

bool lookAlike(const OvPageObject& half, const OvPageObject& other) {
    constexpr double same = 0.01;  // millimetres
    // Only size and frame type count, not the position. Widths of 100 and 100.005 are alike, 100
    // and 100.02 are not.
    const OvRect a = half.getRect(), b = other.getRect();
    return half.getFrameType() == other.getFrameType() && std::abs(a.w - b.w) < same &&
           std::abs(a.h - b.h) < same;
}

/// By a copy of the other one.
void replaceHalf(OvPage& page, int index, const OvPageObject& other, double distance) {
    std::unique_ptr<OvPageObject> copy = other.clone();
    copy->moveHorizontally(distance);
    // The clone brings the link of the other half, which points the wrong way for this side. The
    // old link still fits, as the index stays the same.
    copy->setSpan(page.getObject(index)->getSpan());
    page.setObject(unsigned(index), std::move(copy));
}

}  // namespace

// The page at `position` is the one that has changed, and its own links must still be right. Each
// half there writes its present index into its counterpart: if it has moved from 3 to 1, the other
// now points to 1 and keeps its direction.
void relinkOtherHalves(PageList& pages, int position) {
    const OvPage& page = pages.at(unsigned(position));
    for (int i = 0; i < page.getObjectCount(); ++i) {
        const SpanRecord& span = page.getObject(i)->getSpan();
        const unsigned facing = span.getNeighbourPage(position);
        // A neighbour before the first page becomes a huge unsigned number, so this one comparison
        // covers both ends of the list.
        if (span.direction == SpanRecord::none || facing >= pages.getPageCount()) continue;
        if (span.pointsToIndex < 0 || span.pointsToIndex >= pages.at(facing).getObjectCount()) continue;
        OvPageObject& half = *pages.at(facing).getObject(span.pointsToIndex);
        if (isSpanned(half)) half.setSpan({half.getSpan().direction, i});
    }
}

void partFromPanoramas(PageList& pages, const OvDoc& document, const LayoutOptions& options) {
    const int first = options.keepsCover ? DocType::countCoverPages(document.getDocType()) : 0;
    // Begins at a left page: if the first one is a right page, it has no partner in the list and
    // is passed over.
    for (int left = document.isLeftPage(first + 1) ? first : first + 1; left + 1 < int(pages.getPageCount());
         left += 2)
        left += Spread(pages, left, document, options).part();
}

void matchOtherHalves(PageList& pages, const OvDoc& document) {
    for (int position = 0; position + 1 < int(pages.getPageCount()); ++position) {
        OvPage& left = pages.at(unsigned(position));
        OvPage& right = pages.at(unsigned(position + 1));
        for (int i = 0; i < left.getObjectCount(); ++i) {
            const OvPageObject& half = *left.getObject(i);
            // A copy, since the half it comes from may be replaced below.
            const SpanRecord span = half.getSpan();
            if (span.direction != SpanRecord::right || span.pointsToIndex >= right.getObjectCount()) continue;
            const OvPageObject& other = *right.getObject(span.pointsToIndex);
            if (!isSpanned(other) || lookAlike(half, other)) continue;
            const double across = shiftAcrossGutter(document, position + 1, position + 2);
            // A framed left half is the model, else the right one, even if neither has a frame.
            // The shift takes the copy across the gutter, so it is negative towards the left page.
            if (half.hasFrame()) {
                replaceHalf(right, span.pointsToIndex, half, across);
            } else {
                replaceHalf(left, i, other, -across);
            }
        }
    }
}

void raiseFromUnderPanoramas(PageList& pages) {
    for (int position = 0; position < int(pages.getPageCount()); ++position) {
        OvPage& page = pages.at(unsigned(position));
        if (!page.hasObjectNeedingLayout() || !page.hasSpannedObject()) continue;
        std::vector<int> order, raised;
        for (int i = 0; i < page.getObjectCount(); ++i) {
            bool isUnder = false;
            for (int above = i + 1; above < page.getObjectCount(); ++above)
                isUnder |=
                    isSpanned(*page.getObject(above)) && isHidden(*page.getObject(i), *page.getObject(above));
            (isUnder && isArranged(*page.getObject(i)) ? raised : order).push_back(i);
        }
        if (raised.empty()) continue;
        // The end of the list is the top. If object 3 of 0 to 3 is a panorama that hides photo 1,
        // the order becomes 0, 2, 3, 1.
        order.insert(order.end(), raised.begin(), raised.end());
        page.reorder(order);
        // The panorama itself may have moved down in the list, in the example from 3 to 2.
        relinkOtherHalves(pages, position);
    }
}

}  // namespace Ov
