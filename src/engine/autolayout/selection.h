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
    /// The end that Shift moves; not for an empty one.
    int getEnd() const {
        return *m_positions.begin() == m_anchor ? *m_positions.rbegin() : *m_positions.begin();
    }
    bool empty() const { return m_positions.empty(); }

    void clear() { *this = {}; }
    /// Unless the tile can't be selected.
    void add(const SortDoc& list, int position);
    /// A plain click on a selected tile changes nothing, so that all can be dragged.
    void click(const SortDoc& list, const Click& click);
    /// From where the selection began; from the tile itself when there is none.
    void extendTo(const SortDoc& list, int position);

private:
    void addRange(const SortDoc& list, SortDoc::Range range);

    SortDoc::Positions m_positions;
    int m_anchor = -1;  // from where Shift extends
};

}  // namespace Ov::Sort
