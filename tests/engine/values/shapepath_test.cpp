/*
 * Checks outlines made of nodes, each with a position and two pairs of texture coordinates, when
 * they are tested for a point, turned, clipped and searched for extremes. Most start from
 * fromRect, whose nodes run clockwise from the top left corner. An empty path must be accepted too
 * when testing, clipping and searching.
 */
#include "engine/values/shapepath.h"

#include <gtest/gtest.h>

TEST(ShapePath, HoldsThePointsOfTheHalfOpenRules) {
    const ShapePath square = ShapePath::fromRect({0, 0, 10, 10});
    // The left and upper edges belong to the shape, the right and lower ones don't, so a point on
    // the border between two neighbours lies in just one of them.
    const struct {
        Ov::Point point;
        bool inside;
    } cases[] = {{{5, 5}, true},   {{10, 5}, false}, {{0, 5}, true},
                 {{5, 10}, false}, {{5, 0}, true},   {{5, 11}, false}};
    for (const auto& c : cases)
        EXPECT_EQ(square.containsPoint(c.point), c.inside) << c.point.x << "," << c.point.y;
    EXPECT_FALSE(ShapePath().containsPoint({0, 0}));
}

TEST(ShapePath, TurnsClockwiseAboutACentre) {
    ShapePath path = ShapePath::fromRect({10, 10, 100, 50});
    // The centre is the rectangle's own, so the new bounds are 50 by 100 about it: x is 60 - 25 =
    // 35 and y is 35 - 50 = -15.
    path.rotate(90, {60, 35});
    const OvRect bounds = path.getBounds();
    EXPECT_NEAR(bounds.x, 35, 1e-9);
    EXPECT_NEAR(bounds.y, -15, 1e-9);
    EXPECT_NEAR(bounds.w, 50, 1e-9);
    EXPECT_NEAR(bounds.h, 100, 1e-9);
    // the top left corner has gone to the top right
    EXPECT_NEAR(path[0].position.x, 85, 1e-9);
    EXPECT_NEAR(path[0].position.y, -15, 1e-9);
    // Turning moves positions only; the texture coordinates stay with their node.
    EXPECT_EQ(path[0].coord1, (Ov::Point{0, 0}));
}

TEST(ShapePath, ClippingCutsTheTextureToo) {
    // The cut at x = 5 makes new nodes, whose coordinates must be interpolated along the edge:
    // there coord1.x is 0.5 and coord2.x is 2.
    const ShapePath clipped =
        ShapePath::fromRect({0, 0, 10, 10}, {0, 0, 1, 1}, {0, 0, 4, 4}).clipToRect({5, 0, 10, 10});
    ASSERT_EQ(clipped.size(), 4u);
    EXPECT_EQ(clipped.getBounds(), OvRect(5, 0, 5, 10));
    for (const ShapeNode& node : clipped) {
        EXPECT_DOUBLE_EQ(node.coord1.x, node.position.x / 10);
        EXPECT_DOUBLE_EQ(node.coord2.x, node.position.x / 10 * 4);
        EXPECT_DOUBLE_EQ(node.coord1.y, node.position.y / 10);
    }
}

TEST(ShapePath, ClipsToNothingOutsideAndKeepsWhatTouchesTheEdge) {
    const ShapePath square = ShapePath::fromRect({0, 0, 10, 10});
    EXPECT_TRUE(square.clipToRect({20, 0, 10, 10}).empty());
    // Edges that just touch the clipping rectangle must not add nodes a second time.
    EXPECT_EQ(square.clipToRect({0, 0, 10, 10}).size(), 4u);
    EXPECT_TRUE(ShapePath().clipToRect({0, 0, 1, 1}).empty());

    // a turned square loses its corners: eight are left
    ShapePath turned = square;
    // Half the diagonal is 7.07, beyond the 5 to each side, so each corner is cut off and leaves
    // two points.
    turned.rotate(45, {5, 5});
    EXPECT_EQ(turned.clipToRect({0, 0, 10, 10}).size(), 8u);
}

TEST(ShapePath, FindsTheFirstOfEqualExtremes) {
    const ShapePath square = ShapePath::fromRect({0, 0, 10, 10});
    // Lowest means the greatest y. Nodes 2 and 3 share 10 and the first wins, as node 0 does at
    // the top.
    EXPECT_EQ(square.lowestPointIndex(), 2);
    EXPECT_EQ(square.highestPointIndex(), 0);
    // For an empty path 0 is no valid index, so check the size before using it.
    EXPECT_EQ(ShapePath().lowestPointIndex(), 0);
}
