/*
 * Draws tiles from XML descriptions and examines their pixels, then checks the proposed start
 * dates. drawTile puts the given margins and elements into a description of a tile of 100 by 80,
 * reads it and draws it at the given scale with an engine that knows a single text style, s. The
 * background names a picture that is not there, so the tests can take every pixel that isn't
 * opaque white as ink.
 */
#include "engine/script/tileinfo.h"

#include <gtest/gtest.h>

#include "engine/core/xmldocument.h"
#include "engine/script/startdates.h"

using namespace Ov;
using namespace Ov::Script;

namespace {

Image drawTile(const wxString& margins, const wxString& elements, int scale = 1) {
    Engine engine;
    engine.addVariable(std::make_shared<VariableTextStyle>("s", Font({"Arial", 12}), OvColour(0, 0, 0)));
    XmlDocument button;
    button.parse("<button><tileInfo><size width='100' height='80'/>" + margins +
                 "<background path='pkg://Gone/gone.png'/><tooltip>t</tooltip><elements>" + elements +
                 "</elements></tileInfo></button>");
    TileInfo::Backgrounds backgrounds;
    return TileInfo::read(*button.root()).draw(engine, scale, backgrounds);
}

}  // namespace

TEST(Tile, WrapsAndCentresTextsBetweenItsMarginsAndLeavesMissingPicturesOut) {
    const Image tile = drawTile("<margins top='10' left='50' right='0'/>",
                                "<e type='graphic' halign='centre' path='pkg://Gone/gone.png'/>"
                                "<e type='text' halign='centre' style='s'>HHH HHH</e>");
    // The bounds start inverted, so the first inked pixel sets all four.
    int left = 100, right = 0, top = 80, bottom = 0;
    for (int y = 0; y < 80; ++y) {
        for (int x = 0; x < 100; ++x) {
            if (tile.row(y)[x] == 0xffffffff) continue;
            left = std::min(left, x), right = std::max(right, x);
            top = std::min(top, y), bottom = std::max(bottom, y);
        }
    }
    // The margins leave columns 50 to 100, whose middle is 75. The text is wider than these 50
    // pixels, so it takes two lines, which is why the ink reaches down to about 43.
    EXPECT_NEAR((left + right) / 2, 75, 2);
    EXPECT_NEAR(top, 13, 2);
    EXPECT_NEAR(bottom, 43, 3);
}

TEST(Tile, AtDoubleScaleAllStandsWhereItStood) {
    const auto firstInk = [](int scale) {
        const Image tile = drawTile("<margins top='10' left='50' right='0'/>",
                                    "<e type='text' halign='centre' style='s'>HHH</e>", scale);
        EXPECT_EQ(tile.width(), 100 * scale);
        // Goes through the pixels row by row, so the remainder of i is the column and the quotient
        // the row. Without any ink it stops behind the last pixel.
        int i = 0;
        while (i < tile.width() * tile.height() && tile.pixels()[i] == 0xffffffff) ++i;
        return wxPoint(i % tile.width(), i / tile.width());
    };
    EXPECT_NEAR(firstInk(2).x, 2 * firstInk(1).x, 2);
    EXPECT_NEAR(firstInk(2).y, 2 * firstInk(1).y, 2);
}

TEST(Tile, LightsUpWithoutTheGroundAroundIt) {
    Image tile(3, 1);
    std::ranges::copy(std::array{0xffe9edf0, 0xffe5e9ec, 0xff1020fa}, tile.pixels());
    brightenTile(tile, OvColour(0xe9, 0xed, 0xf0));
    // The first pixel has the colour of the ground and keeps it. The second is slightly darker and
    // ends at the ground colour, not at e5 + 0a = ef. The third gains 0a in each channel, with fa
    // stopping at ff.
    EXPECT_EQ(std::vector(tile.pixels(), tile.pixels() + 3),
              (std::vector{0xffe9edf0, 0xffe9edf0, 0xff1a2aff}));
}

TEST(Tile, RefusesWhatItCannotDraw) {
    // Valid margins, so that the second and third case can only fail because of their element: an
    // alignment that isn't supported and a style that isn't declared.
    const wxString margins = "<margins top='0' left='0' right='0'/>";
    EXPECT_THROW(drawTile("", ""), Exception);
    EXPECT_THROW(drawTile(margins, "<e type='text' halign='left' style='s'>a</e>"), Exception);
    EXPECT_THROW(drawTile(margins, "<e type='text' halign='centre' style='other'>a</e>"), Exception);
}

TEST(StartDates, ProposeTheNextJanuaryOrJuly) {
    // Each text holds the first, the proposed and the last date. In March and July the proposal is
    // July, in August and December the next January. The list starts 6 months before the proposal
    // and ends 17 after it, 24 months in all.
    const std::pair<int, const char*> cases[] = {{1, "Jul 2024, Jan 2025, Jun 2026"},
                                                 {3, "Jan 2025, Jul 2025, Dec 2026"},
                                                 {7, "Jan 2025, Jul 2025, Dec 2026"},
                                                 {8, "Jul 2025, Jan 2026, Jun 2027"},
                                                 {12, "Jul 2025, Jan 2026, Jun 2027"}};
    for (const auto& [month, expected] : cases) {
        const auto dates = listStartDates(month, 2025);
        EXPECT_EQ(dates.front().title + ", " + dates[proposedStartDate].title + ", " + dates.back().title,
                  expected);
    }
}
