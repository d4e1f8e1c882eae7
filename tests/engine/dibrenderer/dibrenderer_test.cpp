/*
 * Draws into an in-memory buffer and judges the result by measuring pixels, or compares the
 * numbers the renderer gives for zoom, origin and visibility. The fixture builds a book, a
 * WorkingDocument on it and a renderer whose photos are plain black, so a black, red or white
 * pixel tells what painted it. Tests that paint clear to white, draw, and then let areaOf find the
 * box around the pixels they care about. The zoom depends on the page and the buffer size, so page
 * index and size are set before getZoom is read.
 */
#include "engine/dibrenderer/dibrenderer.h"

#include <gtest/gtest.h>
#include <wx/log.h>

#include <cmath>

#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/dibrenderer/plainphotos.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/testbook.h"
#include "engine/text/textstylecustom.h"

namespace Ov {
namespace {

const OvColour white(255, 255, 255), black(0, 0, 0), red(255, 0, 0);

class DibRendererTest : public testing::Test {
protected:
    DibRendererTest() { renderer.getBuffer().clear(white); }

    template <class Test>
    OvRect areaOf(Test isWanted) {
        // The starting values lie outside the buffer, so the first match sets all four; a right
        // edge still at -1 means that nothing matched.
        int left = INT_MAX, top = INT_MAX, right = -1, bottom = -1;
        for (int y = 0; y < renderer.getHeight(); ++y) {
            for (int x = 0; x < renderer.getWidth(); ++x) {
                if (!isWanted(renderer.getBuffer().getPixel(x, y))) continue;
                left = std::min(left, x), top = std::min(top, y);
                right = std::max(right, x), bottom = std::max(bottom, y);
            }
        }
        // Both ends are inclusive, so matches in columns 3 to 7 give a width of 5. Without a match
        // the rectangle is empty, which one test relies on to show that nothing was painted.
        return right < 0 ? OvRect() : OvRect(left, top, right - left + 1, bottom - top + 1);
    }

    // Paints one object alone on fresh white paper, background layer first so that the object
    // comes to lie on it. Zoom and page are read from the renderer at each call, so a resize just
    // before takes effect.
    void draw(const OvPageObject& object) {
        DrawOptions options;
        options.zoom = renderer.getZoom();
        options.pageIndex = renderer.getPageIndex();
        options.document = book.get();
        renderer.getBuffer().clear(white);
        object.drawBackgroundLayer(renderer, options);
        object.draw(renderer, options);
    }

    // Members are built from top to bottom and destroyed in reverse. Logging is therefore silent
    // for the whole life of the book, and the book outlives the two members below that are given a
    // reference to it.
    wxLogNull quiet;
    const std::unique_ptr<OvDoc> book = makeBook(20);
    const WorkingDocument working{*book};
    CanvasDibRenderer renderer{nullptr, 297, 210, *book, 1, std::make_shared<PlainPhotos>(black)};
};

TEST_F(DibRendererTest, FitsPagesSpreadsAndCoversIntoTheBuffer) {
    // The spine must have a width, or the front cover alone would be as wide as the back cover and
    // the cases could not tell them apart.
    const double spine = book->getSpineWidth(0);
    const double overlap = 5;  // the layout hides it at the gutter
    ASSERT_GT(spine, 0);
    const struct {
        int page;
        DibRenderer::ViewMode mode;
        double width;
    } cases[] = {{1, DibRenderer::singlePage, 297 - overlap}, {1, DibRenderer::spread, 2 * (297 - overlap)},
                 {0, DibRenderer::singlePage, 297 + spine},   {0, DibRenderer::spread, 2 * 297 + spine},
                 {-1, DibRenderer::singlePage, 297},          {-1, DibRenderer::spread, 2 * 297 + spine}};
    for (const auto& c : cases) {
        renderer.setPageIndex(*book, c.page);
        renderer.setViewMode(c.mode);
        // One side is made so large that only the other limits the zoom. An inner page shows 297 -
        // 5 = 292 mm of its width, so 1000 pixels give 1000 / 292, about 3.42; the height is 210
        // in each case.
        EXPECT_NEAR(renderer.zoomToFit(1000, 100000), 1000 / c.width, 1e-9) << c.page << " " << c.mode;
        EXPECT_NEAR(renderer.zoomToFit(100000, 1000), 1000 / 210.0, 1e-9) << c.page << " " << c.mode;
    }
}

// The renderer takes over the spine width in setPageIndex, not while it measures. Added pages
// therefore leave the zoom as it was until the page is set again; then a wider cover has to fit
// the same 1000 pixels and the zoom falls.
TEST_F(DibRendererTest, FollowsItsDocumentFromPassToPass) {
    renderer.setPageIndex(*book, 0);
    const double zoom = renderer.zoomToFit(1000, 100000);
    for (int i = 0; i < 100; ++i) book->appendEmptyPage();
    EXPECT_EQ(renderer.zoomToFit(1000, 100000), zoom) << "what was drawn still holds";
    renderer.setPageIndex(*book, 0);
    EXPECT_LT(renderer.zoomToFit(1000, 100000), zoom) << "the spine has grown";
}

TEST_F(DibRendererTest, PointsOfThePageAndOfTheBufferAnswerEachOther) {
    // One right and one left page, because their origins differ by the overlap.
    for (const int page : {1, 2}) {
        renderer.setPageIndex(*book, page);
        const Point device = renderer.pageToDevice({30, 40}, renderer.getZoom());
        const Point back = renderer.deviceToPage(device);
        EXPECT_NEAR(back.x, 30, 1e-9);
        EXPECT_NEAR(back.y, 40, 1e-9);
    }
    // Objects count from the margin; a right page has lost the overlap on its left.
    renderer.setPageIndex(*book, 1);
    EXPECT_EQ(renderer.pageOrigin(), Point({10 - 5, 10}));
    renderer.setPageIndex(*book, 2);
    EXPECT_EQ(renderer.pageOrigin(), Point({10, 10}));
}

TEST_F(DibRendererTest, APhotoAndItsLineHaveTheSameEdgesAtEveryZoom) {
    // With its line of 2 mm on each side the photo measures 124 by 84 mm. Photo and line are both
    // black, so any white between them is a gap.
    OvPicture photo = makePhoto("a", {60, 50, 120, 80});
    photo.setFrameType(FrameType(black, 2));
    for (const int width : {97, 292, 511, 1033}) {
        // The height follows the shape of the visible page, but whole numbers round it down: 97
        // gives 69. The zoom is therefore read back from the renderer and not worked out from the
        // width.
        renderer.resize(width, width * 210 / 292);
        for (const int angle : {0, 10, 90, 205}) {
            photo.setFineRotation(angle);
            draw(photo);
            const double zoom = renderer.getZoom();
            const double turn = angle * M_PI / 180;
            // The box around a turned rectangle adds the shares of both sides. At 10 degrees that
            // is 124 * 0.985 + 84 * 0.174, about 136.7 mm across.
            const double across = std::abs(124 * std::cos(turn)) + std::abs(84 * std::sin(turn));
            const double down = std::abs(124 * std::sin(turn)) + std::abs(84 * std::cos(turn));
            const OvRect area = areaOf([](const OvColour& colour) { return colour != white; });
            // The middle of the photo is 60 + 120 / 2 = 120 mm from the margin, and the margin of
            // this right page begins at 5. Turning keeps the middle in place, so the angle doesn't
            // enter.
            EXPECT_NEAR(area.x + area.w / 2, (5 + 120) * zoom, 1.5) << width << " " << angle;
            EXPECT_NEAR(area.w, across * zoom, 2.1) << width << " " << angle;
            EXPECT_NEAR(area.h, down * zoom, 2.1) << width << " " << angle;

            int gaps = 0;
            for (int y = int(area.y); y < area.y + area.h; ++y) {
                int last = -1;
                for (int x = int(area.x); x < area.x + area.w; ++x) {
                    if (renderer.getBuffer().getPixel(x, y) == white) continue;
                    // Neighbouring pixels add nothing, while painted pixels at 4 and 7 add the two
                    // white ones between them. Paper outside the shape isn't counted, as counting
                    // starts at the first painted pixel of a row.
                    if (last >= 0) gaps += x - last - 1;
                    last = x;
                }
            }
            EXPECT_EQ(gaps, 0) << "paper between photo and line, " << width << " " << angle;
        }
    }
}

TEST_F(DibRendererTest, FinePatternsBecomeTheirMeanWhenDrawnSmall) {
    // Columns alternate between black and white. At zoom 1 the 1200 columns shrink to 150 pixels,
    // so each pixel stands for eight columns, four of each colour, with a mean near 128. Picking
    // single columns would give 0 or 255 instead.
    auto pattern = std::make_shared<Image>(1200, 800);
    for (int y = 0; y < 800; ++y)
        for (int x = 0; x < 1200; ++x) pattern->row(y)[x] = x % 2 ? 0xffffffff : 0xff000000;
    class Pattern : public PictureSource {
    public:
        std::shared_ptr<const Image> getImage(const OvPicture&, bool) override { return image; }
        std::shared_ptr<const Image> image;
    };
    const auto source = std::make_shared<Pattern>();
    source->image = pattern;
    CanvasDibRenderer small(nullptr, 292, 210, *book, 2, source);
    small.drawPicture(makePhoto("a", {0, 0, 150, 100}), small.getZoom(), true, 256, {});
    // The photo covers pixels 10 to 160, so this range keeps clear of its edges, where paper would
    // mix in.
    for (int x = 30; x < 130; ++x) EXPECT_NEAR(small.getBuffer().getPixel(x, 60).r, 128, 2) << x;
}

TEST_F(DibRendererTest, TextBreaksIntoTheSameLinesAtEveryZoom) {
    const TextStyleDef style("", "", "Arial", 11, "Regular", false, false, black, 0, TextAlignment::left,
                             true);
    const wxString text =
        "In the morning we climbed the hill behind the village, from where one sees the sea.";
    // Gives the size of the drawn text in millimetres. Dividing by the zoom makes the sizes
    // comparable; they agree only if the lines break at the same words.
    const auto sizeAt = [&](double zoom) {
        const OvRect place =
            renderer.drawStyledText(text, {10, 10, 55, 5}, style, TextAlignment::left, zoom, {});
        return Point{place.w / zoom, place.h / zoom};
    };
    const Point printed = sizeAt(300 / 25.4);
    // The box is only 5 mm high, yet the height returned is that of the text. With a single line
    // the comparison below would say nothing about line breaks.
    EXPECT_GT(printed.y, 3 * style.sizeInMillimetres()) << "several lines";
    for (const double zoom : {0.3, 1.0, 2.7, 5.0}) {
        EXPECT_NEAR(sizeAt(zoom).x, printed.x, 1e-6);
        EXPECT_NEAR(sizeAt(zoom).y, printed.y, 1e-6);
    }
}

TEST_F(DibRendererTest, TitlesLieOnTheirBackground) {
    const TextStyleDef style("", "", "Arial", 40, "Bold", false, false, black, 0, TextAlignment::left, true);
    renderer.resize(584, 420);
    for (const TextAlignment alignment : {TextAlignment::left, TextAlignment::centre, TextAlignment::right}) {
        renderer.getBuffer().clear(white);
        renderer.drawTextInBox("MMM", {40, 40, 200, 20}, style, alignment, renderer.getZoom(), {}, red, 1);
        const OvRect box = areaOf([](const OvColour& colour) { return colour != white; });
        // The red background has a red value of 255, so a limit of 100 leaves just the dark
        // letters, while the box above takes in letters and background together.
        const OvRect text = areaOf([](const OvColour& colour) { return colour.r < 100; });
        ASSERT_GT(text.w, 0);
        EXPECT_GE(text.x, box.x) << int(alignment);
        EXPECT_LE(text.x + text.w, box.x + box.w) << int(alignment);
        // The background hugs the words with less than 7 mm to spare, and doesn't fill the given
        // 200 mm.
        EXPECT_LT(box.w, text.w + 7 * renderer.getZoom()) << int(alignment);
        // Red and black both have no green, whereas white paper has 255.
        EXPECT_EQ(renderer.getBuffer().getPixel(int(box.x), int(box.y)).g, 0)
            << "the text paints no paper over";
    }
}

TEST_F(DibRendererTest, CoversWhatAPageMaskHides) {
    renderer.setPageIndex(*book, 2);
    renderer.resize(292, 210);
    renderer.getBuffer().clear(white);
    const OvRect page(-10, -10, 292, 210);
    // A window of -1 on all sides stands for no mask, and nothing is painted.
    renderer.fillAroundRect(1, page, {-1, -1, -1, -1}, red);
    EXPECT_EQ(areaOf([](const OvColour& colour) { return colour != white; }).w, 0);
    // The window counts from the corner of the page, not from the margin, so at zoom 1 it begins
    // near 50 and not 60. The expected hole is a millimetre smaller on each side: 50 + 1 = 51 and
    // 100 - 2 = 98.
    renderer.fillAroundRect(1, page, {50, 40, 100, 60}, red);
    const OvRect hole = areaOf([](const OvColour& colour) { return colour == white; });
    EXPECT_NEAR(hole.x, 51, 1);
    EXPECT_NEAR(hole.y, 41, 1);
    EXPECT_NEAR(hole.w, 98, 2);
    EXPECT_NEAR(hole.h, 58, 2);
}

TEST_F(DibRendererTest, EachHalfOfACoverShowsItsOwnObjects) {
    const double strip = book->getDocType().getAutoCropNearSpine();
    const auto photoAt = [](double x) { return makePhoto("a", {x, 50, 100, 50}); };
    // The front page begins at -10. This photo is 100 wide and ends at -10 + strip / 2, so it
    // reaches the front by half the strip only. That is too little to count there, unless the
    // photo has a frame.
    OvPicture framed = photoAt(-110 + strip / 2);
    framed.setFrameType(FrameType(black, 1));
    const PageObjects::SpineText spine("Title", {-20, 0, 8, 190});
    const struct {
        const char* what;
        std::unique_ptr<OvPageObject> object;
        bool onBack, onFront;
    } cases[] = {{"front", photoAt(20).clone(), false, true},
                 {"back", photoAt(-200).clone(), true, false},
                 {"across the spine", photoAt(-60).clone(), true, true},
                 {"barely on the front", photoAt(-110 + strip / 2).clone(), true, false},
                 {"barely on the front, framed", framed.clone(), true, true},
                 {"spine text", spine.clone(), false, true}};
    for (const auto& c : cases) {
        renderer.setPageIndex(*book, -1);
        EXPECT_EQ(renderer.isObjectVisible(*c.object), c.onBack) << c.what;
        renderer.setPageIndex(*book, 0);
        EXPECT_EQ(renderer.isObjectVisible(*c.object), c.onFront) << c.what;
        // Inner pages don't sort objects by position: even the photo at -200, far off the page,
        // counts as visible.
        renderer.setPageIndex(*book, 3);
        EXPECT_TRUE(renderer.isObjectVisible(*c.object)) << c.what;
    }
}

TEST_F(DibRendererTest, LinesAreAsWideAsInPrintButNeverVanish) {
    renderer.resize(2920, 2100);
    // At this size a millimetre is 10 pixels. One point is 0.353 mm, or 3.5 pixels, drawn as 4;
    // ten points are 35.3 pixels, drawn as 35; a width of zero still gives one pixel.
    for (const auto& [points, width] : {std::pair{0.0, 1}, {1.0, 4}, {10.0, 35}}) {
        renderer.getBuffer().clear(white);
        renderer.setPenWidth(black, points);
        renderer.drawLine(20, 50, 60, 50);
        EXPECT_EQ(areaOf([](const OvColour& colour) { return colour == black; }).h, width) << points;
    }
}

TEST_F(DibRendererTest, ReadsEachItemPictureOnce) {
    const auto sign = renderer.getItemImage("pkg://res/span_icon.png");
    ASSERT_TRUE(sign && sign->isOk());
    // Shared pointers compare by address, so this holds only if the second call returns the very
    // same image.
    EXPECT_EQ(renderer.getItemImage("pkg://res/span_icon.png"), sign);
    EXPECT_FALSE(renderer.getItemImage("pkg://res/nothing.png"));
}

}  // namespace
}  // namespace Ov
