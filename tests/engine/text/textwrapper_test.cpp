/*
 * Checks how text breaks into lines within a box given in millimetres or pixels, and also font
 * metrics, weight names and the table of substitute faces. Where it can, a test compares two
 * results with each other, which holds whatever the exact letter widths are.
 */
#include "engine/text/textwrapper.h"

#include <gtest/gtest.h>

#include "engine/text/fontmap.h"
#include "engine/text/fontweight.h"

using Ov::Font;
using Ov::TextWrapper;

namespace {

const Font arial({.face = "Arial", .pointSize = 12});

TEST(TextWrapper, EmptyLinesHoldABlankAsHighAsText) {
    // The line of three blanks comes down to one blank, just like the empty line, so both keep a
    // height.
    const auto lines = TextWrapper::wrapInMillimetres("a\n\n   \nb", 50, arial);
    ASSERT_EQ(lines.size(), 4u);
    EXPECT_EQ(lines[1].text, " ");
    EXPECT_EQ(lines[2].text, " ");
    EXPECT_EQ(lines[1].heightPx, lines[0].heightPx);
    // 12 points are 16 pixels at 96 to the inch, and a line is higher than its font size.
    EXPECT_GT(lines[0].heightPx, 16);
    EXPECT_EQ(TextWrapper::wrapInPixels("", 100, arial).size(), 1u);
}

TEST(TextWrapper, ScaleMakesTheFontLargerNotTheBox) {
    const wxString text = "We went to the sea and came back by train";
    const auto plain = TextWrapper::wrapInMillimetres(text, 50, arial);
    const auto twice = TextWrapper::wrapInMillimetres(text, 50, arial, 2);
    EXPECT_GT(twice.size(), plain.size());
    EXPECT_LE(Ov::maxLineWidth(twice), 50);
    // With box and font both doubled, the lines break at the same words and only their width
    // doubles.
    const auto boxToo = TextWrapper::wrapInMillimetres(text, 100, arial, 2);
    EXPECT_EQ(boxToo.size(), plain.size());
    EXPECT_NEAR(Ov::maxLineWidth(boxToo), 2 * Ov::maxLineWidth(plain), 0.1);
}

TEST(TextWrapper, FontsMeasureInPoints) {
    const Font large({.face = "Arial", .pointSize = 100});
    EXPECT_NEAR(large.getAscent(), 90.5, 1);
    EXPECT_NEAR(large.getHeight(), 111.7, 1);
}

TEST(FontWeights, HaveTheNamesThatFilesUse) {
    // Files hold this spelling, so it must stay. Numbers without a name of their own, such as 350
    // and 1000, give Regular.
    EXPECT_EQ(Ov::fontWeightName(200), "UltrLight");
    EXPECT_EQ(Ov::fontWeightName(350), "Regular");
    EXPECT_EQ(Ov::fontWeightName(1000), "Regular");
    EXPECT_EQ(Ov::fontWeightName(100), "Thin");
    EXPECT_EQ(Ov::fontWeightName(700), "Bold");
    EXPECT_EQ(Ov::fontWeightName(900), "Black");
}

TEST(FontMap, ReadsLinesOfFaceAndSubstitute) {
    // Several tabs in a row count as one separator, while a written \t becomes a tab within the
    // name. A third field is ignored, and an empty substitute is kept as such.
    const auto table = Ov::FontMap::parse("Tahoma\t\tMing\\tLiu\r\n\nAlone\nTahoma 2\tKai\textra\nAlone\t\n");
    EXPECT_EQ(table,
              (std::map<wxString, wxString>{{"Tahoma", "Ming\tLiu"}, {"Alone", ""}, {"Tahoma 2", "Kai"}}));
}

}  // namespace
