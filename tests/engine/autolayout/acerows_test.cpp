/*
 * Lays out each sequence of four photos in three shapes and checks that little is cropped and that
 * the gaps between them either line up or are clearly apart.
 */
#include "engine/autolayout/acerows.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>

#include "support/gapjumps.h"

using namespace Ov;

namespace {

TEST(AceRows, GapsOfNeighbouringRowsAndColumnsLineUpOrAreClearlyApart) {
    constexpr double gap = 5.6;
    const AceSearchTerms terms{.roomWidth = 180,
                               .roomHeight = 180,
                               .verticalGap = gap,
                               .applyPriorities = true,
                               .freeSizes = true,
                               .mayCrop = true};
    const std::array shapes{3 / 2.0, 4 / 3.0, 3 / 4.0};
    for (int list = 0; list < 3 * 3 * 3 * 3; ++list) {
        std::vector<AcePhoto> photos;
        // Reads list as a number with four digits to base 3, lowest first: 5 gives 2, 1, 0, 0,
        // thus 3:4, 4:3, 3:2, 3:2.
        for (int rest = list; photos.size() < 4; rest /= 3) photos.push_back({60 * shapes[rest % 3], 60, {}});
        const std::vector<AceLayout> layouts = lineUpPhotos(photos, terms);
        ASSERT_FALSE(layouts.empty());
        for (const AceLayout& layout : layouts) {
            std::vector<OvRect> rects;
            for (const auto& [index, priority, rect, isFilled] : layout) {
                rects.push_back(rect);
                // Above 1 the photo is wider than its place and loses its sides, below 1 it loses
                // top or bottom.
                const double wider = photos[index].width / photos[index].height * rect.h / rect.w;
                EXPECT_TRUE(wider > 0.95 && wider < 1.15) << "little is cut off, and least from the tops";
                EXPECT_TRUE(isFilled || std::abs(wider - 1) < 1e-6);
            }
            EXPECT_GT(leastGapJump(rects, gap), 2 * gap) << list;
        }
    }
}

}  // namespace
