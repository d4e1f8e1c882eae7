/*
 * Checks correctPhoto on drawn or computed pictures whose faults are known beforehand, by
 * comparing figures from before and after the call. It changes the image in place, so a test has
 * to copy the picture or take its figures first. Contrast, colour cast and edges are held to
 * bounds rather than to exact pixels; size and alpha must stay exactly as they were.
 */
#include "engine/image/photocorrection.h"

#include <gtest/gtest.h>

#include "engine/image/image.h"
#include "engine/image/pixeleffects.h"
#include "support/photos.h"

namespace Ov {
namespace {

struct Mean {
    double red = 0, green = 0, blue = 0;
};

// Adds each pixel's share of the mean at once, so nothing is divided afterwards and an image
// without pixels gives zeros.
Mean meanOf(const Image& image) {
    Mean mean;
    const int count = image.width() * image.height();
    for (int i = 0; i < count; ++i) {
        mean.red += redOf(image.pixels()[i]) / double(count);
        mean.green += greenOf(image.pixels()[i]) / double(count);
        mean.blue += blueOf(image.pixels()[i]) / double(count);
    }
    return mean;
}

/// As if taken under a lamp, in fog.
Image dullPhoto(int width, int height) {
    Image photo = photos::draw(width, height);
    for (int i = 0; i < width * height; ++i) {
        const uint32_t p = photo.pixels()[i];
        // Squeezes each channel into its own range: red into 60 to 190, green into 52 to 177, blue
        // into 40 to 150. That takes away contrast and leaves a warm cast.
        photo.pixels()[i] = makePixel(60 + redOf(p) * 130 / 255, 52 + greenOf(p) * 125 / 255,
                                      40 + blueOf(p) * 110 / 255, alphaOf(p));
    }
    return photo;
}

TEST(PhotoCorrection, GivesDullPhotosTheirRangeBack) {
    const Image before = dullPhoto(300, 200);
    Image after = before;
    correctPhoto(after, AutoCorrectSettings());
    const auto range = [](const Image& image) {
        std::vector<int> greens;
        for (int i = 0; i < 60000; ++i) greens.push_back(greenOf(image.pixels()[i]));
        std::sort(greens.begin(), greens.end());
        // Leaves out the 1000 darkest and the 999 brightest of the 60000 values, so a few stray
        // pixels can't pass for a wider range.
        return greens[59000] - greens[1000];
    };
    EXPECT_GT(range(after), range(before) * 5 / 4);
}

/// Red dresses and yellow boats: one colour is nearly full, and the lightness says nothing of it.
TEST(PhotoCorrection, KeepsTheDetailOfStrongColours) {
    for (const OvColour& colour : {OvColour(235, 40, 30), OvColour(30, 60, 235), OvColour(235, 190, 20)}) {
        Image photo = photos::draw(300, 200);
        const auto countLost = [&] {
            return std::count_if(photo.pixels(), photo.pixels() + 60000, [](uint32_t p) {
                const auto [least, most] = std::minmax({redOf(p), greenOf(p), blueOf(p)});
                return least == 0 || most == 255;
            });
        };
        for (int i = 0; i < 60000; ++i) {
            const uint32_t p = photo.pixels()[i];
            // Runs from 150 to 255, so the channels stay between 11 (20 * 150 / 255) and 235, and
            // the count of lost pixels starts at 0.
            const int light = 150 + greenOf(p) * 105 / 255;
            photo.pixels()[i] =
                makePixel(colour.r * light / 255, colour.g * light / 255, colour.b * light / 255, 255);
        }
        ASSERT_EQ(countLost(), 0);
        correctPhoto(photo, AutoCorrectSettings());
        EXPECT_LT(countLost(), 60000 / 10);
    }
}

TEST(PhotoCorrection, TakesTheLampsColourOutOfWhatIsGrey) {
    Image wall(200, 100);
    for (int i = 0; i < 200 * 100; ++i) {
        // The light runs from 40 to 239. The brightest grey becomes 253, 239, 215, so no channel
        // is cut off and the cast stays in proportion.
        const int light = 40 + i % 200;
        wall.pixels()[i] = makePixel(light * 106 / 100, light, light * 90 / 100, 255);
    }
    const Mean before = meanOf(wall);
    correctPhoto(wall, AutoCorrectSettings());
    const Mean after = meanOf(wall);
    EXPECT_LT(after.red - after.blue, (before.red - before.blue) * 0.8);
}

TEST(PhotoCorrection, ThumbnailAndPrintLookAlike) {
    Image print = dullPhoto(1500, 1000);
    // Must be taken before the print is corrected, so that both corrections start from the same
    // dull picture.
    Image thumbnail = resample(print, 150, 100);
    correctPhoto(print, AutoCorrectSettings());
    correctPhoto(thumbnail, AutoCorrectSettings());
    const Mean a = meanOf(print), b = meanOf(thumbnail);
    EXPECT_NEAR(a.red, b.red, 3);
    EXPECT_NEAR(a.green, b.green, 3);
    EXPECT_NEAR(a.blue, b.blue, 3);
}

TEST(PhotoCorrection, TakesAnySizeAndKeepsItAndTheAlpha) {
    for (const auto& [width, height] : {std::pair{1, 1}, {400, 1}, {53, 115}, {2, 2}}) {
        Image image(width, height);
        // The product wraps around in 32 bits and scatters values over the colours and the alpha
        // alike.
        for (int i = 0; i < width * height; ++i) image.pixels()[i] = uint32_t(i) * 2654435761u;
        const Image before = image;
        correctPhoto(image, AutoCorrectSettings());
        ASSERT_EQ(image.width(), width);
        ASSERT_EQ(image.height(), height);
        for (int i = 0; i < width * height; ++i) {
            ASSERT_EQ(alphaOf(image.pixels()[i]), alphaOf(before.pixels()[i]));
        }
    }
    Image empty;
    correctPhoto(empty, AutoCorrectSettings());
    EXPECT_FALSE(empty.isOk());
}

TEST(PhotoCorrection, SharpensByTheRatio) {
    Image edge(40, 10);
    edge.fill(OvColour(90, 90, 90));
    for (int y = 0; y < 10; ++y) {
        for (int x = 20; x < 40; ++x) edge.setPixel(x, y, 160, 160, 160);
    }
    const auto step = [&](float ratio) {
        AutoCorrectSettings settings;
        settings.fImageRatio = ratio;
        Image image = edge;
        correctPhoto(image, settings);
        // Whatever else the correction does to these two greys is the same in each run, so a
        // higher step comes from the ratio.
        return greenOf(image.row(5)[20]) - greenOf(image.row(5)[19]);
    };
    EXPECT_GT(step(0.5f), step(0.0f));
    EXPECT_GT(step(1.0f), step(0.5f));
}

}  // namespace
}  // namespace Ov
