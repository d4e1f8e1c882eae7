/*
 * Checks when a page object counts as too close to a page's edge, as off the page or as inside its
 * margins. The first test puts plain rectangles at chosen places on a left page, a right page and
 * the cover, and expects a warning where cutting may spoil them, not where they already run well
 * over the edge. The second covers the exact borders, the third a line of text whose box is far
 * longer than the words drawn in it.
 */
#include <gtest/gtest.h>

#include "engine/media/store.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/plainobject.h"
#include "engine/model/testbook.h"

namespace {

class SpineBook : public TestBook {
public:
    // The inherited clone knows nothing of this class, so a copy made with it would lose the 3 mm
    // set below.
    std::unique_ptr<Base> clone() const override { return std::make_unique<SpineBook>(*this); }
    int getAutoCropNearSpine() const override { return 3; }
};

}  // namespace

TEST(PageEdges, WarnAboutWhatCuttingMaySpoil) {
    Ov::Media::Store::instance().reloadPackageLists("");
    const auto book = makeBook(4, SpineBook());
    const struct {
        const char* what;
        int page;
        // In mm from the page's upper left corner; on the cover, negative x lies on the back.
        double left, right, top;
        bool close;
    } cases[] = {
        {"well inside", 2, 50, 100, 50, false},
        {"near the outer edge", 2, 0, 100, 50, true},
        {"over the outer edge", 2, -3, 100, 50, false},
        {"near the upper edge", 2, 50, 100, 5, true},
        {"over the upper edge", 2, 50, 100, -3, false},
        // The gutter takes 5 mm of each page: right of a left page, left of a right one.
        {"near a left page's gutter", 2, 50, 293, 50, true},
        {"in a left page's gutter", 2, 50, 296, 50, false},
        {"near a right page's edge", 3, 50, 296, 50, true},
        {"near a right page's gutter", 3, 5, 100, 50, true},
        {"in a right page's gutter", 3, 0, 100, 50, false},
        // Both halves of the cover in one; the spine lies at 0.
        {"on the back cover", 0, -200, -100, 50, false},
        {"near the back cover's edge", 0, -290, -100, 50, true},
        {"near the spine from the right", 0, 5, 100, 50, true},
        {"from the spine on", 0, -2, 100, 50, false},
        {"up to the spine", 0, -100, 2, 50, false},
        {"just over the spine", 0, -100, 5, 50, true},
    };
    for (const auto& c : cases) {
        const PlainObject object({c.left, c.top, c.right - c.left, 40});
        // The 3 mm of SpineBook decide at the spine: an object that ends at 2 loses those 2 mm and
        // needs no warning, one that ends at 5 reaches past them and does.
        EXPECT_EQ(object.isCloseToPageEdge(*book, {0, 0}, c.page, 1), c.close) << c.what;
    }
}

TEST(PageEdges, TouchingThePageIsNotOnIt) {
    Ov::Media::Store::instance().reloadPackageLists("");
    const auto book = makeBook(4);
    const PlainObject object;
    // The page is 297 mm wide, so an object that starts at 297 shares no area with it; at 296 it
    // overlaps by 1 mm.
    EXPECT_TRUE(object.isOffPage(*book, {297, 0, 10, 10}, 2));
    EXPECT_FALSE(object.isOffPage(*book, {296, 0, 10, 10}, 2));
    EXPECT_TRUE(object.isInsideMargins(*book, {10, 10, 277, 190}, 2));
    EXPECT_TRUE(object.isInsideMargins(*book, {10, 10, 277.000001, 190}, 2));  // as scaling leaves it
    EXPECT_FALSE(object.isInsideMargins(*book, {9, 10, 277, 190}, 2));
}

TEST(PageEdges, ALineThatEndsInsideTheMarginsAsItIsDrawnNeedsNoWarning) {
    const auto book = makeBook(2);
    const Ov::WorkingDocument working(*book);
    for (const auto& [length, close] : {std::pair{280, false}, {295, true}}) {
        OvText text = makeText("x", {0, 50, 400, 10});
        // Leaves the test before the loop below, which would never end with a width that stays 0.
        ASSERT_GT(text.getTextWidth(), 0) << "without its document's styles it would never get long";
        while (text.getTextWidth() < length) text.setText(text.getText() + "x");
        for (const TextAlignment alignment : {TextAlignment::left, TextAlignment::right}) {
            text.setTextAlignment(alignment);
            // Both boxes are 400 mm long and start or end at a margin: 277 - 400 puts the right
            // edge of the second at 277. As the box is the same for both lengths, the answer must
            // come from the drawn text.
            text.setRect({alignment == TextAlignment::left ? 0.0 : 277 - 400, 50, 400, 10});
            EXPECT_EQ(text.isCloseToPageEdge(*book, book->getMarginOrigin(2), 2, 1), close) << length;
        }
    }
}
