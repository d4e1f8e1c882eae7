#include "engine/media/framestretch.h"

#include <gtest/gtest.h>

#include "engine/image/halving.h"
#include "engine/image/image.h"
#include "engine/image/pixeleffects.h"

namespace Ov {
namespace {

/// The lengths of the holes in the middle row.
std::vector<int> findHoles(const Image& film) {
    std::vector<int> holes;
    bool isInHole = false;
    for (int x = 0; x < film.width(); ++x) {
        const bool isClear = alphaOf(film.row(film.height() / 2)[x]) < 128;
        if (isClear && !isInHole) holes.push_back(0);
        if (isClear) ++holes.back();
        isInHole = isClear;
    }
    return holes;
}

TEST(FrameStretch, AMiddleUpToTheEdgeStaysWithinThePicture) {
    Image half(30, 3);  // of 61 pixels, of which the middle has the last 51
    half.fill(OvColour(0, 0, 0));
    for (int y = 0; y < 3; ++y) half.setPixel(29, y, 255, 255, 255);
    const auto result = stretchFrame(half, {{5, 1, 25.5, 1}}, {15, 0});
    ASSERT_EQ(result->width(), 45);
    for (int y = 0; y < 3; ++y)
        EXPECT_LT(redOf(result->row(y)[0]), 50) << "what is too much in a row comes into the next";
}

TEST(FrameStretch, APatternIsRepeatedWholeInsteadOfGettingLong) {
    Image film(240, 6);
    for (int y = 0; y < 6; ++y) {
        for (int x = 0; x < 240; ++x) {
            if (x % 20 < 5 || x % 20 >= 15) film.setPixel(x, y, 0, 0, 0);
        }
    }
    const FrameMiddle middle{{60, 1, 120, 4}, 20};
    const struct {
        double gain;
        size_t holes;
    } cases[] = {{0, 12}, {4, 12}, {20, 13}, {33, 14}, {480, 36}, {487, 36}};
    for (const auto& [gain, expected] : cases) {
        const auto result = stretchFrame(film, middle, {gain, 0});
        EXPECT_EQ(result->width(), 240 + gain);
        const std::vector<int> holes = findHoles(*result);
        EXPECT_EQ(holes.size(), expected) << gain;
        for (const int hole : holes) EXPECT_NEAR(hole, 10, 1) << gain;

        // On the screen it is stretched at half the size, and mustn't get another hole there than in print.
        const auto onScreen = stretchFrame(halve(film), middle.scaled(0.5), {gain / 2, 0});
        EXPECT_EQ(findHoles(*onScreen).size(), expected) << gain;
    }
}

}  // namespace
}  // namespace Ov
