/*
 * Checks a page as an ordered list of objects, with index 0 at the bottom: adding, replacing,
 * sorting, swapping, tidying, splitting and copying. Many tests build a page from a string of
 * letters and turn the result back into names, so that an order is compared as text. Since callers
 * refer to objects by index, several operations are also checked for how they translate old
 * indexes into new ones. The last test works on a list of pages, into which blank pages are put so
 * that a photo over two pages starts on a left page.
 */
#include "engine/model/page/ovpage.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/model/objects/logo.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/page/pageselection.h"
#include "engine/model/testbook.h"

using Ov::PageObjects::PicturePlaceHolder;

namespace {

/// Objects from the bottom to the top: "B" a background, "E" an embellishment, "P" a placeholder, "T" a text,
/// "L" a logo, "S" a spine text; any other letter a photo of that name.
OvPage makePage(const wxString& letters) {
    OvPage page;
    for (const wxUniChar letter : letters) {
        // Backgrounds and embellishments are photos too, named by their letter, so they show up as
        // "B" and "E" in the names of a page.
        OvPicture photo = makePhoto(letter, {10, 10, 60, 40});
        OvText text;
        text.setText("T");
        if (letter == 'B') photo.setBackground(true);
        if (letter == 'E') photo.setEmbellishment(true);
        if (letter == 'P') {
            page.addObject(PicturePlaceHolder({10, 10, 60, 40}));
        } else if (letter == 'T') {
            page.addObject(text);
        } else if (letter == 'S') {
            page.addObject(Ov::PageObjects::SpineText("S", {-10, 0, 10, 100}));
        } else if (letter == 'L') {
            page.addObject(Ov::PageObjects::Logo());
        } else {
            page.addObject(photo);
        }
    }
    return page;
}

// The page keeps a copy of what it is given, and copying a page copies its objects as well: moving
// the original photo or an object of the copied page must not show on the first page.
TEST(Page, StoresCopies) {
    OvPicture photo = makePhoto("a", {10, 20, 30, 40});
    OvPage page;
    EXPECT_EQ(page.addObject(photo), 0);
    photo.moveHorizontally(100);
    EXPECT_EQ(page.getObject(0)->getRect().x, 10);

    OvPage copy = page;
    // compare answers whether the pages differ, so false means equal.
    EXPECT_FALSE(copy.compare(page));
    copy.getObject(0)->moveHorizontally(5);
    EXPECT_EQ(page.getObject(0)->getRect().x, 10);
    const OvPage& itself = page;
    // Assigning a page to itself must not lose its objects, as would happen if the old list were
    // cleared before the copying.
    page = itself;
    EXPECT_EQ(page.getObjectCount(), 1);
}

TEST(Page, InsertsWhereItIsTold) {
    OvPage page = makePage("ab");
    EXPECT_EQ(page.insertObject(1, makePhoto("c", {})), 1);
    EXPECT_EQ(page.insertObject(3, makePhoto("d", {})), 3);
    // An index past the end appends, and the return value is the place really taken, 4 instead of
    // 99.
    EXPECT_EQ(page.insertObject(99, makePhoto("e", {})), 4);
    EXPECT_EQ(page.insertObjectAtBottom(makePhoto("f", {})), 0);
    EXPECT_EQ(namesOn(page), "facbde");
}

TEST(Page, IndexPastTheEndThrows) {
    OvPage page = makePage("a");
    for (const int index : {-1, 1, 100}) EXPECT_THROW(page.getObject(index), std::out_of_range) << index;
    // Unlike inserting, replacing at an index equal to the count doesn't append; it throws.
    EXPECT_THROW(page.setObject(1, makePhoto("b", {}).clone()), std::out_of_range);
    EXPECT_THROW(page.deleteObject(1), std::out_of_range);
    // setObject hands back the object it displaced, here the photo "a".
    EXPECT_EQ(nameOf(*page.setObject(0, makePhoto("b", {}).clone())), "a");
    EXPECT_EQ(namesOn(page), "b");
}

TEST(Page, TouchingIsNoOverlap) {
    OvPage page;
    // The trailing blank in the names keeps them apart when they are joined into one string.
    for (const double x : {0, 50, 100})
        page.addObject(makePhoto(wxString::Format("%.0f ", x), {x, 0, 50, 50}));
    // The outer photos end at 50 and begin at 100, so they share just an edge with the area and
    // are removed. The result tells whether anything was removed, hence false the second time.
    EXPECT_TRUE(page.removeObjectsOutside({50, 0, 50, 50}));
    EXPECT_EQ(namesOn(page), "50 ");
    EXPECT_FALSE(page.removeObjectsOutside({50, 0, 50, 50}));
}

// A photo flagged as a background counts only at index 0. In "aB" it lies on top, so there is
// nothing to remove and the returned path is empty.
TEST(Page, OnlyTheBottomObjectIsItsBackground) {
    OvPage page = makePage("aB");
    EXPECT_FALSE(page.hasBackground());
    EXPECT_EQ(page.removeBackground(), "");
    page.replaceBackground(PicturePlaceHolder({0, 0, 9, 9}), 1);
    EXPECT_EQ(page.getObjectCount(), 2);

    page = makePage("Ba");
    EXPECT_TRUE(page.hasBackground());
    OvPicture background = makePhoto("new", {0, 0, 30, 20});
    background.setBackground(true);
    page.replaceBackground(background, 1);
    EXPECT_EQ(namesOn(page), "newa");
    // Removing the background returns the path of its picture, which the caller could not ask for
    // afterwards.
    EXPECT_EQ(page.removeBackground(), "file:///photos/new.jpg");
    EXPECT_EQ(namesOn(page), "a");
}

// In "BEaPP" only a counts as a plain picture, and B and E are added when the three flags are set.
// The placeholder count equals the plain pictures plus the Ps in each row: 1 + 2 = 3 here, 2 + 0
// in "aTb".
TEST(Page, CountsWhatItHolds) {
    struct {
        const char* letters;
        int pictures, allPictures, slots, emptySlots, placeholders;
    } const cases[] = {
        {"", 0, 0, 0, 0, 0},
        {"aTb", 2, 2, 2, 0, 2},
        {"BEaPP", 1, 3, 2, 2, 3},
        {"LST", 0, 0, 0, 0, 0},
    };
    for (const auto& expected : cases) {
        const OvPage page = makePage(expected.letters);
        SCOPED_TRACE(expected.letters);
        EXPECT_EQ(page.countPictures(false, false, false), expected.pictures);
        EXPECT_EQ(page.countPictures(true, true, true), expected.allPictures);
        EXPECT_EQ(page.countPhotoSlots(false), expected.slots);
        EXPECT_EQ(page.countPhotoSlots(true), expected.emptySlots);
        EXPECT_EQ(page.countPlaceholders(), expected.placeholders);
    }
    EXPECT_EQ(makePage("aS").indexOfSpineText(), 1);
    EXPECT_EQ(makePage("aT").findSpineText(), nullptr);
}

TEST(Page, SortsByKindAndKeepsTheOrderInside) {
    OvPage page = makePage("TbEaB");
    // The map leads from old to new indexes and also holds objects that stayed. The text goes from
    // 0 to 4 and the background from 4 to 0, while b, E and a are of one kind and keep their
    // order.
    const std::map<int, int> newIndexes = page.sortByItemKind();
    EXPECT_EQ(namesOn(page), "BbEaT");
    EXPECT_EQ(newIndexes, (std::map<int, int>{{0, 4}, {1, 1}, {2, 2}, {3, 3}, {4, 0}}));
    EXPECT_TRUE(OvPage().sortByItemKind().empty());
}

TEST(Page, SendsTheSelectionToTheBack) {
    OvPage page = makePage("Babcd");
    OvPage::Indexes selection{2, 4};
    // The selected b and d keep their order and go below a and c, but not below the background,
    // which stays at the bottom.
    page.sendSelectionToBack(selection);
    EXPECT_EQ(namesOn(page), "Bbdac");
    EXPECT_EQ(selection, (OvPage::Indexes{0, 1}));
}

TEST(Page, SelectionSkipsPhotosOverTwoPages) {
    OvPage page = makePage("abcd");
    page.getObject(1)->setSpan({SpanRecord::right, 0});
    // The photo over two pages at index 1 drops out and the indexes above it close up: 2 becomes 1
    // and 3 becomes 2. The second call gives the same result because 1 wasn't selected.
    EXPECT_EQ(page.mapSelectionSkippingSpanned({0, 1, 2, 3}), (OvPage::Indexes{0, 1, 2}));
    EXPECT_EQ(page.mapSelectionSkippingSpanned({0, 2, 3}), (OvPage::Indexes{0, 1, 2}));
}

// A photo takes over the other's box, with width and height exchanged when the rotations differ by
// nearly a quarter turn, as at 60 or 90. Exactly halfway, at 45 and 135, neither form is nearer
// and the first photo stays where it was.
TEST(Page, SwapsPlacesByTheDifferenceOfRotations) {
    const OvRect wide{0, 0, 100, 50};
    const OvRect high{200, 0, 40, 80};
    struct {
        double turn;
        OvRect firstGets;
    } const cases[] = {
        {0, high},
        {180, high},
        {30, high},
        {150, high},
        {90, high.swapSizeAboutCentre()},
        {60, high.swapSizeAboutCentre()},
        {45, wide},
        {135, wide},
    };
    for (const auto& [turn, firstGets] : cases) {
        SCOPED_TRACE(turn);
        OvPage page;
        page.addObject(makePhoto("a", wide));
        page.addObject(makePhoto("b", high));
        page.getObject(1)->setFineRotation(turn);
        page.getObject(0)->lockMove = true;
        page.swapObjects(0, 1);
        EXPECT_EQ(namesOn(page), "ba");
        // The lock belongs to the place and not to the photo: it was set while a was at index 0
        // and now holds for b.
        EXPECT_TRUE(page.getObject(0)->lockMove);
        const OvRect got = page.getObject(1)->getRect();
        // The photo covers its new place, so one side may reach over it.
        EXPECT_NEAR(got.x + got.w / 2, firstGets.x + firstGets.w / 2, 0.01);
        EXPECT_NEAR(got.y + got.h / 2, firstGets.y + firstGets.h / 2, 0.01);
    }
    OvPage page = makePage("PP");
    page.getObject(1)->moveHorizontally(50);
    page.swapObjects(0, 1);
    // Index 1 had x = 60 before the swap and has it afterwards: places stay with their index while
    // the objects change.
    EXPECT_EQ(page.getObject(1)->getRect().x, 60);
}

TEST(Page, ReplacedObjectKeepsItsTurn) {
    struct {
        const char* old;
        double turn, expected;
    } const cases[] = {{"a", 88, 358}, {"a", 20, 20}, {"a", 110, 20}, {"P", 88, 88}};
    // A photo's nearest quarter turn is taken off: 88 - 90 gives 358, 110 - 90 gives 20, and 20
    // has none to lose. The turn of a placeholder is handed on whole, so 88 stays 88.
    for (const auto& [old, turn, expected] : cases) {
        OvPage page = makePage(old);
        page.getObject(0)->setFineRotation(turn);
        page.replaceObject(0, makePhoto("b", {0, 0, 10, 10}), true);
        EXPECT_EQ(page.getObject(0)->getFineRotation(), expected) << old << turn;
        EXPECT_EQ(namesOn(page), "b");
    }
}

TEST(Page, PrioritiesFollowTheSize) {
    // Of a page of 360: 10 is low, 40 medium, 90 high; halfway the larger one.
    struct {
        double area;
        Priority priority;
    } const cases[] = {{1, Priority::Low},       {24.9, Priority::Low}, {25, Priority::Medium},
                       {64.9, Priority::Medium}, {65, Priority::High},  {400, Priority::High}};
    for (const auto& [area, priority] : cases) {
        OvPage page;
        // With a height of 1 the width is the area itself.
        page.addObject(PicturePlaceHolder({0, 0, area, 1}));
        page.setPrioritiesBySize({0, 0, 36, 10});
        EXPECT_EQ(page.getObject(0)->getPriority(), priority) << area;
    }
}

TEST(Page, TidyJoinsEdgesWithinReach) {
    const auto edgesAfter = [](double distance) {
        OvPage page;
        page.addObject(makePhoto("a", {10, 10, 50, 50}));
        // Only the left edges can meet: the right ones are about 20 apart and the photos are far
        // from each other vertically. A distance equal to the reach of 0.5 still counts.
        page.addObject(makePhoto("b", {10 + distance, 100, 70, 50}));
        page.tidy(0.5);
        return page.getObject(1)->getRect().x - page.getObject(0)->getRect().x;
    };
    EXPECT_DOUBLE_EQ(edgesAfter(0.5), 0);
    EXPECT_NEAR(edgesAfter(0.6), 0.6, 1e-9);
}

TEST(Page, TidyGoesByWhatIsSeenOfATurnedPhoto) {
    OvPage page;
    page.addObject(makePhoto("upright", {10, 10, 40, 60}));
    // This one is seen at (61, 11) with 40.5 by 60.5 mm.
    OvPicture turned = makePhoto("turned", {51, 21, 60.5, 40.5});
    turned.setQuarterRotation(90);
    page.addObject(turned);
    page.addObject(makePhoto("below", {61.5, 100, 39.5, 50}));
    // The turned photo's seen top goes from 11 to 10 and its bottom from 71.5 to 70, both to the
    // upright photo's edges. Its right side at 101.5 meets the lower photo's at 101. Going by the
    // unturned box would find other edges.
    page.tidy(2);
    EXPECT_EQ(page.getObject(0)->getRect(), OvRect(10, 10, 40, 60));
    const OvRect seen = page.getObject(1)->getQuarterTurnBounds(true);
    EXPECT_NEAR(seen.x, 61, 1e-9);
    EXPECT_NEAR(seen.y, 10, 1e-9);
    EXPECT_NEAR(seen.y + seen.h, 70, 1e-9);
    EXPECT_NEAR(seen.x + seen.w, page.getObject(2)->getRect().x + 39.5, 1e-9);
}

TEST(Page, SplitsAtAnEdge) {
    OvPage page;
    page.addObject(makePhoto("left ", {0, 0, 40, 10}));
    page.addObject(makePhoto("across ", {80, 0, 40, 10}));
    page.addObject(makePhoto("at ", {100, 0, 40, 10}));
    page.addObject(makePhoto("right ", {100.1, 0, 40, 10}));
    OvPage others = makePage("x");
    // An object that begins exactly at the edge of 100 still goes to the other page; only one
    // beginning beyond it, at 100.1, stays. The "x" that the other page held before is replaced.
    page.splitAtRightEdge(others, {0, 0, 100, 100}, 0);
    EXPECT_EQ(namesOn(page), "right ");
    EXPECT_EQ(namesOn(others), "left across at ");
    // Beside the spine there is room for error.
    others.splitAtLeftEdge(page, {60, 0, 100, 100}, 3);
    EXPECT_EQ(namesOn(others), "left ");
}

TEST(Page, HasTheSameContentUntilSomethingChanges) {
    const OvPage page = makePage("aTP");
    // The copy holds different objects with equal values, so the comparison goes by content and
    // not by identity.
    OvPage other = page;
    EXPECT_TRUE(page.hasSameContent(other));
    other.getObject(1)->setText("Other");
    EXPECT_FALSE(page.hasSameContent(other));
    EXPECT_FALSE(page.hasSameContent(OvPage()));
}

TEST(Page, CanBeCopiedWhileItsListChanges) {
    OvPage page = makePage("abcdefgh");
    std::atomic<bool> done = false;
    std::thread reader([&] {
        while (!done) {
            const OvPage copy = page;
            // The writer inserts before it deletes, so the count alternates between 8 and 9 and a
            // copy with fewer objects would be a half-made one.
            ASSERT_GE(copy.getObjectCount(), 8);
        }
    });
    const OvPicture photo = makePhoto("x", {0, 0, 10, 10});
    for (int i = 0; i < 2000; ++i) {
        page.insertObject(i % 8, photo);
        page.reverseOrder();
        // There are nine objects at this point, so i % 9 is always a valid index.
        page.deleteObject(i % 9);
    }
    // The reader loops until this is set, so joining first would never return.
    done = true;
    reader.join();
}

TEST(PageList, MovesPhotosToALeftPage) {
    const auto orderAfter = [](bool pageOneOnLeft, std::set<int> spanned) {
        // Five pages each carry one photo named by its index. A blank page is written as "_",
        // which shows where one was put in.
        PageList pages;
        for (int i = 0; i < 5; ++i) {
            pages.push_back(makePage(wxString::Format("%d", i)));
            if (spanned.contains(i)) pages.at(i).getObject(0)->setSpan({SpanRecord::right, 0});
        }
        pages.normalisePageSides(pageOneOnLeft);
        wxString order;
        for (const OvPage& page : pages) order += page.isEmpty() ? wxString("_") : namesOn(page);
        return order;
    };
    EXPECT_EQ(orderAfter(false, {}), "01234");
    EXPECT_EQ(orderAfter(false, {1}), "0_1234");
    EXPECT_EQ(orderAfter(false, {2}), "01234");
    // One blank before page 1 moves page 3 from index 3 to 4 as well, so it needs none of its own.
    // When page one is on the left, the odd indexes are the ones that fit, and a photo at 2 gets
    // the blank instead.
    EXPECT_EQ(orderAfter(false, {1, 3}), "0_1234");
    EXPECT_EQ(orderAfter(true, {1}), "01234");
    EXPECT_EQ(orderAfter(true, {2}), "01_234");
}

}  // namespace
