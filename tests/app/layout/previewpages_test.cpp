/*
 * Checks which pages the preview shows together, how it steps through a book and where it puts the
 * pages in a given area. One helper builds a book of a named product, the other walks through a
 * book and writes down what is shown, so that a whole walk is compared as one string. The
 * placement tests hand a PreviewPages to placePreviewPages() and compare corners and sizes in
 * pixels.
 */
#include "app/layout/preview/previewpages.h"

#include <gtest/gtest.h>

#include "engine/model/testbook.h"

using namespace Ov;

namespace {

std::unique_ptr<OvDoc> makeProduct(const wxString& type, int pages, int bindingEdge = 1) {
    const TestBook installsTheProducts;
    auto book = std::make_unique<OvDoc>(DocType::Base::docType(
        type, PageFormat(PageFormat::landscape, 2, bindingEdge), PhotoSortOrder::none));
    // Runs up to and including the number, as page 0 is counted extra.
    for (int i = 0; i <= pages; ++i) book->appendEmptyPage();
    return book;
}

/// From the end to the beginning and back, such as "3 1+2 | 3".
std::string leafThrough(const OvDoc& book, bool facing) {
    // Page 999 lies far beyond the end, so the walk begins at the last page.
    PreviewPages pages(book, 999, facing);
    std::string seen;
    const auto note = [&] {
        for (const int page : pages.getShown())
            seen += (page == pages.getCurrent() ? " " : "+") + std::to_string(page);
    };
    // The starting place is noted before the first step. The way forward notes only after a step,
    // so the beginning is not repeated behind the bar.
    for (note(); pages.canGoBack() && pages.goTo(pages.getPrevious());) note();
    seen += " |";
    while (pages.canGoOn() && pages.goTo(pages.getNext())) note();
    return seen.substr(1);
}

TEST(PreviewPages, LeafThroughThePairsOfEachKindOfBook) {
    TestBook onLeft;
    onLeft.pageOneOnLeft = true;
    EXPECT_EQ(leafThrough(*makeBook(4), true), "4 2+3 1 -1+0 | 1 2+3 4");
    EXPECT_EQ(leafThrough(*makeBook(3), true), "2+3 1 -1+0 | 1 2+3");
    // With page one on the left, 1 and 2 form a pair and 3 is left alone.
    EXPECT_EQ(leafThrough(*makeBook(3, onLeft), true), "3 1+2 -1+0 | 1+2 3");
    EXPECT_EQ(leafThrough(*makeBook(2), false), "2 1 0 -1 | 0 1 2");
    EXPECT_EQ(leafThrough(*makeProduct("Scrapbook", 3), true), "2+3 1 0 | 1 2+3");
    EXPECT_EQ(leafThrough(*makeProduct("Booklet", 4), true), "3+4 1+2 | 3+4");
}

TEST(PreviewPages, ABookletHasNoCoverToGoTo) {
    PreviewPages pages(*makeProduct("Booklet", 4), 3, true);
    EXPECT_FALSE(pages.canGoToCover());
    // Page 0 is refused and the first page is shown instead.
    pages.goTo(0);
    EXPECT_EQ(pages.getCurrent(), 1);
}

TEST(PreviewPages, PairsMeetInTheMiddleAndLonePagesKeepTheirSide) {
    const auto book = makeBook(4);
    const wxSize area(1200, 800);
    const auto placesOf = [&](int page) { return placePreviewPages(*book, {*book, page, true}, area); };
    const auto pair = placesOf(3);
    ASSERT_EQ(pair.size(), 2u);
    // The pair meets at 600, half of the 1200 pixels.
    EXPECT_EQ(pair[0].corner.x + pair[0].part.width, 600);
    EXPECT_EQ(pair[1].corner.x, 600);
    EXPECT_NEAR(pair[0].part.width / double(pair[0].part.height), (297 - 5) / 210.0, 0.005);
    // Page 1 stands alone on the right, page 4 on the left.
    EXPECT_EQ(placesOf(1).at(0).corner, pair[1].corner);
    EXPECT_EQ(placesOf(4).at(0).corner, pair[0].corner);
    EXPECT_TRUE(placePreviewPages(*book, {*book, 2, true}, {8, 8}).empty());
}

TEST(PreviewPages, PagesBoundAtTheTopLieOneAboveTheOther) {
    const auto card = makeProduct("GiftCard::LandscapeTopBound", 4, 2);
    const auto pair = placePreviewPages(*card, {*card, 2, true}, {1200, 800});
    ASSERT_EQ(pair.size(), 2u);
    EXPECT_EQ(pair[1].corner, pair[0].corner + wxSize(0, pair[0].part.height));
    // The lower page ends 5 pixels above the bottom of the area.
    EXPECT_NEAR(pair[1].corner.y + pair[1].part.height, 795, 1);
}

}  // namespace
