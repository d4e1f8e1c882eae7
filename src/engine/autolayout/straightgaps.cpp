#include "engine/autolayout/straightgaps.h"

#include <algorithm>
#include <cmath>

#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double nearlyInLine = 2;  // gaps: what is further apart looks intended
constexpr double nextTo = 1.5;      // gaps
constexpr double inLine = 0.05;     // millimetres

/// Where the two halves of a block meet. Those of rows are upright, those of columns level.
struct Gap {
    const AceBlock* block;
    double first, second;  // how wide the halves are; of a column, how high
    double at;
    double from, to;
};

OvRect collectGaps(const AceBlock& block, const AceLayout& layout, std::vector<Gap>& gaps) {
    if (block.kind == AceBlock::photo) return layout[block.index].rect;
    const OvRect a = collectGaps(*block.first, layout, gaps);
    const OvRect b = collectGaps(*block.second, layout, gaps);
    if (block.kind == AceBlock::row) {
        gaps.push_back({&block, a.w, b.w, a.x + a.w, a.y, a.y + a.h});
    } else {
        gaps.push_back({&block, a.h, b.h, a.y + a.h, a.x, a.x + a.w});
    }
    return unite(a, b);
}

bool nearlyLineUp(const Gap& a, const Gap& b, double gap) {
    const double between = std::max(a.from, b.from) - std::min(a.to, b.to);
    return a.block->kind == b.block->kind && between > 0 && between < nextTo * gap &&
           std::abs(a.at - b.at) < nearlyInLine * gap;
}

}  // namespace

bool StraightGaps::narrowPhotos(const AceLayout& layout) {
    std::vector<Gap> gaps;
    collectGaps(m_original, layout, gaps);
    bool isAnyNarrowed = false;
    for (const Gap& each : gaps) {
        double sum = each.at;
        int count = 1;
        for (const Gap& other : gaps) {
            if (nearlyLineUp(each, other, m_gap)) sum += other.at, ++count;
        }
        const double move = sum / count - each.at;
        if (std::abs(move) < inLine) continue;
        // A half of a row shrinks with its photos. One of a column grows, since its width is the other's,
        // too.
        const double share = (each.second - move) / each.second * each.first / (each.first + move);
        const bool isRow = each.block->kind == AceBlock::row;
        narrow((share < 1) == isRow ? *each.block->second : *each.block->first, std::min(share, 1 / share));
        isAnyNarrowed = true;
    }
    return isAnyNarrowed;
}

void StraightGaps::narrow(const AceBlock& block, double share) {
    if (block.kind == AceBlock::photo) {
        m_kept[block.index] *= share;
    } else {
        narrow(*block.first, share);
        narrow(*block.second, share);
    }
}

const AceBlock& StraightGaps::makeBlock() {
    m_copies.clear();
    return copy(m_original);
}

const AceBlock& StraightGaps::copy(const AceBlock& block) {
    if (block.kind == AceBlock::photo) {
        m_copies.push_back(block);
        m_copies.back().slope *= m_kept[block.index];
    } else {
        const AceBlock& first = copy(*block.first);
        const AceBlock& second = copy(*block.second);
        m_copies.push_back(AceBlock::joined(block.kind, first, second, m_gap));
    }
    return m_copies.back();
}

double StraightGaps::getLeastKept() const {
    return std::ranges::min(m_kept);
}

}  // namespace Ov
