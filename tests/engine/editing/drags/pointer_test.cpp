// What is found under the pointer, what is told of it, and what a press selects.
#include "engine/editing/drags/guides.h"
#include "engine/editing/drags/handles.h"
#include "engine/editing/drags/hover.h"
#include "engine/editing/drags/pointerselection.h"
#include "engine/editing/drags/shownbook.h"
#include "engine/image/image.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/objects/textheight.h"
#include "engine/settings/appsettings.h"
#include "engine/text/textstylecustom.h"
#include "engine/values/rects.h"
#include "support/sampleprojects.h"

using namespace Ov;
using enum Edges;
using Kind = Hit::Kind;
using Cursor = HoverFeedback::Cursor;

namespace {

HoverFeedback hover(const ShownBook& book, const Point& pixel) {
    return describeHover(book.spread, book.pages, pixel, book.hit(pixel, {.withTextAreas = true}));
}

TEST(Hits, ASelectedPhotoHasHandlesAndItsCroppedOffPartCanBePanned) {
    ShownBook book;
    // Makes room for text below the photo. Two of the points below lie on it, 6 pixels under the
    // lower edge; the one at x = 90 also lies on the middle handle, which wins while the photo is
    // selected.
    book.add(2, makeCroppedPhoto()).setBoundingRect({0, 0, 0, 8});
    const struct {
        Point pixel;
        Kind selected, unselected;
        Edges handle = none;
    } cases[] = {
        {book.pixel(80, 70), Kind::body, Kind::body},
        {book.pixel(60, 50, -5, -5), Kind::resizeHandle, Kind::none, top | left},
        {book.pixel(90, 90, 0, 6), Kind::resizeHandle, Kind::textArea, bottom},
        {book.pixel(70, 90, 0, 6), Kind::textArea, Kind::textArea},
        {book.pixel(120, 70, -5, 0), Kind::cropHandle, Kind::body, right},
        {book.pixel(90, 70, 0, -70), Kind::rotateHandle, Kind::none},
        {book.pixel(45, 35), Kind::croppedArea, Kind::none},
        {book.pixel(150, 35), Kind::none, Kind::none},
    };
    for (const auto& wanted : cases) {
        book.spread.selectIndex(2, 0);
        EXPECT_EQ(book.hit(wanted.pixel).kind, wanted.selected) << &wanted - cases;
        EXPECT_EQ(book.hit(wanted.pixel).handle, wanted.handle) << &wanted - cases;
        book.spread.clearSelection();
        EXPECT_EQ(book.hit(wanted.pixel).kind, wanted.unselected) << &wanted - cases;
    }
    // Nothing is selected here, so space alone turns a press on the body into panning. With
    // panning locked, the press finds nothing rather than falling back to the body.
    EXPECT_EQ(book.hit(book.pixel(80, 70), {.spaceDown = true}).kind, Kind::croppedArea);
    book.find(2, "a").lockMovingCroppedArea = true;
    EXPECT_EQ(book.hit(book.pixel(80, 70), {.spaceDown = true}).kind, Kind::none);
    book.find(2, "a").lockSelect = true;
    EXPECT_EQ(book.hit(book.pixel(80, 70)).kind, Kind::none);
}

TEST(Hits, WhatIsDrawnOfACropHandleCrops) {
    ShownBook book;
    const OvPageObject& photo = book.add(2, "a", {60, 50, 60, 40});
    int handles = 0;
    for (const Handle& handle : placeHandles(photo, book.pages.front())) {
        if (handle.kind != Kind::cropHandle) continue;
        ASSERT_TRUE(handle.image->isOk());
        ++handles;
        // Image pixels for each pixel on the screen. The image can be finer than the place it is
        // drawn into, so its coordinates are divided by this before the hit test.
        const double scale = handle.image->width() / handle.place.w;
        for (int y = 0; y < handle.image->height(); ++y) {
            for (int x = 0; x < handle.image->width(); ++x) {
                constexpr uint32_t opaque = 0xff2b3a47;  // the bar itself
                if (handle.image->row(y)[x] != opaque) continue;
                const Point at(handle.place.x + x / scale, handle.place.y + y / scale);
                EXPECT_EQ(book.hit(at).handle, handle.edges) << x << ", " << y;
                EXPECT_EQ(book.hit(at).kind, Kind::cropHandle) << x << ", " << y;
            }
        }
    }
    // Four corners and four sides. Without the count the test would also pass if no crop handle
    // were placed.
    EXPECT_EQ(handles, 8);
}

TEST(Hits, ADoubleClickOnATextIsForThatTextEvenWhereAHandleLies) {
    ShownBook book;
    book.add(2, makeCroppedPhoto()).setBoundingRect({0, 0, 0, 8});
    const Point hint = book.pixel(90, 90, 0, 6);
    EXPECT_EQ(book.hit(hint).kind, Kind::resizeHandle);
    EXPECT_EQ(book.hit(hint, {.isDoubleClick = true}).kind, Kind::textArea);
    // There is no text at this corner, so the double click still gets the handle.
    EXPECT_EQ(book.hit(book.pixel(60, 50, -5, -5), {.isDoubleClick = true}).kind, Kind::resizeHandle);

    ShownBook cover(0, false);
    cover.add(0, PageObjects::SpineText({0, 20, 12, 150}));
    // The photo has to be selected alone, since several selected objects have no sizing handles.
    cover.spread.clearSelection();
    cover.add(0, "a", {13, 50, 60, 40});
    // 6 pixels are 3 mm, so this is x = 10: left of the photo, which begins at 13, and within the
    // spine text, which ends at 12.
    const Point beside = cover.pixel(13, 70, -6, 0);
    EXPECT_EQ(cover.hit(beside).kind, Kind::resizeHandle);
    EXPECT_EQ(cover.hit(beside, {.withTextAreas = true, .isDoubleClick = true}).kind, Kind::textArea);
}

TEST(Hits, HandlesAreGrabbedInTheGreyAndAcrossTheGutterButBodiesAreNot) {
    ShownBook book;
    book.add(2, "a", {-13, -13, 295, 216});  // with the bleed, up to the gutter
    EXPECT_EQ(book.hit(book.pixel(-13, -13, -5, -5)).kind, Kind::resizeHandle);
    // What is shown of the page begins at -10, so this point is on the photo but a millimetre
    // outside the page, where a body can't be hit.
    EXPECT_EQ(book.hit(book.pixel(50, -11)).kind, Kind::none);
    // 282 is the gutter and 95 the photo's middle, -13 + 216 / 2. The point lies 3 mm into the
    // facing page, yet the hit names the page that the photo is on.
    const Hit beyond = book.hit(book.pixel(282, 95, 6, 0));
    EXPECT_EQ(beyond.kind, Kind::resizeHandle);
    EXPECT_EQ(beyond.page, 2);
}

TEST(Hits, SmallPhotosLoseTheirMiddleAndCropHandlesAndSeveralHaveNone) {
    ShownBook book;
    book.add(2, "a", {60, 50, 12, 100});
    // At 24 pixels the photo is too narrow for this handle and for the crop handles inside; the
    // outer corners remain.
    EXPECT_EQ(book.hit(book.pixel(60, 100, -5, 0)).kind, Kind::none);
    EXPECT_EQ(book.hit(book.pixel(60, 50, 8, 8)).kind, Kind::body);
    EXPECT_EQ(book.hit(book.pixel(60, 50, -5, -5)).kind, Kind::resizeHandle);
    book.add(3, "b", {60, 50, 60, 40});
    EXPECT_EQ(book.hit(book.pixel(60, 50, -5, -5)).kind, Kind::none);
    // Turning is still offered for several. The handle is 70 pixels above the photo's middle (66,
    // 100), which on so high a photo is inside it: y = 65 lies between 50 and 150.
    EXPECT_EQ(book.hit(book.pixel(66, 100, 0, -70)).kind, Kind::rotateHandle);
}

void showPageNumbers(const ShownBook& book) {
    // A copy, so nothing changes until it is handed back at the end. The book can be const because
    // it merely refers to its document.
    PageObjects::PageNumber numbering = book.document.getDocType().getPageNumbering();
    numbering.allowed = numbering.enabled = true;
    numbering.position = PageNumberPosition::BottomCorner;
    numbering.preText = "Page ";
    book.document.getDocType().setPageNumbering(numbering);
}

TEST(Hits, ThePageNumberIsHitWhereItIsDrawn) {
    ShownBook book;
    showPageNumbers(book);
    const double gap = AppSettings::getInstance().getMarginBetweenPageNumberAndSafeAreaBorder();
    EXPECT_EQ(book.hit(book.pixel(gap + 2, 189 - gap), {.isDoubleClick = true}).kind, Kind::pageNumber);
    // At the same height but away from the corner: the rest of the line doesn't count as the
    // number.
    EXPECT_EQ(book.hit(book.pixel(100, 189 - gap), {.isDoubleClick = true}).kind, Kind::none);
}

TEST(Hits, WordsBelowTheLowestPhotoOfATemplateStandAboveThePageNumber) {
    ShownBook book;
    showPageNumbers(book);
    // The photo ends at 8 + 174 = 182, so its words have to share the few millimetres below it
    // with the page number.
    OvPageObject& photo = book.add(3, "a", {8, 8, 261, 174});  // as templates fill the safe area
    photo.setText("14 July");
    fitTextHeight(photo);
    const OvRect words = photo.getTextAnchor(photo.getBoundingRect());
    const Point lastLetter = book.pages.back().toPixel({words.x + words.w - 1, words.y + words.h / 2});
    EXPECT_EQ(book.hit(lastLetter, {.withTextAreas = true, .isDoubleClick = true}).kind, Kind::textArea);
}

TEST(Hits, ADoubleClickOnADaysNumberIsForTheTextOfThatDayWhetherItHasAPhotoOrNot) {
    const TestBook installsProducts;
    ShownBook book(2, false, samples::makeProduct("Calendar::MonthPerPage", {})->createDocument());
    const OvPage& month = book.document.getPage(2);
    const PageObjects::CalendarGrid& grid = *PageObjects::findGrid(month);
    const PageObjects::DayLayout layout(grid, book.document.getStyleSheet());
    const auto [day, number] = grid.getCellRect(2, 3);
    const Point onNumber = centreOf(layout.numberIn(day));
    const Point pixel = book.pixel(onNumber.x, onNumber.y);
    const auto expectTextOfTheDay = [&] {
        const Hit hit = book.hit(pixel, {.withTextAreas = true, .isDoubleClick = true});
        ASSERT_EQ(hit.kind, Kind::textArea);
        // The tag's value starts with the day, so the part before the slash has to match the
        // number in the cell.
        EXPECT_EQ(month.getObject(hit.object)->getTagTable().find("Date")->value.BeforeFirst('/'),
                  wxString::Format("%d", number.value()));
    };
    expectTextOfTheDay();

    const int place = book.hit(pixel).object;
    // A failed ASSERT in the lambda leaves the lambda alone and the test goes on, so the index is
    // checked again before the photo is put in its place.
    ASSERT_GE(place, 0);
    OvPicture photo = makePhoto("a", day);
    photo.setObjectType(ObjectType::day);
    book.document.getPage(2).replaceObject(place, photo, false);
    book.spread.selectIndex(2, place);  // by the first click
    expectTextOfTheDay();
    // At the left edge, halfway down and away from the number, the same double click meets the
    // photo.
    EXPECT_EQ(book.hit(book.pixel(day.x + 2, day.y + day.h / 2), {.isDoubleClick = true}).kind, Kind::body);
}

TEST(Hits, PlaceholdersAlwaysTakeAPhotoAndPhotosInReplaceMode) {
    ShownBook book;
    book.add(2, "a", {0, 0, 60, 40});
    const OvPageObject& slot = book.add(2, PageObjects::PicturePlaceHolder({100, 0, 60, 40}));
    for (const bool replaces : {false, true}) {
        // Alt turns the setting round, so this gives the wanted mode whatever the setting is: with
        // replace mode on, Alt counts as held when `replaces` is false.
        book.spread.setAltDrag(replaces != AppSettings::getInstance().getReplaceMode());
        EXPECT_EQ(replaceTargetAt(book.spread, book.pages[0], book.pixel(30, 20), false), replaces ? 0 : -1);
        EXPECT_EQ(replaceTargetAt(book.spread, book.pages[0], book.pixel(130, 20), false), 1);
        // Objects in the last list are no targets, not even a placeholder.
        EXPECT_EQ(replaceTargetAt(book.spread, book.pages[0], book.pixel(130, 20), false, {&slot}), -1);
    }
}

TEST(Hover, TheSizingCursorTurnsWithThePhoto) {
    const std::pair<double, Cursor> cases[] = {{0, Cursor::northEastSouthWest},
                                               {45, Cursor::westEast},
                                               {90, Cursor::northWestSouthEast},
                                               {-30, Cursor::northSouth},
                                               {330, Cursor::northSouth}};
    for (const auto& [rotation, cursor] : cases) {
        ShownBook book;
        book.add(2, "a", {60, 50, 60, 40}).setFineRotation(rotation);
        // The corner is at (120, 50). A point just outside it is turned about the photo's middle
        // (90, 70), so it stays on the handle. At -30 the diagonal ends up 15 degrees from
        // upright, closer to north-south than to a diagonal, and that cursor is shown.
        const Point topRight = rotatePoint({123, 47.5}, rotation, {90, 70});
        EXPECT_EQ(hover(book, book.pixel(topRight.x, topRight.y)).cursor, cursor) << rotation;
    }
}

TEST(Hover, TextsTooSmallToReadAreShownInTheTooltip) {
    const struct {
        double size;
        wxString text, toolTip;
    } cases[] = {
        {10, "Short", "Double-click to edit text"},
        {9.5, "Short", "Short"},
        {8, "0123456789\n0123456789012345678901234567", "0123456789\n012345678901234..."},
    };
    // At this zoom 10 counts as readable and 9.5 doesn't. A long text is cut: its first line stays
    // whole, and of the 28 characters in the second, 15 remain before the dots.
    for (const auto& wanted : cases) {
        ShownBook book;
        book.add(2, makeText(wanted.text, {10, 10, 100, 20}))
            .setTextStyle(std::make_shared<TextStyleCustom>(TextStyleDef(
                "", "", "Arial", wanted.size, "Regular", false, false, {}, 0, TextAlignment::left, true)));
        EXPECT_EQ(hover(book, book.pixel(50, 20)).toolTip, wanted.toolTip);
    }
}

TEST(Hover, TheUnsafeAreaLiesOutsideOfTheMarginsAsTheyAreDrawn) {
    // Pages 2 and 3 mirror each other, with 10 mm at the outer edge and 5 at the gutter. Of the
    // 292 mm shown, page 2 is safe up to 292 - 5 = 287 and page 3 up to 292 - 10 = 282.
    const struct {
        int page;
        double firstSafe, lastSafe;  // millimetres from the left edge of what is shown, or from the spine
    } cases[] = {{2, 10, 287}, {3, 5, 282}, {-1, 10, 287}, {0, 10, 287}};
    for (const auto& wanted : cases) {
        ShownBook book(wanted.page, false);
        // On page 0 the spine is shown first, so the distances count from its far side.
        const double spine = wanted.page == 0 ? book.document.getSpineWidth(0) : 0;
        const auto isUnsafe = [&](double x) {
            return isInUnsafeArea(book.spread, book.pages[0], {50 + (spine + x) * ShownBook::zoom, 200});
        };
        EXPECT_TRUE(isUnsafe(wanted.firstSafe - 1) && isUnsafe(wanted.lastSafe + 1)) << wanted.page;
        // -1 is off the page, or on the spine for page 0, and neither counts as unsafe.
        EXPECT_FALSE(isUnsafe(wanted.firstSafe + 1) || isUnsafe(wanted.lastSafe - 1) || isUnsafe(-1))
            << wanted.page;
        EXPECT_EQ(hover(book, {300, 200}).toolTip,
                  wanted.page > 0 ? "" : "Double-click to set cover background colour");
    }
}

TEST(Presses, ShiftAddsAndMarksForTakingOutAndAPlainPressKeepsOnlyAGroupThatItHits) {
    ShownBook book;
    book.add(2, "a", {0, 0, 60, 40});
    book.addSpanned(2, "b");
    book.spread.clearSelection();
    const auto press = [&](const Point& pixel, bool shift) {
        return selectAtPress(book.spread, book.hit(pixel), objectAt(book.spread, book.pages[0], pixel), shift,
                             false);
    };
    const auto count = [&] { return book.spread.getSelection().countSelected(); };
    const Point a = book.pixel(20, 20), b = book.pixel(220, 120);
    EXPECT_TRUE(press(a, false).drag.isBodyHit());
    EXPECT_EQ(press(b, true).deselectOnRelease, -1);
    // The photo and both halves of the spanned one. The plain press on `a` keeps them, as `a` is
    // among them.
    EXPECT_EQ(count(), 3);
    press(a, false);
    EXPECT_EQ(count(), 3);
    // The press on a selected object merely names it for the release. Taking it out then takes its
    // other half too, which leaves `a`.
    deselectObject(book.spread, 2, press(b, true).deselectOnRelease);
    EXPECT_EQ(count(), 1);
    // `b` is no longer selected, so a plain press puts its two halves in the place of `a`.
    press(b, false);
    EXPECT_EQ(count(), 2);
    EXPECT_EQ(press({5, 5}, false).drag.kind, Kind::none);
    EXPECT_EQ(count(), 0);
}

TEST(Presses, ABackgroundIsSelectedButOnlyPanned) {
    ShownBook book;
    book.add(2, makeCroppedPhoto()).setBackground(true);
    for (const bool space : {false, true}) {
        const Hit hit = book.hit(book.pixel(80, 70), {.spaceDown = space});
        EXPECT_EQ(selectAtPress(book.spread, hit, 0, false, space).drag.kind,
                  space ? Kind::croppedArea : Kind::none);
    }
    // The reminder is about a selected background, so getting it shows that the presses left the
    // photo selected.
    remindOfSelectedBackground(book.spread, 2);
    EXPECT_EQ(book.reminders, std::vector<wxString>{"/Canvas/SelectBackgroundDontAsk"});
}

TEST(Bands, TheyTakeBothHalvesButNoBackgroundAndNothingLocked) {
    ShownBook book;
    book.add(2, "background", {-10, -10, 297, 210}).setBackground(true);
    book.add(2, "locked", {150, 60, 20, 20}).lockSelect = true;
    book.add(2, "beside", {0, 0, 20, 20});
    book.addSpanned(2, "across");
    // Drawn from the lower right to the upper left. `across` begins at 282 - 100 = 182 and the
    // band ends at 200, so touching is enough, and the half on page 3 is taken though the band
    // doesn't reach that page.
    updateBandSelection(book.spread, book.pages, rectBetween(book.pixel(200, 70), book.pixel(100, 55)));
    EXPECT_EQ(book.spread.getSelection(2).members(), std::set{3});
    EXPECT_EQ(book.spread.getSelection(3).members(), std::set{0});
}

TEST(Guides, TheyAreDroppedMovedAndDraggedAwayAndEachMarksTheProject) {
    ShownBook book;
    OvDoc& document = book.document;
    const auto drop = [&](const Point& pixel, bool isNew) {
        // Cleared first, so that the result tells of this drop alone.
        document.setModified(false);
        dropGuide(document, nearestPage(book.pages, pixel), pixel, false, isNew);
        return document.isModified();
    };
    EXPECT_FALSE(drop({100, 20}, true)) << "let go above the page";
    EXPECT_TRUE(drop(book.pixel(40, 50), true));
    // Dropped on the first page but found on the second at the same 40: guides belong to the
    // document, not to a page.
    ASSERT_EQ(book.hit(book.pages[1].toPixel({40, 9}), {.withGuides = true}).kind, Kind::verticalGuide);
    EXPECT_TRUE(drop(book.pages[1].toPixel({70, 50}), false));
    ASSERT_EQ(document.getVerticalGuides().size(), 1u);
    EXPECT_NEAR(document.getVerticalGuides()[0].position, 70, 1e-9);
    EXPECT_EQ(book.hit(book.pixel(70, 9)).kind, Kind::none) << "while they aren't shown";
    ASSERT_EQ(book.hit(book.pixel(70, 9), {.withGuides = true}).kind, Kind::verticalGuide);
    // x = 20 is left of the first page, which begins at 50, and letting go there removes the
    // guide.
    EXPECT_TRUE(drop({20, 100}, false));
    EXPECT_TRUE(document.hasNoGuides());
}

}  // namespace
