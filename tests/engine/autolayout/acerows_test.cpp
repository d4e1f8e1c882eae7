#include "engine/autolayout/acerows.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Ov;

namespace {

constexpr double gap = 5.6;
constexpr double same = 0.2;

/// Between photos that stand side by side.
struct UprightGap {
    double at, from, to;
};

/// The least by which such a gap misses that of the row above, of those that do.
double leastJump(const std::vector<OvRect>& photos) {
    std::vector<UprightGap> gaps;
    for (const OvRect& a : photos) {
        for (const OvRect& b : photos) {
            const double from = std::max(a.y, b.y), to = std::min(a.y + a.h, b.y + b.h);
            if (from < to && std::abs(b.x - a.x - a.w - gap) < same) gaps.push_back({b.x, from, to});
        }
    }
    double least = std::numeric_limits<double>::infinity();
    for (const UprightGap& a : gaps) {
        for (const UprightGap& b : gaps) {
            const double jump = std::abs(a.at - b.at);
            if (std::abs(b.from - a.to - gap) < same && jump > same) least = std::min(least, jump);
        }
    }
    return least;
}

TEST(AceRows, GapsOfNeighbouringRowsAndColumnsLineUpOrAreClearlyApart) {
    const AceSearchTerms terms{.roomWidth = 180,
                               .roomHeight = 180,
                               .verticalGap = gap,
                               .applyPriorities = true,
                               .freeSizes = true,
                               .mayCrop = true};
    const std::array shapes{3 / 2.0, 4 / 3.0, 3 / 4.0};
    for (int list = 0; list < 3 * 3 * 3 * 3; ++list) {
        std::vector<AcePhoto> photos;
        for (int rest = list; photos.size() < 4; rest /= 3) photos.push_back({60 * shapes[rest % 3], 60, {}});
        const std::vector<AceLayout> layouts = lineUpPhotos(photos, terms);
        ASSERT_FALSE(layouts.empty());
        for (const AceLayout& layout : layouts) {
            std::vector<OvRect> rows, columns;
            for (const auto& [index, priority, rect, isFilled] : layout) {
                rows.push_back(rect);
                columns.emplace_back(rect.y, rect.x, rect.h, rect.w);
                const double wider = photos[index].width / photos[index].height * rect.h / rect.w;
                EXPECT_TRUE(wider > 0.95 && wider < 1.15) << "little is cut off, and least from the tops";
                EXPECT_TRUE(isFilled || std::abs(wider - 1) < 1e-6);
            }
            EXPECT_GT(std::min(leastJump(rows), leastJump(columns)), 2 * gap) << list;
        }
    }
}

}  // namespace
