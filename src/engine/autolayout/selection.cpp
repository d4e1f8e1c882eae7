/*
 * Keeps the positions of the selected tiles and an anchor, from which a click with shift extends.
 * Clicks add, remove or replace tiles or whole pages, and what they add goes through one check
 * that skips tiles which can't be selected.
 */
#include "engine/autolayout/selection.h"

namespace Ov::Sort {

void Selection::add(const SortDoc& list, int position) {
    if (position < 0 || position >= list.getCount() || !list.getItem(position).canSelect()) return;
    m_positions.insert(position);
    if (m_anchor < 0) m_anchor = position;
}

void Selection::addRange(const SortDoc& list, SortDoc::Range range) {
    for (int position = range.start; position < range.end; ++position) add(list, position);
}

void Selection::click(const SortDoc& list, const Click& click) {
    const int position = click.position;
    // Without control, a click on a selected tile changes nothing, even with shift.
    if (contains(position) && !click.control) return;
    const SortDoc::Range range =
        click.inMargin ? list.pageRangeOf(position) : SortDoc::Range{position, position + 1};

    if (click.control) {
        if (empty()) m_anchor = position;
        if (contains(position)) {
            // In the margin this drops the whole page, not just the tile.
            std::erase_if(m_positions, [range](int selected) { return range.contains(selected); });
        } else {
            addRange(list, range);
        }
    } else if (click.shift && click.inMargin) {
        addRange(list, range);
    } else if (click.shift && !empty()) {
        extendTo(list, position);
    } else {
        m_positions.clear();
        m_anchor = range.start;
        addRange(list, range);
    }
}

void Selection::extendTo(const SortDoc& list, int position) {
    if (empty()) m_anchor = position;
    m_positions.clear();
    // The anchor stays: from 5, a click at 2 selects 2 to 5, and one at 8 then selects 5 to 8.
    addRange(list, {std::min(position, m_anchor), std::max(position, m_anchor) + 1});
}

}  // namespace Ov::Sort
