/*
 * Checks the document itself: page lookup, copying and assigning, the modified flags, guides, the
 * title on the spine and the two halves of the cover. Page 0 is the cover, and where a half is
 * asked for, -1 is the back and 0 the front. Looking up a guide also remembers it for the next
 * removal, so the order of calls matters in those tests. The last test covers the current
 * document, which a thread can set for itself within a scope.
 */
#include "engine/model/document/ovdoc.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/outofboundsexception.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/testbook.h"

using Ov::PageObjects::SpineText;

namespace {

TEST(Document, PagesStartWithTheCover) {
    auto book = makeBook(0);
    EXPECT_EQ(book->getNrPages(), 0);
    EXPECT_EQ(&book->getPage(-3), &book->getPage(0));
    EXPECT_THROW(book->getPage(1), Ov::OutOfBoundsException);
    // A document built straight from a product has no pages yet, not even a cover, and still
    // counts 0 instead of -1.
    EXPECT_EQ(OvDoc(TestBook().clone()).getNrPages(), 0);
}

TEST(Document, CopyStartsAfresh) {
    auto book = makeBook(2);
    book->softwareCode = "ABC";
    book->addHorizontalGuide({10, true});
    book->lockMovePage = true;
    book->getPage(1).addObject(makePhoto("a", {0, 0, 10, 10}));
    // The copy keeps the guides and the lock, but drops the software code and counts as changed,
    // though not as modified. Its page objects are its own, so moving the original's photo leaves
    // the copy's at 0.
    const OvDoc copy(*book);
    EXPECT_EQ(copy.softwareCode, "");
    EXPECT_TRUE(copy.isChangedSinceLoad());
    EXPECT_FALSE(copy.isModified());
    EXPECT_TRUE(copy.lockMovePage);
    EXPECT_EQ(copy.getHorizontalGuides(), book->getHorizontalGuides());
    book->getPage(1).getObject(0)->moveHorizontally(50);
    EXPECT_EQ(copy.getPage(1).getObject(0)->getRect().x, 0);
}

TEST(Document, AssignTakesTheContentUnderAnotherPath) {
    auto source = makeBook(3);
    source->bookTitle = "Source";
    source->setModified(true);
    source->addHorizontalGuide({10, true});
    auto book = makeBook(1);
    book->addHorizontalGuide({20, true});
    // A hit makes this the guide that removeHorizontalGuide() takes away. assign() has to forget
    // it, or the removal below could hit the guide that came from the source.
    ASSERT_TRUE(book->hasGuideAt(20, 1, 1));
    book->assign(*source, "/a/b.qbk");
    EXPECT_EQ(book->getNrPages(), 3);
    EXPECT_EQ(book->bookTitle, "Source");
    EXPECT_EQ(book->getFilePath(), "/a/b.qbk");
    EXPECT_TRUE(book->isModified());
    // The guide found before isn't one of these.
    book->removeHorizontalGuide();
    EXPECT_EQ(book->getHorizontalGuides().size(), 1u);

    // Assigning a book to itself must not empty it before it is read.
    book->assign(*book, "/c.qbk");
    EXPECT_EQ(book->getNrPages(), 3);
}

TEST(Document, ClearingTheModifiedFlagKeepsThatItChanged) {
    auto book = makeBook(1);
    EXPECT_FALSE(book->isChangedSinceLoad());
    book->setModified(true);
    EXPECT_TRUE(book->getAutoSaveFlag());
    book->setModified(false);
    EXPECT_FALSE(book->getAutoSaveFlag());
    EXPECT_TRUE(book->isChangedSinceLoad());
}

TEST(Document, GuidesAreFoundWithinAPixel) {
    auto book = makeBook(1);
    book->addHorizontalGuide({50, false});
    book->addHorizontalGuide({50, true});
    book->addHorizontalGuide({51, true});
    // The second argument is the scale: 0.5 mm at 2 pixels per mm is 1 pixel and a hit, 0.6 mm is
    // 1.2 pixels and a miss. The flag of a guide tells inner pages from the cover, so the one at
    // 51 isn't found from page 0.
    EXPECT_TRUE(book->hasGuideAt(50.5, 2, 0));
    EXPECT_FALSE(book->hasGuideAt(51, 2, 0));
    EXPECT_FALSE(book->hasGuideAt(49.4, 2, 1));
    EXPECT_TRUE(book->hasGuideAt(51.4, 2, 1));
    // Takes away the guide found last, at 51, and leaves its neighbour at 50.
    book->removeHorizontalGuide();
    EXPECT_FALSE(book->hasGuideAt(51.4, 2, 1));
    EXPECT_TRUE(book->hasGuideAt(50, 2, 1));
    book->clearGuides();
    // The guide found last went with the others, so this has to do nothing.
    book->removeHorizontalGuide();
    EXPECT_TRUE(book->hasNoGuides());

    // The back cover's guides lie left of the spine and are counted from there.
    book->addVerticalGuide({-30, false});
    EXPECT_TRUE(book->hasVerticalGuideAt(30, 1, -1));
    EXPECT_FALSE(book->hasVerticalGuideAt(-30, 1, 0));
}

TEST(Document, ColourCorrectionLeavesTheGuidesAlone) {
    auto book = makeBook(1);
    book->addHorizontalGuide({50, true});
    book->getPage(1).addObject(makePhoto("a", {0, 0, 10, 10}));
    book->enableAutoColourCorrection();
    EXPECT_TRUE(book->getPage(1).getObject(0)->getAutoColourCorrection());
    EXPECT_FALSE(book->hasNoGuides());
}

TEST(Document, TitleStandsOnTheSpine) {
    auto book = makeBook(1);
    book->setTitle("No spine");
    EXPECT_EQ(book->getSpineTextString(), "No spine");
    EXPECT_EQ(book->findSpineTextIndex(), -1);
    book->getPage(0).addObject(SpineText("Old", {0, 0, 10, 100}));
    // Without a spine text on the cover the book's title answers. Once there is one, its words
    // win, and setTitle() rewrites them.
    EXPECT_EQ(book->getSpineTextString(), "Old");
    book->setTitle("New");
    EXPECT_EQ(book->getSpineTextString(), "New");
    EXPECT_EQ(book->findSpineTextIndex(), 0);
}

TEST(Document, BleedStopsWhereTheHalvesOfTheCoverMeet) {
    auto book = makeBook(2);
    const auto grown = [](const OvRect& bare, const OvRect& withBleed) {
        // Growth at the left, top, right and bottom, in mm. The front cover has none at its left
        // and the back none at its right, where the spine lies.
        return std::vector<double>{bare.x - withBleed.x, bare.y - withBleed.y,
                                   withBleed.x + withBleed.w - bare.x - bare.w,
                                   withBleed.y + withBleed.h - bare.y - bare.h};
    };
    using Sides = std::vector<double>;
    EXPECT_EQ(grown(book->getPageRectRelative(1), book->getPageRectRelative(1, true)), (Sides{3, 3, 3, 3}));
    EXPECT_EQ(grown(book->getPageRectRelative(0), book->getPageRectRelative(0, true)), (Sides{0, 3, 3, 3}));
    EXPECT_EQ(grown(book->getPageRectRelative(-1), book->getPageRectRelative(-1, true)), (Sides{3, 3, 0, 3}));
}

TEST(Document, CoverInTwoHalvesIsCopiedByHalf) {
    auto book = makeBook(1);
    OvPage& cover = book->getPage(0);
    cover.addObject(makePhoto("back ", {-200, 20, 50, 50}));
    cover.addObject(makePhoto("front ", {100, 20, 50, 50}));
    EXPECT_EQ(namesOn(book->getPageCopy(-1)), "back ");
    EXPECT_EQ(namesOn(book->getPageCopy(0)), "front ");
    OvPage wanted;
    OvPage others;
    book->copyPageRange(-1, wanted, others);
    EXPECT_EQ(namesOn(wanted) + "| " + namesOn(others), "back | front ");
    // Page 0 means the front half here, so one of the two photos counts.
    EXPECT_EQ(book->countPlaceholdersOnPage(0), 1);
}

TEST(CurrentDocument, IsTheOneThisThreadWorksOn) {
    const std::shared_ptr<OvDoc> shown = makeBook(1);
    Ov::setWindowDocument(shown);
    const auto other = makeBook(1);
    {
        const Ov::WorkingDocument working(*other);
        EXPECT_EQ(Ov::currentDocument().get(), other.get());
        EXPECT_EQ(StyleSheet::current(), &other->getStyleSheet());
        {
            const Ov::WorkingDocument inner(*shown);
            EXPECT_EQ(Ov::currentDocument(), shown);
        }
        EXPECT_EQ(Ov::currentDocument().get(), other.get());
        // A working document holds for its own thread, so a new thread gets the window's document.
        std::thread([&] { EXPECT_EQ(Ov::currentDocument(), shown); }).join();
    }
    EXPECT_EQ(Ov::currentDocument(), shown);
    // The window's document would outlast the test if it weren't taken back.
    Ov::setWindowDocument(nullptr);
    EXPECT_EQ(Ov::currentDocument(), nullptr);
    EXPECT_EQ(StyleSheet::current(), nullptr);
}

}  // namespace
