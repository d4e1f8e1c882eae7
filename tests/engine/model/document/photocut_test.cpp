/*
 * Checks how the visible part of a photo is chosen and recognised: a cut that comes from fitting
 * it into a place must be told from one the user made. The tests fill a page through coverPage and
 * fillRectTrimmed, then turn, scale or move the photo to another format and compare what is
 * visible. They share a book of one page, made anew for each test.
 */
#include "engine/model/document/photocut.h"

#include "engine/model/document/currentdocument.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/testbook.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"
#include "support/near.h"

using namespace Ov;

namespace {

class PhotoCut : public testing::Test {
protected:
    // The book has to stand first: members are made in this order and destroyed in the reverse
    // one, and working refers to the book.
    const std::unique_ptr<OvDoc> book = makeBook(1);
    const WorkingDocument working{*book};
};

}  // namespace

// A centred cut that leaves one direction whole, or nearly so, counts as the place's: 200 of 300
// at x 50 leaves 50 on both sides. At x 200 or 4 it is off centre, so it is the user's, and so is
// 180 x 120 in the middle, which cuts both directions.
TEST_F(PhotoCut, WhatTheUserHasCutOffIsToldFromWhatAPlaceHas) {
    const struct {
        const char* what;
        OvRect shown;
        bool isOwn;
    } cases[] = {{"whole", {0, 0, 300, 200}, false},
                 {"in a square place", {50, 0, 200, 200}, false},
                 {"in a flat place", {0, 40, 300, 120}, false},
                 {"in a square place with a frame", {50, 4, 200, 192}, false},
                 {"one person beside others", {200, 0, 100, 200}, true},
                 {"the person at the edge", {4, 0, 100, 200}, true},
                 {"without the feet", {0, 0, 300, 150}, true},
                 {"nor the hair", {0, 1, 300, 150}, true},
                 {"a closer look at the middle", {60, 40, 180, 120}, true}};
    for (const auto& [what, shown, isOwn] : cases) {
        OvPicture photo = makePhoto("x", {0, 0, 300, 200});
        photo.setSize(shown);
        EXPECT_EQ(hasOwnCrop(photo), isOwn) << what;
        EXPECT_EQ(roomWithoutPlace(photo).w, isOwn ? shown.w : 300) << what;
        photo.lockCrop = true;
        EXPECT_TRUE(hasOwnCrop(photo));
    }
}

TEST_F(PhotoCut, APageCutsAPhotoAtItsFootHoweverItIsTurned) {
    const OvRect page = book->getPageRectRelative(1, true);
    for (const int turn : {0, 90, 180, 270}) {
        const bool isAcross = turn % 180 == 90;
        OvPicture photo = makePhoto("x", isAcross ? OvRect(0, 0, 400, 300) : OvRect(0, 0, 300, 400));
        photo.setFineRotation(turn);
        coverPage(photo, [&] { photo.fillRectTrimmed(page, true); });
        EXPECT_TRUE(isNear(photo.getRotatedBounds(), page)) << turn;
        const OvRect whole = photo.getStoredRect(), shown = photo.getLocalRect();
        // Which edge of the photo lies at the top depends on the turn: at 90 it is the left one,
        // at 180 the bottom, at 270 the right.
        const double atTop = turn == 0     ? shown.y
                             : turn == 90  ? shown.x
                             : turn == 180 ? whole.h - shown.y - shown.h
                                           : whole.w - shown.x - shown.w;
        EXPECT_GT(atTop, 0) << turn;
        EXPECT_LE(atTop + 3, mostOffTop * std::max(whole.w, whole.h) + 0.01) << turn;
        for (const double size : {1.0, 0.3}) {
            photo.scale(size);
            EXPECT_FALSE(hasOwnCrop(photo)) << "it comes back in another place";
        }
    }
}

TEST_F(PhotoCut, APhotoTurnedOnItsPageAndBackIsSeenAsBefore) {
    const OvRect page = book->getPageRectRelative(1, true);
    for (const double proportion : {1.5, 4 / 3.0, 1.0, 0.75, 2 / 3.0}) {
        OvPicture photo = makePhoto("x", {0, 0, 100 * proportion, 100});
        photo.setBackground(true);
        coverPage(photo, [&] { photo.fillRectTrimmed(page, true); });
        const OvRect before = photo.getLocalRect();
        for (const int turn : {90, 180, 270, 0}) {
            turnInRoom(photo, turn);
            EXPECT_TRUE(isNear(roomOf(photo), page)) << proportion << " turned by " << turn;
        }
        // The turns end at 0, so the crop must equal the one taken before the first turn.
        EXPECT_TRUE(isNear(photo.getLocalRect(), before)) << proportion;

        const PageArea format = PageArea::of(*book, 1);
        PageArea larger = format;
        for (OvRect* rect : {&larger.safe, &larger.page, &larger.bleed}) *rect = scaled(*rect, 1.5);
        moveToArea(photo, format, larger);
        EXPECT_FALSE(hasOwnCrop(photo)) << proportion << " in another format";
        moveToArea(photo, larger, format);
        EXPECT_TRUE(isNear(photo.getLocalRect(), before)) << proportion;
    }
}
