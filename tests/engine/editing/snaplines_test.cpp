/*
 * Checks which lines SnapLines collects for a spread, and where a dragged rect ends up when
 * snapToGuides pulls it to them. Positions are compared as sets, page by page, so order and
 * duplicates don't matter.
 */
#include "engine/editing/snaplines.h"

#include "engine/editing/editedbook.h"

using namespace Ov;

namespace {

std::set<double> positionsOn(int page, const std::vector<CanvasGuide>& lines) {
    std::set<double> positions;
    for (const CanvasGuide& line : lines) {
        if (line.page == page) positions.insert(line.position);
    }
    return positions;
}

using Positions = std::set<double>;

}  // namespace

TEST(SnapLines, AreTheGuidesMarginsOuterBleedAndTheEdgesOfOtherUprightObjects) {
    EditedBook book;
    book.document.addVerticalGuide({100, true});
    book.document.addVerticalGuide({110, false});
    book.document.addHorizontalGuide({120, true});
    book.add(2, "upright", {20, 30, 40, 20}).setFineRotation(90);
    book.add(2, "slanted", {150, 30, 40, 20}).setFineRotation(30);
    book.spread.clearSelection();
    book.add(2, "dragged", {200, 150, 10, 10});

    const SnapLines lines(book.spread, true, false);
    // Turned by 90 degrees around its centre (40, 40), the upright object covers 30 to 50 across
    // and 20 to 60 down. The slanted one adds nothing, nor does the selected one. Bleed lines are
    // at the outer edge alone: -13 here, 290 on page 3.
    EXPECT_EQ(positionsOn(2, lines.getVertical()), (Positions{-13, 0, 30, 50, 100, 277}));
    EXPECT_EQ(positionsOn(3, lines.getVertical()), (Positions{0, 100, 277, 290}));
    EXPECT_EQ(positionsOn(2, lines.getHorizontal()), (Positions{-13, 0, 20, 60, 120, 190, 203}));
    EXPECT_EQ(positionsOn(2, SnapLines(book.spread, false, true).getVertical()),
              (Positions{-13, 0, 30, 50, 200, 210, 277}));
}

TEST(SnapLines, HoldWithinFourPixelsAndOnlyHorizontalOnesAcrossTheGutter) {
    EditedBook book;
    book.add(2, "a", {50, 60, 40, 20});
    const SnapLines lines(book.spread, true, true);
    // At scale 2, four pixels are 2 mm: 92 still reaches the edge at 90, while 92.01 stays.
    const auto snapped = [&](int page, const OvRect& rect) {
        const SnapLines::Snapped result = lines.snapToGuides(page, rect, 2);
        return std::pair(result.x, result.y);
    };
    EXPECT_EQ(snapped(2, {92, 82, 10, 10}), std::pair(90.0, 80.0));
    EXPECT_EQ(snapped(2, {92.01, 82.01, 10, 10}), std::pair(92.01, 82.01));
    EXPECT_EQ(snapped(2, {51, 61, 38, 18}), std::pair(52.0, 62.0));  // the far edges win
    EXPECT_EQ(snapped(3, {92, 82, 10, 10}), std::pair(92.0, 80.0));
}
