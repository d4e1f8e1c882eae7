/*
 * Checks what happens to a picture's photo, crop and frame when it is resized, filled into a
 * place, framed, hit or cut at the spine. Three rectangles matter throughout: the whole photo, the
 * crop within it, and the rectangle in which the crop shows on the page. Most tests start from the
 * fixture's cropped picture, change it in one way, compare the rectangle with a calculated one and
 * then let expectSound check photo and crop. Handles and points of a picture share one numbering,
 * so that 8 - i lies opposite i.
 */
#include <cmath>

#include "engine/model/objects/picturefixture.h"
#include "engine/values/rects.h"

namespace {

// The whole photo, including what the crop hides.
OvRect photoOf(const OvPicture& picture) {
    return picture.getStoredRect();
}

/// Whatever happens to a picture, its photo isn't distorted and covers what shows of it.
void expectSound(const OvPicture& picture, const wxString& what) {
    const OvRect photo = photoOf(picture);
    const OvRect crop = picture.getLocalRect();
    EXPECT_NEAR(photo.w / photo.h, 1.5, 1e-3) << what;
    EXPECT_TRUE(crop.x >= 0 && crop.y >= 0 && crop.x + crop.w <= photo.w + 0.01 &&
                crop.y + crop.h <= photo.h + 0.01)
        << what << ": " << crop.toText() << " of " << photo.toText();
}

/// Where a corner or the middle of a side lies on the page; numbered row by row.
Ov::Point pointOf(const OvPicture& picture, int number) {
    const OvRect rect = picture.getRect();
    return Ov::rotatePoint({rect.x + number % 3 * rect.w / 2, rect.y + number / 3 * rect.h / 2},
                           picture.getRotation(), {rect.x + rect.w / 2, rect.y + rect.h / 2});
}

using enum Ov::Edges;
// In the order of pointOf. The centre, number 4, has no handle, and the loops leave it out.
constexpr Ov::Edges handles[] = {top | left, top,           top | right, left,          none,
                                 right,      bottom | left, bottom,      bottom | right};

}  // namespace

TEST_F(PictureTest, TheCropStaysOnThePhoto) {
    const struct {
        // The photo is 120 by 80. A crop beside it or with a negative size is dropped for the
        // whole photo. One that ends at 120.005 is left alone, one that ends at 120.02 is cut to
        // the edge, and a start a hair below 0 becomes 0.
        OvRect crop, clamped;
        bool changed;
    } cases[] = {
        {{10, 10, 50, 50}, {10, 10, 50, 50}, false},      {{130, 10, 50, 50}, {0, 0, 120, 80}, true},
        {{10, 10, -1, 50}, {0, 0, 120, 80}, true},        {{20, 0, 100.005, 80}, {20, 0, 100.005, 80}, false},
        {{20, 0, 100.02, 80.02}, {20, 0, 100, 80}, true}, {{-1e-12, 5, 50, 50}, {0, 5, 50, 50}, false},
    };
    for (const auto& c : cases) {
        OvPicture picture = croppedPicture();
        picture.setSize(c.crop);
        EXPECT_EQ(picture.getLocalRect(), c.clamped) << c.crop.toText();
    }
}

TEST_F(PictureTest, AResizeHandleLeavesTheOppositePointInPlace) {
    for (const double rotation : {0.0, 30.0, 90.0, 200.0}) {
        for (int i = 0; i < 9; ++i) {
            if (i == 4) continue;
            for (const bool framed : {false, true}) {
                OvPicture picture = croppedPicture();
                picture.setFineRotation(rotation);
                if (framed) picture.applyFrameType(keyline, false);
                // Both points are taken before the resize; afterwards the same number gives the
                // new place.
                const Ov::Point fixed = pointOf(picture, 8 - i);
                const Ov::Point grip = pointOf(picture, i);
                // 10% outwards
                const Ov::Point to{grip.x + (grip.x - fixed.x) / 10, grip.y + (grip.y - fixed.y) / 10};
                const OvRect before = picture.getRect();
                const wxString what = wxString::Format("handle %d at %g degrees", i, rotation);
                // Mouse positions come in view units, here 2 to the mm, and so are doubled. Photo
                // and crop are those at the start of the drag, from which the change is worked
                // out.
                ASSERT_TRUE(picture.resizeByHandle(2, photoOf(picture), picture.getLocalRect(),
                                                   {grip.x * 2, grip.y * 2}, {to.x * 2, to.y * 2},
                                                   handles[i]));
                // Width and height grow alike even when a side is pulled, since the photo must
                // keep its shape.
                EXPECT_NEAR(picture.getRect().w, before.w * 1.1, 1e-6) << what;
                EXPECT_NEAR(picture.getRect().h, before.h * 1.1, 1e-6) << what;
                EXPECT_NEAR(pointOf(picture, 8 - i).x, fixed.x, 1e-6) << what;
                EXPECT_NEAR(pointOf(picture, 8 - i).y, fixed.y, 1e-6) << what;
                expectSound(picture, what);
            }
        }
    }
    OvPicture small = croppedPicture();
    small.resizeTo({0, 0, 6, 4});
    small.setSize({0, 0, 6, 6});
    const OvRect before = small.getRect();
    // Pulling the corner inwards would make the picture too small, so the call says no and changes
    // nothing.
    EXPECT_FALSE(small.resizeByHandle(1, photoOf(small), small.getLocalRect(), {0, 0}, {2, 2}, top | left));
    EXPECT_EQ(small.getRect(), before);
}

TEST_F(PictureTest, ALineFollowsTheMouseAlongItsLengthAlsoOnceItIsLongAndThick) {
    for (const OvRect& rect : {OvRect(20, 30, 100, 2), OvRect(20, 30, 500, 10), OvRect(20, 30, 2, 100)}) {
        for (const double rotation : {0.0, 30.0, 270.0}) {
            OvPicture line("pkg://Embellishments/line-dark.png", rect, false);
            line.setFineRotation(rotation);
            const bool isUpright = rect.h > rect.w;
            // The movement is given along and across the line and then turned with it, so that it
            // means the same at all angles. The 3 mm across must have no influence.
            const auto pull = [&](double along, double across) {
                const Ov::Point way = isUpright ? Ov::Point(across, along) : Ov::Point(along, across);
                return line.resizeByHandle(1, photoOf(line), line.getLocalRect(), {0, 0},
                                           Ov::rotatePoint(way, rotation), bottom | right);
            };
            const double length = std::max(rect.w, rect.h);
            // Each pull starts from the result of the last. A line of 100 goes to 130, back to 100
            // and down to 10, the last by 10 - 100 = -90.
            for (const double along : {30.0, -30.0, 10 - length}) {
                const OvRect before = line.getRect();
                // The length alone sets the factor: 30 on 100 gives 1.3, also for the thickness.
                const double factor = 1 + along / std::max(before.w, before.h);
                EXPECT_TRUE(pull(along, 3)) << rect.toText() << " by " << along;
                EXPECT_NEAR(line.getRect().w, before.w * factor, 1e-6) << rect.toText() << " by " << along;
                EXPECT_NEAR(line.getRect().h, before.h * factor, 1e-6) << rect.toText() << " by " << along;
            }
            // The line is 10 long by now, and 4 would be too short.
            EXPECT_FALSE(pull(-6, 3)) << "it couldn't be found again";
        }
    }
    OvPicture line("pkg://Embellishments/line-dark.png", {20, 30, 100, 2}, false);
    // 2 mm down on a thickness of 2 is a factor of 2, which would apply to the length too, so a
    // line refuses this handle.
    EXPECT_FALSE(line.resizeByHandle(1, photoOf(line), line.getLocalRect(), {0, 0}, {0, 2}, bottom))
        << "it would leap to twice its length";
}

TEST_F(PictureTest, APhotoHandleScalesThePhotoUnderItsCrop) {
    for (int i = 0; i < 9; ++i) {
        if (i == 4) continue;
        OvPicture picture = croppedPicture();
        const OvRect photo = photoOf(picture);
        const OvRect crop = picture.getLocalRect();
        const OvRect shown = picture.getRect();
        // 6 mm away from the middle, by column and row: handle 0 gets (-6, -6), handle 5 gets (6,
        // 0).
        const Ov::Point out{i % 3 * 6.0 - 6, i / 3 * 6.0 - 6};
        ASSERT_TRUE(picture.scalePhotoByHandle(1, photo, crop, {0, 0}, out, handles[i]));
        // What shows on the page keeps its place and size; the photo grows beneath it.
        expectNear(picture.getRect(), shown);
        expectSound(picture, wxString::Format("handle %d", i));
        EXPECT_GT(photoOf(picture).w, photo.w);
        const OvRect now = photoOf(picture);
        // Handle 3 is the left side and 7 the bottom. With a side handle the pulled edge moves by
        // exactly the mouse's 6 mm.
        if (i == 3) {
            EXPECT_NEAR(now.x, photo.x - 6, 1e-6) << "the edge follows the mouse";
        }
        if (i == 7) {
            EXPECT_NEAR(now.y + now.h, photo.y + photo.h + 6, 1e-6);
        }

        // 30 mm inwards, counted from the photo and crop at the start and not from the enlarged
        // ones. The refused call must keep the result of the first.
        const Ov::Point in{-5 * out.x, -5 * out.y};
        EXPECT_FALSE(picture.scalePhotoByHandle(1, photo, crop, {0, 0}, in, handles[i]))
            << "it would no longer cover its crop";
        EXPECT_EQ(photoOf(picture), now);
    }
}

TEST_F(PictureTest, FillsARectangleAndShowsAsMuchAsThereIs) {
    // The whole photo, a part in the middle, and parts at an edge or in a corner, where there is
    // no spare photo on one or two sides.
    for (const OvRect crop : {OvRect(0, 0, 120, 80), OvRect(10, 10, 90, 60), OvRect(70, 0, 50, 80),
                              OvRect(0, 50, 120, 30), OvRect(100, 60, 20, 20)}) {
        for (const OvRect target : {OvRect(5, 5, 100, 100), OvRect(0, 0, 200, 40), OvRect(0, 0, 30, 90)}) {
            OvPicture picture = croppedPicture();
            picture.setSize(crop);
            picture.fitToRect(target);
            const wxString what = crop.toText() + " into " + target.toText();
            expectNear(picture.getRect(), target, what);
            expectSound(picture, what);
        }
    }
    // Beside the crop there is photo enough, so nothing is enlarged.
    OvPicture picture = croppedPicture();
    picture.setSize({40, 10, 40, 60});
    // The height fits already, so the crop of 40 widens by 25 on both sides, from 40 to 15 and
    // from 80 to 105, at the same scale.
    picture.fitToRect({0, 0, 90, 60});
    expectNear(picture.getLocalRect(), {15, 10, 90, 60});
    // What lacks on one side isn't taken from the other, where somebody may have cropped something away.
    OvPicture atEdge = croppedPicture();
    atEdge.setSize({0, 0, 60, 80});
    atEdge.fitToRect({0, 0, 90, 80});
    // The crop should widen by 15 on both sides, but there is nothing to its left. So it gets 15
    // at the right only and shows 75 of the photo, which is enlarged by 90 / 75 = 1.2. Of the
    // height 80 / 1.2 = 66.7 remain in view, and the 6.7 cut off above are 8 at the new scale.
    expectNear(atEdge.getLocalRect(), {0, 8, 90, 80});
}

TEST_F(PictureTest, ALineAroundThePhotoLeavesNoPaperWhereItFillsThePage) {
    const OvRect page(-13, -13, 303, 216);
    for (const double width : {0.25, 2.0, 5.0}) {
        for (const double turn : {0, 90}) {
            OvPicture picture = croppedPicture();
            picture.setFrameType({OvColour(), width});
            picture.setFineRotation(turn);
            picture.fillRectTrimmed(page, true);
            const wxString what = wxString::Format("%g mm, turned by %g", width, turn);
            // The bounds include the line, so it is the line's outer edge that must reach the
            // page's edge. They are grown a little because calculated edges may fall short by a
            // rounding error.
            EXPECT_TRUE(Ov::encloses(Ov::grown(picture.getRotatedBounds(), 1e-6), page)) << what;
            expectSound(picture, what);
        }
    }
    OvPicture small = croppedPicture();
    // Two lines of 6.5 are 13 mm, more than the place of 12, so nothing would be left for the
    // photo. The framed picture may then be larger than the place, but must still cover it.
    small.setFrameType({OvColour(), 6.5});
    small.fillRect({20, 20, 12, 12});
    EXPECT_TRUE(Ov::encloses(Ov::grown(small.getFramedRect(), 1e-6), {20, 20, 12, 12}))
        << "wider than the place";
}

// With uneven sides the frame's centre isn't the photo's centre, about which the picture turns.
// Bounds worked out from the framed size alone would be shifted, so they are compared with the
// outline as it is drawn.
TEST_F(PictureTest, ATurnedFrameWithUnevenSidesTakesTheRoomInWhichItIsSeen) {
    for (const double turn : {90, 180, 270, 30}) {
        OvPicture picture = croppedPicture();
        picture.setFrameType(wideFrame);
        picture.setFineRotation(turn);
        const OvRect seen = picture.getFrameAreaOutline().getBounds();
        expectNear(picture.getRotatedBounds(), seen, std::to_string(turn));
        // At 30 degrees these bounds describe another turn than the one seen.
        if (turn != 30) expectNear(picture.getQuarterTurnBounds(true), seen, std::to_string(turn));
    }
}

TEST_F(PictureTest, FramesWithAMiddleAreAsThickOnAllSides) {
    for (const OvRect& photo : {OvRect(0, 0, 90, 30), OvRect(0, 0, 30, 90), OvRect(0, 0, 30, 30)}) {
        OvPicture picture("file:///photos/a.jpg", photo, false);
        picture.setFrameType(Ov::FrameType("pkg://Frames/Even"));
        const OvRect framed = picture.getFramedRect();
        // The short side sets the thickness: the frame is 30 thick at an opening of 60, so 30 mm
        // of photo give 15 mm. All three photos have a short side of 30 and get the same.
        expectNear(framed, Ov::grown(photo, 15), photo.toText());
        expectNear(picture.unframeRect(framed), photo, "and back");
    }
    // A frame for a strip would have no end, but its size must still lead back to the photo.
    OvPicture strip("file:///photos/a.jpg", OvRect(0, 0, 900, 10), false);
    strip.setFrameType(Ov::FrameType("pkg://Frames/Even"));
    // The thickness depends on the photo's size, so unframeRect must solve for it from the framed
    // one; a very long photo is where that could go astray.
    expectNear(strip.unframeRect(strip.getFramedRect()), {0, 0, 900, 10}, "strip");
}

TEST_F(PictureTest, FramesKeepThePicturesOuterSize) {
    OvPicture picture = croppedPicture();
    // Stays the measure for the frames below, which are put on one after the other.
    const OvRect room = picture.getFramedRect();
    picture.applyFrameType(keyline, false);
    expectNear(picture.getFramedRect(), room, "keyline");
    // The line needs its 2 mm on each side, so 90 by 60 at (30, 40) shrinks to 86 by 56 at (32,
    // 42).
    expectNear(picture.getRect(), {32, 42, 86, 56}, "inside the keyline");
    expectSound(picture, "keyline");

    picture.applyFrameType(wideFrame, false);
    const OvRect framed = picture.getFramedRect();
    EXPECT_LE(framed.w, room.w + 1e-6);
    EXPECT_LE(framed.h, room.h + 1e-6);
    // A frame with a fixed shape can't fill the room in both directions, so it touches it in one
    // and stays centred in the other.
    EXPECT_TRUE(std::abs(framed.w - room.w) < 1e-6 || std::abs(framed.h - room.h) < 1e-6);
    EXPECT_NEAR(framed.x + framed.w / 2, room.x + room.w / 2, 1e-6);
    EXPECT_FALSE(picture.canUsePhotoHandle(top | left));

    const OvRect before = picture.getRect();
    // A frame without a package has no measures to fit the picture to, so the call leaves the
    // frame and size as they are.
    picture.applyFrameType(Ov::FrameType("pkg://Frames/Gone"), false);
    EXPECT_EQ(picture.getFrameType(), wideFrame);
    EXPECT_EQ(picture.getRect(), before);

    picture.applyFrameType(kritterFrame, false);
    // The photo takes the shape of this frame's opening, 60 by 120.
    EXPECT_NEAR(picture.getRect().h / picture.getRect().w, 2, 1e-6);
    EXPECT_TRUE(picture.canUsePhotoHandle(top | left));
    expectSound(picture, "kritter");
}

TEST_F(PictureTest, ARemovedFrameLeavesItsRoomToThePhoto) {
    for (const Ov::FrameType& frame : {keyline, wideFrame}) {
        OvPicture picture = croppedPicture();
        picture.applyFrameType(frame, false);
        const OvRect framed = picture.getFramedRect();
        // An empty frame type takes the frame off, and the photo grows into the room it had.
        picture.setFrameType({});
        EXPECT_FALSE(picture.hasFrame());
        EXPECT_NEAR(picture.getRect().h, framed.h, 1e-6);
        expectSound(picture, frame.path);
    }
}

TEST_F(PictureTest, IsHitWhereItOrItsFrameShows) {
    OvPicture picture = croppedPicture();  // 90 by 60 mm at (30, 40)
    // Both hits lie near a corner of one of the two positions, so they tell the turned rectangle
    // from the unturned one.
    picture.setQuarterRotation(90);        // 60 by 90 mm at (45, 25)
    EXPECT_TRUE(picture.hitsPicture({46, 26}));
    EXPECT_FALSE(picture.hitsPicture({31, 41}));
    EXPECT_FALSE(picture.hitsFrame({46, 26}));
    picture.setQuarterRotation(0);
    picture.setFrameType(keyline);
    // The line reaches from 28 to 30; the second point is the middle of the photo.
    EXPECT_TRUE(picture.hitsFrame({29, 41}));
    EXPECT_FALSE(picture.hitsFrame({75, 70}));
    picture.setFrameType(wideFrame);
    const OvRect framed = picture.getFramedRect();
    EXPECT_TRUE(picture.hitsFrame({framed.x + 1, framed.y + 1}));
    EXPECT_FALSE(picture.hitsFrame({framed.x + framed.w - 1, framed.y + 1})) << "the frame is clear there";
}

TEST_F(PictureTest, WhatReachesOverTheSpineIsCutAndTheRestStays) {
    for (const double rotation : {0.0, 90.0, 180.0, 270.0}) {
        // Two ways to reach over the spine at 0: by 2 mm to the left, or, for the second value, by
        // 2 mm to the right from the back cover. That one only marks the case, as the real start
        // depends on the turned width: 2 - 90 = -88, or 2 - 60 = -58 at 90 and 270 degrees.
        for (const double x : {-2.0, -88.0}) {
            OvPicture picture = croppedPicture();
            picture.setQuarterRotation(rotation);
            const OvRect placed = picture.getBoundsAt({});
            const OvRect rect = picture.getRect();
            const double wanted = x < -80 ? 2 - placed.w : x;
            // setRect takes the unturned rectangle, while the wanted place is that of the turned
            // bounds, so the difference is added.
            picture.setRect({rect.x + wanted - placed.x, rect.y, 0, 0});
            OvRect rest = picture.getBoundsAt({});
            if (x < -80) {
                rest.w -= 2;
            } else {
                rest.x += 2, rest.w -= 2;
            }
            const wxString what = wxString::Format("%g degrees from %g", rotation, wanted);
            // Gives a changed copy. The original stays as it was and is used again below.
            const auto cut = picture.cloneSnappedToPage(0, {}, 3);
            expectNear(cut->getBoundsAt({}), rest, what);
            // Every spot of the photo stays where it was on the page.
            const auto spotOf = [](const OvPageObject& object) {
                const OvRect shown = object.getRect();
                return Ov::rotatePoint({object.getStoredRect().x, object.getStoredRect().y},
                                       object.getRotation(), {shown.x + shown.w / 2, shown.y + shown.h / 2});
            };
            EXPECT_NEAR(spotOf(*cut).x, spotOf(picture).x, 1e-6) << what;
            EXPECT_NEAR(spotOf(*cut).y, spotOf(picture).y, 1e-6) << what;
            EXPECT_EQ(picture.cloneSnappedToPage(1, {}, 3)->getRect(), picture.getRect()) << "no cover";
            // With a limit of 1 mm the 2 mm over the spine are too much to pass for an accident,
            // so nothing is cut.
            EXPECT_EQ(picture.cloneSnappedToPage(0, {}, 1)->getRect(), picture.getRect()) << "meant to";
        }
    }
}
