/*
 * Checks how photos are fitted to a page's bleed: one that reaches from top to bottom is centred
 * on the part of the page that is seen, and an upright background keeps its top.
 */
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
        // The two middles have to lie more than 1 apart, or the check below, exact to 0.01, could
        // not tell which one the photo is centred on.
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
    // The crop starts within the top 2% of the picture, and a second fit must not shift it.
    EXPECT_LT(upright.getLocalRect().y, 0.02 * upright.getStoredRect().h);
    fitBackgroundToPage(upright, *book, 1);  // as each layout does
    EXPECT_LT(upright.getLocalRect().y, 0.02 * upright.getStoredRect().h);
}
