// The safe area of the test book is 277 by 190 mm; a left page has its gutter at 282, a right one at -5.
#include "engine/editing/arranging.h"

#include "engine/editing/aligning.h"
#include "engine/editing/editedbook.h"
#include "engine/editing/filling.h"
#include "engine/editing/queries.h"
#include "engine/editing/sizing.h"
#include "engine/editing/spacing.h"
#include "engine/editing/spans.h"
#include "engine/editing/texts.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/weekperpage.h"
#include "engine/model/document/captionroom.h"
#include "engine/model/document/onpage.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/page/decoration.h"
#include "engine/values/rects.h"

using namespace Ov;

TEST(Filling, WhatWouldDoNothingCannotBeChosen) {
    EditedBook book;
    // Adding through the book also selects the object, and the functions under test act on the
    // selection.
    OvPageObject& photo = book.add(2, "a", {50, 60, 40, 20});
    EXPECT_TRUE(canFillWithSelection(book.spread, Filling::fitPage));
    EXPECT_TRUE(selectionCanSetAsBackground(book.spread));
    photo.setEmbellishment(true);
    EXPECT_FALSE(selectionCanSetAsBackground(book.spread));
    photo.setEmbellishment(false);
    // A background already takes up its page, so all three ways of filling are refused.
    photo.setBackground(true);
    for (const Filling filling : {Filling::fitPage, Filling::fillPage, Filling::fitSafeArea})
        EXPECT_FALSE(canFillWithSelection(book.spread, filling)) << int(filling);
}

TEST(Layers, BothHalvesOfAPhotoMoveAlsoWhereOneIsOutOfSight) {
    EditedBook book(makeBook(6), 2, false);
    // Put straight into the document and so not selected: they are just there to be passed by the
    // selected photo.
    for (const int page : {2, 3}) book.document.getPage(page).addObject(makePhoto("x", {50, 60, 40, 20}));
    book.addSpanned(2, "s");
    EXPECT_EQ(book.names(2) + book.names(3), "xsxs");
    // Only page 2 is shown, yet the half on page 3 has to move as well, or the halves would lie at
    // different depths. Names are listed from back to front, so "xs" becomes "sx" on each page.
    changeLayers(book.spread, Layering::sendToBack);
    EXPECT_EQ(book.names(2) + book.names(3), "sxsx");
    EXPECT_TRUE(spansAreWhole(book.document));
}

TEST(Aligning, APhotoGoesToEachPlaceOfTheSafeArea) {
    using enum PageAlignment;
    // The photo is 40 by 20, so its right place is 277 - 40 = 237 and its bottom place 190 - 20 =
    // 170; the centres are half of these, 118.5 and 85. Alignments along one axis keep the other
    // coordinate at 50 or 60.
    const std::pair<PageAlignment, Point> cases[]{{topLeft, {0, 0}},          {topRight, {237, 0}},
                                                  {bottomLeft, {0, 170}},     {bottomRight, {237, 170}},
                                                  {verticalCentre, {50, 85}}, {horizontalCentre, {118.5, 60}},
                                                  {centre, {118.5, 85}},      {top, {50, 0}},
                                                  {bottom, {50, 170}},        {left, {0, 60}},
                                                  {right, {237, 60}}};
    for (const auto& [alignment, place] : cases) {
        EditedBook book;
        const OvPageObject& photo = book.add(2, "a", {50, 60, 40, 20});
        alignSelectionAbsolute(book.spread, false, alignment);
        EXPECT_TRUE(isNear(photo.getRect(), {place.x, place.y, 40, 20})) << int(alignment);
    }
}

TEST(Aligning, AtTheBottomOfThePageTheWordsBelowAPhotoHaveRoom) {
    for (const auto& [alignment, lowerEdge] : {std::pair{PageAlignment::bottom, 190.0},
                                               {PageAlignment::bottomRight, 190},
                                               {PageAlignment::top, 0}}) {
        EditedBook book;
        OvPageObject& photo = book.add(2, "a", {50, 60, 40, 20});
        photo.setText("By the sea");
        // The caption needs its height before the alignment, because at the bottom it is the lower
        // edge of the words, not of the photo, that has to land on 190.
        fitTextHeight(photo);
        alignSelectionAbsolute(book.spread, false, alignment);
        const OvRect words = photo.getBoundingRect();
        // At the top the photo itself touches the edge, so its own upper side is measured;
        // otherwise the end of the words below it.
        EXPECT_NEAR(alignment == PageAlignment::top ? photo.getRect().y : words.y + words.h, lowerEdge, 0.01);
        EXPECT_FALSE(isCloseToEdge(book.document, 2, photo));
    }
}

TEST(Aligning, TurnedPhotosAndTextsTouchTheEdgeWithWhatIsSeenOfThem) {
    EditedBook book;
    OvPageObject& photo = book.add(2, "a", {50, 60, 40, 20});
    photo.setFineRotation(45);
    OvPageObject& text = book.add(2, makeText("Hello", {50, 100, 150, 10}));
    text.setTextAlignment(TextAlignment::centre);
    OvPageObject& locked = book.add(2, "b", {70, 60, 40, 20});
    locked.lockMove = true;
    alignSelectionAbsolute(book.spread, false, PageAlignment::left);
    // Turned by 45 degrees, the photo is (40 + 20) * 0.707 = 42.4 wide to the eye. Its middle
    // comes to 21.2, so the unturned rectangle begins at 1.2 and not at 0.
    EXPECT_NEAR(photo.getBoundsAt({}).x, 0, 0.01);
    EXPECT_NEAR(text.getBoundsAt({}).x, 0, 0.01);
    // The centred word is much narrower than its box. The box keeps its width and is pushed out
    // over the left edge until the word touches it.
    EXPECT_EQ(text.getRect().w, 150);
    EXPECT_EQ(locked.getRect().x, 70);
}

TEST(Aligning, APhotoOverTwoPagesMovesSidewaysOnlyOntoTheGutter) {
    EditedBook book(makeBook(6), 3, false);
    book.addSpanned(2, "a");
    nudge(book.spread, 30, 0);
    alignSelectionAbsolute(book.spread, false, PageAlignment::left);
    // The two pages count 287 apart, from 282 to -5. After the nudge the photo is at 212 on the
    // left page, which is -75 on the right one: aligning to the left leaves it there.
    EXPECT_TRUE(isNear(book.find(3, "a").getRect(), {-75, 50, 200, 100}));
    alignSelectionAbsolute(book.spread, false, PageAlignment::centre);
    // Centring puts its middle on the gutter, 282 - 200 / 2 = 182, and centres it in height, (190
    // - 100) / 2 = 45.
    EXPECT_TRUE(isNear(book.find(2, "a").getRect(), {182, 45, 200, 100}));
    EXPECT_TRUE(spansAreWhole(book.document));
}

TEST(Aligning, AGroupKeepsItsDistancesAndInASpreadCrossesTheGutter) {
    for (const bool facing : {false, true}) {
        EditedBook book(makeBook(6), 2, facing);
        book.add(2, "a", {50, 60, 40, 20});
        book.add(2, "b", {100, 90, 40, 20});
        // The group is aligned as one box of 90 by 50, so its corner goes to 277 - 90 = 187 and
        // 190 - 50 = 140. Object b stays 50 further right and 30 further down. With both pages
        // shown, the right edge is that of page 3, and both objects change page.
        alignSelectionAbsolute(book.spread, true, PageAlignment::bottomRight);
        const int page = facing ? 3 : 2;
        // The other page of the pair, 3 for 2 and 2 for 3, must be left empty.
        EXPECT_EQ(book.names(5 - page), "");
        EXPECT_TRUE(isNear(book.find(page, "a").getRect(), {187, 140, 40, 20}));
        EXPECT_TRUE(isNear(book.find(page, "b").getRect(), {237, 170, 40, 20}));
    }
}

TEST(Aligning, ObjectsLineUpWithEachOtherAcrossTheGutter) {
    using enum RelativeAlignment;
    // Where both objects should end up, each position counted on the page that then holds the
    // object.
    struct Case {
        RelativeAlignment alignment;
        int pageOfA;
        Point a;
        int pageOfB;
        Point b;
    };
    // As the left page counts, b begins at 387.
    for (const Case& c : {Case{top, 2, {20, 30}, 3, {100, 30}}, Case{bottom, 2, {20, 110}, 3, {100, 90}},
                          Case{left, 2, {20, 30}, 2, {20, 90}}, Case{right, 3, {120, 30}, 3, {100, 90}},
                          Case{verticalCentre, 2, {20, 70}, 3, {100, 60}},
                          Case{horizontalCentre, 2, {213.5, 30}, 2, {203.5, 90}}}) {
        EditedBook book;
        book.add(2, "a", {20, 30, 40, 20});
        // In this kind of alignment lockMove doesn't hold b back. An object that isn't movable
        // stays and lends no edge either: the top of c at 5 would otherwise win over the 30 of a.
        book.add(3, "b", {100, 90, 60, 40}).lockMove = true;
        book.add(2, "c", {5, 5, 10, 10}).setMovable(false);
        alignSelectionRelative(book.spread, c.alignment);
        // For the right edge, b ends at 387 + 60 = 447, so a goes to 407, which is 120 on page 3.
        // For the horizontal centre, the middle between 20 and 447 is 233.5, so a begins at 213.5
        // and b at 203.5, both on page 2.
        EXPECT_TRUE(isNear(book.find(c.pageOfA, "a").getRect(), {c.a.x, c.a.y, 40, 20})) << int(c.alignment);
        EXPECT_TRUE(isNear(book.find(c.pageOfB, "b").getRect(), {c.b.x, c.b.y, 60, 40})) << int(c.alignment);
        EXPECT_TRUE(isNear(book.find(2, "c").getRect(), {5, 5, 10, 10}));
        // An object that changes page must leave its old one: there are still three in all.
        EXPECT_EQ((book.names(2) + book.names(3)).size(), 3u);
    }
}

TEST(Aligning, AShortTitleInAWideBoxComesToStandOverTheMiddleOfAPhoto) {
    EditedBook book;
    book.add(2, "a", {50, 60, 100, 80});
    book.add(2, makeText("Rome", {60, 40, 70, 10}));
    alignSelectionRelative(book.spread, RelativeAlignment::horizontalCentre);
    // The middle of the photo is 50 + 100 / 2 = 100. The drawn word is measured, because centring
    // the box would leave a word at its left end beside the middle.
    EXPECT_NEAR(centreOf(findDrawnWords(book.find(2, "Rome"))).x, 100, 0.01);
}

TEST(Aligning, ATextThatIsAlignedAcrossTheGutterChangesItsPage) {
    EditedBook book;
    book.add(2, "a", {20, 30, 40, 20});
    book.add(3, makeText("Hello", {100, 90, 60, 10}));
    alignSelectionRelative(book.spread, RelativeAlignment::left);
    EXPECT_EQ(book.names(3), "");
    EXPECT_NEAR(book.find(2, "Hello").getRect().x, 20, 0.01);
    // The text is still selected after the change of page, so a further command acts on both
    // objects.
    EXPECT_EQ(book.spread.getSelection(2).size(), 2);
}

TEST(Sizing, EachTakesTheSizeOfTheModelAroundItsMiddle) {
    using enum SizeTo;
    // Largest and smallest go by area, 1200 against 800, and hand over both sides. The others hand
    // over one side and keep the proportions: for the widest, b grows from 30 to 40 across and
    // from 40 to 53.333 down. Its middle stays at 120, so it begins at 93.333.
    const std::tuple<SizeTo, OvRect, OvRect> cases[]{{largest, {25, 20, 30, 40}, {100, 100, 30, 40}},
                                                     {smallest, {20, 30, 40, 20}, {95, 110, 40, 20}},
                                                     {widest, {20, 30, 40, 20}, {95, 93.333, 40, 53.333}},
                                                     {narrowest, {25, 32.5, 30, 15}, {100, 100, 30, 40}},
                                                     {tallest, {0, 20, 80, 40}, {100, 100, 30, 40}},
                                                     {shortest, {20, 30, 40, 20}, {107.5, 110, 15, 20}}};
    for (const auto& [model, a, b] : cases) {
        EditedBook book;
        book.add(2, "a", {20, 30, 40, 20});
        book.add(3, "b", {100, 100, 30, 40});
        // An object without any size must not serve as a model; as the smallest it would shrink
        // the two photos to nothing.
        book.add(3, PageObjects::PicturePlaceHolder({10, 10, 0, 0}));
        sizeSelectionTo(book.spread, model);
        EXPECT_TRUE(isNear(book.find(2, "a").getRect(), a)) << int(model);
        EXPECT_TRUE(isNear(book.find(3, "b").getRect(), b)) << int(model);
    }
}

TEST(Sizing, TheHalfThatIsNotShownFollows) {
    EditedBook book(makeBook(6), 2, false);
    book.addSpanned(2, "a");
    book.add(2, "b", {0, 0, 50, 50});
    sizeSelectionTo(book.spread, SizeTo::smallest);
    // The middle of the spanned photo is on the gutter at 282, so with a width of 50 it begins at
    // 257 on page 2. That is 257 - 287 = -30 on page 3, which isn't shown.
    EXPECT_TRUE(isNear(book.find(3, "a").getRect(), {-30, 75, 50, 50}));
    EXPECT_TRUE(spansAreWhole(book.document));
}

TEST(Spacing, GapsBecomeEqualOrClose) {
    using enum Spacing;
    // Between the end of a at 30 and the start of c at 150 there are 120. Less the 30 of b, this
    // leaves two gaps of 45, so b begins at 75. Clearing closes the gaps instead: b starts at 30
    // and c at 60.
    const std::tuple<Spacing, Point, Point> cases[]{{equalHorizontal, {75, 40}, {150, 150}},
                                                    {equalVertical, {40, 75}, {150, 150}},
                                                    {clearHorizontal, {30, 40}, {60, 150}},
                                                    {clearVertical, {40, 30}, {150, 60}}};
    for (const auto& [spacing, b, c] : cases) {
        EditedBook book;
        // Added first although it stands last, so the order must come from the positions and not
        // from the order on the page.
        book.add(2, "c", {150, 150, 40, 40});
        book.add(2, "a", {10, 10, 20, 20});
        book.add(2, "b", {40, 40, 30, 30});
        EXPECT_FALSE(wouldSpacingOverflow(book.spread, spacing));
        spaceSelection(book.spread, spacing);
        EXPECT_TRUE(isNear(book.find(2, "a").getRect(), {10, 10, 20, 20}));
        EXPECT_TRUE(isNear(book.find(2, "b").getRect(), {b.x, b.y, 30, 30})) << int(spacing);
        EXPECT_TRUE(isNear(book.find(2, "c").getRect(), {c.x, c.y, 40, 40})) << int(spacing);
    }
}

TEST(Spacing, ARowGoesOnAcrossTheGutterAndNeverOffThePages) {
    EditedBook book;
    book.add(2, "a", {0, 0, 250, 100});
    book.add(3, "b", {100, 0, 100, 100});
    book.add(3, "c", {220, 0, 30, 100});
    spaceSelection(book.spread, Spacing::clearHorizontal);
    // Closing up puts b at 250 to 350, across the gutter at 282, so it becomes a photo over two
    // pages. Then c follows at 350, which is 63 on page 3.
    EXPECT_TRUE(isNear(book.find(2, "b").getRect(), {250, 0, 100, 100}));
    EXPECT_TRUE(isSpanned(book.find(2, "b")));
    EXPECT_TRUE(isNear(book.find(3, "c").getRect(), {63, 0, 30, 100}));
    EXPECT_TRUE(spansAreWhole(book.document));

    // Three heights of 100 make 300, more than a page has, while the row of 380 fits on the two
    // pages.
    EXPECT_TRUE(wouldSpacingOverflow(book.spread, Spacing::clearVertical));
    EXPECT_FALSE(wouldSpacingOverflow(book.spread, Spacing::clearHorizontal));
    // The row would now be 250 + 230 + 100 + 30 = 610 long, but the safe area of the right page
    // ends at 287 + 277 = 564.
    book.add(2, "d", {10, 0, 230, 10});
    EXPECT_TRUE(wouldSpacingOverflow(book.spread, Spacing::clearHorizontal));
}

TEST(Filling, APhotoCoversOrFitsThePageOrItsSafeArea) {
    using enum Filling;
    // Filling the page goes 13 beyond the safe area on the outer sides and 3 beyond the gutter:
    // from -13 to 285 on the left page and from -8 to 290 on the right one. A square that is to
    // fit takes the height of 216 and is centred on the safe area, 138.5 - 108 = 30.5, not on the
    // wider area to be filled.
    const std::tuple<Filling, int, OvRect> cases[]{{fillPage, 2, {-13, -13, 298, 216}},
                                                   {fillPage, 3, {-8, -13, 298, 216}},
                                                   {fitPage, 3, {30.5, -13, 216, 216}},
                                                   {fillSafeArea, 2, {0, 0, 277, 190}},
                                                   {fitSafeArea, 2, {43.5, 0, 190, 190}}};
    for (const auto& [filling, page, rect] : cases) {
        EditedBook book;
        const OvPageObject& photo = book.add(page, "a", {20, 30, 40, 40});
        fillWithSelection(book.spread, filling);
        EXPECT_TRUE(isNear(photo.getRect(), rect)) << int(filling) << " on " << page;
    }
}

TEST(Filling, APhotoOverTwoPagesTakesTheSameAreaFromEitherPage) {
    using enum Filling;
    // The photo is twice as wide as high. To fill the pages it takes the full width of 590 and
    // keeps its shape, so its height of 295 hangs over evenly around 95. To fill the safe area it
    // takes exactly 564 by 190 and gives up its shape. Where it only has to fit, it is centred on
    // the gutter: 282 - 432 / 2 = 66.
    const std::pair<Filling, OvRect> cases[]{{fillPage, {-13, -52.5, 590, 295}},
                                             {fitPage, {66, -13, 432, 216}},
                                             {fillSafeArea, {0, 0, 564, 190}},
                                             {fitSafeArea, {92, 0, 380, 190}}};
    for (const auto& [filling, rect] : cases) {
        // The result must not depend on which page is current or whether both are shown.
        for (const auto& [page, facing] : {std::pair{2, false}, {3, false}, {3, true}}) {
            EditedBook book(makeBook(6), page, facing);
            book.addSpanned(2, "a");
            fillWithSelection(book.spread, filling);
            EXPECT_TRUE(isNear(book.find(2, "a").getRect(), rect)) << int(filling) << " from " << page;
            EXPECT_TRUE(spansAreWhole(book.document));
        }
    }
}

TEST(Filling, AThinLineDoesNotFillTheBleedInPlaceOfItsPhoto) {
    using enum Filling;
    // The line goes only if the photo fills the page, the line is thin and its frame isn't locked.
    // Each further case breaks one of these conditions, and the line stays.
    const struct {
        Filling filling;
        double width;
        bool isLocked, lineStays;
    } cases[] = {{fillPage, 2, false, false},
                 {fillPage, 2, true, true},
                 {fillPage, 6, false, true},
                 {fillSafeArea, 2, false, true}};
    for (const auto& [filling, width, isLocked, lineStays] : cases) {
        for (const bool isOverBoth : {false, true}) {
            SCOPED_TRACE(testing::Message() << int(filling) << ", " << width << " mm, " << isOverBoth);
            EditedBook book;
            // Both branches of a conditional need the same type: addSpanned returns nothing, so
            // the reference from add is cast away.
            isOverBoth ? book.addSpanned(2, "a") : void(book.add(2, "a", {50, 60, 40, 20}));
            for (const PlacedObject& placed : book.spread.getSelected()) {
                placed.object->applyFrameType({OvColour(255, 255, 255), width}, false);
                placed.object->lockAddOrDeleteFrame = isLocked;
            }
            fillWithSelection(book.spread, filling);
            OvPageObject& photo = book.find(2, "a");
            EXPECT_EQ(photo.hasFrame(), lineStays);
            // The exact area is checked only for a single photo that lost its line.
            EXPECT_TRUE(lineStays || isOverBoth || isNear(photo.getRect(), {-13, -13, 298, 216}));
            EXPECT_TRUE(spansAreWhole(book.document));
        }
    }
}

TEST(Filling, ACaptionStaysInTheSafeAreaWithItsPhotos) {
    for (const Filling filling : {Filling::fillSafeArea, Filling::fitSafeArea}) {
        for (const int photos : {1, 2}) {
            EditedBook book;
            for (int i = 0; i < photos; ++i) {
                // The second photo begins at 210 and ends at 310, outside the safe area, so
                // filling has to bring it in.
                OvPageObject& photo = book.add(2, "a", {10.0 + 200 * i, 10, 100, 100});
                photo.setText("A day at the sea");
                fitTextHeight(photo);
            }
            fillWithSelection(book.spread, filling);
            for (const OvPageObject& photo : std::as_const(book.document.getPage(2)).objects()) {
                const OvRect bounds = photo.getBoundsAt({});
                EXPECT_GT(photo.getBoundingRect().h, 3);
                EXPECT_LT(bounds.y + bounds.h, 190.1) << int(filling) << " with " << photos;
                // A single photo uses the full height together with its caption, so room for the
                // words isn't gained by making everything small. Two photos share the area, and
                // for them a lower bound is enough.
                EXPECT_GT(bounds.h, photos == 1 ? 189 : 60);
            }
        }
    }
}

TEST(Filling, SeveralPhotosFitTheSafeAreaAsABlock) {
    EditedBook book;
    const OvPageObject& a = book.add(2, "a", {10, 10, 40, 95});
    const OvPageObject& b = book.add(2, "b", {60, 10, 50, 50});
    fillWithSelection(book.spread, Filling::fitSafeArea);
    // The block is 100 by 95 and the height limits it: 190 / 95 = 2. At 200 wide it begins at (277
    // - 200) / 2 = 38.5. The distance of 50 from a to b doubles as well, which puts b at 138.5.
    EXPECT_TRUE(isNear(a.getRect(), {38.5, 0, 80, 190}));
    EXPECT_TRUE(isNear(b.getRect(), {138.5, 0, 100, 100}));
}

TEST(Arranging, MirroringLeavesWhatIsLockedOrSpanned) {
    EditedBook book;
    const OvPageObject& free = book.add(2, "a", {10, 10, 30, 30});
    book.add(2, "b", {10, 50, 30, 30}).lockMove = true;
    book.addSpanned(2, "c");
    mirrorLayout(book.spread);
    // The distance of 10 from the left becomes the same distance from the right: 277 - 10 - 30 =
    // 237.
    EXPECT_EQ(free.getRect().x, 237);
    EXPECT_EQ(book.find(2, "b").getRect().x, 10);
    EXPECT_EQ(book.find(2, "c").getRect().x, 182);
}

TEST(Arranging, MirroringLeavesAPhotoThatFillsItsPageAndMovesALargerOne) {
    // On the left page a photo that fills it reaches from -13 to 285. Plain mirroring would put it
    // at 277 - 285 = -8 and bare a strip of 5 at the outer side, so it stays. The last photo is
    // larger, from -40 to 300, and moves to 277 - 300 = -23, where it still covers the page.
    const struct {
        int page;
        OvRect rect;
        double x;
    } cases[] = {{2, {-13, -13, 298, 216}, -13},
                 {3, {-8, -13, 298, 216}, -8},
                 {0, {-10, -13, 300, 216}, -10},
                 {2, {-40, -13, 340, 216}, -23}};
    for (const auto& [page, rect, x] : cases) {
        EditedBook book(makeBook(6), page);
        const OvPageObject& photo = book.add(page, "a", rect);
        mirrorLayout(book.spread);
        EXPECT_NEAR(photo.getRect().x, x, 0.01) << "page " << page;
    }
}

TEST(Arranging, MirroringKeepsWordsOnThePageWhereAPhotoReachesOverItsSide) {
    // The photo ends at 295, beyond the gutter at 282. Mirrored, it reaches from -18 to 27 and
    // hangs over the outer side instead.
    EditedBook book;
    OvPageObject& photo = book.add(2, "a", {250, 10, 45, 30});
    for (const TextAlignment end : {TextAlignment::left, TextAlignment::right}) {
        photo.setTextAlignment(end);
        // The first mirroring takes the photo to the left side, where the words must stand at its
        // right end to remain on the page; the second takes it back and the words go to the left
        // end. Where they stood before makes no difference.
        for (const TextAlignment inside : {TextAlignment::right, TextAlignment::left}) {
            mirrorLayout(book.spread);
            EXPECT_EQ(photo.getTextAlignment(), inside);
        }
    }
}

TEST(Arranging, MirroringPutsNoStickerOfATemplateOnTheWordsBelowAPhoto) {
    EditedBook book;
    OvPageObject& photo = book.add(2, "a", {50, 20, 100, 60});
    photo.setText("Anna");
    photo.setTextAlignment(TextAlignment::right);
    fitTextHeight(photo);
    // The sticker covers the lower left corner of the photo, away from the words at the right.
    // Mirrored, it lies at 217 to 237, over the right end of the photo at 227, which is where the
    // words would be if they kept their alignment.
    OvPageObject& sticker = book.add(2, "b", {40, 65, 20, 25});
    sticker.setEmbellishment(true);
    sticker.setTag(decorationTag, "1");
    bringCaptionsInside(book.document.getPage(2), book.document.getSafeRect(2));
    mirrorLayout(book.spread);
    EXPECT_FALSE(overlaps(sticker.getRotatedBounds(), photo.getTextAnchor(photo.getBoundingRect())));
}

TEST(Arranging, MirroringMovesNothingToAnotherDate) {
    const PageObjects::Diary::WeekPerPage week;
    PageObjects::CalendarGrid month;
    month.setRect({0, 100, 277, 90});
    // The casts give both entries the same pointer type; without them the type of the list could
    // not be deduced.
    for (const OvPageObject* calendar :
         {static_cast<const OvPageObject*>(&week), static_cast<const OvPageObject*>(&month)}) {
        EditedBook book;
        book.add(2, *calendar);
        const OvPageObject& name = book.add(2, makeText("Anna", {20, 150, 40, 10}));
        // Asked before the photo is added: a calendar and a name on it offer nothing that could be
        // aligned.
        EXPECT_FALSE(currentPageHasAlignable(book.spread));
        const OvPageObject& photo = book.add(2, "a", {10, -5, 30, 10});
        mirrorLayout(book.spread);
        // The name stands on a day, and mirroring would carry it to another one. The photo at the
        // top lies above the days and moves as usual, to 277 - 10 - 30 = 237.
        EXPECT_EQ(name.getRect().x, 20);
        EXPECT_EQ(photo.getRect().x, 237);
    }
}
