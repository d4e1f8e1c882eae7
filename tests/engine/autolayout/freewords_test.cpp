/*
 * Checks how keepPhotosOffWords shrinks and moves photos that share a page with text. The photos
 * go onto the page before the texts, so photo i stays object i and can be measured against
 * photos[i]. Where a photo could not keep a good size, it is expected to stay exactly where it
 * was.
 */
#include "engine/autolayout/freewords.h"

#include "engine/model/testbook.h"
#include "engine/values/rects.h"

using namespace Ov;

TEST(FreeWords, PhotosStandBesideWhatTheUserHasWritten) {
    const auto book = makeBook(1);
    const OvRect safe = book->getSafeRect(1);
    const OvRect photos[] = {{safe.x + 10, safe.y + 10, 120, safe.h - 20},
                             {safe.x + 134, safe.y + 10, safe.w - 144, safe.h - 20}};
    const auto pageWith = [&](const std::vector<OvRect>& words) {
        OvPage page;
        for (const OvRect& photo : photos) page.addObject(makePhoto("x", photo));
        for (const OvRect& room : words) page.addObject(makeText("The day we arrived", room));
        keepPhotosOffWords(page, safe, false);
        return page;
    };
    // The photos begin 10 below the safe edge and end 10 above it, so a text 14 high reaches 4
    // into them. The top one, ending at x + 80, meets the first photo alone; the bottom one, from
    // 90 to 170, meets both.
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
    keepPhotosOffWords(page, safe, false);
    EXPECT_TRUE(encloses(safe, page.getObject(0)->getRect())) << "not just before the cut";
}
