#pragma once

#include "engine/autolayout/sortdoc.h"

namespace Ov::Sort {

/// The selected tiles of a list, and what clicks make of them.
class Selection {
public:
    struct Click {
        int position = 0;
        bool inMargin = false;  ///< it means the tile's whole page
        bool control = false;
        bool shift = false;
    };

    const SortDoc::Positions& getPositions() const { return m_positions; }
    bool contains(int position) const { return m_positions.contains(position); }
    bool empty() const { return m_positions.empty(); }

    void clear() { *this = {}; }
    /// Unless the tile can't be selected.
    void add(const SortDoc& list, int position);
    /// A plain click on a selected tile changes nothing, so that all can be dragged.
    void click(const SortDoc& list, const Click& click);

private:
    void addRange(const SortDoc& list, SortDoc::Range range);

    SortDoc::Positions m_positions;
    int m_anchor = -1;  // from where Shift extends
};

}  // namespace Ov::Sort
