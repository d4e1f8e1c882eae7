/*
 * Checks how an edited page is put back into its book: an inner page replaces the old one and the
 * spans of the facing page are renumbered, while half a cover replaces only the photos on its own
 * side of page 0.
 */
#include "engine/model/document/storepage.h"

#include <gtest/gtest.h>

#include "engine/model/testbook.h"

namespace {

TEST(StorePage, AnInnerPageIsReplacedAndItsSpansStayLinked) {
    auto book = makeBook(3);
    addSpannedPhoto(*book, 2, "wide");
    OvPage edited = book->getPage(2);
    // This moves "wide" from index 0 to 1 in the copy, while page 3 still points to 0. Without
    // renumbering, its partner would be "below ".
    edited.insertObjectAtBottom(makePhoto("below ", {0, 0, 50, 50}));
    Ov::storePage(*book, edited, 2);
    EXPECT_EQ(namesOn(book->getPage(2)), "below wide");
    ASSERT_TRUE(book->getSpanPartnerObject(3, 0));
    EXPECT_EQ(nameOf(*book->getSpanPartnerObject(3, 0)), "wide");
}

TEST(StorePage, HalfACoverComesInAboveTheOther) {
    // Half -1 is the back, where x is negative, and 0 is the front. The other side's photo stays
    // and ends up at the bottom.
    for (const auto& [half, result] : {std::pair{-1, "front new "}, {0, "back new "}}) {
        auto book = makeBook(1);
        book->getPage(0).addObject(makePhoto("back ", {-200, 20, 50, 50}));
        book->getPage(0).addObject(makePhoto("front ", {100, 20, 50, 50}));
        OvPage edited;
        edited.addObject(makePhoto("new ", {half < 0 ? -150.0 : 20.0, 20, 50, 50}));
        Ov::storePage(*book, edited, half);
        EXPECT_EQ(namesOn(book->getPage(0)), result);
    }
}

}  // namespace
