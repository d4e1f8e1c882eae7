/*
 * Checks a rectangle's text form, its alignment to a page and its behaviour when turned, then a
 * few helpers for angles, rounding and clipping. For turned rectangles the tests work out the
 * corners on their own with turnedPoint and look at where they land: a fitted one must stay within
 * its frame, and a grown one must keep its anchor in place.
 */
#include "engine/values/ovrect.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "support/near.h"

namespace {

/// A corner or middle of the rectangle, -1 to 1 in each direction, after a turn about the centre.
std::pair<double, double> turnedPoint(const OvRect& rect, double angle, int column, int row) {
    // As y grows downwards, a positive angle turns clockwise. In a rectangle of 40 by 20 at the
    // origin, the top left corner lies at (-20, -10) from the centre; after 90 degrees it lies at
    // (10, -20), which is the point (30, -10).
    const double turn = angle * std::numbers::pi / 180;
    const double dx = column * rect.w / 2;
    const double dy = row * rect.h / 2;
    return {rect.x + rect.w / 2 + dx * std::cos(turn) - dy * std::sin(turn),
            rect.y + rect.h / 2 + dx * std::sin(turn) + dy * std::cos(turn)};
}

TEST(OvRect, readsFourNumbersOnly) {
    const OvRect before(9, 9, 9, 9);
    // A wrong number of fields leaves the rectangle alone, but empty fields at the end don't
    // count. With four fields the values are stored as they are read, so a text that fails at its
    // first field has already changed x.
    const struct {
        const char* text;
        bool valid;
        OvRect result;
    } cases[] = {
        {"1,2,3,4", true, {1, 2, 3, 4}},   {"1, 2.5, -3, 4", true, {1, 2.5, -3, 4}},
        {"1,2,3,4,,", true, {1, 2, 3, 4}}, {"1,2,3", false, before},
        {"1,2,3,4,5", false, before},      {"", false, before},
        {"1 ,2,3,4", false, {1, 9, 9, 9}}, {",2,3,4", false, {0, 9, 9, 9}},
    };
    for (const auto& [text, valid, result] : cases) {
        SCOPED_TRACE(text);
        OvRect rect = before;
        EXPECT_EQ(rect.fromText(text), valid);
        EXPECT_EQ(rect, result);
    }
}

TEST(OvRect, writesItsText) {
    const OvRect rect(1, 2.5, 3, 4);
    // The stored form has six decimals and no blanks; the one for display has two decimals and a
    // blank after each comma.
    EXPECT_EQ(rect.toText(), "1.000000,2.500000,3.000000,4.000000");
    EXPECT_EQ(rect.toDisplayText(), "1.00, 2.50, 3.00, 4.00");
}

TEST(OvRect, alignsToThePage) {
    const OvRect page(10, 20, 100, 200);
    // 10047 puts the right edges together: 10 + 100 - 30 = 80. 10050 does so with the lower ones:
    // 20 + 200 - 40 = 180. 10055 centres both ways: 10 + 70 / 2 = 45 and 20 + 160 / 2 = 100. 10046
    // and 10048 change nothing.
    const struct {
        int command;
        double x;
        double y;
    } cases[] = {{10045, 10, 20},  {10046, 1, 2},   {10047, 80, 20}, {10048, 1, 2},    {10050, 10, 180},
                 {10052, 80, 180}, {10053, 1, 100}, {10054, 45, 2},  {10055, 45, 100}, {10056, 1, 20},
                 {10057, 1, 180},  {10058, 10, 2},  {10059, 80, 2}};
    for (const auto& [command, x, y] : cases) {
        SCOPED_TRACE(command);
        EXPECT_EQ(OvRect(1, 2, 30, 40).alignByCommand(command, page), OvRect(x, y, 30, 40));
    }
}

TEST(OvRect, snapsRotationsToQuarterTurns) {
    const OvRect rect(0, 0, 40, 20);
    // The sides change places about the centre (20, 10), so x is 20 - 20 / 2 = 10 and y is 10 - 40
    // / 2 = -10.
    const OvRect turned(10, -10, 20, 40);
    // The middle between two quarter turns isn't treated alike everywhere: 135 snaps to the turned
    // bounds, while 45 below keeps the flat ones.
    for (double angle : {87., 93., 90., 135., 270., 450., -90., -87., -450.}) {
        EXPECT_EQ(rect.snapRotatedBounds(angle), turned) << angle;
    }
    for (double angle : {0., 30., 45., 150., 180., 360., -10., -180.}) {
        EXPECT_EQ(rect.snapRotatedBounds(angle), rect) << angle;
    }
    // With a threshold of 10, the 30 degrees that stayed flat above now count as a quarter turn.
    // The source is static, so it is set back to null or it would affect later tests.
    OvRect::setRotationThresholdSource([] { return 10; });
    EXPECT_EQ(rect.snapRotatedBounds(30), turned);
    OvRect::setRotationThresholdSource(nullptr);
}

TEST(OvRect, fitsARotatedRectangle) {
    const OvRect frame(10, 10, 100, 50);
    for (double angle : {0., 180., -180., 360.}) {
        // For 4 to 1 the width is the limit: 100 by 25, centred at y = 10 + 25 / 2 = 22.5. For 1
        // to 1 it is the height: 50 by 50, at x = 10 + 50 / 2 = 35.
        expectNear(frame.rotatedSize({0, 0, 4, 1}, angle), {10, 22.5, 100, 25});
        expectNear(frame.rotatedSize({0, 0, 1, 1}, angle), {35, 10, 50, 50});
    }
    for (double angle : {90., 270., -90.}) {
        // The result is given as it is before the turn. Lying on its side, the width of 50 fills
        // the frame's height, and the centre stays at (60, 35).
        expectNear(frame.rotatedSize({0, 0, 2, 1}, angle), {35, 22.5, 50, 25});
    }
    // Starting at 1 in steps of 7 never meets a multiple of 90, so each of these angles is a
    // slanted one.
    for (double angle = 1; angle < 360; angle += 7) {
        for (const OvRect& aspect : {OvRect(0, 0, 3, 2), OvRect(0, 0, 1, 5), OvRect(0, 0, 8, 1)}) {
            SCOPED_TRACE(angle);
            const OvRect fitted = frame.rotatedSize(aspect, angle);
            EXPECT_NEAR(fitted.w / fitted.h, aspect.w / aspect.h, 1e-9);
            for (int column : {-1, 1}) {
                for (int row : {-1, 1}) {
                    const auto [x, y] = turnedPoint(fitted, angle, column, row);
                    EXPECT_TRUE(x > 10 - 1e-9 && x < 110 + 1e-9 && y > 10 - 1e-9 && y < 60 + 1e-9);
                }
            }
        }
    }
}

TEST(OvRect, growsAboutAnAnchorOfTheRotatedRectangle) {
    const OvRect rect(10, 20, 60, 40);
    for (double angle : {0., 30., 90., 200.}) {
        // Anchors are numbered row by row from the top left: 4 is the centre, and 5 gives column 1
        // and row 0, the middle of the right side.
        for (int anchor = 0; anchor <= 8; ++anchor) {
            SCOPED_TRACE(testing::Message() << "angle " << angle << ", anchor " << anchor);
            const OvRect grown = rect.rotationBounds(0.5, angle, anchor);
            // 0.5 is what is added, not the factor: 60 * 1.5 = 90.
            EXPECT_NEAR(grown.w, 90, 1e-9);
            const auto before = turnedPoint(rect, angle, anchor % 3 - 1, anchor / 3 - 1);
            const auto after = turnedPoint(grown, angle, anchor % 3 - 1, anchor / 3 - 1);
            EXPECT_NEAR(before.first, after.first, 1e-9);
            EXPECT_NEAR(before.second, after.second, 1e-9);
        }
    }
}

TEST(OvRect, fitsOneIntoAnother) {
    // The smaller of 100 / 10 and 50 / 10 is the scale. The 50 left over in the width is halved
    // into an offset of 25.
    const OvRect::Fit wide = OvRect::fitScale({0, 0, 10, 10}, {0, 0, 100, 50});
    EXPECT_EQ(wide.scale, 5);
    EXPECT_EQ(wide.offsetX, 25);
    EXPECT_EQ(wide.offsetY, 0);
    const OvRect::Fit high = OvRect::fitScale({0, 0, 10, 10}, {0, 0, 50, 100});
    EXPECT_EQ(high.scale, 5);
    EXPECT_EQ(high.offsetX, 0);
    EXPECT_EQ(high.offsetY, 25);
}

TEST(OvRect, spansTwoPoints) {
    // Neither point need be the top left one; the smaller x and y are taken.
    EXPECT_EQ(OvRect::fromPoints({10, 20}, {4, 30}), OvRect(4, 20, 6, 10));
}

TEST(Geometry, foldsAnglesAndRounds) {
    // Angles are folded into 0 to 90: 200 is 20 past a half turn, 300 is 60 short of a full one,
    // and 100 is 80 short of a half turn.
    for (const auto& [angle, acute] :
         {std::pair{450., 90.}, {-30., 30.}, {200., 20.}, {300., 60.}, {100., 80.}}) {
        EXPECT_DOUBLE_EQ(Ov::acuteAngle(angle), acute);
    }
    // Halves go towards the greater number, also below 0: -2.5 gives -2, where rounding away from
    // 0 would give -3.
    for (const auto& [value, rounded] : {std::pair{2.5, 3}, {-2.5, -2}, {2.4999, 2}, {-0.5, 0}, {-0.6, -1}}) {
        EXPECT_EQ(Ov::roundHalfUp(value), rounded);
    }
    EXPECT_EQ(Ov::clipOutcode(0, 0, 0, 0, 10, 10), 0);
    // Left of and below the rectangle sets two bits, 8 + 1. The opposite corner sets the other
    // two, 4 + 2. A point on the edge, as above, counts as within.
    EXPECT_EQ(Ov::clipOutcode(-1, 11, 0, 0, 10, 10), 9);
    EXPECT_EQ(Ov::clipOutcode(11, -1, 0, 0, 10, 10), 6);
}

}  // namespace
