/*
 * Joins runs of neighbouring photos, from single ones up to the whole list: a run is split at
 * every place, and the blocks of both parts are combined.
 */
#include "engine/autolayout/aceblock.h"

namespace Ov {

AceBlocks::AceBlocks(const std::vector<double>& proportions, double gap) {
    const size_t count = proportions.size();
    m_blocks.assign(count, std::vector<Blocks>(count + 1));
    for (size_t i = 0; i < count; ++i) {
        AceBlock photo;
        photo.slope = proportions[i];
        photo.index = static_cast<int>(i);
        m_blocks[i][i + 1].push_back(photo);
    }
    // Shorter runs come first because larger blocks keep pointers into their lists: a list that
    // still grew could move its blocks and leave those pointers dangling.
    for (size_t length = 2; length <= count; ++length) {
        for (size_t start = 0; start + length <= count; ++start) {
            const size_t end = start + length;
            // Three photos give six blocks: two when split after the first, four after the second.
            for (size_t middle = start + 1; middle < end; ++middle)
                join(m_blocks[start][middle], m_blocks[middle][end], gap, m_blocks[start][end]);
        }
    }
}

void AceBlocks::join(const Blocks& firsts, const Blocks& seconds, double gap, Blocks& joined) {
    for (const AceBlock& a : firsts) {
        for (const AceBlock& b : seconds) {
            // Three in a row come about in two ways, of which one will do.
            if (b.kind != AceBlock::row) joined.push_back(AceBlock::joined(AceBlock::row, a, b, gap));
            if (b.kind != AceBlock::column) joined.push_back(AceBlock::joined(AceBlock::column, a, b, gap));
        }
    }
}

}  // namespace Ov
