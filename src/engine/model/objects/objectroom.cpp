/*
 * Converts between the room an object takes on the page, with frame and quarter turns, and the
 * unrotated rectangle that its resizing methods expect. resizeIn holds the shared steps: swap the
 * sides, resize, move the result to the room's corner, restore the placeholder flag. For pictures,
 * giveRoom and reshape differ only in the resize call they pass in.
 */
#include "engine/model/objects/objectroom.h"

#include "engine/core/textexception.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

/// Whatever resizes the object, it stays a placeholder.
template <class Resize>
void resizeIn(const OvRect& room, OvPageObject& object, const Resize& resize) {
    if (room.w <= 0 || room.h <= 0) return;
    // Read before resizing, because changes of geometry clear the flag.
    const bool wasPlaceholder = object.isPlaceholder();
    const OvRect rect = swappedIfAcross(room, object.getSnappedRotation());
    try {
        resize(rect);
    } catch (const TextException&) {  // the frame's image can't be loaded, for now
        const FrameType frame = object.getFrameType();
        object.setFrameType({});
        resize(rect);
        object.setFrameType(frame);
    }
    if (object.hasFrame()) {
        // A frame with unequal sides shifts the room when turned: if it starts at x 12 instead of
        // 10, the object moves by -2.
        const OvRect taken = roomOf(object), place = object.getRect();
        object.setRect({place.x + room.x - taken.x, place.y + room.y - taken.y, place.w, place.h});
    }
    object.setPlaceholder(wasPlaceholder);
}

}  // namespace

OvRect roomOf(const OvPageObject& object) {
    const OvRect framed = object.getFramedRect();
    const double turn = object.getSnappedRotation();
    // It turns about the middle of the photo, which needn't be that of the frame.
    const Point middle = rotatePoint(centreOf(framed), turn, centreOf(object.getRect()));
    // Only the size is used from here; the position comes from the turned middle.
    const OvRect room = swappedIfAcross(framed, turn);
    return {middle.x - room.w / 2, middle.y - room.h / 2, room.w, room.h};
}

OvRect pictureOf(const OvPageObject& photo) {
    constexpr double underFrame = 0.03;  // of each side, where frames that are images lie on the photo
    const OvRect picture = swappedIfAcross(photo.getRect(), photo.getSnappedRotation());
    const bool isImage = photo.getFrameType().style == FrameType::image;
    // A photo 100 wide keeps 94 in sight, 3 being hidden on each side.
    return isImage ? shrunk(picture, picture, 1 - 2 * underFrame) : picture;
}

bool covers(const OvPageObject& object, const OvRect& area) {
    constexpr double rounding = 0.01;  // millimetres
    ShapePath asItLies = ShapePath::fromRect(area);
    // Turning the area back instead of the object leaves an upright rectangle to test against,
    // which holds the turned area exactly when it holds its bounding box.
    asItLies.rotate(-object.getRotation(), centreOf(object.getRect()));
    return encloses(grown(object.getFramedRect(), rounding), asItLies.getBounds());
}

void giveRoom(OvPageObject& object, const OvRect& room) {
    resizeIn(room, object, [&object](const OvRect& rect) {
        object.isPicture() ? object.fitToRect(rect) : object.resizeTo(rect);
    });
}

void giveRoomWithFrame(OvPageObject& photo, const OvRect& room, const FrameType& frame) {
    // The bare photo has to fill the room first, since applying the frame keeps the outer size and
    // takes its width from the photo.
    photo.setFrameType({});
    giveRoom(photo, room);
    photo.applyFrameType(frame, false);
    photo.setFrameType(frame);  // also one that can't be loaded, for now
}

void reshape(OvPageObject& object, const OvRect& room) {
    auto* picture = dynamic_cast<OvPicture*>(&object);
    if (!picture) return giveRoom(object, room);
    resizeIn(room, object, [picture](const OvRect& rect) { picture->reshapeTo(rect); });
}

void fitTogether(const std::vector<OvPageObject*>& objects, const OvRect& box) {
    if (objects.empty()) return;
    OvRect whole = roomOf(*objects.front());
    for (const OvPageObject* object : objects) whole = unite(whole, roomOf(*object));
    // A group of 200 by 80 in a box of 100 by 50 gives min(0.5, 0.625, 1) = 0.5. The 1 keeps a
    // group that already fits from growing; it is only centred.
    const double factor = std::min({box.w / whole.w, box.h / whole.h, 1.0});
    // Negated so that a NaN factor returns here as well as zero or a negative one.
    if (!(factor > 0)) return;
    const Point from = centreOf(whole), to = centreOf(box);
    for (OvPageObject* object : objects) {
        const OvRect room = roomOf(*object);
        giveRoom(*object, {to.x + (room.x - from.x) * factor, to.y + (room.y - from.y) * factor,
                           room.w * factor, room.h * factor});
    }
}

}  // namespace Ov
