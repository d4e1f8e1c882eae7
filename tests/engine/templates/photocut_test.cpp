/*
 * Tests how photos are cropped: whether a crop is the user's own or merely what a place or page
 * made of the photo, and how much a page may take off the top. The first test sets crops by hand
 * on a photo of 300 by 200, the second lets a page trim a photo in four turns.
 */
#include "engine/templates/photocut.h"

#include "engine/templates/layouts.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

using namespace Ov;

TEST(PhotoCut, WhatTheUserHasCutOffIsToldFromWhatAPlaceHas) {
    const struct {
        const char* what;
        OvRect shown;
        bool isOwn;
    } cases[] = {{"whole", {0, 0, 300, 200}, false},
                 {"in a square place", {50, 0, 200, 200}, false},
                 {"in a flat place", {0, 40, 300, 120}, false},
                 {"in a square place with a frame", {50, 4, 200, 192}, false},
                 {"on a page, with its head", {0, 2, 300, 150}, false},
                 {"one person beside others", {200, 0, 100, 200}, true},
                 {"without the feet", {0, 0, 300, 150}, true},
                 {"a closer look at the middle", {60, 40, 180, 120}, true}};
    for (const auto& [what, shown, isOwn] : cases) {
        OvPicture photo = makePhoto("x", {0, 0, 300, 200});
        photo.setSize(shown);
        EXPECT_EQ(Template::hasOwnCrop(photo), isOwn) << what;
        // A crop made by a place is forgotten, so the full width of 300 returns, while the user's
        // own crop keeps its width.
        EXPECT_EQ(Template::roomWithoutPlace(photo).w, isOwn ? shown.w : 300) << what;
        photo.lockCrop = true;
        EXPECT_TRUE(Template::hasOwnCrop(photo));
    }
}

TEST(PhotoCut, APageCutsAPhotoAtItsFootHoweverItIsTurned) {
    const OvRect page(-3, -3, 303, 216);
    for (const int turn : {0, 90, 180, 270}) {
        const bool isAcross = turn % 180 == 90;
        OvPicture photo = makePhoto("x", isAcross ? OvRect(0, 0, 400, 300) : OvRect(0, 0, 300, 400));
        photo.setFineRotation(turn);
        photo.fillRectTrimmed(page, true);
        Template::keepHead(photo);
        EXPECT_TRUE(isNear(photo.getRotatedBounds(), page)) << turn;
        // Both rectangles are in the photo's own unturned directions, so the side that ends up on
        // top depends on the turn: at 90 it is the left one.
        const OvRect whole = photo.getStoredRect(), shown = photo.getLocalRect();
        const double atTop = turn == 0     ? shown.y
                             : turn == 90  ? shown.x
                             : turn == 180 ? whole.h - shown.y - shown.h
                                           : whole.w - shown.x - shown.w;
        EXPECT_GT(atTop, 0) << turn;
        // The page begins at -3, so another 3 of the photo are lost beyond the edge of the sheet.
        EXPECT_LE(atTop + 3, mostOffTop * std::max(whole.w, whole.h) + 0.01) << turn;
        EXPECT_FALSE(Template::hasOwnCrop(photo)) << "it comes back in another place";
    }
}
