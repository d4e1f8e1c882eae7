/*
 * Checks the picture held in memory as 32-bit pixels with opacity in the top byte: effects,
 * drawing, scaling, turning, raw storage and the exchange with the image library and the toolkit.
 * Most tests build a tiny picture, change it in place and compare exact pixel values, so a changed
 * rounding shows up as a failure. Rounding is mostly downwards, and the expected numbers depend on
 * it.
 */
#include "engine/image/image.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <wx/ffile.h>
#include <wx/filename.h>
#include <wx/image.h>

#include "engine/image/magickimage.h"
#include "engine/image/pixeleffects.h"
#include "engine/platform/guithread.h"

namespace Ov {
namespace {

Image onePixel(uint32_t pixel) {
    Image image(1, 1);
    image.pixels()[0] = pixel;
    return image;
}

// Copies the pixels row by row, so the result stays valid when the picture is changed or gone.
std::vector<uint32_t> pixelsOf(const Image& image) {
    return {image.pixels(), image.pixels() + image.width() * image.height()};
}

TEST(Image, ColourEffects) {
    const OvColour red(200, 0, 0), blue(0, 0, 100);
    // The hue of 90 and colour of 50 must not touch a duotone: black becomes exactly the first
    // colour and white the second.
    ImageEffects duotone(3, 90, 50, 256);
    duotone.duotoneClr1 = red;
    duotone.duotoneClr2 = blue;
    // The effects are given as kind, hue in degrees, colour and opacity out of 256. Grey is
    // weighted and cut: green gives 0.587 * 255 = 149, or 0x95, and red 0.299 * 255 = 76, or 0x4c.
    // A hue of 100000 is 277 full turns and 280 degrees, which makes red a violet with two thirds
    // of red, 0xaa.
    const struct {
        const char* what;
        ImageEffects effects;
        uint32_t before, after;
    } cases[] = {
        {"warm white", {2, 90, 0, 256}, 0x80ffffff, 0x80fff1c7},
        {"warm black", {2, 0, 0, 256}, 0xff000000, 0xff310000},
        {"grey", {1, 0, 0, 256}, 0x4000ff00, 0x40959595},
        {"duotone at black", duotone, 0xff000000, 0xffc80000},
        {"duotone at white", duotone, 0xffffffff, 0xff000064},
        {"no colour", {0, 0, -128, 256}, 0xffff0000, 0xff4c4c4c},
        {"more colour doesn't wrap", {0, 0, 127, 256}, 0xff00ff00, 0xff00ff00},
        {"grey has no hue", {0, 120, 0, 256}, 0x12808080, 0x12808080},
        {"red to green", {0, 120, 0, 256}, 0xffff0000, 0xff00ff00},
        {"and back", {0, -120, 0, 256}, 0xff00ff00, 0xffff0000},
        {"a file may hold any hue", {0, 100000, 0, 256}, 0xffff0000, 0xffaa00ff},
    };
    for (const auto& c : cases) {
        Image image = onePixel(c.before);
        image.applyEffects(c.effects);
        EXPECT_EQ(image.pixels()[0], c.after) << c.what << std::hex << " " << image.pixels()[0];
    }
}

TEST(Image, EffectsThatChangeNothingShareThePicture) {
    const auto image = std::make_shared<Image>(onePixel(0xffff0000));
    // The same pointer comes back, not an equal copy. An opacity of 10 doesn't count as a change
    // here, so whoever draws the picture has to see to it.
    EXPECT_EQ(withEffects(image, ImageEffects(0, 0, 0, 10)), image);
    const auto grey = withEffects(image, ImageEffects(1, 0, 0, 256));
    EXPECT_NE(grey, image);
    // The shared original must stay as it was, since others may be showing it.
    EXPECT_EQ(image->pixels()[0], 0xffff0000);
}

TEST(Image, MultipliedAlphaRoundsDown) {
    // Even an opacity of 1 costs a step, 255 to 254, so calling this repeatedly fades a picture.
    for (const auto& [opacity, alpha] : {std::pair{1.0f, 254}, {0.5f, 126}, {0.0f, 0}}) {
        Image image = onePixel(0xff112233);
        image.multiplyAlpha(opacity);
        EXPECT_EQ(image.pixels()[0], makePixel(0x11, 0x22, 0x33, alpha));
    }
}

TEST(Image, DrawsPicturesThatReachBeyondItsEdges) {
    // Besides partial overlaps there are pictures that just miss the edge (8, 0), show one row
    // (-1, 7) or lie so far out that adding their size to the position would overflow an int.
    for (const auto& [x, y] :
         {std::pair{0, 0}, {-3, -2}, {6, 5}, {-100, 0}, {8, 0}, {-1, 7}, {INT_MAX, INT_MIN}}) {
        Image target(8, 8);
        target.fill(OvColour(0, 0, 0));
        Image source(5, 4);
        // Blue numbers the source's pixels from 0 to 19, so a shifted row or column is noticed.
        for (int i = 0; i < 20; ++i) source.pixels()[i] = 0xff000100 + uint32_t(i);
        target.drawImage(source, x, y);
        for (int row = 0; row < 8; ++row) {
            for (int column = 0; column < 8; ++column) {
                // In 64 bits, as column - x and row - y would overflow for the last position. At
                // (-3, -2) the target's first pixel shows source column 3 of row 2, number 13,
                // which blending makes 12.
                const int64_t sx = int64_t(column) - x, sy = int64_t(row) - y;
                const bool covered = sx >= 0 && sx < 5 && sy >= 0 && sy < 4;
                // blending rounds down
                const int expected = covered ? int(sy * 5 + sx) * 255 / 256 : 0;
                ASSERT_EQ(blueOf(target.row(row)[column]), expected) << x << "," << y;
            }
        }
    }
}

TEST(Image, PadGivesFiltersRoomAtTheRightAndBelow) {
    Image image(2, 2);
    for (uint32_t i = 0; i < 4; ++i) image.pixels()[i] = 0xff000000 + i;
    Image padded;
    padded.fromMagickImage(MagickImage(image), true);
    const uint32_t a = 0xff000000, b = 0xff000001, c = 0xff000002, d = 0xff000003;
    // The room at the right is transparent, but below it the last row is repeated. Two by two
    // becomes four by four.
    EXPECT_THAT(pixelsOf(padded), testing::ElementsAre(a, b, 0, 0, c, d, 0, 0, c, d, 0, 0, c, d, 0, 0));
}

TEST(Image, TravelsThroughTheLibraryAndTheToolkitUnchanged) {
    Image image(3, 2);
    // Gives four different channels and a low opacity that differs from pixel to pixel. Swapped
    // channels or colours multiplied by opacity would show.
    for (uint32_t i = 0; i < 6; ++i) image.pixels()[i] = 0x01020304 * (i + 1) * 7;
    EXPECT_EQ(pixelsOf(Image(MagickImage(image))), pixelsOf(image));
    EXPECT_EQ(pixelsOf(Image(image.toWxImage(true))), pixelsOf(image));
    // An empty picture has a width of -1, not 0, and stays empty when it is copied or converted.
    EXPECT_EQ(Image(Image()).width(), -1);
    EXPECT_EQ(Image(wxImage()).width(), -1);
}

TEST(Image, OnlyShrinksToFit) {
    // The smaller factor decides: 30 by 90 in a box of 200 by 30 shrinks to a third. A side never
    // falls to 0: 3 at a tenth would be 0.3 and becomes 1.
    const struct {
        int width, height, boxWidth, boxHeight, newWidth, newHeight;
    } cases[] = {{1000, 500, 200, 200, 200, 100},
                 {100, 50, 400, 400, 100, 50},
                 {2000, 3, 200, 200, 200, 1},
                 {30, 90, 200, 30, 10, 30}};
    for (const auto& c : cases) {
        Image image(c.width, c.height);
        image.scaleToFit(c.boxWidth, c.boxHeight);
        EXPECT_EQ(image.width(), c.newWidth);
        EXPECT_EQ(image.height(), c.newHeight);
    }
}

TEST(Image, MirrorsAndTurns) {
    Image image(2, 1);
    image.setPixel(0, 0, 1, 1, 1);
    image.setPixel(1, 0, 2, 2, 2);
    image.flipHorizontal();
    EXPECT_EQ(redOf(image.pixels()[0]), 2);
    // Clockwise: what was at the left, now the 2, comes to the top.
    image.rotate(90);
    EXPECT_EQ(image.width(), 1);
    EXPECT_EQ(image.height(), 2);
    EXPECT_EQ(redOf(image.pixels()[0]), 2);
    image.flipVertical();
    EXPECT_EQ(redOf(image.pixels()[0]), 1);
}

TEST(Image, WidgetBackgroundsAreOpaque) {
    Image image(2, 1);
    image.pixels()[0] = 0xff102030;
    image.blendOnColour("", OvColour(100, 100, 250), 10);
    // The opaque pixel stays. The unset one is transparent and takes the colour with 10 added to
    // each channel: 100 becomes 0x6e, while 250 stops at 255 instead of wrapping.
    EXPECT_THAT(pixelsOf(image), testing::ElementsAre(0xff102030, 0xff6e6eff));
}

TEST(Image, RawPixels) {
    const wxString path = wxFileName::CreateTempFileName("raw");
    Image image(3, 2);
    for (uint32_t i = 0; i < 6; ++i) image.pixels()[i] = i * 0x10203040;
    ASSERT_TRUE(image.saveRaw(path));
    Image loaded;
    // The size comes from the caller, who has to remember it along with the path.
    EXPECT_TRUE(loaded.loadRaw(3, 2, path));
    EXPECT_EQ(pixelsOf(loaded), pixelsOf(image));
    EXPECT_FALSE(loaded.loadRaw(3, 3, path)) << "the file is shorter";
    EXPECT_FALSE(loaded.loadRaw(3, 2, path + "-missing"));
    wxRemoveFile(path);
}

TEST(Image, TellsOnceThatPicturesCantBeStored) {
    int notices = 0;
    setNoticePresenter([&](const wxString&, const wxString&, NoticeKind) { ++notices; });
    const wxLogNull quiet;
    // Each round has a new picture, so that the notice was given must be remembered outside of
    // them.
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(Image(1, 1).saveRaw("/nonexistent/folder/file"));
    // The presenter refers to the local counter and must go before it does.
    setNoticePresenter(nullptr);
    EXPECT_EQ(notices, 1);
}

TEST(Image, RefusesSizesThatCantBeHad) {
    // That is 2 to the power of 32 pixels, a product that wraps to 0 in 32-bit arithmetic and
    // would then pass as a tiny picture.
    EXPECT_THROW(Image(1 << 16, 1 << 16), std::bad_alloc);
    EXPECT_THROW(Image(-1, 5), std::bad_alloc);
}

}  // namespace
}  // namespace Ov
