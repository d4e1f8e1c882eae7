/*
 * Draws single parts of a page, such as photos, warning signs, the gutter, page numbers and
 * binding rings, into a white buffer and judges them by the rectangle they cover. Every test
 * shares one pattern: call a drawing method, then drawnArea(), which measures and wipes the buffer
 * for the next drawing. The renderer asks a View for the editor's state, so tests change that
 * object's fields between drawings. Widths are compared in page units by dividing by the zoom.
 */
#include "engine/dibrenderer/canvasdibrenderer.h"

#include <gtest/gtest.h>
#include <wx/filename.h>
#include <wx/log.h>

#include "engine/dibrenderer/canvasview.h"
#include "engine/dibrenderer/plainphotos.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/page/indexset.h"
#include "engine/model/testbook.h"
#include "engine/settings/margintable.h"
#include "support/photos.h"

namespace Ov {
namespace {

const OvColour white(255, 255, 255), green(0, 255, 0);

// An editor whose answers the tests set through its public fields; dragging is what isBodyHit()
// returns.
class View : public CanvasView {
public:
    bool isCurrentPageSpread() const override { return spread; }
    const IndexSet& getSelection() const override { return selection; }
    bool isBodyHit() const override { return dragging; }

    bool spread = false;
    bool dragging = false;
    IndexSet selection;
};

class CanvasDibRendererTest : public testing::Test {
protected:
    CanvasDibRendererTest() { renderer.getBuffer().clear(white); }

    OvRect drawnArea() { return drawnArea(renderer); }
    // Returns the smallest rectangle around all pixels that aren't white, or an empty one if there
    // are none. It clears the buffer afterwards, so a second call in a row finds nothing, and
    // anything drawn in white goes unnoticed.
    static OvRect drawnArea(CanvasDibRenderer& renderer) {
        int left = INT_MAX, top = INT_MAX, right = -1, bottom = -1;
        for (int y = 0; y < renderer.getHeight(); ++y) {
            for (int x = 0; x < renderer.getWidth(); ++x) {
                if (renderer.getBuffer().getPixel(x, y) == white) continue;
                left = std::min(left, x), top = std::min(top, y);
                right = std::max(right, x), bottom = std::max(bottom, y);
            }
        }
        renderer.getBuffer().clear(white);
        return right < 0 ? OvRect() : OvRect(left, top, right - left + 1, bottom - top + 1);
    }

    wxLogNull quiet;
    const std::unique_ptr<OvDoc> book = makeBook(20);
    const WorkingDocument working{*book};
    View view;
    // Must stay below view and book: members are built in the order of their declaration, and the
    // renderer's constructor uses both.
    CanvasDibRenderer renderer{&view, 584, 420, *book, 2, std::make_shared<PlainPhotos>(green)};
};

TEST_F(CanvasDibRendererTest, WarnsOfPhotosWithTooFewPixels) {
    const wxString path = wxFileName::CreateTempFileName("photo") + ".jpg";
    photos::save(path, photos::makeJpeg({.width = 600, .height = 400}));
    OvPicture photo("file://" + path, 100.0, false);
    const double zoom = renderer.getZoom();
    // Makes the 100 wide photo 600 * 25.4 / 150.5 = 101.26 mm wide, which spreads its 600 pixels
    // at 150.5 to the inch. The next scaling gives 101.94 mm and 149.5 to the inch, so the limit
    // must lie between the two.
    photo.scale(600 * 25.4 / 150.5 / 100);
    renderer.drawPictureWarning(photo, zoom);
    EXPECT_EQ(drawnArea().w, 0);
    photo.scale(150.5 / 149.5);
    renderer.drawPictureWarning(photo, zoom);
    EXPECT_GT(drawnArea().w, 0);
    // The photo still has 149.5 pixels to the inch here, so a missing sign can only come from the
    // missing editor or the missing source of photos.
    const auto drawSign = [&](View* editor, bool isLoaded) {
        CanvasDibRenderer other(editor, 584, 420, *book, 2,
                                isLoaded ? std::make_shared<PlainPhotos>(green) : nullptr);
        other.getBuffer().clear(white);
        other.drawPictureWarning(photo, zoom);
        return drawnArea(other).w > 0;
    };
    EXPECT_TRUE(drawSign(&view, true));
    EXPECT_FALSE(drawSign(nullptr, true)) << "only an editor has signs";
    EXPECT_FALSE(drawSign(&view, false)) << "the photo would have to be read first";
}

TEST_F(CanvasDibRendererTest, SignsStayOnThePageAndAreHitWhereTheyShow) {
    const double zoom = renderer.getZoom();
    // The first photo reaches just 1 mm onto the page, the second ends 5 mm above it, and the
    // third lies towards the far corner. A sign drawn simply at the photo's edge would be cut off
    // or invisible.
    for (const OvRect& rect : {OvRect(-9, 50, 10, 40), OvRect(50, -9, 40, 4), OvRect(271, 196, 10, 4)}) {
        const OvPicture photo = makePhoto("a", rect);
        renderer.drawObjectOverlay(photo, {.zoom = zoom, .document = book.get()});
        const OvRect sign = drawnArea();
        ASSERT_GT(sign.w, 5) << rect.x;
        EXPECT_GE(sign.x, 0);
        const auto hits = [&](double left, double top) {
            // The sign is measured in pixels but hit in page units, hence the conversion.
            return renderer.hitEdgeWarningIcon(photo, renderer.deviceToPage({left, top}));
        };
        EXPECT_TRUE(hits(sign.x + sign.w / 2, sign.y + sign.h / 2)) << rect.x;
        // Eight pixels beside the sign must already miss, so the area that reacts can't be much
        // larger than what shows.
        EXPECT_FALSE(hits(sign.x - 8, sign.y + sign.h / 2)) << rect.x;
        EXPECT_FALSE(hits(sign.x + sign.w + 8, sign.y + sign.h / 2)) << rect.x;
    }
}

TEST_F(CanvasDibRendererTest, OnlyTheSelectedPhotoShowsWhatItsCropCutsOff) {
    OvPicture photo = makePhoto("a", {50, 50, 100, 60});
    // The whole photo is 100 wide, its visible part 40, so the width drawn tells whether the
    // cut-off parts show.
    photo.setSize({30, 20, 40, 20});
    const auto draw = [&](bool selected) {
        renderer.drawPictureObject(1, photo, renderer.getZoom(), selected, {});
        return drawnArea().w / renderer.getZoom();
    };
    // The flag passed to the call isn't enough: the view's selection must hold the object's index
    // too, which is 1 here.
    EXPECT_NEAR(draw(true), 40, 1) << "another object is selected";
    view.selection.insert(1);
    EXPECT_NEAR(draw(true), 100, 1);
    EXPECT_NEAR(draw(false), 40, 1);
    view.dragging = true;
    EXPECT_NEAR(draw(true), 40, 1);
    view.dragging = false;
    photo.lockMovingCroppedArea = true;
    // The selection and the flag are as in the case that gave 100, so the lock alone hides the
    // cut-off parts.
    EXPECT_NEAR(draw(true), 40, 1);
}

TEST_F(CanvasDibRendererTest, TheGutterLiesAtTheBinding) {
    class Bound : public TestBook {
    public:
        // Returns a Bound, so that a copy made through clone() keeps the inset of 10.
        std::unique_ptr<Base> clone() const override { return std::make_unique<Bound>(*this); }
        double getSpanInset(int) const override { return 10; }
    };
    const auto bound = makeBook(4, Bound());
    for (const int page : {2, 3}) {
        renderer.setPageIndex(*bound, page);
        renderer.drawGutterGradient(*bound, renderer.getZoom());
        const OvRect shadow = drawnArea();
        ASSERT_GT(shadow.w, 0) << page;
        // The shadow may fill the inset of 10 with one more unit for rounding.
        EXPECT_LT(shadow.w, 11 * renderer.getZoom()) << page;
        // The binding is at the right edge of a left page and at the left edge of a right page.
        EXPECT_EQ(shadow.x > renderer.getWidth() / 2.0, page == 2) << "page 2 is a left page";
    }
}

TEST_F(CanvasDibRendererTest, PageNumbersStandInTheirCorners) {
    const TextStyleDef style("", "", "Arial", 14, "Regular", false, false, OvColour(), 0, TextAlignment::left,
                             true);
    const MarginTable margins("0|page,10,10,277,190");
    const auto draw = [&](PageNumberPosition position, bool right) {
        renderer.drawPageNumbers(*book, right, PageObjects::PageNumber(true, true, style, position, "", ""),
                                 margins, renderer.getZoom(), {});
        const OvRect area = drawnArea();
        // Gives the third of the page in which the middle of the number lies: for a width of 584,
        // a middle at 40 gives 0, at 292 gives 1 and at 540 gives 2.
        const int column = int(3 * (area.x + area.w / 2) / renderer.getWidth());
        return std::pair(column, area.y > renderer.getHeight() / 2.0);
    };
    using Position = PageNumberPosition;
    EXPECT_EQ(draw(Position::BottomCorner, false), std::pair(0, true));
    EXPECT_EQ(draw(Position::BottomCorner, true), std::pair(2, true));
    EXPECT_EQ(draw(Position::TopCorner, true), std::pair(2, false));
    EXPECT_EQ(draw(Position::TopCentre, true), std::pair(1, false));
    EXPECT_EQ(draw(Position::BottomCentre, false), std::pair(1, true));
}

TEST_F(CanvasDibRendererTest, RingsReachFromSideToSide) {
    for (const int kind : {1, 2}) {
        renderer.drawSpiralBinding(OvRect(0, 12, 584, 400), kind);
        const OvRect rings = drawnArea();
        EXPECT_LT(rings.x, 40) << kind;
        // Compares the gaps on both sides: rings from 20 with a width of 544 leave 584 - 20 - 544
        // = 20 on the right.
        EXPECT_NEAR(rings.x, 584 - rings.x - rings.w, 2) << "centred, " << kind;
    }
}

}  // namespace
}  // namespace Ov
