/*
 * Checks the card that is laid as one more object at the bottom of a page when its photos have too
 * few pixels for their size. The fixture writes one small JPEG file, and photoWith() sets its
 * resolution by the width it is given on the page. The tests add the card with
 * putSmallPhotosOnCard() or through whole layout runs and then mostly count objects. Some feed the
 * result of a run to the next one, where the card must be neither doubled nor moved.
 */
#include "engine/autolayout/albumcard.h"

#include <wx/filename.h>

#include "engine/autolayout/layoutrun.h"
#include "engine/model/document/covering.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/templates/facingpages.h"
#include "engine/values/rects.h"
#include "installedcontent.h"
#include "lists.h"
#include "support/photos.h"

using namespace Ov;

namespace {

class AlbumCard : public testing::Test {
protected:
    AlbumCard() {
        installContent();
        photos::save(path, photos::makeJpeg({.width = 640, .height = 480}));
    }
    ~AlbumCard() override {
        wxRemoveFile(path);
        // CreateTempFileName() creates a file itself, and the photo lies beside it with .jpg
        // appended, so there are two files to remove.
        wxRemoveFile(path.BeforeLast('.'));
    }

    OvPicture photoWith(double dpi) const {
        // 640 pixels at 200 dpi are 3.2 inches or 81.28 mm, and at 140 dpi about 116 mm: the lower
        // the resolution, the larger the photo.
        OvPicture photo("file://" + path, 640 / dpi * 25.4, false);
        photo.setCanBePlaceholder(true);
        return photo;
    }

    const wxString path = wxFileName::CreateTempFileName("card") + ".jpg";
    std::unique_ptr<OvDoc> book = makeBook(1);
};

TEST_F(AlbumCard, LiesBelowPhotosThatHaveNoPixelsForMore) {
    for (const auto& [dpi, hasCard] :
         std::map<double, bool>{{300, false}, {200, true}, {140, true}, {110, true}}) {
        OvPage page;
        page.addObject(photoWith(dpi));
        putSmallPhotosOnCard(page, *book, 1);
        EXPECT_EQ(page.getObjectCount(), hasCard ? 2 : 1) << dpi;
    }
    OvPage gone;
    gone.addObject(makePhoto('a', {30, 40, 90, 60}));
    putSmallPhotosOnCard(gone, *book, 1);
    EXPECT_EQ(gone.getObjectCount(), 1);
}

TEST_F(AlbumCard, ReachesWellBeyondItsPhotosAlsoWhenThoseOfTheFacingPageAreHigher) {
    const auto area = PageArea::of(*book, 2);
    const auto rowOfThree = [&](double width) {
        OvPage page;
        // Centres are width + 5 apart, which leaves gaps of 5, and the height is three quarters of
        // the width.
        for (const int place : {-1, 0, 1}) {
            OvPicture photo = photoWith(200);
            const Point middle = centreOf(area.safe);
            photo.fitToRect(
                {middle.x + place * (width + 5) - width / 2, middle.y - width * 3 / 8, width, width * 3 / 4});
            page.addObject(photo);
        }
        return page;
    };
    // In a safe area 270 wide the row takes 3 * 83.7 + 10 = 261.1 and leaves 4.45 on each side.
    // With a page width of 280 the test asks for 11.1, so the photos have to be drawn in to pass.
    OvPage page = rowOfThree(0.31 * area.safe.w);
    putSmallPhotosOnCard(page, *book, 2);
    ASSERT_EQ(page.getObjectCount(), 4);
    // Zero stands for the page alone. The later rounds go on with the page as the one before left
    // it.
    for (const double facingWidth : {0.0, 0.31, 0.33}) {
        OvPage facing = rowOfThree(facingWidth * area.safe.w);
        if (facingWidth > 0) Template::lineUpFacing({page, area}, {facing, area, false});
        const OvRect photos = *roomOfPhotos(page);
        const double margin = 0.04 * area.page.w - 0.1;
        EXPECT_GE(photos.x - area.safe.x, margin) << facingWidth;
        EXPECT_GE(area.safe.x + area.safe.w - photos.x - photos.w, margin) << facingWidth;
    }
}

TEST_F(AlbumCard, GoesBeforeAnotherOneComesAndAScrapbookKeepsItsMats) {
    OvPage page;
    page.addObject(photoWith(140));
    putSmallPhotosOnCard(page, *book, 1);
    // The card is recognised when it lies straight. Turned by 1.5 degrees it counts as a mat and
    // stays.
    for (const double degrees : {0.0, -1.5}) {
        OvPage again = page;
        again.getObject(0)->setFineRotation(degrees);
        takeCardAway(again);
        EXPECT_EQ(again.getObjectCount(), degrees == 0 ? 1 : 2);
    }
}

TEST_F(AlbumCard, IsNotForPhotosWhosePixelsDontMatterToTheUser) {
    OvPage page;
    for (int i = 0; i < 2; ++i) page.addObject(photoWith(200));
    PageList pages;
    pages.push_back(page);
    LayoutOptions options;
    options.allPages = true;
    options.kind = LayoutOptions::Kind::ace;
    LayoutProgress progress;
    for (const bool resizeLowRes : {true, false}) {
        options.resizeLowRes = resizeLowRes;
        PageList laidOut = layOutPages(pages, *book, options, progress);
        EXPECT_EQ(laidOut.at(0).getObjectCount(), resizeLowRes ? 3 : 2);
        EXPECT_EQ(laidOut.at(0).countPictures(false, true, false), 2);
        laidOut = layOutPages(laidOut, *book, options, progress);
        EXPECT_EQ(laidOut.at(0).getObjectCount(), resizeLowRes ? 3 : 2) << "another card";
    }
}

TEST_F(AlbumCard, StaysAsItIsWhenItIsLocked) {
    PageList pages;
    pages.push_back({});
    pages.at(0).addObject(photoWith(140));
    putSmallPhotosOnCard(pages.at(0), *book, 1);
    // The reference points into pages, so it isn't used any more once the loop replaces them.
    OvPageObject& card = *pages.at(0).getObject(0);
    card.lockMove = card.lockDelete = true;
    const OvRect before = card.getRect();
    LayoutProgress progress;
    for (const int visit : {1, 2}) {
        pages = layOutPages(pages, *book, {.allPages = true, .resizeLowRes = true}, progress);
        ASSERT_EQ(pages.at(0).getObjectCount(), 2) << visit;
        EXPECT_TRUE(pages.at(0).getObject(0)->lockDelete);
        EXPECT_EQ(pages.at(0).getObject(0)->getRect(), before);
    }
}

TEST_F(AlbumCard, MakesNoRoomForItselfAtTheCostOfALockedPhoto) {
    OvPicture locked = photoWith(140);
    locked.setRect({5, 5, locked.getRect().w, locked.getRect().h});
    locked.lockMove = true;
    PageList pages;
    pages.push_back({});
    pages.at(0).addObject(locked);
    LayoutProgress progress;
    // At 140 dpi a photo gets a card in the tests above. Here there must be none, since this one
    // can't be moved away from its corner.
    pages = layOutPages(pages, *book, {.allPages = true, .resizeLowRes = true}, progress);
    ASSERT_EQ(pages.at(0).getObjectCount(), 1);
    EXPECT_EQ(pages.at(0).getObject(0)->getRect(), locked.getRect());
}

}  // namespace
