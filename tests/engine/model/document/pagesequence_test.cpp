/*
 * Checks what becomes of pages and their photos when pages are moved, inserted or deleted, above
 * all of photos that span a spread. Pages are marked with photos named after them, so orderOf()
 * can write the resulting order as a string. A spanned photo is stored as a half on each page, and
 * a half that loses its partner becomes a whole photo on one page. What decides is often whether
 * pages change sides: a shift by an odd number turns left pages into right ones and parts their
 * spans, an even one keeps them.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "engine/model/doctypes/weekperpage.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/question.h"
#include "engine/model/testbook.h"
#include "engine/values/rects.h"
#include "support/near.h"

namespace {

/// Marks every page with a photo named after it and spans some: "3-4" a photo over pages 3 and 4.
std::unique_ptr<OvDoc> markedBook(int pages, const std::vector<int>& spannedFrom,
                                  const TestBook& product = {}) {
    auto book = makeBook(pages, product);
    for (int page = 1; page <= pages; ++page) {
        // The mark has to come before the spanned photos, since orderOf() reads the first object
        // of a page.
        book->getPage(page).addObject(makePhoto(wxString::Format("%d", page), {10, 10, 20, 20}));
    }
    for (const int page : spannedFrom) addSpannedPhoto(*book, page, "s");
    return book;
}

/// "1 3 4 _ 2": the pages by their marks, blank ones as "_".
std::string orderOf(const OvDoc& book) {
    std::ostringstream order;
    for (int page = 1; page <= book.getNrPages(); ++page) {
        const OvPage& content = book.getPage(page);
        order << (page > 1 ? " " : "")
              << (content.isEmpty() ? "_" : nameOf(*content.getObject(0)).ToStdString());
    }
    return order.str();
}

int countSpans(const OvDoc& book) {
    // Counts halves, so one photo over two pages adds 2.
    int count = 0;
    for (int page = 1; page <= book.getNrPages(); ++page) count += book.getPage(page).countSpannedObjects();
    return count;
}

TEST(PageOperations, PhotosOverTwoPagesSurviveEveryMove) {
    for (const bool pageOneOnLeft : {false, true}) {
        TestBook product;
        product.pageOneOnLeft = pageOneOnLeft;
        // With page 1 on the right the spreads are 2-3, 4-5, 6-7 and 8-9. With it on the left they
        // are 1-2 to 7-8, and page 9 has no partner.
        const int firstLeft = pageOneOnLeft ? 1 : 2;
        const int pages = 9;
        // Every set of spanned spreads, every block, every target that isn't inside a spread with a span
        for (int spreads = 0; spreads < 16; ++spreads) {
            std::vector<int> spannedFrom;
            for (int i = 0; i < 4; ++i) {
                // Bit i stands for spread i: 5 is binary 101 and, if page 2 is the first left one,
                // spans pages 2-3 and 6-7.
                if (spreads & 1 << i) spannedFrom.push_back(firstLeft + 2 * i);
            }
            for (int first = 1; first <= pages; ++first) {
                for (int last = first; last <= pages; ++last) {
                    for (int target = 0; target <= pages; ++target) {
                        auto book = markedBook(pages, spannedFrom, product);
                        // Behind such a page the block would land between the two halves of a
                        // photo. Target 0 is the place before page 1.
                        if (target > 0 && book->leftPageHasSpan(target)) continue;
                        const OvDoc::MovedPages moved = book->movePages(first, last, target);
                        SCOPED_TRACE(testing::Message()
                                     << "left " << pageOneOnLeft << " spans " << spreads << " pages " << first
                                     << "-" << last << " after " << target << ": " << orderOf(*book));
                        ASSERT_EQ(countSpans(*book), 2 * int(spannedFrom.size()));
                        ASSERT_FALSE(book->repairSpans());
                        // The book may grow by blank pages alone, and the answer has to name where
                        // each of them lies after the move.
                        ASSERT_EQ(book->getNrPages(), pages + int(moved.blankPages.size()));
                        ASSERT_LE(moved.blankPages.size(), 2u);
                        for (const int blank : moved.blankPages) ASSERT_TRUE(book->getPage(blank).isEmpty());
                        // A photo that begins on a right page would be cut off.
                        for (int page = 1; page <= book->getNrPages(); ++page) {
                            for (const OvPageObject& object : book->getPage(page).objects()) {
                                if (object.getSpan().direction == SpanRecord::right) {
                                    ASSERT_TRUE(book->isLeftPage(page));
                                }
                            }
                        }
                    }
                }
            }
        }
    }
}

TEST(PageOperations, BlankPagesGoWhereSpansNeedThem) {
    // The order is written as orderOf() does, and newFirst is where the first moved page ends up.
    // In {{2}, 2, 3, 4} the block would begin on page 3, a right page, so a blank one pushes it to
    // 4.
    struct {
        std::vector<int> spannedFrom;
        int first, last, target;
        const char* order;
        int newFirst;
    } const cases[] = {
        {{}, 2, 3, 5, "1 4 5 2 3 6 7 8", 4},  // no photo over two pages: as told
        {{}, 2, 2, 5, "1 3 4 5 2 6 7 8", 5},           {{}, 4, 4, 4, "1 2 3 4 5 6 7 8", 4},  // nothing to do
        {{2}, 2, 3, 5, "1 4 5 2 3 6 7 8", 4},           // spreads stay spreads
        {{2}, 2, 2, 5, "1 4 5 2 3 6 7 8", 4},           // the other half comes along
        {{2}, 2, 3, 4, "1 4 _ 2 3 5 6 7 8", 4},         // behind a left page
        {{2, 6}, 2, 3, 4, "1 4 _ 2 3 _ 5 6 7 8", 4},    // and spans that follow
        {{4}, 2, 2, 5, "1 _ 3 4 5 2 6 7 8", 6},         // spans between
        {{4}, 7, 7, 2, "1 2 7 _ 3 4 5 6 8", 3},         // the same, backwards
        {{4, 8}, 7, 7, 2, "1 2 7 _ 3 4 5 6 _ 8 9", 3},  // behind the old place, not inside a spread
    };
    for (const auto& expected : cases) {
        // The last case spans pages 8 and 9, so it needs a ninth page.
        auto book = markedBook(expected.spannedFrom == std::vector<int>{4, 8} ? 9 : 8, expected.spannedFrom);
        const auto moved = book->movePages(expected.first, expected.last, expected.target);
        EXPECT_EQ(orderOf(*book), expected.order);
        EXPECT_EQ(moved.first, expected.newFirst) << expected.order;
    }
}

TEST(PageOperations, MoveIsRefusedWhenItsBlankPagesAreTooMany) {
    TestBook product;
    for (const int maximum : {8, 9, 10, -1}) {
        product.maximum = maximum;
        const auto book = markedBook(8, {2, 6}, product);
        // This move adds two blank pages to the 8, as in the table above, so a maximum of 10 just
        // suffices, and -1 sets no limit.
        EXPECT_EQ(book->moveExceedsPageLimit(2, 3, 4), maximum == 8 || maximum == 9)
            << "needs two pages, at most " << maximum;
        EXPECT_FALSE(book->moveExceedsPageLimit(2, 3, 5)) << "needs none";
        EXPECT_FALSE(book->moveExceedsPageLimit(2, 3, 3)) << "goes nowhere";
    }
}

TEST(PageOperations, InsertedPagesPartOnlyWhatChangesSides) {
    auto book = markedBook(8, {2, 4, 6});
    // Two pages leave the sides as they were, so the three spans hold, which makes six halves.
    EXPECT_TRUE(book->insertPages(3, 2));
    EXPECT_EQ(orderOf(*book), "1 2 3 _ _ 4 5 6 7 8");
    EXPECT_EQ(countSpans(*book), 6);

    // One page more puts those from 4 on to the other side. Their two spans are parted, and the
    // left page of each keeps the photo, while pages 2 and 3 lie in front and stay joined.
    EXPECT_TRUE(book->insertPages(3, 1));
    EXPECT_EQ(orderOf(*book), "1 2 3 _ _ _ 4 5 6 7 8");
    EXPECT_EQ(countSpans(*book), 2);
    EXPECT_EQ(namesOn(book->getPage(7)), "4s");
    EXPECT_EQ(namesOn(book->getPage(8)), "5");
}

TEST(PageOperations, AHalfThatRemainsTouchesTheFoldOnItsNewSide) {
    // The photo is 200 mm wide, and page 2 lies on the left.
    struct {
        // Positions count from the margin, so the page runs from -10 to 287. The fold is at 287 on
        // a left page and at -10 on a right one, which puts the photo at 87 or at -10.
        int first, last, page;
        double x;
    } const cases[] = {
        {3, 3, 2, 287 - 200},  // the right page goes, and the left one stays where it is
        {2, 2, 2, 287 - 200},  // the right page gets to the left
        {1, 1, 1, -10},        // the left page, which keeps the photo, gets to the right
    };
    for (const auto& [first, last, page, x] : cases) {
        auto book = makeBook(7);
        addSpannedPhoto(*book, 2, "s");
        book->deletePages(first, last);
        ASSERT_EQ(namesOn(book->getPage(page)), "s") << first;
        EXPECT_NEAR(book->getPage(page).getObject(0)->getRect().x, x, 0.01) << first;
        EXPECT_EQ(book->countObjects(), 1);
    }
}

TEST(PageOperations, APartedPhotoAndItsNeighboursStayInSight) {
    const OvRect rects[] = {{10, 10, 70, 190}, {10, 10, 180, 190}, {10, 10, 260, 190}};
    for (const OvRect& neighbour : rects) {
        for (const bool deletes : {false, true}) {
            for (const int after : {1, 2}) {  // inserted there, the left page stays or changes sides
                auto book = makeBook(7);
                book->getPage(2).addObject(makePhoto("n", neighbour));
                // Half of this, 267 - w, lies on page 2 and ends at the fold at 287. It starts at
                // 20 + w, 10 mm beside the neighbour, which ends at 10 + w. Once parted, the photo
                // has to fit on one page: 394 mm of it beside a neighbour of 70.
                const double width = 2 * (267 - neighbour.w);
                const int index = book->getPage(2).addObject(makePhoto("s", {0, 20, width, 170}));
                book->spanObject(2, index, true, false);
                // Deleting page 1 or inserting behind it puts page 2 on the other side, as page 1
                // or 3. Deleting page 3 or inserting behind page 2 takes away the partner and
                // leaves page 2 where it is.
                deletes ? void(book->deletePages(after == 1 ? 1 : 3, after == 1 ? 1 : 3))
                        : void(book->insertPages(after, 1));
                const int page = after == 2 ? 2 : deletes ? 1 : 3;
                SCOPED_TRACE(testing::Message() << neighbour.w << " wide, page " << page);
                ASSERT_EQ(namesOn(book->getPage(page)), "ns");
                const OvRect whole = book->getPageRectRelative(page);
                const OvRect other = book->getPage(page).getObject(0)->getRect();
                const OvRect parted = book->getPage(page).getObject(1)->getRect();
                // The neighbour is shrunk by 1 mm, so edges that just touch don't count as
                // overlapping.
                EXPECT_FALSE(Ov::overlaps(Ov::grown(other, -1), parted))
                    << other.toDisplayText() << " and " << parted.toDisplayText();
                EXPECT_TRUE(Ov::encloses(whole, other) && Ov::encloses(whole, parted));
                // Neither photo may be squeezed to a sliver to make room for the other.
                EXPECT_GT(std::min(other.w * other.h, parted.w * parted.h), 1500);
            }
        }
    }
}

TEST(PageOperations, WhatIsSeenOfATurnedOrFramedPhotoTouchesTheFold) {
    for (const double tilt : {0.0, 12.0}) {
        auto book = makeBook(7);
        addSpannedPhoto(*book, 2, "s");
        // Both halves get the same look, as they show one photo.
        for (const int page : {2, 3}) {
            OvPageObject& half = *book->getPage(page).getObject(0);
            half.setFineRotation(tilt);
            half.setFrameType({OvColour(0, 0, 0), 4});
        }
        book->deletePages(3, 3);
        // The plain rect leaves out the tilt, so the bounds as seen are what has to end at the
        // fold.
        const OvRect seen = book->getPage(2).getObject(0)->getRotatedBounds();
        EXPECT_NEAR(seen.x + seen.w, 287, 0.01) << tilt;
    }
}

/// As large as its spread, with the bleed.
OvPicture makePanorama() {
    OvPicture photo = makePhoto("s", {0, -13, 700, 250});
    // Shows 590 by 216 mm of a photo stored at 700 by 250, so that later checks can tell scaling
    // from cropping. The height is the 210 mm of the page with 3 mm of bleed above and below.
    photo.setSize({40, 12, 2 * 297 - 10 + 6, 216});
    photo.setRect({0, -13, 0, 0});
    return photo;
}

TEST(PageOperations, APhotoThatFilledItsSpreadShowsItselfWholeOnThePageThatKeepsIt) {
    const std::function<void(OvPicture&)> looks[] = {
        [](OvPicture&) {},
        [](OvPicture& photo) {
            photo.setFrameType({OvColour(0, 0, 0), 4});
        },
        [](OvPicture& photo) { photo.setFineRotation(8); },
        [](OvPicture& photo) { photo.setText("A few words about it"); },
    };
    for (const auto& look : looks) {
        OvPicture panorama = makePanorama();
        look(panorama);
        // Each change parts both photos: the one on pages 2 and 3 loses a page or changes sides,
        // and the one on 6 and 7 shifts by one page.
        for (const int change : {1, 2, 3, -1}) {  // the page that goes, or a new one behind page 1
            SCOPED_TRACE(testing::Message() << "look " << &look - looks << ", change " << change);
            auto book = makeBook(9);
            const Ov::WorkingDocument working(*book);
            for (const int page : {2, 6}) {
                book->getPage(page).addObject(panorama);
                book->spanObject(page, 0, true, false);
            }
            change > 0 ? void(book->deletePages(change, change)) : void(book->insertPages(1, 1));
            int count = 0;
            for (int page = 1; page <= book->getNrPages(); ++page) {
                for (const OvPageObject& photo : book->getPage(page).objects()) {
                    ++count;
                    const OvRect safe = book->getSafeRect(page), seen = photo.getRotatedBounds();
                    EXPECT_TRUE(Ov::encloses(Ov::grown(safe, 0.01), seen)) << seen.toDisplayText();
                    EXPECT_NEAR(seen.w, safe.w, 0.01);
                    EXPECT_TRUE(Ov::encloses(safe, photo.getBoundingRect())) << "its words";
                    // The same part as before has to show, 590 of 700 across and 216 of 250 down,
                    // so the photo was made smaller and not cropped further.
                    EXPECT_NEAR(photo.getLocalRect().w / photo.getStoredRect().w, 590 / 700.0, 1e-6);
                    EXPECT_NEAR(photo.getLocalRect().h / photo.getStoredRect().h, 216 / 250.0, 1e-6);
                    EXPECT_FALSE(photo.isCloseToPageEdge(*book, book->getMarginOrigin(page), page, 1));
                }
            }
            // One whole photo is left of each of the two.
            EXPECT_EQ(count, 2);
            EXPECT_EQ(countSpans(*book), 0);
            EXPECT_FALSE(book->repairBeforeSave());
        }
    }
}

TEST(PageOperations, APanoramaThatGetsSmallerLeavesThePhotosThatLayOnItWhereTheyHideLittle) {
    for (const double place : {0.0, 130.0}) {
        auto book = makeBook(5);
        const Ov::WorkingDocument working(*book);
        book->getPage(2).addObject(makePanorama());
        book->spanObject(2, 0, true, false);
        const OvRect small{20, place, 90, 60};
        book->getPage(2).addObject(makePhoto("a", small));
        book->deletePages(1, 1);
        const OvPage& page = book->getPage(1);
        ASSERT_EQ(namesOn(page), "sa");
        EXPECT_TRUE(isNear(page.getObject(1)->getRect(), small));
        // At a width of 277 mm the panorama is about 101 mm high (277 * 216 / 590). The small
        // photo takes 60 mm at the top or bottom of the 190 mm, so there is room beside it without
        // moving it.
        EXPECT_FALSE(Ov::overlaps(page.getObject(0)->getRect(), small)) << place;
        EXPECT_TRUE(Ov::encloses(Ov::grown(book->getSafeRect(1), 0.01), page.getObject(0)->getRect()));
    }
}

TEST(PageOperations, ABackgroundThatLosesItsOtherHalfCoversThePage) {
    for (const int deleted : {1, 3}) {
        auto book = makeBook(5);
        book->getPage(2).addObject(makePanorama());
        book->spanObject(2, 0, true, false);
        // A background isn't made to fit within the margins like the photos above. It has to fill
        // the page that keeps it, bleed included.
        for (const int page : {2, 3}) book->getPage(page).getObject(0)->setBackground(true);
        book->deletePages(deleted, deleted);
        const int page = deleted == 1 ? 1 : 2;
        ASSERT_EQ(namesOn(book->getPage(page)), "s");
        EXPECT_TRUE(
            isNear(book->getPage(page).getObject(0)->getRect(), book->getPageRectRelative(page, true)));
    }
}

/// From the outer edge, with its bleed, to the strip of paper at the fold.
OvRect findOuterRoom(const OvDoc& book, int page) {
    // The outer edge is at the left of a left page and at the right of a right one. The room takes
    // in the bleed there and ends with getSafeRect() towards the fold.
    const OvRect bleed = book.getPageRectRelative(page, true), safe = book.getSafeRect(page);
    return book.isLeftPage(page) ? OvRect(bleed.x, bleed.y, safe.x + safe.w - bleed.x, bleed.h)
                                 : OvRect(safe.x, bleed.y, bleed.x + bleed.w - safe.x, bleed.h);
}

TEST(PageOperations, PhotosThatReachTheOuterEdgeDoSoOnEitherSideOfASpread) {
    const TestBook photobook;
    const Ov::DocType::Diary::WeekPerPage diary;  // its margins differ
    for (const Ov::DocType::Base* product :
         std::initializer_list<const Ov::DocType::Base*>{&photobook, &diary}) {
        OvDoc book(product->clone());
        // Appends the cover as page 0 and then pages 1 to 5.
        for (int page = 0; page <= 5; ++page) {
            book.appendEmptyPage();
            OvPicture paper = makePhoto("p", book.getPageRectRelative(page, true));
            paper.setBackground(true);
            book.getPage(page).addObject(paper);
            OvPicture photo = makePhoto("a", findOuterRoom(book, page));
            // A locked photo has to change sides with its page as well.
            photo.lockMove = page == 3;
            book.getPage(page).addObject(photo);
        }
        const auto expectOuterEdgesReached = [&book](int first) {
            for (int page = first; page <= book.getNrPages(); ++page) {
                const OvPage& content = book.getPage(page);
                expectNear(content.getObject(0)->getRect(), book.getPageRectRelative(page, true));
                expectNear(content.getObject(1)->getRect(), findOuterRoom(book, page));
            }
        };
        book.insertPages(1, 1);
        // Page 2 is the new, empty one, so the check starts behind it. Deleting it then returns
        // the pages to their old sides.
        expectOuterEdgesReached(3);
        book.deletePages(2, 2);
        expectOuterEdgesReached(1);
    }
}

TEST(PageOperations, WhatLeavesNoStripAtOneSideAloneOrIsNoPhotoStaysWhereItIs) {
    // Page 3 lies on the right, and this photo runs from the margin to the outer bleed at 290.
    // Alone it would be shifted when the page changes sides, so in the last two cases the object
    // next to it is what keeps it in place.
    const OvRect beside{0, -13, 290, 216};
    const OvText text = makeText("Anna");
    OvPicture sticker = makePhoto("s", {100, 50, 30, 30});
    sticker.setEmbellishment(true);
    // The first photo reaches the bleed all round, the second fits the margins on both sides, the
    // third leaves about half the page free, and the fourth runs past the outer bleed.
    struct {
        OvRect photo;
        const OvPageObject* other;
    } const cases[] = {{{-13, -13, 303, 216}, nullptr},
                       {{0, 0, 277, 190}, nullptr},
                       {{150, -13, 140, 216}, nullptr},
                       {{0, -13, 350, 216}, nullptr},
                       {beside, &text},
                       {beside, &sticker}};
    for (const auto& [photo, other] : cases) {
        auto book = makeBook(3);
        book->getPage(3).addObject(makePhoto("a", photo));
        if (other) book->getPage(3).addObject(*other);
        const OvPage before = book->getPage(3);
        book->insertPages(1, 1);
        EXPECT_TRUE(book->getPage(4).hasSameContent(before)) << photo.toDisplayText();
    }
}

TEST(PageOperations, WordsBelowPhotosAtTheOuterEdgeStandOnThePageAndComeBackWithIt) {
    using enum TextAlignment;
    for (const TextAlignment inner : {left, centre, right}) {
        for (const TextAlignment outer : {left, centre}) {
            auto book = makeBook(3);
            const Ov::WorkingDocument working(*book);
            // The outer photo ends at 290, 3 mm past the edge of the page, but its words must not
            // follow it into the bleed on the other side.
            for (const auto& [end, rect] :
                 {std::pair(inner, OvRect(0, 20, 140, 100)), {outer, OvRect(145, 20, 145, 100)}}) {
                OvPicture photo = makePhoto("a", rect);
                photo.setText("14 July");
                photo.setTextAlignment(end);
                // Fits the height to the words, so it has to follow setText().
                Ov::fitTextHeight(photo);
                book->getPage(3).addObject(photo);
            }
            const OvPage before = book->getPage(3);
            book->insertPages(1, 1);
            for (const OvPageObject& photo : book->getPage(4).objects())
                EXPECT_TRUE(Ov::encloses(book->getPageRectRelative(4), Ov::findDrawnWords(photo)));
            book->deletePages(2, 2);
            // The second change has to undo the first in full, words included.
            EXPECT_TRUE(book->getPage(3).hasSameContent(before));
        }
    }
}

// Answers questions with a fixed yes or no while it lives, and counts those that have a text. The
// presenter is shared and holds a pointer to this object, so the destructor has to take it back,
// and a copy or a move would leave it pointing at the old object.
class Answer {
public:
    explicit Answer(bool yes) {
        Ov::setQuestionPresenter([this, yes](const wxString& text, const wxString&) {
            asked += !text.empty();
            return yes;
        });
    }
    ~Answer() { Ov::setQuestionPresenter(nullptr); }
    int asked = 0;
};

TEST(PageOperations, GrowingPastTheThresholdIsAskedOnce) {
    // The product's threshold is 151 pages.
    struct {
        // The question comes when an insertion crosses the threshold: 150 + 2 and 151 + 1 do, 150
        // + 1 just reaches it, and 152 is past it already.
        int pages, count, questions;
    } const cases[] = {{149, 1, 0}, {150, 1, 0}, {150, 2, 1}, {151, 1, 1}, {152, 1, 0}};
    for (const auto& [pages, count, questions] : cases) {
        for (const bool yes : {true, false}) {
            Answer answer(yes);
            auto book = makeBook(pages);
            // A no refuses the insertion as a whole, so the page count stays as it was.
            EXPECT_EQ(book->insertPages(4, count), yes || questions == 0);
            EXPECT_EQ(answer.asked, questions) << pages << " + " << count;
            EXPECT_EQ(book->getNrPages(), yes || questions == 0 ? pages + count : pages);
        }
    }
}

TEST(PageOperations, DeletingAnswersThePageToShow) {
    auto book = markedBook(8, {2, 6});
    EXPECT_EQ(book->deletePages(4, 5), 4);
    EXPECT_EQ(orderOf(*book), "1 2 3 6 7 8");
    EXPECT_EQ(countSpans(*book), 4);
    // The remaining pages shift by one, which parts both spans.
    EXPECT_EQ(book->deletePages(1, 1), 1);
    EXPECT_EQ(countSpans(*book), 0);
    // Pages 4 and 5 are the last of five, so the answer falls back to page 3, the new last one.
    EXPECT_EQ(book->deletePages(4, 5), 3);
    EXPECT_EQ(orderOf(*book), "2 3 6");
}

TEST(PageOperations, HalfBesideTheDeletedPagesStaysWhole) {
    auto book = markedBook(6, {2, 4});
    // Takes the right half of one photo and the left half of the next. The halves that remain now
    // face each other on pages 2 and 3 and must not be taken for one photo.
    book->deletePages(3, 4);
    EXPECT_EQ(orderOf(*book), "1 2 5 6");
    EXPECT_EQ(namesOn(book->getPage(2)) + namesOn(book->getPage(3)), "2s5s");
    EXPECT_EQ(countSpans(*book), 0);
}

TEST(PageOperations, InitialPagesMakeRoomForTheFill) {
    auto book = TestBook().createDocument();
    ASSERT_EQ(book->getNrPages(), 1);
    book->removeInitialPages();
    EXPECT_EQ(book->getNrPages(), 0);
    // With no pages left, a second call must leave the count at 0.
    book->removeInitialPages();
    EXPECT_EQ(book->getNrPages(), 0);
}

}  // namespace
