#include "engine/model/document/storepage.h"

#include <gtest/gtest.h>

#include "engine/model/testbook.h"

namespace {

TEST(StorePage, AnInnerPageIsReplacedAndItsSpansStayLinked) {
    auto book = makeBook(3);
    addSpannedPhoto(*book, 2, "wide");
    OvPage edited = book->getPage(2);
    edited.insertObjectAtBottom(makePhoto("below ", {0, 0, 50, 50}));
    Ov::storePage(*book, edited, 2, true);
    EXPECT_EQ(namesOn(book->getPage(2)), "below wide");
    ASSERT_TRUE(book->getSpanPartnerObject(3, 0));
    EXPECT_EQ(nameOf(*book->getSpanPartnerObject(3, 0)), "wide");
}

TEST(StorePage, HalfACoverComesInBesideTheOther) {
    struct Case {
        int half;
        bool givesOtherHalf;
        const char* result;
        double x;  // of the new photo
    };
    // The edited back half counts from 0 and lies to the left of the front one.
    const double width = makeBook(1)->getPageRectNoFlap(-1).w;
    for (const auto& [half, givesOtherHalf, result, x] :
         {Case{-1, false, "front new ", 20 - width}, Case{0, false, "back new ", 20},
          Case{-1, true, "new given ", 20 - width}, Case{0, true, "new given ", 20}}) {
        SCOPED_TRACE(half);
        auto book = makeBook(1);
        book->getPage(0).addObject(makePhoto("back ", {-200, 20, 50, 50}));
        book->getPage(0).addObject(makePhoto("front ", {100, 20, 50, 50}));
        OvPage edited;
        edited.addObject(makePhoto("new ", {20, 20, 50, 50}));
        OvPage other;
        other.addObject(makePhoto("given ", {0, 0, 50, 50}));
        Ov::storePage(*book, edited, half, true, givesOtherHalf ? &other : nullptr);
        EXPECT_EQ(namesOn(book->getPage(0)), result);
        for (const OvPageObject& object : book->getPage(0).objects()) {
            if (nameOf(object) == "new ") {
                EXPECT_DOUBLE_EQ(object.getRect().x, x);
            }
        }
    }
}

}  // namespace
