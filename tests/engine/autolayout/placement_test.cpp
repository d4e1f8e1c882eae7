#include "engine/autolayout/placement.h"

#include "engine/model/document/shownpages.h"
#include "engine/model/testbook.h"
#include "engine/values/rects.h"

using namespace Ov;

TEST(Placement, StripsBesideAPhotoAsHighAsThePageAreSeenAlike) {
    const auto book = makeBook(3);
    for (const int index : {2, 3}) {
        const OvRect bleed = book->getPageRectRelative(index, true);
        const double middle = centreOf(bleed).x;
        const double seenMiddle = centreOf(findSeenPart(*book, index)).x;
        ASSERT_GT(std::abs(seenMiddle - middle), 1);
        for (const bool reachesEdges : {true, false}) {
            const double margin = reachesEdges ? 0 : 20;
            OvPage page;
            page.addObject(makePhoto("x", {middle - 60, bleed.y + margin, 120, bleed.h - 2 * margin}));
            evenOutStrips(page, *book, index);
            EXPECT_NEAR(centreOf(page.getObject(0)->getRect()).x, reachesEdges ? seenMiddle : middle, 0.01);
        }
    }
}

TEST(Placement, APhotoAsTheBackgroundKeepsItsHead) {
    const auto book = makeBook(1);
    const OvRect bleed = book->getPageRectRelative(1, true);
    OvPicture upright = makePhoto("x", {0, 0, 60, 80});
    upright.setBackground(true);
    fitBackgroundToPage(upright, *book, 1);
    EXPECT_NEAR(upright.getRect().h, bleed.h, 0.01);
    EXPECT_LT(upright.getLocalRect().y, 0.02 * upright.getStoredRect().h);
    fitBackgroundToPage(upright, *book, 1);  // as each layout does
    EXPECT_LT(upright.getLocalRect().y, 0.02 * upright.getStoredRect().h);
}

TEST(Placement, PhotosStandBesideWhatTheUserHasWritten) {
    const auto book = makeBook(1);
    const OvRect safe = book->getSafeRect(1);
    const OvRect photos[] = {{safe.x + 10, safe.y + 10, 120, safe.h - 20},
                             {safe.x + 134, safe.y + 10, safe.w - 144, safe.h - 20}};
    const auto pageWith = [&](const std::vector<OvRect>& words) {
        OvPage page;
        for (const OvRect& photo : photos) page.addObject(makePhoto("x", photo));
        for (const OvRect& room : words) page.addObject(makeText("The day we arrived", room));
        keepPhotosOffWords(page, safe);
        return page;
    };
    const OvRect top{safe.x, safe.y, 80, 14}, bottom{safe.x + 90, safe.y + safe.h - 14, 80, 14},
        middle{safe.x + 90, safe.y + safe.h / 2, 80, 14};
    for (const std::vector<OvRect>& words :
         {std::vector{top}, std::vector{bottom}, std::vector{top, bottom}}) {
        const OvPage page = pageWith(words);
        for (const int photo : {0, 1}) {
            const OvRect room = page.getObject(photo)->getRect();
            EXPECT_GT(room.w, 0.7 * photos[photo].w);
            EXPECT_NEAR(room.w / room.h, photos[photo].w / photos[photo].h, 0.01);
            for (const OvRect& each : words) EXPECT_FALSE(overlaps(room, each));
        }
    }
    for (const std::vector<OvRect>& words : {std::vector<OvRect>{}, std::vector{middle}})
        EXPECT_EQ(pageWith(words).getObject(0)->getRect(), photos[0]) << "it would get too small";

    OvPage page;
    page.addObject(makePhoto("x", book->getPageRectRelative(1, true)));
    page.addObject(makeText("The day we arrived", bottom));
    keepPhotosOffWords(page, safe);
    EXPECT_TRUE(encloses(safe, page.getObject(0)->getRect())) << "not just before the cut";
}
