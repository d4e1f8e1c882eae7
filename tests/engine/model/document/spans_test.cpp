/*
 * Checks how a book splits a photo over two facing pages: both pages hold the photo, and the
 * SpanRecord of each half names the side of the other page and the index of the other half there.
 * As that link is a plain index, an insertion or removal on one page makes the record on the other
 * stale until it is renumbered. Tests that change the order of objects therefore walk the links
 * with expectLinked and compare the names on the pages from bottom to top. Coordinates start 10 mm
 * in from the edge of a page that is 297 mm wide.
 */
#include <gtest/gtest.h>

#include "engine/model/document/currentdocument.h"
#include "engine/model/mainwindowview.h"
#include "engine/model/testbook.h"

namespace {

/// Every half names the other one, and both show the same photo.
void expectLinked(OvDoc& book) {
    for (int page = 1; page <= book.getNrPages(); ++page) {
        for (int i = 0; i < book.getPage(page).getObjectCount(); ++i) {
            const OvPageObject& object = *book.getPage(page).getObject(i);
            // Photos that aren't split are skipped, so a book without any halves passes too.
            if (object.getSpan().direction == SpanRecord::none) continue;
            const OvPageObject* partner = book.getSpanPartnerObject(page, i);
            // A failure here leaves only this helper, and the test that called it goes on.
            ASSERT_TRUE(partner) << "page " << page << " object " << i;
            EXPECT_EQ(partner->getSpan().pointsToIndex, i);
            EXPECT_EQ(nameOf(*partner), nameOf(object));
        }
    }
}

TEST(Spans, PhotoIsCentredOnTheGutterOfItsSpread) {
    for (const bool pageOneOnLeft : {false, true}) {
        TestBook product;
        product.pageOneOnLeft = pageOneOnLeft;
        // Pages 2 and 3 face each other when page 1 is on the right, pages 3 and 4 when it is on
        // the left.
        const int left = pageOneOnLeft ? 3 : 2;
        for (const int page : {left, left + 1}) {
            auto book = makeBook(6, product);
            book->getPage(page).addObject(makePhoto("a", {30, 50, 200, 100}));
            book->spanObject(page, 0, true, false);

            // Both halves lie 5 mm off the gutter: that much is lost in the binding.
            EXPECT_DOUBLE_EQ(book->getPage(left).getObject(0)->getRect().x, 297 - 5 - 100 - 10);
            // The middle of the photo is at -105 + 100 = -5, which is 5 mm into the page once the
            // 10 mm of the origin are added. On the left page it is at 182 + 100 + 10 = 292, 5 mm
            // short of 297.
            EXPECT_DOUBLE_EQ(book->getPage(left + 1).getObject(0)->getRect().x, 5 - 100 - 10);
            EXPECT_EQ(book->getPage(left).getObject(0)->getSpan().direction, SpanRecord::right);
            EXPECT_EQ(book->getPage(left + 1).getObject(0)->getSpan().direction, SpanRecord::left);
            EXPECT_TRUE(book->leftPageHasSpan(left));
            EXPECT_TRUE(book->rightPageHasSpan(left + 1));
        }
    }
}

// Page 1 starts on the right and page 4 ends on the left, so spanObject finds no facing page for
// them and must neither mark the photo nor add a clone.
TEST(Spans, PageWithoutAFacingOneKeepsItsPhoto) {
    auto book = makeBook(4);
    for (const int page : {1, 4}) {
        book->getPage(page).addObject(makePhoto("a", {0, 0, 100, 100}));
        book->spanObject(page, 0, true, false);
        EXPECT_FALSE(book->pageHasSpan(page));
    }
    EXPECT_EQ(book->countObjects(), 2);
}

TEST(Spans, HalvesFindEachOtherWhateverHappensToTheOrder) {
    auto book = makeBook(4);
    addSpannedPhoto(*book, 2, "a");
    addSpannedPhoto(*book, 2, "b");
    book->getPage(3).insertObjectAtBottom(makePhoto("x", {0, 0, 50, 50}));
    // Page 3 now holds x, a and b, but the records on page 2 still say 0 and 1. Relinking has to
    // turn them into 1 and 2.
    book->relinkSpans(3, -1);
    expectLinked(*book);

    // The clone of a photo below the others goes below their other halves.
    book->getPage(2).insertObjectAtBottom(makePhoto("c", {0, 0, 50, 50}));
    book->relinkSpans(2, -1);
    // The photo c is at index 0, below a, whose other half is at index 1 of page 3. The clone goes
    // in there, which pushes the halves of a and b up and makes the records on page 2 stale again.
    book->spanObject(2, 0, false, false);
    EXPECT_EQ(namesOn(book->getPage(3)), "xcab");
    expectLinked(*book);

    // Both halves of a go, so b moves down by one on both pages and both of its records change.
    book->deleteObjectWithPartner(2, 1);
    EXPECT_EQ(namesOn(book->getPage(2)), "cb");
    EXPECT_EQ(namesOn(book->getPage(3)), "xcb");
    expectLinked(*book);

    // The half that is named stays on page 3 as an ordinary photo, and its partner on page 2 is
    // removed.
    book->unSpanPicture(3, 1, false);
    EXPECT_EQ(namesOn(book->getPage(2)), "b");
    EXPECT_EQ(namesOn(book->getPage(3)), "xcb");
    expectLinked(*book);
}

TEST(Spans, BackgroundComesInBelowTheHalves) {
    auto book = makeBook(4);
    addSpannedPhoto(*book, 2, "a");
    const Ov::WorkingDocument working(*book);
    // The page gets its number but no book, so the book is made the working document first. A
    // background at index 0 moves the half of a to 1, and the record on page 2 has to follow.
    book->getPage(3).replaceBackground(makePhoto("background", {0, 0, 100, 100}), 3);
    expectLinked(*book);
}

TEST(Spans, HalfThatIsKeptMovesToTheGutter) {
    auto book = makeBook(4);
    addSpannedPhoto(*book, 2, "a");
    book->unSpanPicture(2, 0, false);
    // The right edge of the photo is at 87 + 200 + 10 = 297, so it ends at the gutter and is
    // wholly on its page.
    EXPECT_DOUBLE_EQ(book->getPage(2).getObject(0)->getRect().x, 297 - 200 - 10);
    EXPECT_EQ(book->getPage(3).getObjectCount(), 0);

    addSpannedPhoto(*book, 2, "b");
    book->unSpanPicture(3, 0, false);
    // With the 10 mm of the origin added, the left edge is at 0, the gutter side of a right page.
    EXPECT_DOUBLE_EQ(book->getPage(3).getObject(0)->getRect().x, -10);
    EXPECT_EQ(namesOn(book->getPage(2)), "a");
}

TEST(Spans, PhotoThatFilledTheSpreadStaysWhereItLies) {
    auto book = makeBook(4);
    // The width is that of two pages, less 5 mm on either side of the gutter, plus 3 mm beyond
    // both outer edges. The height has the same 3 mm at top and bottom.
    book->getPage(2).addObject(makePhoto("a", {0, -13, 2 * 297 - 10 + 6, 216}));
    book->spanObject(2, 0, true, false);
    const double x = book->getPage(2).getObject(0)->getRect().x;
    EXPECT_TRUE(book->isFullSpreadPicture(*book->getPage(2).getObject(0), 2));
    EXPECT_TRUE(book->isFullSpreadPicture(*book->getPage(3).getObject(0), 3));
    book->unSpanPicture(2, 0, false);
    EXPECT_DOUBLE_EQ(book->getPage(2).getObject(0)->getRect().x, x);
}

TEST(Spans, OnlyAPhotoThatPointsBackIsDeletedAlong) {
    auto book = makeBook(4);
    addSpannedPhoto(*book, 2, "a");
    const int other = book->getPage(2).addObject(makePhoto("b", {0, 0, 50, 50}));
    // The record of b points at the half of a on page 3, but that half points back to index 0, not
    // to b. The link is one-sided, so removing b or its span mustn't take a along.
    book->getPage(2).getObject(other)->setSpan({SpanRecord::right, 0});
    book->unSpanPicture(2, other, true);
    EXPECT_EQ(namesOn(book->getPage(3)), "a");
    expectLinked(*book);

    // The record is set once more because unSpanPicture has cleared it.
    book->getPage(2).getObject(other)->setSpan({SpanRecord::right, 0});
    book->deleteObjectWithPartner(2, other);
    EXPECT_EQ(namesOn(book->getPage(3)), "a");
    expectLinked(*book);
}

TEST(Spans, RepairClearsWhatPointsNowhere) {
    struct {
        const char* what;
        SpanRecord span;
    } const cases[] = {
        {"past the last page", {SpanRecord::right, 0}},
        {"past the end of the facing page", {SpanRecord::left, 7}},
        {"before the first object", {SpanRecord::left, -1}},
    };
    // Page 5 is a right page and the last one: to its right there is no page, and page 4 on its
    // left is empty, so neither 7 nor -1 can be an index there.
    for (const auto& [what, span] : cases) {
        SCOPED_TRACE(what);
        auto book = makeBook(5);
        addSpannedPhoto(*book, 2, "good");
        book->getPage(5).addObject(makePhoto("a", {0, 0, 50, 50}));
        book->getPage(5).getObject(0)->setSpan(span);
        EXPECT_TRUE(book->repairSpans());
        EXPECT_FALSE(book->pageHasSpan(5));
        EXPECT_TRUE(book->pageHasSpan(2));
        // The second run has nothing left to change, so repairing is stable and doesn't report a
        // change for ever.
        EXPECT_FALSE(book->repairSpans());
    }
}

TEST(Spans, RepairPartsHalvesOfDifferentPhotos) {
    auto book = makeBook(4);
    addSpannedPhoto(*book, 2, "a");
    const SpanRecord span = book->getPage(3).getObject(0)->getSpan();
    OvPicture other = makePhoto("b", {0, 0, 50, 50});
    other.setSpan(span);
    // The indexes still match in both directions, so only the comparison of the photos themselves
    // can tell that these two don't belong together.
    book->getPage(3).setObject(0, other.clone());
    EXPECT_TRUE(book->repairSpans());
    EXPECT_FALSE(book->anyPageHasSpanFrom(1));
    EXPECT_EQ(book->countObjects(), 2);
}

TEST(Spans, RepairLinksHalvesThatLieInLine) {
    // Widths whose half isn't exact in binary: the halves' places differ in the last digits.
    for (const double width : {100.1, 123.45, 77.7, 211.3}) {
        auto book = makeBook(4);
        book->getPage(2).addObject(makePhoto("a", {0, 50, width, 100}));
        book->spanObject(2, 0, true, false);
        // Without their records the halves can be recognised only by their photo and place. For a
        // width of 100.1 these are 231.95 and -55.05, which is 287 apart but for rounding, so an
        // exact comparison would miss some pairs.
        for (const int page : {2, 3}) book->getPage(page).getObject(0)->setSpan({});
        EXPECT_TRUE(book->repairSpans());
        expectLinked(*book);
        EXPECT_TRUE(book->pageHasSpan(2));
    }
}

TEST(Spans, PartnersFollowAndAreAlignedAgain) {
    auto book = makeBook(4);
    addSpannedPhoto(*book, 2, "a");
    OvPageObject& left = *book->getPage(2).getObject(0);
    OvPageObject& right = *book->getPage(3).getObject(0);
    left.moveHorizontally(20);
    left.moveVertically(7);
    // The half on page 3 starts at -105, 50 and takes over the shift of 20 and 7. As it is in line
    // then, realigning has nothing to report.
    book->moveSpanPartnerWith(2, 0, left.getFramedRect());
    EXPECT_DOUBLE_EQ(right.getRect().x, 5 - 100 - 10 + 20);
    EXPECT_DOUBLE_EQ(right.getRect().y, 57);
    EXPECT_FALSE(book->realignSpanPartners());

    right.moveHorizontally(-3);
    // The half on page 3 is the one that is put back; the one on page 2 sets the place.
    EXPECT_TRUE(book->realignSpanPartners());
    EXPECT_DOUBLE_EQ(right.getRect().x, 5 - 100 - 10 + 20);
}

// Registers itself as the main window's view for as long as it lives and logs each notice as sign,
// page and index, so that "+3.0 " is an insertion at index 0 of page 3.
class Selection : public Ov::MainWindowView {
public:
    Selection() { set(this); }
    ~Selection() override { set(nullptr); }
    void objectRemoved(int page, int index) override { log += wxString::Format("-%d.%d ", page, index); }
    void objectInserted(int page, int index) override { log += wxString::Format("+%d.%d ", page, index); }
    wxString log;
};

TEST(Spans, SelectionFollowsTheDocumentInTheWindowOnly) {
    Selection selection;
    auto other = makeBook(4);
    addSpannedPhoto(*other, 2, "a");
    EXPECT_EQ(selection.log, "");

    const std::shared_ptr<OvDoc> shown = makeBook(4);
    Ov::setWindowDocument(shown);
    // Only the clone on page 3 is reported, not the photo that is added to page 2 itself.
    addSpannedPhoto(*shown, 2, "a");
    shown->unSpanPicture(2, 0, true);
    // The window's document is global, so it is cleared before the book goes out of scope.
    Ov::setWindowDocument(nullptr);
    EXPECT_EQ(selection.log, "+3.0 -3.0 ");
}

}  // namespace
