/*
 * Exercises Template::lineUpFacing, which brings the photos of two facing pages to common top and
 * bottom edges. The tests build a left and a right page, pass them with the areas of pages 2 and
 * 3, and then measure the same two pages, which are changed in place. What is to be expected
 * therefore comes from literals or from rects taken before the call. Small tolerances separate
 * edges that really meet from edges that are merely close.
 */
#include "engine/templates/facingpages.h"
#include "engine/model/document/covering.h"

#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovtext.h"
#include "engine/templates/headroom.h"
#include "engine/templates/layouts.h"
#include "engine/values/rects.h"

using namespace Ov;

namespace {

class FacingPages : public testing::Test {
protected:
    static OvPage pageWith(const std::vector<OvRect>& photos) {
        OvPage page;
        for (const OvRect& rect : photos) page.addObject(PageObjects::PicturePlaceHolder(rect));
        return page;
    }
    // The mat becomes object 0 and the photos move up by one index, so tests with a mat read
    // photos from index 1 on. roomOfPhotos has to leave the mat out, or the distances measured
    // between the two would be zero.
    static void putMatBelow(OvPage& page, const OvRect& rect) {
        OvPicture mat("pkg://Embellishments/card-cream.png", rect, false);
        mat.resizeTo(rect);
        mat.setEmbellishment(true);
        page.insertObjectAtBottom(mat);
    }
    // With mayChangeLeft false the right page has to do all the moving.
    void lineUp(OvPage& left, OvPage& right, bool mayChangeLeft = true) const {
        Template::lineUpFacing({left, PageArea::of(*book, 2), mayChangeLeft},
                               {right, PageArea::of(*book, 3)});
    }

    const std::unique_ptr<OvDoc> book = makeBook(3);
};

TEST_F(FacingPages, EdgesThatNearlyMeetComeIntoOneLine) {
    // This photo runs from 50 to 150. "higher" runs from 45 to 155, 5 off at both ends, and has to
    // meet it; "much higher" is 15 off and has to be left alone. The column runs from 46 to 176,
    // so only its top is near enough.
    const OvRect photo(40, 50, 150, 100);
    const struct {
        const char* name;
        OvRect other;
        bool topsMeet, bottomsMeet;
    } cases[] = {{"higher", {40, 45, 165, 110}, true, true},
                 {"lower", {40, 53, 141, 94}, true, true},
                 {"a little farther up", {40, 47, 150, 100}, true, true},
                 {"a column beside a row", {40, 46, 60, 130}, true, false},
                 {"much higher", {40, 35, 195, 130}, false, false},
                 {"much lower", {40, 70, 90, 60}, false, false}};
    for (const auto& [name, rect, topsMeet, bottomsMeet] : cases) {
        for (const bool mayChangeLeft : {true, false}) {
            OvPage left = pageWith({photo});
            OvPage right = pageWith({rect});
            lineUp(left, right, mayChangeLeft);
            const OvRect a = *roomOfPhotos(left), b = *roomOfPhotos(right);
            EXPECT_EQ(std::abs(a.y - b.y) < 0.1, topsMeet) << name;
            EXPECT_EQ(std::abs(a.y + a.h - b.y - b.h) < 0.1, bottomsMeet) << name;
            // Where nothing meets, or the left page is fixed, its height must not change at all.
            // The right one may change by slightly more than 10, since "higher" has to go from 110
            // to 100 when it adapts alone.
            EXPECT_NEAR(a.h, photo.h, mayChangeLeft && topsMeet ? 10 : 1e-6) << name;
            EXPECT_NEAR(b.h, rect.h, topsMeet ? 10.1 : 1e-6) << name;
        }
    }
}

TEST_F(FacingPages, ABandAcrossThePageEndsWellInsideRatherThanNearlyMeet) {
    const auto area = [&](int index) { return PageArea::of(*book, index); };
    // The band reaches from -13 to 290, over both sides of the safe area, and is 8 off at top and
    // bottom. As the right page is fixed, the band itself must shrink from 100 to 84. Changing
    // only its height would leave x at -13 and fail below.
    OvPage left = pageWith({{-13, 45, 303, 100}});
    OvPage right = pageWith({{40, 53, 170, 84}});
    Template::lineUpFacing({left, area(2)}, {right, area(3), false});
    const OvRect band = *roomOfPhotos(left);
    EXPECT_NEAR(band.h, 84, 0.01);
    EXPECT_GE(band.x, 0);
    EXPECT_LE(band.x + band.w, area(2).safe.w);
}

TEST_F(FacingPages, PhotosStayFlushWithTheirTextsAndKeepTheirHeads) {
    OvText text;
    text.setRect({20, 160, 132, 30});
    const auto above = [&](const OvRect& rect) {
        OvPage page;
        page.addObject(makePhoto("x", rect));
        page.addObject(text);
        return page;
    };
    // The photos end at 128 and 133.5. To become equally high at an unchanged width of 132, photos
    // of different shapes must be cropped, and the check on the local y lets hardly any of that
    // come off the top.
    OvPage left = above({20, 40, 132, 88}), right = above({20, 34.5, 132, 99});  // 3:2 and 4:3
    lineUp(left, right);
    for (const OvPage* page : {&left, &right}) {
        const auto& photo = dynamic_cast<const OvPicture&>(*page->getObject(0));
        EXPECT_NEAR(photo.getRect().x, 20, 0.01);
        EXPECT_NEAR(photo.getRect().w, 132, 0.01);
        EXPECT_LT(photo.getLocalRect().y, 0.015 * photo.getStoredRect().h);
    }
    EXPECT_NEAR(left.getObject(0)->getRect().h, right.getObject(0)->getRect().h, 0.01);
}

TEST_F(FacingPages, GapsStayAndMatsFollow) {
    OvPage left = pageWith({{40, 50, 150, 100}});
    // The photos reach from 47 to 153 with gaps of 5, and the mat stands out by 8 all round.
    // Fitting them to 50 to 150 by plain scaling would make the gap about 4.7, which the tolerance
    // of 0.01 rejects.
    OvPage right = pageWith({{40, 47, 150, 50.5}, {40, 102.5, 72.5, 50.5}, {117.5, 102.5, 72.5, 50.5}});
    putMatBelow(right, {32, 39, 166, 122});
    lineUp(left, right, false);
    const OvRect photos = *roomOfPhotos(right), around = right.getObject(0)->getRect();
    EXPECT_NEAR(photos.y, 50, 0.01);
    EXPECT_NEAR(photos.y - around.y, 8, 0.01);
    EXPECT_NEAR(around.y + around.h - photos.y - photos.h, 8, 0.01);
    const OvRect first = right.getObject(1)->getRect(), second = right.getObject(2)->getRect();
    EXPECT_NEAR(second.y - first.y - first.h, 5, 0.01);
}

TEST_F(FacingPages, MatsStayOnThePage) {
    const OvRect safe = PageArea::of(*book, 3).safe;
    // The photos begin 12 inside the safe area and the mat 3 inside it. The right photo is 20
    // lower than the left one, so if it grew in proportion to match, its mat would pass the sides.
    const OvRect photos = grown(safe, -12);
    OvPage left = pageWith({{60, photos.y - 5, 120, photos.h + 10}});
    OvPage right = pageWith({{photos.x, photos.y + 5, photos.w, photos.h - 10}});
    putMatBelow(right, grown(*roomOfPhotos(right), 9));
    lineUp(left, right);
    const OvRect mat = right.getObject(0)->getRect();
    EXPECT_GE(mat.x, safe.x - 0.1);
    EXPECT_LE(mat.x + mat.w, safe.x + safe.w + 0.1);
    EXPECT_NEAR(roomOfPhotos(left)->h, roomOfPhotos(right)->h, 0.1);
}

TEST_F(FacingPages, RowsNearlyInLineComeIntoOneAndHeadsStayWhole) {
    const OvRect inside(40, 40, 100, 125);
    const struct {
        const char* name;
        OvRect photos;
        double wider;  // the photos, than their places
        bool getNarrower;
    } cases[] = {{"with room at their sides", inside, 1.08, false},
                 {"without", inside, 1, true},
                 {"to the paper's edge", PageArea::of(*book, 2).bleed, 1.08, false}};
    for (const auto& [name, photos, wider, getNarrower] : cases) {
        // Here gap is the y where the space between the two photos begins, so 100 and 102 put the
        // rows 2 apart while the outer edges agree. The init-captures copy structured bindings,
        // which a lambda can't capture by name before C++20.
        const auto column = [photos = photos, wider = wider](double gap) {
            OvPage page;
            for (const auto& [top, bottom] : {std::pair(photos.y, gap), {gap + 5, photos.y + photos.h}}) {
                const OvRect room(photos.x, top, photos.w, bottom - top);
                // At 1.08 the photo has 8 per cent of spare width to crop. A row growing from 60
                // to 61 high can use that up; without it the place must get narrower, or the head
                // would be cut.
                OvPicture photo = makePhoto("x", {0, 0, room.w * wider, room.h});
                giveRoom(photo, room);
                page.addObject(photo);
            }
            return page;
        };
        OvPage left = column(100), right = column(102);
        lineUp(left, right);
        EXPECT_NEAR(left.getObject(1)->getRect().y, right.getObject(1)->getRect().y, 0.01) << name;
        for (const OvPage* page : {&left, &right}) {
            EXPECT_EQ(roomOfPhotos(*page)->w < photos.w - 0.1, getNarrower) << name;
            for (const OvPageObject& object : page->objects())
                EXPECT_NEAR(dynamic_cast<const OvPicture&>(object).getLocalRect().y, 0, 0.1) << name;
        }
    }
}

TEST_F(FacingPages, PhotosKeepTheUsualMarginWhereTheFacingOnesAreHigher) {
    const OvRect safe = PageArea::of(*book, 3).safe;
    const OvRect widest = shrunk(safe, safe, Template::mostOfSafeArea);
    OvPage left = pageWith({{60, 50, 150, 105}});
    // Growing this photo from 100 to 105 in proportion would make it 5 per cent wider than the
    // margin allows, so the left one has to give way too.
    OvPage right = pageWith({{widest.x, 52.5, widest.w, 100}});
    lineUp(left, right);
    EXPECT_NEAR(roomOfPhotos(left)->h, roomOfPhotos(right)->h, 0.1);
    EXPECT_LE(roomOfPhotos(right)->w, widest.w + 0.1);
}

}  // namespace
