/*
 * Works out the ruler for a table of units and zooms and compares the step between numbers, their
 * distance on screen and the number of subdivisions.
 */
#include "app/layout/rulerscale.h"

#include <gtest/gtest.h>

using namespace Ov;

namespace {

TEST(RulerScale, NumbersStandNeitherTooCloseNorTooFar) {
    // In millimetres the spacing is step times zoom, 80 * 0.5 = 40; an inch counts 25.4 of them,
    // so 1 * 25.4 * 4 = 101.6.
    const struct {
        RulerUnit unit;
        double zoom;
        int step;
        double spacing;
        int subdivisions;
    } cases[] = {
        {RulerUnit::millimetres, 0.5, 80, 40, 10}, {RulerUnit::millimetres, 2, 20, 40, 10},
        {RulerUnit::millimetres, 3, 10, 30, 5},    {RulerUnit::millimetres, 5, 10, 50, 10},
        {RulerUnit::millimetres, 20, 10, 200, 10}, {RulerUnit::inches, 4, 1, 101.6, 10},
        {RulerUnit::pixels, 3, 40, 40, 10},
    };
    for (const auto& wanted : cases) {
        const RulerScale scale = RulerScale::at(wanted.zoom, wanted.unit);
        EXPECT_EQ(scale.step, wanted.step) << wanted.zoom;
        EXPECT_DOUBLE_EQ(scale.spacing, wanted.spacing) << wanted.zoom;
        EXPECT_EQ(scale.subdivisions, wanted.subdivisions) << wanted.zoom;
    }
}

}  // namespace
