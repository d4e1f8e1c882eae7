/*
 * Checks where photos, backgrounds, embellishments and spine text end up when they are trimmed,
 * resized, turned or moved to another page. The tests put objects at chosen millimetre positions,
 * run an operation and compare the rectangles afterwards. Positions count from the corner of the
 * margins, so a landscape A4 page with its bleed is {-13, -13, 303, 216} and the room within the
 * margins is {0, 0, 277, 190}. Page 0 is the cover.
 */
#include <gtest/gtest.h>

#include "engine/model/document/pagearea.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/testbook.h"
#include "support/near.h"

namespace {

/// Where a point of the photo, given as fractions of it, lies on the page.
Ov::Point placeOf(const OvPicture& photo, double across, double down) {
    // The fractions refer to the stored rect, but the photo turns about the centre of the shown
    // one. A trim moves that centre, so the content of a turned photo stays in place only if the
    // stored rect is shifted to match.
    const OvRect whole = photo.getStoredRect();
    const OvRect shown = photo.getRect();
    return Ov::rotatePoint({whole.x + across * whole.w, whole.y + down * whole.h}, photo.getRotation(),
                           {shown.x + shown.w / 2, shown.y + shown.h / 2});
}

TEST(ObjectPlacement, TrimmedPhotoKeepsItsContentInPlace) {
    const auto book = makeBook(1);
    for (const double rotation : {0, 90, 180, 270}) {
        for (const bool left : {true, false}) {
            SCOPED_TRACE(testing::Message() << rotation << (left ? " left" : " right"));
            OvPicture photo = makePhoto("a", {0, 0, 100, 60});
            photo.setFineRotation(rotation);
            // At 90 and 270 degrees the rect still has its unturned size, so it is swapped to get
            // what is seen: {0, 0, 100, 60} becomes {20, -20, 60, 100}.
            const bool upright = int(rotation) % 180 != 0;
            const OvRect before = upright ? photo.getRect().swapSizeAboutCentre() : photo.getRect();
            const Ov::Point mark = placeOf(photo, 0.3, 0.4);

            // 10 mm stick out on one side.
            OvRect area{before.x - 50, -100, before.w + 100, 300};
            // For that turned photo, seen from x 20 to 80, the area starts at 30 or ends at 70, so
            // 50 of the 60 mm remain either way.
            if (left) area = {before.x + 10, -100, 500, 300};
            if (!left) area.w = 50 + before.w - 10;
            book->trimObjectToRect(photo, area);

            const OvRect after = upright ? photo.getRect().swapSizeAboutCentre() : photo.getRect();
            expectNear(after, {before.x + (left ? 10 : 0), before.y, before.w - 10, before.h});
            EXPECT_NEAR(placeOf(photo, 0.3, 0.4).x, mark.x, 0.001);
            EXPECT_NEAR(placeOf(photo, 0.3, 0.4).y, mark.y, 0.001);
        }
    }
}

TEST(ObjectPlacement, WhatLiesInsideOutsideOrAskewIsNotTrimmed) {
    const auto book = makeBook(1);
    const OvRect rect{-20, 10, 100, 60};
    // The first area holds the whole photo, and the second begins at 200 while the photo ends at
    // 80. The third would cut off 20 mm at the left, but a photo at 45 degrees is left alone.
    for (const auto& [area, rotation] : std::vector<std::pair<OvRect, double>>{
             {{-50, 0, 500, 500}, 0}, {{200, 0, 50, 50}, 0}, {{0, 0, 500, 500}, 45}}) {
        OvPicture photo = makePhoto("a", rect);
        photo.setFineRotation(rotation);
        book->trimObjectToRect(photo, area);
        EXPECT_EQ(photo.getRect(), rect);
    }
}

TEST(ObjectPlacement, ResizedBookKeepsItsLayout) {
    auto book = makeBook(3);
    book->setExportSize(Ov::ExportSize::a4);
    EXPECT_FALSE(book->resize(Ov::ExportSize::a4));
    book->getPage(1).addObject(makePhoto("a", {0, 0, 277, 190}));
    OvPicture background = makePhoto("B", {-13, -13, 303, 216});
    background.setBackground(true);
    book->getPage(2).addObject(background);
    book->getPage(0).addObject(makePhoto("cover", {0, 0, 277, 190}));
    addSpannedPhoto(*book, 2, "s");

    EXPECT_TRUE(book->resize(Ov::ExportSize::a3));
    EXPECT_EQ(book->getDocType().getPageFormat().size, 1);
    EXPECT_EQ(book->getExportSize(), Ov::ExportSize::a3);
    // A photo that filled the margins still does, as far as its proportions allow.
    const OvRect photo = book->getPage(1).getObject(0)->getRect();
    // The width decides, as 400 / 277 = 1.444 is less than 277 / 190 = 1.458. The photo gets 274.4
    // mm high and is centred in the 277 mm there are.
    EXPECT_NEAR(photo.w, 400, 0.01);
    EXPECT_NEAR(photo.y + photo.h / 2, 277 / 2.0, 0.01);
    const OvRect cover = book->getPage(2).getObject(0)->getRect();
    EXPECT_LE(cover.x, -12.99);
    EXPECT_GE(cover.x + cover.w, 420 - 10 + 2.99);
    EXPECT_FALSE(book->realignSpanPartners());
    EXPECT_FALSE(book->repairSpans());
}

TEST(ObjectPlacement, OtherOrientationRefitsBackgrounds) {
    auto book = makeBook(1);
    OvPicture background = makePhoto("B", {-13, -13, 303, 216});
    background.setBackground(true);
    book->getPage(1).addObject(background);
    book->getPage(1).addObject(makePhoto("a", {0, 0, 27.7, 19}));
    book->changeOrientation(PageFormat::portrait);
    EXPECT_EQ(book->getPageRect(1).w, 210);
    const OvRect photo = book->getPage(1).getObject(1)->getRect();
    // The room within the margins is now 190 mm wide instead of 277, and 27.7 * 190 / 277 is 19.
    EXPECT_NEAR(photo.w, 19, 0.01);
    const OvRect cover = book->getPage(1).getObject(0)->getRect();
    EXPECT_LE(cover.x, -12.99);
    // Scaling by the same factor would leave the background 148 mm high, so it has to be fitted
    // anew to cover the page and its bleed.
    EXPECT_GE(cover.h, 297 + 5.99);
}

TEST(ObjectPlacement, OtherOrientationKeepsTheBackgroundsOfACoverApart) {
    auto book = makeBook(1);
    for (const int half : {-1, 0}) {
        OvPicture background = makePhoto("B", book->getPageRectRelative(half, true));
        background.setBackground(true);
        book->getPage(0).addObject(background);
    }
    book->changeOrientation(PageFormat::portrait);
    for (const int half : {-1, 0}) {
        SCOPED_TRACE(half);
        // The back was added first, so half -1 is object 0 and half 0 is object 1.
        expectNear(book->getPage(0).getObject(half + 1)->getRect(), book->getPageRectRelative(half, true));
    }
}

TEST(ObjectPlacement, EmbellishmentsKeepTheirProportionsAndTheEdgesThatTheyReach) {
    const auto from = makeBook(1), to = makeBook(1);
    to->changeOrientation(PageFormat::portrait);  // 210 by 297 mm
    // The corner and the sticker shrink by 190 / 277, from 40 to 27.44. The ribbon reaches both
    // sides and shrinks by 216 / 303, from 20 to 14.26. Its centre moves with the room within the
    // margins, 110 * 277 / 190 = 160.37, while edges on the bleed stay there.
    struct {
        const char* what;
        OvRect before, after;
    } const cases[] = {
        {"a ribbon across the page", {-13, 100, 303, 20}, {-13, 160.37 - 7.13, 216, 14.26}},
        {"a corner", {-13, -13, 40, 40}, {-13, -13, 27.44, 27.44}},
        {"a sticker", {118.5, 75, 40, 40}, {95 - 13.72, 138.5 - 13.72, 27.44, 27.44}},
        {"paper for the whole page", {-13, -13, 303, 216}, {-13, -13, 216, 303}},
    };
    for (const auto& [what, before, after] : cases) {
        OvPicture picture = makePhoto("e", before);
        picture.setEmbellishment(true);
        Ov::moveToPage(picture, {*from, 1}, {*to, 1});
        EXPECT_TRUE(isNear(picture.getRect(), after, 0.1)) << what;
    }
}

TEST(ObjectPlacement, SpineTextFollowsThePageCount) {
    auto book = makeBook(20);
    book->getPage(0).addObject(Ov::PageObjects::SpineText("Title", {0, 0, 1, 1}));
    // Gives the 1 by 1 mm text the place of the spine, which ends at x -10, the left edge of the
    // front cover.
    book->checkSpineAndMargins();
    const double width = book->getSpineWidth(0);
    ASSERT_GT(width, 0);
    expectNear(book->getSpineText()->getRect(), {-10 - width, 0, width, 190});
}

TEST(ObjectPlacement, TurnedPhotoTurnsOnEveryPage) {
    auto book = makeBook(3);
    for (const int page : {1, 3}) book->getPage(page).addObject(makePhoto("a", {50, 50, 90, 60}));
    book->getPage(2).addObject(makePhoto("b", {50, 50, 90, 60}));
    // The photo is found by its file, and the answer names the pages that changed.
    EXPECT_EQ(book->applyPhotoRotation("file:///photos/a.jpg", 90), (std::set<int>{1, 3}));
    EXPECT_EQ(book->getPage(3).getObject(0)->getQuarterRotation(), 90);
    EXPECT_EQ(book->getPage(2).getObject(0)->getQuarterRotation(), 0);
}

}  // namespace
