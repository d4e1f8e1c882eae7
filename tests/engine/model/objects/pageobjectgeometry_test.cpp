/*
 * Checks the geometry that page objects share, on a PlainObject: how quarter and fine rotation add
 * up and snap, which room a turned or framed object takes, where it is hit, and how it is scaled
 * and moved. Rectangles are kept unturned and rotation is about their centre, so most expected
 * values follow from that centre. The snapping test changes a setting of the whole program and
 * puts it back through a guard object.
 */
#include <gtest/gtest.h>

#include <functional>

#include "engine/core/textexception.h"
#include "engine/model/objects/plainobject.h"
#include "engine/settings/appsettings.h"
#include "support/near.h"

namespace {

/// The user's setting for where the next quarter turn begins.
class Threshold {
public:
    explicit Threshold(const char* degrees) { set(degrees); }
    ~Threshold() { set("45"); }

private:
    static void set(const char* degrees) {
        Ov::AppSettings::getInstance().setString("/RotationThreshold", degrees);
    }
};

}  // namespace

TEST(PageObjectRotation, AddsItsPartsToWholeDegrees) {
    const struct {
        // The sum loses its fraction and is brought into one turn: 90 + 45.7 gives 135, 270 + 270
        // = 540 gives 180, and -90 gives 270.
        double quarter, fine, total;
    } cases[] = {{90, 45.7, 135}, {0, 0, 0}, {270, 270, 180}, {-90, 0, 270}};
    for (const auto& c : cases) {
        PlainObject object;
        object.setQuarterRotation(c.quarter);
        object.setFineRotation(c.fine);
        EXPECT_EQ(object.getRotation(), c.total) << c.quarter << " " << c.fine;
    }
    PlainObject object;
    // The setters bring their values into one turn as well, so -30 is read back as 330 and a full
    // turn as 0.
    object.setFineRotation(-30);
    EXPECT_EQ(object.getFineRotation(), 330);
    object.setQuarterRotation(360);
    EXPECT_EQ(object.getQuarterRotation(), 0);
}

TEST(PageObjectRotation, SnapsAtTheUsersThreshold) {
    const Threshold threshold("5");
    const struct {
        // What exceeds a quarter turn by more than 5 degrees goes on to the next: 93 is 3 past 90
        // and returns to it, while 330 is 60 past 270 and becomes 360, which isn't wrapped to 0.
        double angle, snapped;
    } cases[] = {{3, 0}, {6, 90}, {93, 90}, {330, 360}, {-30, 270}, {0, 0}};
    for (const auto& c : cases) EXPECT_EQ(Ov::snapAngle(c.angle), c.snapped) << c.angle;
    // The residual is what remains after snapping, within one turn: 100 snaps to 180, and 100 -
    // 180 = -80 is given as 280.
    EXPECT_EQ(Ov::quarterTurnResidual(100), 280);
    EXPECT_EQ(Ov::quarterTurnResidual(93), 3);

    PlainObject object;
    object.setQuarterRotation(180);
    object.setFineRotation(4);
    EXPECT_EQ(object.getSnappedRotation(), 180);
    // The sum of both parts is snapped, not the fine part alone: 184 stays at 180, 186 goes on to
    // 270.
    object.setFineRotation(6);
    EXPECT_EQ(object.getSnappedRotation(), 270);
}

TEST(PageObjectGeometry, TurnedAndFramedObjectsTakeTheirRoom) {
    PlainObject object({10, 10, 100, 50});
    object.setQuarterRotation(90);
    // The centre (60, 35) stays, and 100 by 50 becomes 50 by 100: x = 60 - 25 = 35, y = 35 - 50 =
    // -15.
    expectNear(object.getRotatedBounds(), {35, -15, 50, 100}, "turned");
    expectNear(object.getQuarterTurnBounds(true), {35, -15, 50, 100}, "quarter turn");
    expectNear(object.getOutline().getBounds(), {35, -15, 50, 100}, "outline");
    expectNear(object.getBoundsAt({1, 2}), {36, -13, 50, 100}, "moved");
    EXPECT_TRUE(object.isRightAngleRotation());

    object.frame = Ov::FrameType(OvColour(), 2);
    // The object is still turned by 90 degrees, but these three work on the unturned rectangle;
    // the line adds its 2 mm on all four sides.
    expectNear(object.getFramedRect(), {8, 8, 104, 54}, "framed");
    expectNear(object.unframeRect({8, 8, 104, 54}), {10, 10, 100, 50}, "unframed");
    expectNear(object.getFramePageRect(), {8, 8, 104, 54}, "frame");

    // a frame that no package holds any longer
    object.frame = Ov::FrameType("pkg://Gone/frame");
    // Without its package the frame has no measures. Asking for the framed size falls back to the
    // bare rectangle, but the way back can't be calculated and throws.
    expectNear(object.getFramedRect(), {10, 10, 100, 50}, "missing frame");
    EXPECT_THROW(object.unframeRect({0, 0, 1, 1}), Ov::TextException);
    EXPECT_TRUE(object.containsPoint(60, 35));
}

TEST(PageObjectGeometry, IsHitInsideWhenTurned) {
    PlainObject object({0, 0, 10, 10});
    // The border belongs to the object.
    EXPECT_TRUE(object.containsPoint(10, 10));
    EXPECT_FALSE(object.containsPoint(10.001, 5));
    object.setRect({0, 0, 20, 10});
    object.setQuarterRotation(90);
    // Turned about (10, 5), 20 by 10 covers x from 5 to 15 and y from -5 to 15. So (10, -4) is
    // hit, and (1, 5), which lies in the unturned rectangle, isn't.
    EXPECT_TRUE(object.containsPoint(10, -4));
    EXPECT_FALSE(object.containsPoint(1, 5));
    object.frame = Ov::FrameType(OvColour(), 2);
    // The frame counts as part of the object and moves the upper end from -5 to -7.
    EXPECT_TRUE(object.containsPoint(10, -6));
}

TEST(PageObjectGeometry, SizesFollowTheRectangle) {
    // Twice as wide as high, so that filling and fitting differ. A square of 100 must double to
    // fill it and hangs over by 50 above and below, but fits inside at its own size. Turned by 90
    // degrees, 100 by 50 is seen as 50 by 100 and needs a factor of 4 to become 200 wide: unturned
    // that is 400 by 200 around the centre (100, 50).
    const OvRect target(0, 0, 200, 100);
    const struct {
        const char* what;
        OvRect start;
        double rotation;
        std::function<void(OvPageObject&)> change;
        OvRect expected;
    } cases[] = {
        {"fill", {0, 0, 100, 100}, 0, [&](auto& o) { o.fillRect(target); }, {0, -50, 200, 200}},
        {"fill turned", {0, 0, 100, 50}, 90, [&](auto& o) { o.fillRect(target); }, {-100, -50, 400, 200}},
        {"fit", {0, 0, 100, 100}, 0, [&](auto& o) { o.fitInside(target); }, {50, 0, 100, 100}},
        {"turned bounds",
         {0, 0, 50, 100},
         90,
         [&](auto& o) { o.resizeToRotatedBounds(target); },
         {50, -50, 100, 200}},
        {"scale", {1, 2, 3, 4}, 0, [](auto& o) { o.scale(2); }, {2, 4, 6, 8}},
        {"scale axes", {1, 2, 3, 4}, 0, [](auto& o) { o.scaleXY(2, 3); }, {2, 6, 6, 12}},
        {"scale, move", {1, 2, 3, 4}, 0, [](auto& o) { o.scaleThenOffset(2, 1, 1); }, {3, 5, 6, 8}},
        {"across", {1, 2, 3, 4}, 0, [](auto& o) { o.moveHorizontally(5); }, {6, 2, 3, 4}},
        {"down", {1, 2, 3, 4}, 0, [](auto& o) { o.moveVertically(5); }, {1, 7, 3, 4}},
    };
    for (const auto& c : cases) {
        PlainObject object(c.start);
        object.setQuarterRotation(c.rotation);
        // Set before the change, as each of these operations has to clear the mark.
        object.placeholder = true;
        c.change(object);
        expectNear(object.getRect(), c.expected, c.what);
        EXPECT_FALSE(object.placeholder) << c.what;
    }
}

TEST(PageObjectGeometry, AnObjectWithoutASizeStaysAsItIs) {
    // With a width of 0 there is no factor that would lead to the target, so the three calls must
    // leave the rectangle alone.
    PlainObject object({5, 5, 0, 10});
    object.setFineRotation(30);
    object.fillRect({0, 0, 200, 100});
    object.fitInside({0, 0, 200, 100});
    object.resizeToRotatedBounds({0, 0, 200, 100});
    EXPECT_EQ(object.getRect(), OvRect(5, 5, 0, 10));
}
