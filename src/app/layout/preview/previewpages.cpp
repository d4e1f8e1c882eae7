/*
 * Keeps the page that is shown and reckons where it lies in the window. The current page is always
 * a page by itself or the first of a pair, which each move and each change of view restores
 * through the same method. Placing takes that state, finds one scale for the whole view, crops the
 * gutter and then centres the result or keeps it to one side.
 */
#include "app/layout/preview/previewpages.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/dibrenderer/pagegeometry.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"

namespace Ov {

namespace {

constexpr int margin = 10;  // pixels that stay free, both sides together

}  // namespace

PreviewPages::PreviewPages(const OvDoc& document, int page, bool facing)
    : m_lowest(firstShownPage(document)),
      m_count(document.getNrPages()),
      m_pageOneOnLeft(document.getDocType().isPageOneOnLeft()),
      m_facing(!document.getDocType().forcesSinglePageView() &&
               (facing || document.getDocType().forcesSpreadView())) {
    // Comes last, since it needs the limits and the view set above.
    goTo(page);
}

bool PreviewPages::opensPair(int page) const {
    if (!m_facing || page < m_lowest) return false;
    // Only -1 opens a cover pair; page 0 is its second half.
    if (page <= 0) return page == -1;
    // With page one on the left the pairs are 1-2 and 3-4, otherwise 2-3 and 4-5 with page 1
    // alone. The last page can't open a pair.
    return page < m_count && (page % 2 == 1) == m_pageOneOnLeft;
}

std::vector<int> PreviewPages::getShown() const {
    if (opensPair(m_current)) return {m_current, m_current + 1};
    return {m_current};
}

bool PreviewPages::goTo(int page) {
    page = std::min(std::max(page, m_lowest), m_count);
    // Where 2 and 3 are a pair, asking for 3 gives 2.
    if (opensPair(page - 1)) --page;
    return std::exchange(m_current, page) != page;
}

void PreviewPages::setFacing(bool on) {
    m_facing = on;
    goTo(m_current);
}

std::vector<PreviewPlace> placePreviewPages(const OvDoc& document, const PreviewPages& pages,
                                            const wxSize& area) {
    const DocType::Base& docType = document.getDocType();
    const std::vector<int> shown = pages.getShown();
    const bool isPair = shown.size() == 2;
    const PageGeometry first(document, shown.front()), second(document, shown.back());

    // A page alone is as large as it would be in a pair, and the gutter takes nothing from the scale.
    double width = first.width + document.getSpanOverlap(first.page), height = first.height;
    if (pages.isFacing() && first.sideBySide) width += second.width + document.getSpanOverlap(second.page);
    if (pages.isFacing() && !first.sideBySide) height += second.height;
    // In an area of 1010 by 510, a view of 400 by 250 allows 2.5 across and 2 down, so the scale
    // is 2.
    const double zoom = std::min((area.x - margin) / width, (area.y - margin) / height);
    const auto pixels = [zoom](double length) { return int(std::lround(length * zoom)); };

    std::vector<PreviewPlace> places;
    wxPoint next;
    wxRect all;
    for (const int page : shown) {
        const PageGeometry& geometry = page == first.page ? first : second;
        const wxSize size(pixels(geometry.width), pixels(geometry.height));
        wxRect part(size);
        if (isPair && page > 0) {
            const double uncropped = first.sideBySide ? document.getSpanOverlap(page) : 0;
            // Each page loses this at the gutter. With 6 hidden of 300, the first page shows 0 to
            // 294, and the second begins at its own 6 and is placed at 294.
            const int hidden = pixels(docType.getSpanPagesOverlap() - uncropped);
            (first.sideBySide ? part.width : part.height) -= hidden;
            if (page == second.page) (first.sideBySide ? part.x : part.y) += hidden;
        }
        // An area smaller than the margin makes the scale negative and also ends here.
        if (part.IsEmpty()) return {};
        places.push_back({page, size, part, next});
        all.Union(wxRect(next, part.GetSize()));
        next += first.sideBySide ? wxSize(part.width, 0) : wxSize(0, part.height);
    }

    wxPoint corner((area.x - all.width) / 2, (area.y - all.height) / 2);
    // The middle of the window is the gutter. In a width of 1000, a page 400 wide that begins the
    // book starts at 500, and one that ends it starts at 100.
    if (pages.isFacing() && !isPair && first.sideBySide && !docType.isCard()) {
        const bool beginsBook = first.page <= 0 || (first.page == 1 && !docType.isPageOneOnLeft());
        corner.x = area.x / 2 - (beginsBook ? 0 : all.width);
    }
    for (PreviewPlace& place : places) place.corner += corner;
    return places;
}

}  // namespace Ov
