/*
 * Carries out drags on photos and texts of a test book and compares where the objects end up. Each
 * drag is built straight from a kind and its edges, without a search under the pointer, then
 * stepped and checked by rectangle, crop or rotation. A step gives the whole way since the press
 * in millimetres, so a later step replaces an earlier one. Objects are selected as they are added,
 * which is why a drag on one can move others.
 */
#include "engine/editing/drags/drag.h"

#include "engine/editing/drags/shownbook.h"
#include "engine/model/objects/picturefixture.h"

using namespace Ov;
using enum Edges;
using Kind = Hit::Kind;

namespace {

/// From (0, 0), so that a step names the way.
std::unique_ptr<Drag> grab(ShownBook& book, Kind kind, Edges handle = none, int index = 0,
                           bool snaps = false) {
    return makeDrag(book.spread, {{kind, 2, index, handle}, {}, ShownBook::zoom, snaps});
}

TEST(Drags, APhotoDraggedSlowlyIsHeldByALineAndLeavesItAgain) {
    ShownBook book;
    const OvPageObject& photo = book.add(2, "a", {5, 50, 60, 40});
    const auto drag = grab(book, Kind::body, none, 0, true);
    // Halves are exact in binary, so the limits of the hold are too: at -3 the photo would be at 2
    // and is drawn to 0, at -7 it would be at -2 and is still held, at -7.5 it comes free.
    for (double way = 0; way >= -7.5; way -= 0.5) {
        drag->step({way, 0});
        const bool isHeld = std::abs(5 + way) <= 2;  // four pixels from the safe area's edge
        EXPECT_NEAR(photo.getRect().x, isHeld ? 0 : 5 + way, 1e-9) << way;
        EXPECT_EQ(drag->getSnappedLines().size(), isHeld ? 1u : 0u) << way;
    }
}

TEST(Drags, BothPagesMoveAlikeAndWhatIsLockedStays) {
    ShownBook book;
    const OvPageObject& snapping = book.add(2, "a", {5, 50, 60, 40});
    const OvPageObject& facing = book.add(3, "b", {100, 70, 60, 40});
    OvPageObject& locked = book.add(3, "c", {30, 130, 20, 20});
    locked.lockMove = true;
    // Unsnapped, the first photo would come to x = 1, within two millimetres of the safe area's
    // edge, so the way grows from -4 to -5. The facing photo takes the corrected way too: 100 - 5
    // = 95.
    grab(book, Kind::body, none, 0, true)->step({-4, 7});
    EXPECT_TRUE(isNear(snapping.getRect(), {0, 57, 60, 40}));
    EXPECT_TRUE(isNear(facing.getRect(), {95, 77, 60, 40}));
    EXPECT_TRUE(isNear(locked.getRect(), {30, 130, 20, 20}));
}

TEST(Drags, CroppingStopsAtTenMillimetresAndAtThePhotosEdge) {
    const struct {
        Edges handle;
        Point way;
        OvRect shown;
    } cases[] = {
        {left, {5, 9}, {65, 50, 55, 40}},
        {left, {500, 0}, {110, 50, 10, 40}},
        {top | left, {-500, -500}, {40, 30, 80, 60}},
        {bottom | right, {500, 500}, {60, 50, 80, 60}},
        {bottom, {9, -500}, {60, 50, 60, 10}},
    };
    for (const auto& wanted : cases) {
        ShownBook book;
        const OvPageObject& photo = book.add(2, makeCroppedPhoto());
        const auto drag = grab(book, Kind::cropHandle, wanted.handle);
        // The last step alone has to count: 5 at the left edge gives 60 + 5 = 65, not 68. With 500
        // the right edge stays at 120 and the width stops at 10, hence x = 110.
        drag->step({3, 3});
        drag->step(wanted.way);
        EXPECT_TRUE(isNear(photo.getRect(), wanted.shown));
        EXPECT_TRUE(isNear(photo.getStoredRect(), {40, 30, 100, 80}));
    }
}

TEST(Drags, ATurnedPhotoStaysWhereItIsWhileItIsCropped) {
    ShownBook book;
    OvPageObject& photo = book.add(2, makeCroppedPhoto());
    photo.setFineRotation(30);
    const OvRect before = photo.getOutline().getBounds();
    // The way is turned with the photo, so it comes to 15 and 5 on the photo's own axes and the
    // crop goes from {20, 20, 60, 40} to {35, 25, 45, 35}.
    grab(book, Kind::cropHandle, top | left)->step(rotatePoint({15, 5}, 30));
    EXPECT_TRUE(isNear(photo.getLocalRect(), {35, 25, 45, 35}));
    EXPECT_TRUE(isNear(photo.getOutline().getBounds(), before));
}

TEST(Drags, PanningSlidesThePhotoUntilItsEdgeMeetsTheCrop) {
    ShownBook book;
    OvPageObject& photo = book.add(2, makeCroppedPhoto());
    photo.setFineRotation(90);
    const auto drag = grab(book, Kind::croppedArea);
    drag->step({0, 500});  // along the photo's own x
    EXPECT_TRUE(isNear(photo.getLocalRect(), {0, 20, 60, 40}));
    // Counted from the press, not from the stop at 0: the crop began at 20, so 5 back gives 25.
    drag->step({0, -5});
    EXPECT_TRUE(isNear(photo.getLocalRect(), {25, 20, 60, 40}));
    EXPECT_TRUE(isNear(photo.getRect(), {60, 50, 60, 40}));
}

TEST(Drags, EachSelectedPhotoOfThePageTurnsAsFarAsThePointerGoesRound) {
    ShownBook book;
    const OvPageObject& held = book.add(2, "a", {-30, 10, 60, 40});  // its middle lies below the press
    OvPageObject& other = book.add(2, "b", {100, 100, 60, 40});
    other.setFineRotation(300);
    const OvPageObject& facing = book.add(3, "c", {100, 100, 60, 40});
    // The middle of `held` is (0, 30), right below the press, and the pointer ends to the right of
    // it: a quarter turn. `other` goes from 300 past the full circle to 30.
    grab(book, Kind::rotateHandle)->step({20, 30});
    EXPECT_NEAR(held.getFineRotation(), 90, 1e-9);
    EXPECT_NEAR(other.getFineRotation(), 30, 1e-9);
    EXPECT_EQ(facing.getFineRotation(), 0);
}

TEST(Drags, ANarrowerTextGetsHigher) {
    ShownBook book;
    const OvPageObject& text = book.add(2, makeText("Some words that need a few lines", {10, 10, 200, 5}));
    grab(book, Kind::resizeHandle, right)->step({-180, 30});
    EXPECT_NEAR(text.getRect().w, 20, 1e-9);
    EXPECT_GT(text.getRect().h, 10);
}

TEST(Drags, BothHalvesOfAPhotoFollowEveryDragAlsoWhenOneIsShown) {
    for (const bool facing : {true, false}) {
        ShownBook book(2, facing);
        book.addSpanned(2, "a");
        for (const Kind kind :
             {Kind::cropHandle, Kind::croppedArea, Kind::resizeHandle, Kind::body, Kind::rotateHandle}) {
            // Copied anew for each kind, as the drags build on one another in the same book.
            const OvPage before = book.document.getPage(3);
            grab(book, kind, top | left)->step({12, 7});
            EXPECT_FALSE(book.document.getPage(3).hasSameContent(before)) << int(kind);
            EXPECT_TRUE(spansAreWhole(book.document)) << int(kind);
        }
    }
}

class PhotoHandles : public PictureTest {};

TEST_F(PhotoHandles, OnlyAFrameThatFollowsTheCropHasThemAndTheySizeBothHalves) {
    ShownBook book;
    OvPicture framed = makeCroppedPhoto();
    framed.setFrameType(kritterFrame);
    const OvPageObject& photo = book.add(2, framed);
    EXPECT_EQ(book.hit(book.pixel(140, 110, 6, 6)).kind, Kind::photoHandle);
    EXPECT_NE(book.hit(book.pixel(60, 50, 8, 8)).kind, Kind::cropHandle);

    book.document.spanObject(2, 0, false, false);
    grab(book, Kind::photoHandle, right)->step({25, 0});
    // The width gains twice the way, 100 + 2 * 25, while the part that shows keeps its place.
    EXPECT_NEAR(photo.getStoredRect().w, 150, 1e-6);
    EXPECT_TRUE(isNear(photo.getRect(), {60, 50, 60, 40}));
    EXPECT_TRUE(spansAreWhole(book.document));
}

TEST_F(PhotoHandles, APhotoInAnyOtherFrameIsCropped) {
    ShownBook book;
    OvPicture framed = makeCroppedPhoto();
    framed.setFrameType(wideFrame);
    book.add(2, framed);
    EXPECT_EQ(book.hit(book.pixel(60, 50, 8, 8)).kind, Kind::cropHandle);
    EXPECT_NE(book.hit(book.pixel(140, 110, 6, 6)).kind, Kind::photoHandle);
}

}  // namespace
