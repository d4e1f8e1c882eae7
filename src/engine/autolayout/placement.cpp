#include "engine/autolayout/placement.h"

#include <numbers>
#include <optional>

#include "engine/core/textexception.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/fittogether.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/document/photocut.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/page/decoration.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/doc.h"
#include "engine/templates/headroom.h"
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
    return 2 * frame.width * (turn.sine + turn.cosine);
}

/// As large as it can be there, and as near as can be to where it was.
OvRect fitInto(const OvRect& area, const OvRect& whole) {
    const double share = std::min(OvRect::fitScale(whole, area).scale, 1.0);
    const OvRect smaller = shrunk(whole, whole, share);
    return {std::clamp(smaller.x, area.x, std::max(area.x, area.x + area.w - smaller.w)),
            std::clamp(smaller.y, area.y, std::max(area.y, area.y + area.h - smaller.h)), smaller.w,
            smaller.h};
}

}  // namespace

OvRect seenBounds(const OvPageObject& object) {
    const OvRect framed = object.getFramedRect();
    if (object.getRotation() == 0) return framed;
    const Turn turn(object);
    const double width = framed.w * turn.cosine + framed.h * turn.sine;
    const double height = framed.h * turn.cosine + framed.w * turn.sine;
    // It turns about the middle of the photo, which need not be that of the frame.
    const Point centre = rotatePoint(centreOf(framed), object.getRotation(), centreOf(object.getRect()));
    return {centre.x - width / 2, centre.y - height / 2, width, height};
}

double seenWidthAt(const OvPageObject& object, double factor) {
    const double keyline = keylineShare(object);
    return (seenBounds(object).w - keyline) * factor + keyline;
}

void fitWithFrame(OvPageObject& object, const OvRect& box) {
    const OvRect before = seenBounds(object);
    const double keyline = keylineShare(object);
    const auto factorFor = [keyline](double room, double side) {
        return std::max(room - keyline, room * smallestShare) / (side - keyline);
    };
    const double factor = std::min(factorFor(box.w, before.w), factorFor(box.h, before.h));
    if (!std::isfinite(factor) || factor <= 0) return;

    if (object.isPicture()) {
        object.scale(factor);
    } else {
        const OvRect rect = object.getRect();
        object.setRect({rect.x, rect.y, rect.w * factor, rect.h * factor});
    }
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
    if (photos->x <= seen.x || photos->x + photos->w >= seen.x + seen.w) return;
    if (std::abs(centreOf(*photos).x - centreOf(whole).x) > inMiddle) return;
    const double by = centreOf(seen).x - centreOf(*photos).x;
    for (OvPageObject& object : page.objects()) {
        const OvRect rect = object.getRect();
        if (!object.isBackground()) object.setRect({rect.x + by, rect.y, rect.w, rect.h});
    }
}

void keepPhotosOffWords(OvPage& page, const OvRect& safe, bool wereWordsFree) {
    constexpr double gap = 4;  // millimetres
    const double smallestPart = wereWordsFree ? 0.5 : 0.7;
    std::vector<OvPageObject*> moving;
    std::vector<OvRect> photos;
    std::optional<OvRect> all;
    for (OvPageObject& object : page.objects()) {
        const bool isPhoto = isPhotoOrPlace(object);
        if (!isPhoto && (!isTemplatesSticker(object) || object.lockMove)) continue;
        if (isStaying(object)) return;
        const OvRect room = roomOf(object);
        if (!isPhoto && (room.w > safe.w || room.h > safe.h)) return;  // a panel of the page itself
        if (isPhoto) photos.push_back(room);
        all = unite(all.value_or(room), room);
        moving.push_back(&object);
    }
    if (shareOfWordsOnPhotos(page, photos) == 0) return;

    const OvRect whole = *all;
    // Those that reach the edge come inside, too: they would end just before the cut.
    OvRect area = shrunk(safe, safe, Template::mostOfSafeArea);
    OvRect room = whole;
    const std::vector<OvRect> words = roomsOfWords(page);
    const auto findHit = [&] {
        return std::ranges::find_if(words, [&](const OvRect& each) { return overlaps(room, each); });
    };
    for (auto hit = findHit(); hit != words.end(); hit = findHit()) {
        const std::vector<OvRect> sides = stripsBeside(grown(*hit, gap), area);
        const auto scaleIn = [&](const OvRect& side) { return OvRect::fitScale(whole, side).scale; };
        const auto best = std::ranges::max_element(sides, {}, scaleIn);
        if (best == sides.end()) return;
        area = *best;
        room = fitInto(area, whole);
        if (!(room.w >= smallestPart * whole.w)) return;
    }
    fitTogether(moving, room);
}

bool coversPage(const OvPageObject& background, const OvDoc& document, int page) {
    constexpr double rounding = 0.01;  // millimetres
    const OvRect bleed = document.getPageRectRelative(page, true);
    return encloses(grown(seenBounds(background), rounding), withoutOverlap(document, page, bleed));
}

void fitBackgroundToPage(OvPageObject& background, const OvDoc& document, int page) {
    const OvRect bleed = document.getPageRectRelative(page, true);
    try {
        coverPage(background, [&] {
            background.fitToRect(swappedIfAcross(bleed, background.getRotation()));
            if (!background.isRightAngleRotation()) background.fillRect(bleed);
        });
    } catch (const TextException& error) {
        wxLogMessage("A background keeps its size: %s", error.message());  // its frame's package is gone
    }
}

}  // namespace Ov
