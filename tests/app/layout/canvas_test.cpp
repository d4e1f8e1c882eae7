/*
 * Reads the painted pages back from the canvas's own off-screen buffer and checks where marks and
 * outlines stand. A test sets up a product, opens a book with it, and lets show() turn to a page
 * and paint it; findLines() then turns pixels of one colour into millimetres through the zoom, so
 * the expected places don't depend on the size of the window. The page must have been painted
 * before its buffer is read.
 */
#include "app/layout/canvas.h"

#include <gmock/gmock.h>

#include "app/controller/testwindow.h"
#include "app/layout/canvaspanel.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/model/doctypes/monthperpage.h"
#include "engine/model/doctypes/startscript.h"

using namespace Ov;

namespace {

/// Its cover has flaps of 80 mm when wanted, left of the back and right of the front.
class FlapBook : public TestBook {
public:
    std::unique_ptr<Base> clone() const override { return std::make_unique<FlapBook>(*this); }
    bool hasCoverFlaps() const override { return flap > 0; }
    double getSpanPagesOverlap() const override { return overlap; }
    OvRect getPageRectForFormat(int page, const PageFormat& format) const override {
        OvRect rect = TestBook::getPageRectForFormat(page, format);
        // Pages 0 and -1 are the front and the back of the cover. A flap of 80 mm makes either of
        // them 297 + 80 = 377 mm wide, while the inner pages keep their size.
        if (page <= 0) rect.w += flap;
        return rect;
    }
    double flap = 0;
    double overlap = 5;
};

class CanvasTest : public WindowTest {
protected:
    Canvas& show(int page) {
        m_frame->goToPage(page);
        settle();
        for (Canvas* canvas : m_frame->getCanvasPanel()->getShownCanvases()) {
            if (canvas->getPageIndex() != page) continue;
            EXPECT_TRUE(repaint(*canvas));
            return *canvas;
        }
        throw std::runtime_error("the page isn't shown");
    }
    /// Where upright lines of the colour run through the middle of the page, dotted ones too. Millimetres
    /// from the left edge of what is shown.
    static std::vector<double> findLines(const Canvas& canvas, const OvColour& colour) {
        std::vector<double> places;
        DibOffscreenBuffer& buffer = canvas.getRenderer().getBuffer();
        const int middle = buffer.height() / 2;
        for (int x = 0; x < buffer.width(); ++x) {
            // The row below is read as well, since the middle one may fall into the gap of a
            // dotted line. A column counts once even if both rows match, but a line two pixels
            // wide would give two places.
            if (buffer.getPixel(x, middle) == colour || buffer.getPixel(x, middle + 1) == colour)
                places.push_back((x + 0.5) / canvas.getZoom());
        }
        return places;
    }
};

const auto isNear = testing::DoubleNear(0.5);

TEST_F(CanvasTest, SafeAreasFoldsAndFlapsAreMarkedOnEveryKindOfPage) {
    // Pages are 297 mm wide and the safe area begins 10 mm inside, so its sides are at 10 and 287.
    // The overlap is cut from the right of page 2 and from the left of page 3: with 5 mm, page 3
    // has them at 5 and 282; with 25 mm, the left one is cut off and the right one is at 262. The
    // back cover mirrors the front: 377 - 300 = 77, 377 - 287 = 90 and 377 - 10 = 367.
    const struct {
        double flap, overlap;
        int page;
        std::vector<double> lines;  // on the front cover from the spine on
    } cases[] = {
        {0, 0, 2, {10, 287, 292}},  // the last one where the page is folded
        {0, 0, 3, {5, 10, 287}},    {0, 5, 2, {10, 287}},       {0, 5, 3, {5, 282}},
        {0, 25, 2, {10}},  // the other side lies in the binding
        {0, 25, 3, {262}},          {0, 5, 0, {10, 287}},       {0, 5, -1, {10, 287}},
        {80, 5, 0, {10, 287, 300}}, {80, 5, -1, {77, 90, 367}},
    };
    for (const auto& wanted : cases) {
        SCOPED_TRACE(testing::Message()
                     << "page " << wanted.page << ", binding " << wanted.overlap << ", flap " << wanted.flap);
        FlapBook product;
        product.flap = wanted.flap;
        product.overlap = wanted.overlap;
        open(4, product);
        std::vector<double> lines = wanted.lines;
        if (wanted.page == 0) {
            // The canvas of the front cover begins with the spine, which moves the lines to the
            // right by its width.
            for (double& line : lines) line += windowDocument()->getSpineWidth(0);
        }
        // Pointwise compares the number of lines too, so one too many fails as a missing one does.
        EXPECT_THAT(findLines(show(wanted.page), {128, 128, 128}), testing::Pointwise(isNear, lines));
    }
}

TEST_F(CanvasTest, TheCoverOutlinesTheProductsPlacesForPhotosInWhiteAndBlue) {
    open(2);
    const CalendarElement element("Classic", "10,200,100,50", "30,10,40,400 100,10,40,400");
    setWindowDocument(DocType::Calendar::MonthPerPage::createFromVariables(StartScript(1, 2024, 2), element)
                          ->createDocument());
    windowDocument()->coverColour = OvColour(0, 0, 0);
    const Canvas& cover = show(0);
    const double pixel = 1 / cover.getZoom();
    const auto hasLineAt = [&](const OvColour& colour, double x) {
        for (int y = 0; y < 40; ++y) {  // longer than a gap between dashes
            if (cover.getRenderer().getBuffer().getPixel(int(x / pixel), 100 + y) == colour) return true;
        }
        return false;
    };
    EXPECT_TRUE(hasLineAt({255, 255, 255}, 30));
    EXPECT_TRUE(hasLineAt({0, 0, 255}, 100));
}

TEST_F(CanvasTest, ASelectedBackgroundIsOutlinedAsFarAsItCoversThePage) {
    const struct {
        double flap;
        int page;
        std::vector<double> lines;  // but where the edge of a spine, fold or flap lies over them
    } cases[] = {
        {0, 2, {0}}, {0, 3, {0, 292}}, {0, 0, {297}}, {0, -1, {0, 297}}, {80, 0, {300}}, {80, -1, {377}},
    };
    for (const auto& wanted : cases) {
        SCOPED_TRACE(testing::Message() << "page " << wanted.page << ", flap " << wanted.flap);
        FlapBook product;
        product.flap = wanted.flap;
        open(4, product);
        OvPicture background = makePhoto("a", windowDocument()->getPageRectRelative(wanted.page));
        background.setBackground(true);
        const int index = windowDocument()->getPage(wanted.page).addObject(background);
        show(wanted.page);
        // Selected once the page is shown, since turning to another page drops the selection. The
        // show() below stays on this page and paints it again, now with the outline.
        m_frame->getCanvasPanel()->getSpread().selectIndex(wanted.page, index);
        std::vector<double> lines = wanted.lines;
        if (wanted.page == 0) lines[0] += windowDocument()->getSpineWidth(0);
        EXPECT_THAT(findLines(show(wanted.page), {0, 0, 255}), testing::Pointwise(isNear, lines));
    }
}

}  // namespace
