/*
 * Turns books into a list of tiles and back into pages, mostly with edits between, and compares
 * what comes out. SortDoc::convertFrom() reads a book, the edits work on positions that count
 * through all rows, and convertTo() gives pages that reach the book only when storeInnerPages() or
 * finishLayoutRun() puts them there. describe() writes photos from the top down and a background
 * as a capital, whereas namesOf() writes the objects of a page from the bottom up, so the row 1sbG
 * is the page g1bs.
 */
#include "engine/autolayout/layoutrun.h"
#include "engine/autolayout/placement.h"
#include "engine/model/doctypes/booklet.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/page/pageselection.h"
#include "lists.h"
#include "support/near.h"

namespace {

/// Page 2 has a text under its photos and one that goes on to page 3, where it lies between two others.
std::unique_ptr<OvDoc> makeArrangedBook(const TestBook& product = {}) {
    auto book = makeBook(4, product);
    // The photo over two pages has to begin on a left page: that is page 2, or page 3 if page one
    // lies on the left. The objects are added around it so that its pages read g1bs and csd.
    const int left = book->isLeftPage(2) ? 2 : 3;
    book->getPage(1).addObject(makePhoto("a", {10, 10, 60, 40}));
    OvPicture background = makePhoto("g", {-40, -30, 400, 300});
    background.setBackground(true);
    book->getPage(left).addObject(background);
    book->getPage(left).addObject(makeText("1"));
    book->getPage(left).addObject(makePhoto("b", {10, 10, 60, 40}));
    book->getPage(left + 1).addObject(makePhoto("c", {10, 10, 60, 40}));
    addSpannedPhoto(*book, left, "s");
    book->getPage(left + 1).addObject(makePhoto("d", {90, 10, 60, 40}));
    return book;
}

std::string namesOf(const PageList& pages) {
    wxString names;
    for (const OvPage& page : pages) names += namesOn(page) + '|';
    return names.ToStdString();
}

TEST(SortConversion, AVisitChangesNothingWithPageOneOnEitherSide) {
    for (bool pageOneOnLeft : {false, true}) {
        TestBook product;
        product.pageOneOnLeft = pageOneOnLeft;
        const auto book = makeArrangedBook(product);
        const SortDoc list = SortDoc::convertFrom(*book);
        // Positions count from 0: a, 1, s, b, G, d, c and, with page one on the right, a blank
        // last page that has its own row. With page one on the left it is page 2 that is blank,
        // just so that s can start on a left page, and such a page gets no row.
        EXPECT_EQ(describe(list), pageOneOnLeft ? "a|1sbG|dc" : "a|1sbG|dc|_");
        const PageList pages = list.convertTo(*book);
        ASSERT_EQ(pages.getPageCount(), 4u);
        for (int page = 1; page <= 4; ++page)
            EXPECT_TRUE(pages.at(page - 1).hasSameContent(book->getPage(page)));
    }
}

TEST(SortConversion, PhotosReachTheOuterEdgeOfTheirPagesWhenOneMoreComesBeforeThem) {
    const auto book = makeBook(3);
    for (const char* name : {"a", "b"}) book->getPage(1).addObject(makePhoto(name, {10, 10, 60, 40}));
    book->getPage(2).addObject(makePhoto("c", {-13, -13, 290, 216}));
    SortDoc list = SortDoc::convertFrom(*book);
    EXPECT_EQ(list.convertTo(*book).at(1).getObject(0)->getRect().x, -13);
    // The break parts b from a, so c moves from page 2 to page 3. There the left edge is the inner
    // one, and the 13 that ran over the outer edge of the left page must not run over the gutter.
    list.togglePageBreak(1);
    const PageList pages = list.convertTo(*book);
    ASSERT_EQ(namesOf(pages), "b|a|c||");
    EXPECT_EQ(pages.at(2).getObject(0)->getRect().x, 0);
}

TEST(SortConversion, WhatIsDoneToASpannedPhotoIsDoneToBothHalves) {
    const auto book = makeArrangedBook();
    SortDoc list = SortDoc::convertFrom(*book);
    list.setCaption(2, "Dunes");
    list.rotateItems({2}, true);
    const PageList pages = list.convertTo(*book);
    EXPECT_EQ(pages.at(2).getObject(1)->getText(), "Dunes");
    EXPECT_EQ(pages.at(2).getObject(1)->getRotation(), 90);
    EXPECT_FALSE(pages.at(2).hasObjectNeedingLayout());
}

TEST(SortConversion, SpannedPhotosGetTheBlankPagesTheyNeed) {
    const auto book = makeArrangedBook();
    SortDoc list = SortDoc::convertFrom(*book);
    // Takes a, d, c and the blank last page away. The row 1sbG that is left would begin on page 1,
    // so a blank page comes before it.
    list.deleteItems({0, 5, 6, 7});
    EXPECT_EQ(namesOf(list.convertTo(*book)), "|g1bs|s|");
    EXPECT_EQ(list.countPages(*book), 3);

    // Position 1 is s now. As a background it fills one page and needs no spread, which also does
    // away with the blank page. The former background g shrinks from a width of 400 to less than
    // 100.
    list.toggleBackground(1);
    const PageList pages = list.convertTo(*book);
    EXPECT_EQ(namesOf(pages), "sg1b|");
    EXPECT_FALSE(pages.at(0).hasSpannedObject());
    EXPECT_EQ(pages.at(0).getObject(0)->getRect(), book->getPageRectRelative(1, true));
    EXPECT_LT(pages.at(0).getObject(1)->getRect().w, 100) << "the former background hides nothing";
    EXPECT_EQ(SortDoc().countPages(*book), 1);
}

TEST(SortConversion, ABreakThatIsSetAndRemovedLeavesNoBlankPage) {
    const auto book = makeArrangedBook();
    book->getPage(1).addObject(makePhoto("z", {90, 10, 60, 40}));
    // Each round stores its pages and reads them again. When the break sends a to page 2, page 3
    // has to stay blank for s to start on page 4. Without the break the blank page must go.
    for (const char* names : {"z|a||g1bs|csd||", "az|g1bs|csd||", "z|a||g1bs|csd||"}) {
        SortDoc list = SortDoc::convertFrom(*book);
        list.togglePageBreak(1);
        Ov::storeInnerPages(*book, list.convertTo(*book));
        EXPECT_EQ(namesOf(Ov::innerPagesOf(*book)), names);
        const SortDoc shown = SortDoc::convertFrom(*book);
        // Rows and pages count apart: in z|a||g1bs|csd|| tile 2 is in the third row but on page 4
        // of 6, and in az|g1bs|csd|| on page 2 of 4.
        EXPECT_EQ(shown.getPageNumbers(*book).at(shown.pageNumberOf(2) - 1), book->getNrPages() - 2);
    }
}

TEST(SortConversion, ResetGivesPhotosOverTwoPagesTheirSpread) {
    const auto book = makeArrangedBook();
    SortDoc list = SortDoc::convertFrom(*book);
    list.resetPageBreaks(4);
    EXPECT_EQ(namesOf(list.convertTo(*book)), "a|s|s|gcdb1|");
}

TEST(SortConversion, ResetLeavesBothPagesOfASpreadTheirPaper) {
    const auto book = makeBook(4);
    for (const int page : {2, 3}) book->getPage(page).addObject(*objectFor('='));
    addSpannedPhoto(*book, 2, "s");
    SortDoc list = SortDoc::convertFrom(*book);
    list.resetPageBreaks(4);
    EXPECT_EQ(namesOf(list.convertTo(*book)), "=|=s|=s|");
    list.clearPageBreaks();
    list.resetPageBreaks(4);
    EXPECT_EQ(namesOf(list.convertTo(*book)), "=|=s|=s|");
}

TEST(SortConversion, BlankPagesForASpannedPhotoLieOnItsPaperAndAreNotInTheList) {
    const auto book = makeBook(5);
    for (int page = 1; page <= 5; ++page) book->getPage(page).addObject(*objectFor('='));
    book->getPage(1).addObject(makePhoto("a", {10, 10, 60, 40}));
    addSpannedPhoto(*book, 4, "s");
    SortDoc list = SortDoc::convertFrom(*book);
    // Page 3 has a paper but no row, since it is there just for s to start on page 4. Once the
    // paper of page 2, the tile at position 2, is deleted, page 3 goes as well and s starts on
    // page 2.
    EXPECT_EQ(describe(list), "a=|=|s=|=");
    list.deleteItems({2});
    EXPECT_EQ(namesOf(list.convertTo(*book)), "=a|=s|=s|");
}

TEST(SortConversion, WhatIsDoneToAllPhotosReachesTheCoverAndCanBeTakenBack) {
    const auto book = makeBook(1);
    book->getPage(0).addObject(makePhoto("a", {10, 10, 60, 40}));
    const SortDoc before = SortDoc::convertFrom(*book);
    SortDoc list = before;
    list.captionsFromFileNames();
    list.applyPhotoRotation("file:///photos/a.jpg", 90);
    list.storeCover(*book);
    EXPECT_EQ(book->getPage(0).getObject(0)->getText(), "a");
    EXPECT_EQ(book->getPage(0).getObject(0)->getRotation(), 90);
    // The list taken before the edits carries the cover too, so storing it undoes them.
    before.storeCover(*book);
    EXPECT_EQ(book->getPage(0).getObject(0)->getText(), "");
    EXPECT_EQ(book->getPage(0).getObject(0)->getRotation(), 0);
}

TEST(SortConversion, APhotoThatFillsItsPageIsSeenAsBeforeOnceItIsTurnedBack) {
    for (const double proportion : {1.5, 4 / 3.0, 1.0, 0.75, 2 / 3.0}) {
        const auto book = makeBook(1);
        const Ov::WorkingDocument working(*book);
        const auto turn = [&book](bool right) {
            SortDoc list = SortDoc::convertFrom(*book);
            list.rotateItems({0}, right);
            Ov::storeInnerPages(*book, list.convertTo(*book));
            return book->getPage(1).getObject(0)->getLocalRect();
        };
        OvPicture photo = makePhoto("a", {0, 0, 100 * proportion, 100});
        photo.setBackground(true);
        Ov::fitBackgroundToPage(photo, *book, 1);
        book->getPage(1).addObject(photo);
        turn(true);
        EXPECT_TRUE(isNear(turn(false), photo.getLocalRect())) << proportion;
        // With the turn in the next check these make four quarter turns, a full circle.
        for (int i = 0; i < 3; ++i) turn(true);
        EXPECT_TRUE(isNear(turn(true), photo.getLocalRect())) << proportion << ", all round";

        SortDoc list = SortDoc::convertFrom(*book);
        list.setSizeOf(0, Priority::Medium);
        const PageList pages = list.convertTo(*book);
        EXPECT_TRUE(dynamic_cast<const OvPicture&>(*pages.at(0).getObject(0)).isUncropped()) << proportion;
    }
}

TEST(SortConversion, HalfAPhotoHidesNoneOfThoseThatFaceItNow) {
    const auto book = makeArrangedBook();
    SortDoc list = SortDoc::convertFrom(*book);
    // x and y go to the end of the spread's row, at most two to a page. They get page 3, on top of
    // the right half of s, and c and d move on to page 4.
    list.insertItems({5, false}, newItems("xy"), 2);
    EXPECT_EQ(namesOf(list.convertTo(*book)), "a|g1bs|syx|cd||");
}

TEST(SortConversion, AnEmbellishmentOverTheGutterNeedsNoSpread) {
    const auto book = makeBook(4);
    for (const auto& [page, name] : {std::pair(1, "a"), {2, "b"}, {3, "c"}})
        book->getPage(page).addObject(makePhoto(name, {10, 10, 60, 40}));
    OvPicture sticker = makePhoto("e", {0, 50, 40, 40});
    sticker.setEmbellishment(true);
    book->spanObject(2, book->getPage(2).addObject(sticker), true, false);
    SortDoc list = SortDoc::convertFrom(*book);
    EXPECT_EQ(namesOf(list.convertTo(*book)), "a|be|ce||");

    // Joined with a, the sticker is on page 1, a right page, and c has no half of it. Three pages
    // more bring it to page 4 and over the gutter again. One less leaves it on page 3 with no
    // second half.
    list.togglePageBreak(1);
    EXPECT_EQ(namesOf(list.convertTo(*book)), "bea|c||");
    list.insertItems({0, false}, newItems("xyz"), 1);
    EXPECT_EQ(namesOf(list.convertTo(*book)), "x|y|z|bea|ce||");
    list.deleteItems({0});
    const PageList pages = list.convertTo(*book);
    EXPECT_EQ(namesOf(pages), "y|z|bea|c||");
    const OvPageObject& left = *pages.at(2).getObject(1);
    EXPECT_EQ(left.getSpan().direction, SpanRecord::none);
    EXPECT_EQ(left.getRect().x, book->getPageRectRelative(3).x);
}

TEST(SortConversion, TheListOfABookletBeginsBehindItsCover) {
    const TestBook installsProducts;
    const auto book =
        Ov::DocType::Booklet(PageFormat(PageFormat::portrait, 2), PhotoSortOrder::none).createDocument();
    for (int page = 1; page <= 4; ++page)
        book->getPage(page).addObject(makePhoto(wxString("0abcd"[page]), {10, 10, 60, 40}));
    const OvDoc before(*book);
    SortDoc list = SortDoc::convertFrom(*book);
    EXPECT_EQ(describe(list).substr(0, 3), "c|d");
    EXPECT_EQ(list.getPageNumbers(*book).front(), 3);
    EXPECT_EQ(list.countPages(*book), book->getNrPages());
    list.resetPageBreaks(2);
    list.captionsFromFileNames();
    Ov::storeInnerPages(*book, list.convertTo(*book));
    // The pages before the list are part of the result: a and b stay where they were, though b has
    // got its caption, and c and d share page 3.
    EXPECT_EQ(namesOf(Ov::innerPagesOf(*book)).substr(0, 7), "a|b|dc|");
    EXPECT_EQ(book->getPage(2).getObject(0)->getText(), "b");
    EXPECT_EQ(book->getPage(2).getObject(0)->getRect(), before.getPage(2).getObject(0)->getRect());
}

TEST(SortConversion, ABackgroundStaysAsItWasPlacedWhereTheOtherSideHasTheSameMeasures) {
    const auto book = makeArrangedBook();
    SortDoc list = SortDoc::convertFrom(*book);
    list.deleteItems({2});
    EXPECT_EQ(list.convertTo(*book).at(1).getObject(0)->getRect(), OvRect(-40, -30, 400, 300));
    // Without a the page moves from the left side to the right one.
    list.deleteItems({0});
    EXPECT_EQ(list.convertTo(*book).at(0).getObject(0)->getRect(), OvRect(-40, -30, 400, 300));
}

TEST(SortConversion, WithoutALayoutWhatWasPlacedStaysAndNewPhotosAreCascaded) {
    const auto book = makeArrangedBook();
    SortDoc list = SortDoc::convertFrom(*book);
    list.insertItems({0, false}, newItems("xy2"), 4);
    // Position 3 is a, behind the three new tiles. It keeps its size despite the low priority, as
    // it had its place before.
    list.applyPriority(Priority::Low, {1, 3});
    const OvPage page = list.convertTo(*book).at(0);
    ASSERT_EQ(namesOn(page), "a2yx");
    EXPECT_EQ(page.getObject(0)->getRect(), OvRect(10, 10, 60, 40));
    EXPECT_EQ(page.getObject(1)->getRect(), makeText("2").getRect());
    EXPECT_EQ(page.getObject(2)->getRect().toDisplayText(), "5.00, 5.00, 37.00, 24.67");
    EXPECT_NEAR(page.getObject(3)->getRect().x, 0, 1e-9);
    EXPECT_NEAR(page.getObject(3)->getRect().w, 82, 1e-9);
}

TEST(SortConversion, TheLastPageThatAProductKnowsTakesTheRestInItsOrder) {
    const auto book = makeBook(1);
    SortDoc list = listOf("ab|c|de|f|g");
    list.toggleBackground(4);
    list.toggleBackground(6);
    // A product of three pages has none for f and g, so they join d and e on page 3. The
    // backgrounds e and g become photos like the others there. The star marks a row that needs a
    // new layout.
    ProductDatabase::install(shippedProducts(3));
    Ov::storeInnerPages(*book, list.convertAllTo(*book));
    ProductDatabase::install(shippedProducts());
    EXPECT_EQ(describe(SortDoc::convertFrom(*book)), "ab|c|defg*");
}

TEST(SortConversion, TheSelectionPassesByObject) {
    const auto book = makeArrangedBook();
    PageSelection onCanvas;
    onCanvas.add(2, 1);  // the text
    onCanvas.add(3, 1);  // the right half
    SortDoc list = SortDoc::convertFrom(*book);
    // The right half leads to the one tile that s has in the list.
    EXPECT_EQ(list.findItems(onCanvas), (SortDoc::Positions{1, 2}));

    list.deleteItems({0});
    Ov::LayoutProgress progress;
    const Ov::LayoutOptions options{.allPages = true, .kind = Ov::LayoutOptions::Kind::ace, .store = {}};
    Ov::finishLayoutRun(*book, Ov::layOutPages(list.convertTo(*book), *book, options, progress));
    // With a gone these positions are the text, b and c. c lies on page 3 and is left out, as the
    // selection that comes back covers one page.
    const PageSelection back = list.findObjects({0, 2, 5}, *book);
    ASSERT_EQ(back.countPages(), 1);
    wxString names;
    for (int index : back.getIndexSet(2)) names += nameOf(*book->getPage(2).getObject(index));
    EXPECT_EQ(names, "1b");
}

}  // namespace
