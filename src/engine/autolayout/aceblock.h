#pragma once

#include <vector>

namespace Ov {

/// A photo, or two blocks beside or above each other. Since the photos keep their proportions, the width of a
/// block grows evenly with its height, and so does that of what it is joined to. One way down the tree then
/// gives every photo its place.
struct AceBlock {
    enum Kind { photo, row, column };
    Kind kind = photo;
    // The width is `slope` times the height, and `extra`.
    double slope = 1;
    double extra = 0;
    const AceBlock* first = nullptr;
    const AceBlock* second = nullptr;
    int index = 0;  // of a photo

    static AceBlock joined(Kind kind, const AceBlock& a, const AceBlock& b, double gap) {
        if (kind == row) return {row, a.slope + b.slope, a.extra + b.extra + gap, &a, &b};
        const double slope = 1 / (1 / a.slope + 1 / b.slope);
        return {column, slope, slope * (a.extra / a.slope + b.extra / b.slope - gap), &a, &b};
    }

    double widthAt(double height) const { return slope * height + extra; }
    double heightAt(double width) const { return (width - extra) / slope; }
};

/// All ways to join photos of these proportions, one at least, in rows and columns within each other. They
/// keep their order.
class AceBlocks {
public:
    AceBlocks(const std::vector<double>& proportions, double gap);

    const std::vector<AceBlock>& getAll() const { return m_blocks.front().back(); }

private:
    using Blocks = std::vector<AceBlock>;
    static void join(const Blocks& firsts, const Blocks& seconds, double gap, Blocks& joined);

    // By their first photo and the one after the last. Larger blocks point to their parts.
    std::vector<std::vector<Blocks>> m_blocks;
};

}  // namespace Ov
