/*
 * Tests the rules for deleting, inserting, moving and converting pages. The check functions return
 * a verdict with a title and text when they refuse and nothing when they allow, so EXPECT_FALSE
 * means allowed. The ask functions return choices, each a label for the user with its outcome, and
 * a text that is empty when there is nothing to ask. The largest test carries out the offered
 * deletions and compares what is gone with what the label said.
 */
#include "engine/editing/pagerules.h"

#include <wx/regex.h>

#include "engine/commands/deletepagescmd.h"
#include "engine/editing/editedbook.h"

using namespace Ov;

namespace {

constexpr int pageCount = 9;

/// Every page has its number on it; the bits say which spreads have a photo over both pages.
std::unique_ptr<OvDoc> makeNumberedBook(bool pageOneOnLeft, unsigned spans) {
    TestBook product;
    product.pageOneOnLeft = pageOneOnLeft;
    auto book = makeBook(pageCount, product);
    for (int page = 1; page <= pageCount; ++page)
        book->getPage(page).addObject(makePhoto(wxString() << page, {0, 0, 10, 10}));
    // Spans come in a second round because missingFrom reads the number with wxAtoi, which needs
    // it at the start of the names. Bit 0 is the first spread: left page 2 gives (2 - 1) / 2 = 0,
    // and so does page 1 when it is on the left. Page 9 can't begin a span, as no page follows it.
    for (int page = 1; page <= pageCount; ++page) {
        if (book->isLeftPage(page) && page < pageCount && spans >> ((page - 1) / 2) & 1)
            addSpannedPhoto(*book, page, "s");
    }
    return book;
}

std::set<int> numbersIn(wxString text) {
    std::set<int> numbers;
    // Cuts out each number after reading it, or the same match would come back for ever. "Also
    // delete page 2 and 5" gives 2 and 5.
    for (wxRegEx number("[0-9]+"); number.Matches(text); number.ReplaceFirst(&text, ""))
        numbers.insert(wxAtoi(number.GetMatch(text)));
    return numbers;
}

// Starts from all nine numbers and strikes out those still printed on a page, so it names the
// pages by their old numbers however the rest have moved up.
std::set<int> missingFrom(const OvDoc& book) {
    std::set<int> missing;
    for (int page = 1; page <= pageCount; ++page) missing.insert(page);
    for (int page = 1; page <= book.getNrPages(); ++page) missing.erase(wxAtoi(namesOn(book.getPage(page))));
    return missing;
}

/// Photos over two pages that have lost a half.
int countParted(const OvDoc& book) {
    int count = 0;
    // The other names are digits, so an "s" marks a half of a spanning photo.
    for (const OvPage& page : book.getPages())
        count += namesOn(page).Contains("s") && !page.hasSpannedObject();
    return count;
}

wxString textOf(const Verdict& verdict) {
    return verdict ? verdict->text : "";
}

class PairedBook : public TestBook {
public:
    // A copy has to stay a PairedBook, or it would lose its answer about page pairs.
    std::unique_ptr<Base> clone() const override { return std::make_unique<PairedBook>(*this); }
    bool usesPagePairs() const override { return true; }
};

/// As a booklet is, but another product.
class StapledBook : public TestBook {
public:
    std::unique_ptr<Base> clone() const override { return std::make_unique<StapledBook>(*this); }
    bool keepsMinPageCount() const override { return true; }
    int getMinPageCount() const override { return 8; }
};

}  // namespace

TEST(PageRules, DeletingTakesExactlyThePagesThatTheUserWasTold) {
    // Bit 4 puts page 1 on the left and the lower four bits choose the spans. That makes 32 books,
    // each tried with 45 ranges.
    for (unsigned variant = 0; variant < 32; ++variant) {
        EditedBook book(makeNumberedBook(variant & 16, variant & 15), 1);
        for (int first = 1; first <= pageCount; ++first) {
            for (int last = first; last <= pageCount; ++last) {
                const auto question = askDeletion(book.document, {first, last});
                for (const auto& [label, pages] : question.choices) {
                    SCOPED_TRACE(
                        wxString::Format("book %u, %d to %d: %s", variant, first, last, label).utf8_string());
                    ASSERT_TRUE(pages.first >= 1 && pages.last <= pageCount);
                    ASSERT_EQ(checkDeletion(book.document, pages).has_value(), pages.count() == pageCount);
                    if (pages.count() == pageCount) continue;
                    // The user knows of the pages asked for and of those that the label adds.
                    std::set<int> told = numbersIn(label);
                    for (int page = first; page <= last; ++page) told.insert(page);

                    ASSERT_TRUE(submit<DeletePagesCmd>(book.spread, pages.first, pages.last));
                    ASSERT_EQ(missingFrom(book.document), told);
                    ASSERT_TRUE(spansAreWhole(book.document));
                    // Only the choice that keeps to the pages asked for may part a photo, and only
                    // if the question had a text. The wider one, which starts with "Also", must
                    // leave none parted.
                    const bool wasWarned = !question.text.empty() && !label.StartsWith("Also");
                    ASSERT_EQ(countParted(book.document) > 0, wasWarned);
                    // The next choice again refers to the book with nine pages.
                    book.history.Undo();
                }
            }
        }
    }
}

TEST(PageRules, TheWiderRangeIsNamedForItsReason) {
    const auto label = [](unsigned spans, PageRange pages) {
        return askDeletion(*makeNumberedBook(false, spans), pages).choices.back().label;
    };
    // From bit 0 up, the spans lie on pages 2-3, 4-5, 6-7 and 8-9. Deleting 3 and 4 would cut the
    // first two, so 2 and 5 go along.
    EXPECT_EQ(label(0b0011, {3, 4}), "Also delete page 2 and 5");
    EXPECT_EQ(label(0b0010, {3, 4}), "Also delete page 5");
    // Deleting 3 to 5 would do for the photo that is cut, but three pages fewer would shift the
    // one on 8 and 9 to 5 and 6, which are not one spread. With page 2 gone as well it lands on 4
    // and 5.
    EXPECT_EQ(label(0b1010, {3, 4}), "Also delete page 2 and 5 to keep spans");
    EXPECT_EQ(label(0b1001, {3, 5}), "Also delete page 2 to keep spans");
    EXPECT_EQ(label(0b1000, {4, 4}), "Also delete page 5 to keep spans");
    EXPECT_EQ(askDeletion(*makeNumberedBook(false, 1), {1, 2}).text,
              "Delete the pages and break the span on page 3?");
}

TEST(PageRules, EntriesThatMakeNoSenseAreRefused) {
    TestBook product;
    product.maximum = 10;
    const auto book = makeBook(8, product);
    EXPECT_FALSE(checkInsertionEntries(*book, 2, 0));
    EXPECT_EQ(checkInsertionEntries(*book, 3, 0)->title, "Page Limit Reached");
    // Adding this count to the eight pages must not overflow into a number that seems to fit.
    EXPECT_EQ(checkInsertionEntries(*book, INT_MAX, 0)->title, "Page Limit Reached");
    EXPECT_EQ(textOf(checkInsertionEntries(*book, -1, 0)), "Enter a number of pages between 1 and 2.");
    EXPECT_EQ(textOf(checkInsertionEntries(*book, 1, 9)), "Enter a page number between 0 and 8.");
    EXPECT_TRUE(checkInsertionEntries(*makeBook(8), INT_MAX, 0));
    EXPECT_TRUE(checkDeletionEntries(*book, {4, 2}));
    EXPECT_TRUE(checkDeletionEntries(*book, {0, 2}));
    EXPECT_EQ(textOf(checkDeletionEntries(*book, {1, 8})), "You can't delete all the pages.");
    // Behind page 2, 3 or 4, pages 3 and 4 would stay where they are, so these targets are
    // refused.
    for (int target = 0; target <= 8; ++target)
        EXPECT_EQ(checkMoveEntries(*book, {3, 4}, target).has_value(), target >= 2 && target <= 4);
    addSpannedPhoto(*book, 4, "a");  // so page 5 goes along
    EXPECT_EQ(textOf(checkMoveEntries(*book, {4, 4}, 5)), "Choose a page outside the pages to move.");
    EXPECT_FALSE(checkMoveEntries(*book, {4, 4}, 7));

    PairedBook paired;
    paired.pageOneOnLeft = true;
    const auto pairs = makeBook(8, paired);
    EXPECT_EQ(proposeRange(*pairs, 4), (PageRange{3, 4}));
    EXPECT_FALSE(checkInsertionEntries(*pairs, 2, 4));
    // An odd number of pages would break up the pairs that follow, and so would two pages put
    // behind page 3, inside a pair.
    EXPECT_TRUE(checkInsertionEntries(*pairs, 3, 4));
    EXPECT_TRUE(checkInsertionEntries(*pairs, 2, 3));
    EXPECT_FALSE(checkMoveEntries(*pairs, {3, 4}, 0));
    EXPECT_TRUE(checkDeletionEntries(*pairs, {2, 3}));
}

TEST(PageRules, NoPageIsAddedBeyondTheMaximumOrBetweenHalves) {
    TestBook product;
    product.maximum = 7;
    const auto book = makeBook(6, product);
    addSpannedPhoto(*book, 4, "a");
    // Six pages with a maximum of seven leave room for one; the book without that limit gets two.
    EXPECT_EQ(countForNewPageAtEnd(*book, true), 1);
    EXPECT_EQ(countForNewPageAtEnd(*makeBook(500), true), 2);
    EXPECT_TRUE(checkInsertion(*book, 4));
    EXPECT_TRUE(checkMove(*book, {1, 1}, 4));
    EXPECT_TRUE(askInsertion(*book, 1, 5).text.empty());
    // One page behind page 3 would push the photo from 4 and 5 to 5 and 6, off its spread, so two
    // are offered. The last check of this test refuses that number, as 6 + 2 is more than 7.
    const int toKeepSpans = askInsertion(*book, 1, 3).choices.front().outcome;
    EXPECT_EQ(toKeepSpans, 2);
    for (const auto& choice : askInsertion(*book, 3, 3).choices)
        EXPECT_TRUE(choice.label.StartsWith(wxString::Format("Insert %d pages", choice.outcome)));
    EXPECT_EQ(askMove(*book, {5, 5}).choices.front().outcome, (PageRange{4, 5}));
    EXPECT_TRUE(askMove(*book, {5, 5}).text.StartsWith("Page 4 "));
    EXPECT_TRUE(askMove(*book, {4, 5}).text.empty());
    EXPECT_TRUE(checkPageLimit(*book, toKeepSpans));
}

TEST(PageRules, StapledSheetsKeepTheirPages) {
    const auto book = makeBook(pageCount, StapledBook());
    // Nine pages less one are the minimum of eight; less two would be seven.
    EXPECT_FALSE(checkDeletion(*book, {9, 9}));
    EXPECT_TRUE(checkDeletion(*book, {8, 9}));
}

TEST(PageRules, NothingMovesACoverThatIsAmongThePages) {
    // Has to be constructed before docType looks up the booklet by its name.
    const TestBook installsProducts;
    const OvDoc booklet =
        *DocType::Base::docType("Booklet", PageFormat(), PhotoSortOrder::none)->createDocument();
    // Pages 1 and 2 can't be moved or deleted, so a proposed target is at least 2, meaning behind
    // page 2, and the proposed range begins with page 3.
    for (const int shown : {1, 2, 3}) {
        EXPECT_EQ(proposeTarget(booklet, shown), shown == 3 ? 3 : 2);
        EXPECT_EQ(proposeRange(booklet, shown), (PageRange{3, 3}));
    }
    EXPECT_FALSE(checkInsertionEntries(booklet, 2, 2));
    EXPECT_EQ(textOf(checkInsertionEntries(booklet, 2, 1)), "Enter a page number between 2 and 8.");
    EXPECT_TRUE(checkMoveEntries(booklet, {5, 6}, 0));
    // The second range touches the cover with page 2 alone, and that is enough for a refusal.
    for (const PageRange cover : {PageRange{1, 1}, {2, 3}}) {
        EXPECT_TRUE(checkDeletionEntries(booklet, cover));
        EXPECT_TRUE(checkMoveEntries(booklet, cover, 6));
        EXPECT_TRUE(checkDeletion(booklet, cover));
        EXPECT_TRUE(checkMove(booklet, cover, 6));
    }
}

TEST(PageRules, ABookIsConvertedOnlyWhenTheNewProductHasRoomForIt) {
    EXPECT_FALSE(checkConversion(*makeBook(120), "LayflatPhotobook"));
    // One page more than the 120 that were accepted above, and the text has to name that limit.
    EXPECT_TRUE(textOf(checkConversion(*makeBook(121), "LayflatPhotobook")).Contains("120"));
    EXPECT_TRUE(checkConversion(*makeBook(201), "Photobook"));
}
