/*
 * Draws shapes, pictures, icons and text into a small white off-screen buffer and checks the
 * pixels that result, mostly through drawnArea(), the rectangle around everything that isn't
 * white. Unlike a helper that wipes the buffer, this one leaves the drawing in place, so tests
 * clear it themselves before the next one. Further tests cover changes of size, finer screens and
 * handing the pixels to other images. The text tests extend the fixture with a larger buffer and a
 * style.
 */
#include "engine/dibrenderer/diboffscreenbuffer.h"

#include <gtest/gtest.h>
#include <wx/dcmemory.h>
#include <wx/log.h>

#include <functional>

#include "engine/image/imagemask.h"
#include "engine/image/magickimage.h"
#include "engine/image/pixeleffects.h"
#include "engine/model/objects/plainobject.h"
#include "engine/text/textwrapper.h"
#include "engine/values/textstyledef.h"

namespace Ov {
namespace {

const OvColour white(255, 255, 255), black(0, 0, 0), red(255, 0, 0);

class DibOffscreenBufferTest : public testing::Test {
protected:
    DibOffscreenBufferTest() { buffer.clear(white); }

    /// The smallest rectangle around everything that isn't white.
    OvRect drawnArea() {
        int left = INT_MAX, top = INT_MAX, right = -1, bottom = -1;
        for (int y = 0; y < buffer.height(); ++y) {
            for (int x = 0; x < buffer.width(); ++x) {
                if (buffer.getPixel(x, y) == white) continue;
                left = std::min(left, x), top = std::min(top, y);
                right = std::max(right, x), bottom = std::max(bottom, y);
            }
        }
        return right < 0 ? OvRect() : OvRect(left, top, right - left + 1, bottom - top + 1);
    }

    static Image plain(int width, int height, const OvColour& colour) {
        Image image(width, height);
        image.fill(colour);
        return image;
    }

    // Silences the messages of wxWidgets for as long as it exists, which as a member is the whole
    // test.
    wxLogNull m_quiet;
    DibOffscreenBuffer buffer{60, 40};
};

TEST_F(DibOffscreenBufferTest, ChangesItsSizeOnlyWhenAsked) {
    buffer.drawRectangle(0, 0, 5, 5);
    EXPECT_FALSE(buffer.checkSize(60, 40));
    EXPECT_TRUE(buffer.checkSize(30, 20));
    EXPECT_EQ(buffer.width(), 30);
    // A size that can't be allocated has to throw before the old pixels are given up: the buffer
    // keeps its width of 30 and can still be drawn on.
    EXPECT_THROW(buffer.checkSize(1 << 20, 1 << 20), std::bad_alloc);
    EXPECT_EQ(buffer.width(), 30);
    buffer.clear(red);
    EXPECT_EQ(buffer.getPixel(29, 19), red) << "still usable";
    // Column 30 is just outside a width of 30; such a pixel reads as black.
    EXPECT_EQ(buffer.getPixel(30, 0), black);
}

TEST_F(DibOffscreenBufferTest, FillsRectanglesWithinItsEdges) {
    // The rectangles cross the buffer's edges. One of them ends exactly at x = 0 and so draws
    // nothing, and another is 2e30 wide, far beyond the range of an int, so it must be cut before
    // its numbers are converted.
    const struct {
        OvRect rect;
        DibOffscreenBuffer::Clip limit;
        OvRect drawn;
    } cases[] = {{{-5, -5, 10, 10}, {}, {0, 0, 5, 5}},
                 {{-5, 0, 5, 10}, {}, {}},
                 {{50, 30, 100, 100}, {}, {50, 30, 10, 10}},
                 {{-1000, 0, 2e30, 1}, {}, {0, 0, 60, 1}},
                 {{2, 2, 50, 30}, OvRect(10, 10, 10, 10), {2, 2, 18, 18}},
                 {{2, 2, 500, 300}, OvRect(0, 0, 1000, 1000), {2, 2, 58, 38}}};
    for (const auto& c : cases) {
        buffer.clear(white);
        // The limit cuts at its right and bottom edges but not at the left and top: a limit from
        // 10 to 20 leaves a rectangle that starts at 2 with 20 - 2 = 18 pixels each way.
        buffer.fillRectangle(c.rect.x, c.rect.y, c.rect.w, c.rect.h, red, 1, c.limit);
        EXPECT_EQ(drawnArea(), c.drawn) << c.rect.toText();
    }
    buffer.clear(black);
    buffer.fillRectangle(0, 0, 9, 9, white, 1);
    // Even at opacity 1 a fill ends one step short of its colour, which is why other tests expect
    // 254 for a filled red.
    EXPECT_EQ(buffer.getPixel(3, 3), OvColour(254, 254, 254));
}

TEST_F(DibOffscreenBufferTest, LinesAndBoxesCoverWholePixels) {
    buffer.setPen({{255, 0, 0}, 1, Surface::Line::solid});
    buffer.setBrush({{0, 0, 255}, true});
    buffer.drawLine(10, 5, 20, 5);
    // The end point isn't drawn: from 10 to 20 the line covers pixels 10 to 19.
    EXPECT_EQ(drawnArea(), OvRect(10, 5, 10, 1));
    EXPECT_EQ(buffer.getPixel(10, 5), red);
    buffer.drawRectangle(10, 5, 20, 10);
    // The border lies inside the given size, so the pixels run from 10 to 29 and from 5 to 14. The
    // corner shows the pen and the pixel next to it inwards the brush.
    EXPECT_EQ(drawnArea(), OvRect(10, 5, 20, 10));
    EXPECT_EQ(buffer.getPixel(29, 14), red);
    EXPECT_EQ(buffer.getPixel(28, 13), OvColour(0, 0, 255));
    buffer.clear(white);
    buffer.setPen({{255, 0, 0}, 1, Surface::Line::solid});
    buffer.drawPolygonOutline(ShapePath::fromRect(OvRect(5, 5, 20, 20)), OvRect(0, 0, 12, 40));
    // Unlike drawRectangle(), an outline includes its far edge, so 20 gives 21 rows. Across, the
    // clip at 12 leaves columns 5 to 11, which are 7.
    EXPECT_EQ(drawnArea(), OvRect(5, 5, 7, 21)) << "clipped at the right";
    buffer.drawLine(40, 0, 41, 0);
    EXPECT_EQ(buffer.getPixel(40, 0), red) << "and the clip is gone";
}

TEST_F(DibOffscreenBufferTest, DrawsPicturesStretchedTurnedAndMasked) {
    const Image picture = plain(12, 6, red);
    buffer.drawImage(picture, 5, 5, 30, 10);
    EXPECT_NEAR(drawnArea().w, 30, 1);
    buffer.clear(white);
    // The pivot is the picture's own middle, 20 + 12 / 2 and 20 + 6 / 2, so a quarter turn swaps
    // width and height.
    buffer.drawImageRotated(picture, 20, 20, 90, {26, 23});
    EXPECT_NEAR(drawnArea().w, 6, 1);
    EXPECT_NEAR(drawnArea().h, 12, 1);

    buffer.clear(white);
    std::vector<uint8_t> bytes(20 * 20);
    // i % 20 is the column, so the left ten columns of every row let the colour through and the
    // others hold it back.
    for (int i = 0; i < 400; ++i) bytes[i] = i % 20 < 10 ? 255 : 0;
    const ImageMask leftHalf(20, 20, bytes);
    buffer.fillPolygon(ShapePath::fromRect(OvRect(10, 10, 20, 20)), red, 1, &leftHalf, {});
    EXPECT_EQ(buffer.getPixel(13, 20), red);
    EXPECT_EQ(buffer.getPixel(27, 20), white);
    buffer.fillPolygon(ShapePath::fromRect(OvRect(40, 10, 10, 10)), black, 0.5, nullptr,
                       OvRect(0, 0, 45, 40));
    // Half black over white gives about 128. The second pixel checked lies beyond the limit at 45
    // and stays white.
    EXPECT_NEAR(buffer.getPixel(42, 15).r, 128, 2);
    EXPECT_EQ(buffer.getPixel(48, 15), white);
}

TEST_F(DibOffscreenBufferTest, DrawsPicturesOfAFewPixels) {
    // Sides of one or two pixels leave a scaler hardly any neighbours to blend. The middle must
    // still be pure red, without white mixed in from outside.
    for (const wxSize size : {wxSize(50, 1), wxSize(2, 50), wxSize(1, 1)}) {
        buffer.clear(white);
        buffer.drawImage(plain(size.x, size.y, red), 10, 10, 20, 8);
        EXPECT_EQ(drawnArea(), OvRect(10, 10, 21, 9)) << size.x;
        EXPECT_EQ(buffer.getPixel(20, 14), red) << size.x;
    }
    // Nothing is expected afterwards: an empty image merely has to be accepted.
    buffer.drawImage(Image(), 10, 10, 20, 8);
}

TEST_F(DibOffscreenBufferTest, PicturesLieWhereTheirObjectsAre) {
    const PlainObject object(OvRect(2, 3, 10, 5));
    buffer.drawPictureWithFrame(object, plain(20, 20, red), 2, true, 256, {}, {1, 0}, {0, 1}, 1);
    // The object's position and both shifts are added and then multiplied by the zoom of 2: (2 +
    // 1) * 2 = 6 and (3 + 1) * 2 = 8. The size is 10 * 2 and 5 * 2, plus one each.
    EXPECT_EQ(drawnArea(), OvRect(6, 8, 21, 11)) << "with the last column and row";
}

TEST_F(DibOffscreenBufferTest, IconsMayHangOver) {
    Image icon = plain(10, 10, red);
    // Makes the icon's last pixel, column 9 of row 9, transparent. Drawn at -4, -6 it falls on 5,
    // 3, where the background must show.
    icon.pixels()[99] = 0;
    buffer.drawBitmap(icon, -4, -6);
    EXPECT_EQ(drawnArea(), OvRect(0, 0, 6, 4));
    EXPECT_EQ(buffer.getPixel(5, 3), white);
    buffer.drawBitmap(icon, 55, 35);
    EXPECT_EQ(buffer.getPixel(59, 39), red);
}

TEST_F(DibOffscreenBufferTest, FinerScreensShowTheSameInMoreDots) {
    const OvRect box(10, 12, 20, 9);
    const PlainObject object(box);
    const std::function<void()> drawings[] = {
        [&] { buffer.fillRectangle(box.x, box.y, box.w, box.h, red, 1, OvRect(0, 0, 25, 18)); },
        [&] { buffer.drawRectangle(box.x, box.y, box.w, box.h); },
        [&] { buffer.drawLine(10, 12, 30, 12); },
        [&] { buffer.drawImage(plain(4, 4, red), box.x, box.y, box.w, box.h); },
        [&] { buffer.drawBitmap(plain(8, 8, red), 12, 14); },
        [&] { buffer.drawPolygonOutline(ShapePath::fromRect(box), OvRect(0, 0, 20, 40)); },
        [&] { buffer.drawPictureWithFrame(object, plain(20, 20, red), 1, true, 256, {}, {}, {}, 1); },
        [&] { buffer.drawText("Photo", 10, 10); },
    };
    for (const auto& draw : drawings) {
        OvRect areas[2];
        for (const int scale : {1, 2}) {
            // The scale changes the number of dots but not the coordinates, so both rounds draw
            // with the same numbers and drawnArea() must find nearly the same rectangle.
            buffer.setScale(scale);
            buffer.clear(white);
            buffer.setPen({{255, 0, 0}, 1});
            draw();
            areas[scale - 1] = drawnArea();
        }
        EXPECT_GT(areas[0].w, 0);
        for (const auto side : {&OvRect::x, &OvRect::y, &OvRect::w, &OvRect::h})
            EXPECT_NEAR(areas[1].*side, areas[0].*side, 1) << &draw - drawings;
    }
    Image dots(200, 200);
    buffer.copyToImage(dots);
    // The scale is still 2 after the loop, so 60 by 40 makes 120 by 80 dots. Dot 119 of row 79 is
    // the last one, and the next lies outside and stays 0.
    EXPECT_EQ(dots.row(79)[119], 0xffffffffu);
    EXPECT_EQ(dots.row(79)[120], 0u);
}

TEST_F(DibOffscreenBufferTest, HandsItsPixelsOn) {
    buffer.fillRectangle(10, 10, 5, 5, red, 1);
    Image image(80, 20);
    // The target is wider and lower than the buffer: rows below 20 are left out, and columns from
    // 60 on become transparent.
    buffer.copyToImage(image);
    EXPECT_EQ(image.row(12)[12], makePixel(254, 0, 0, 255));
    EXPECT_EQ(image.row(0)[0], 0xffffffffu);
    EXPECT_EQ(image.row(0)[70], 0u);

    MagickImage page(plain(60, 40, OvColour(0, 255, 0)));
    // The rectangle reaches beyond both images and has to be cut to them. White is the key colour,
    // so the page's green remains wherever the buffer is white.
    buffer.copyRectToMagickImage(OvRect(-10, -10, 500, 500), white, page);
    const Image result(page);
    EXPECT_EQ(result.row(12)[12], makePixel(254, 0, 0, 255));
    EXPECT_EQ(result.row(5)[5], makePixel(0, 255, 0, 255)) << "the key colour is left out";

    wxBitmap bitmap(60, 40);
    wxMemoryDC dc(bitmap);
    buffer.blitTo(dc, 0, 0, OvRect(10, 10, 5, 5));
    // A bitmap must be released by its device context before it can be read. The red is then found
    // at 12, 12, so the copied rectangle keeps its own place instead of moving to 0, 0.
    dc.SelectObject(wxNullBitmap);
    EXPECT_EQ(bitmap.ConvertToImage().GetRed(12, 12), 254);
}

class OffscreenTextTest : public DibOffscreenBufferTest {
protected:
    OffscreenTextTest() {
        // Replaces the 60 by 40 buffer of the base class; the new pixels have to be cleared to
        // white for drawnArea().
        buffer.checkSize(400, 400);
        buffer.clear(white);
        style.face = "Liberation Sans";
        style.size = 20;
    }
    TextStyleDef style;
};

TEST_F(OffscreenTextTest, TextsStandInTheirBox) {
    const double zoom = 4;
    for (const auto alignment : {TextAlignment::left, TextAlignment::right, TextAlignment::centre}) {
        for (const int angle : {0, 90, 45}) {
            buffer.clear(white);
            // The shift is added to the box before zooming: (10 + 5) * 4 = 60 and (5 + 5) * 4 =
            // 40, with 60 * 4 = 240 pixels for the line.
            const OvRect place = buffer.drawTextPlus(
                "HEH", style, {OvRect(10, 5, 60, 60), zoom, {}, {5, 5}, alignment, angle});
            const OvRect ink = drawnArea();
            EXPECT_EQ(place.x, 60);
            EXPECT_EQ(place.y, 40);
            // Text at 45 degrees isn't drawn at all, though its place is still returned.
            if (angle == 45) {
                EXPECT_EQ(ink, OvRect());
                continue;
            }
            // along the line: from 60 or 40, over 240 pixels
            const double start = angle ? ink.y - 40 : ink.x - 60;
            const double length = angle ? ink.h : ink.w;
            // A text 100 pixels long would start at 0, 140 or 70. The tolerance covers the blank
            // margins beside the letters.
            const double expected = alignment == TextAlignment::left    ? 0
                                    : alignment == TextAlignment::right ? 240 - length
                                                                        : (240 - length) / 2;
            EXPECT_NEAR(start, expected, 4) << int(alignment) << " at " << angle;
            if (angle == 0) {
                EXPECT_NEAR(place.w, ink.w, 6);
            } else {
                EXPECT_NEAR(ink.x + ink.w / 2, 60 + 120, 5) << "in the middle of the spine";
            }
        }
    }
}

TEST_F(OffscreenTextTest, LinesFollowEachOtherAtEveryZoom) {
    const auto lines = TextWrapper::wrapInMillimetres("one two three four five six", 30, style.toOvFont());
    // With fewer lines the heights added up below would say little about how lines follow each
    // other.
    ASSERT_GT(lines.size(), 2u);
    for (const double zoom : {1.0, 3.0}) {
        buffer.clear(white);
        const OvRect place = buffer.drawTextLines(lines, style, {OvRect(0, 0, 30, 100), zoom, {}, {}, {}, 0});
        double height = 0;
        for (const auto& line : lines) height += line.heightMm * zoom;
        // The small tolerance means that line heights are added without rounding each to whole
        // pixels.
        EXPECT_NEAR(place.h, height, 0.01);
        EXPECT_NEAR(place.w, maxLineWidth(lines) * zoom * 0.95, 0.5) << "the widest line";
        EXPECT_LE(drawnArea().w, 30 * zoom);
    }
    buffer.clear(white);
    // At zoom 3 the box is 90 pixels wide, so here it is the clip that holds the text to 20.
    buffer.drawTextLines(lines, style, {OvRect(0, 0, 30, 100), 3, OvRect(0, 0, 20, 400), {}, {}, 0});
    EXPECT_LE(drawnArea().w, 20);
}

TEST_F(OffscreenTextTest, PlainTextUsesTheCurrentFontAndColour) {
    buffer.setFont(style.toOvFont());
    buffer.setTextForeground(red);
    buffer.drawText("HHH", 10, 20);
    const auto extent = buffer.getTextExtent("HHH");
    EXPECT_NEAR(drawnArea().w, extent.width, 6);
    EXPECT_GE(drawnArea().y, 20);
    // The y passed to drawText() is the top of the line and not its baseline: the ink stays
    // between 20 and 20 plus the character height.
    EXPECT_LE(drawnArea().y + drawnArea().h, 20 + buffer.getCharHeight());
    EXPECT_EQ(extent.height, buffer.getCharHeight());
}

}  // namespace
}  // namespace Ov
