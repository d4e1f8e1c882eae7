#pragma once

#include <deque>
#include <vector>

#include "engine/autolayout/aceblock.h"
#include "engine/autolayout/acesearch.h"

namespace Ov {

/// Makes gaps of a layout that nearly line up from one row to the next, or from one column to the next, one
/// line. It looks like a slip if they don't. The photos lose a little at their sides for that, and nothing at
/// their tops, where heads are.
class StraightGaps {
public:
    StraightGaps(const AceBlock& original, size_t photos, double gap)
        : m_original(original), m_gap(gap), m_kept(photos, 1) {}

    /// False when all gaps of the layout, which is that of the block so far, line up or are clearly apart.
    bool narrowPhotos(const AceLayout& layout);
    /// With the photos as narrow as they are by now.
    const AceBlock& makeBlock();
    /// What is left of the width of the photo that has lost most.
    double getLeastKept() const;

private:
    const AceBlock& copy(const AceBlock& block);
    void narrow(const AceBlock& block, double share);

    const AceBlock& m_original;
    const double m_gap;
    std::vector<double> m_kept;  // of each photo's width
    std::deque<AceBlock> m_copies;
};

}  // namespace Ov
