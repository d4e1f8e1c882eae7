/*
 * Measures an object by the upright box it fills once turned and framed, and sizes or moves it so
 * that this box lands where it should. A keyline is kept out of the scaling, since its width
 * doesn't grow with the object. Other functions work on whole pages: they shift photos that reach
 * from top to bottom into the middle of the visible part, and test or make a background's cover of
 * the bleed.
 */
#include "engine/autolayout/placement.h"

#include <numbers>

#include "engine/core/textexception.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photocut.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

/// What is left for the photo when a keyline is too wide for the box.
constexpr double smallestShare = 0.1;

struct Turn {
    explicit Turn(const OvPageObject& object)
        : sine(std::abs(std::sin(object.getRotation() * std::numbers::pi / 180))),
          cosine(std::abs(std::cos(object.getRotation() * std::numbers::pi / 180))) {}
    double sine;
    double cosine;
};

/// What a keyline adds to the width and to the height of the bounds, at any size of the object.
double keylineShare(const OvPageObject& object) {
    if (!object.hasFrame()) return 0;
    const FrameType frame = object.getFrameType();
    if (frame.style != FrameType::keyline) return 0;
    const Turn turn(object);
    // The line adds its width on both sides of each edge, and a turned box sees a share of both
    // edges. A keyline of 2 adds 4 to an upright object, and about 5.7 at 45 degrees.
    return 2 * frame.width * (turn.sine + turn.cosine);
}

}  // namespace

OvRect seenBounds(const OvPageObject& object) {
    const OvRect framed = object.getFramedRect();
    if (object.getRotation() == 0) return framed;
    const Turn turn(object);
    // A frame of 40 by 30 turned by 90 degrees gives 30 by 40. The absolute values in Turn make
    // this hold in all four quadrants.
    const double width = framed.w * turn.cosine + framed.h * turn.sine;
    const double height = framed.h * turn.cosine + framed.w * turn.sine;
    // It turns about the middle of the photo, which need not be that of the frame.
    const Point centre = rotatePoint(centreOf(framed), object.getRotation(), centreOf(object.getRect()));
    return {centre.x - width / 2, centre.y - height / 2, width, height};
}

double seenWidthAt(const OvPageObject& object, double factor) {
    const double keyline = keylineShare(object);
    // Only what lies inside the keyline scales: bounds of 54 with a share of 4 become 104 at
    // factor 2, not 108.
    return (seenBounds(object).w - keyline) * factor + keyline;
}

void fitWithFrame(OvPageObject& object, const OvRect& box) {
    const OvRect before = seenBounds(object);
    const double keyline = keylineShare(object);
    const auto factorFor = [keyline](double room, double side) {
        // A room of 100 for a side of 54 with a share of 4 gives 96 / 50 = 1.92. The lower limit
        // keeps the factor above zero where the keyline alone would fill the room.
        return std::max(room - keyline, room * smallestShare) / (side - keyline);
    };
    const double factor = std::min(factorFor(box.w, before.w), factorFor(box.h, before.h));
    // A side that is all keyline divides by zero. The object then keeps both its size and its
    // place.
    if (!std::isfinite(factor) || factor <= 0) return;

    if (object.isPicture()) {
        object.scale(factor);
    } else {
        const OvRect rect = object.getRect();
        object.setRect({rect.x, rect.y, rect.w * factor, rect.h * factor});
    }
    // Scaling may have moved the box, so it is measured again before it is centred.
    const OvRect after = seenBounds(object);
    moveSeenBoundsTo(object, box.x + (box.w - after.w) / 2, box.y + (box.h - after.h) / 2);
}

void moveSeenBoundsTo(OvPageObject& object, double x, double y) {
    const OvRect bounds = seenBounds(object);
    const OvRect rect = object.getRect();
    object.setRect({rect.x + x - bounds.x, rect.y + y - bounds.y, rect.w, rect.h});
}

void evenOutStrips(OvPage& page, const OvDoc& document, int index) {
    constexpr double inMiddle = 1;  // millimetre
    const auto photos = roomOfPhotos(page);
    const OvRect whole = document.getPageRectRelative(index);
    const OvRect seen = findSeenPart(document, index);
    const bool isAlone = std::ranges::all_of(page.objects(), [](const OvPageObject& object) {
        return object.isBackground() || isPhotoOrPlace(object);
    });
    if (!photos || !isAlone || photos->y > whole.y || photos->y + photos->h < whole.y + whole.h) return;
    // There has to be a visible strip on both sides; photos that reach the visible edge on one of
    // them stay put.
    if (photos->x <= seen.x || photos->x + photos->w >= seen.x + seen.w) return;
    if (std::abs(centreOf(*photos).x - centreOf(whole).x) > inMiddle) return;
    // On a page from 0 to 200 that is seen from 10 on, photos centred at 100 move by 5 to 105.
    const double by = centreOf(seen).x - centreOf(*photos).x;
    for (OvPageObject& object : page.objects()) {
        if (!object.isBackground()) object.setRect(movedBy(object.getRect(), by, 0));
    }
}

bool coversPage(const OvPageObject& background, const OvDoc& document, int page) {
    constexpr double rounding = 0.01;  // millimetres
    const OvRect bleed = document.getPageRectRelative(page, true);
    // The tolerance keeps a rounding error from counting as an uncovered edge.
    return encloses(grown(seenBounds(background), rounding), withoutOverlap(document, page, bleed));
}

void fitBackgroundToPage(OvPageObject& background, const OvDoc& document, int page) {
    const OvRect bleed = document.getPageRectRelative(page, true);
    try {
        coverPage(background, [&] {
            background.fitToRect(swappedIfAcross(bleed, background.getRotation()));
            // At other angles than quarter turns, fillRect has the last word on the size, with the
            // sides of the bleed unswapped.
            if (!background.isRightAngleRotation()) background.fillRect(bleed);
        });
    } catch (const TextException& error) {
        wxLogMessage("A background keeps its size: %s", error.message());  // its frame's package is gone
    }
}

}  // namespace Ov
