/*
 * Checks colour arithmetic at the ends of the range, the order of colours, and the way to wxColour
 * and back.
 */
#include "engine/values/ovcolour.h"

#include <gtest/gtest.h>

TEST(OvColour, KeepsChannelsWithinTheirRange) {
    // 250 + 10 stops at 255 instead of wrapping round to 4.
    EXPECT_EQ(OvColour(250, 100, 0).brighten(10), OvColour(255, 110, 10));
    EXPECT_EQ(OvColour(5, 100, 250).adjusted(-10), OvColour(0, 90, 240));
    OvColour colour(250, 100, 0, 30);
    colour.brightenInPlace(10);
    // Brightening in place also makes the colour opaque.
    EXPECT_EQ(colour.a, 255);
}

TEST(OvColour, ComparesRedThenGreenThenBlueAndNeverAlpha) {
    EXPECT_LT(OvColour(1, 2, 3), OvColour(1, 3, 0));
    EXPECT_LT(OvColour(0, 255, 255), OvColour(1, 0, 0));
    EXPECT_FALSE(OvColour(1, 2, 3) < OvColour(1, 2, 3));
    EXPECT_EQ(OvColour(1, 2, 3, 4), OvColour(1, 2, 3, 200));
}

TEST(OvColour, GoesToTheToolkitAndBack) {
    const wxColour toolkit = OvColour(255, 128, 0, 7);
    const OvColour back(toolkit);
    EXPECT_EQ(back.toHex(), "ff8000");
    EXPECT_EQ(back.a, 7);
    // A wxColour that was never set becomes black.
    EXPECT_EQ(OvColour(wxColour()), OvColour(0, 0, 0));
}
