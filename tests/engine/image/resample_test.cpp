/*
 * Measures resample against the image library's Lanczos filter, against itself on another
 * processor, and on a picture with transparent surroundings. The comparison with the library
 * allows small differences per pixel and on average, while the one between processors allows none.
 */
#include "engine/image/resample.h"

#include <gtest/gtest.h>

#include "engine/image/magickimage.h"
#include "engine/image/pixeleffects.h"
#include "support/photos.h"

namespace Ov {
namespace {

TEST(Resample, LooksLikeTheLibrarysOwnFilter) {
    const Image photo = photos::draw(301, 203);
    for (const auto& [width, height] : {std::pair{100, 70}, {299, 201}, {450, 304}, {1, 1}}) {
        const Image ours = resample(photo, width, height);
        Magick::Image theirs = MagickImage(photo);
        theirs.filterType(Magick::LanczosFilter);
        // The exclamation mark forces the exact size. Without it the proportions would be kept,
        // and 301x203 would become 100x67 instead of 100x70.
        theirs.resize(std::to_string(width) + "x" + std::to_string(height) + "!");
        const Image reference(theirs);
        double difference = 0;  // the library also cuts off between its two passes: single edges may differ
        for (int i = 0; i < width * height; ++i) {
            const uint32_t a = ours.pixels()[i], b = reference.pixels()[i];
            ASSERT_EQ(alphaOf(a), 255);
            const int furthest = std::max({std::abs(redOf(a) - redOf(b)), std::abs(greenOf(a) - greenOf(b)),
                                           std::abs(blueOf(a) - blueOf(b))});
            ASSERT_LE(furthest, 20);
            difference += double(furthest) / (width * height);
        }
        // The mean is over the worst channel of each pixel. At 1x1 there is a single whole number
        // to average, so that pixel must match exactly.
        EXPECT_LT(difference, 0.6) << width << "x" << height;
    }
}

TEST(Resample, GivesTheSameBytesOnEveryProcessor) {
    const Image opaque = photos::draw(301, 203);
    Image clear = opaque;  // in half of its rows, from nothing to all
    // The alpha climbs from 0 to 255 over 400 pixels. A row has 301, so the ramp starts elsewhere
    // in each of the next rows.
    for (int i = 301 * 100; i < 301 * 203; ++i)
        clear.pixels()[i] = (clear.pixels()[i] & 0xffffff) | uint32_t(i % 400 * 255 / 399) << 24;
    // Smaller, almost the same, larger, unchanged, and narrower but taller at once.
    for (const auto& [width, height] : {std::pair{100, 70}, {299, 201}, {450, 304}, {301, 203}, {7, 400}}) {
        for (const Image& photo : {opaque, clear}) {
            const Image plain = resample(photo, width, height, Processor::sse2);
            const Image best = resample(photo, width, height, bestProcessor());
            EXPECT_TRUE(std::equal(plain.pixels(), plain.pixels() + width * height, best.pixels()))
                << width << "x" << height;
        }
    }
}

TEST(Resample, TransparentPixelsLendNoColour) {
    Image image(40, 40);  // transparent black around an orange disc
    for (int y = 10; y < 30; ++y) {
        for (int x = 10; x < 30; ++x) image.setPixel(x, y, 240, 120, 40);
    }
    // 40 to 13 is no whole ratio, so pixels on the border mix orange with transparent black.
    // Averaged without regard to alpha, a half covered one would come out near 120, 60, 20 and
    // show as a dark rim.
    const Image small = resample(image, 13, 13);
    for (int i = 0; i < 13 * 13; ++i) {
        const uint32_t pixel = small.pixels()[i];
        if (alphaOf(pixel) < 40) continue;  // too faint to tell
        EXPECT_NEAR(redOf(pixel), 240, 6);
        EXPECT_NEAR(greenOf(pixel), 120, 6);
    }
}

}  // namespace
}  // namespace Ov
