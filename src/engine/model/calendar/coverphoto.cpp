#include "engine/model/calendar/coverphoto.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

/// As large as it gets beside all texts, on the side of them where the photo is. None if it lies on one, or
/// anything else is there.
std::optional<OvRect> findRoomBesideTitle(const OvPage& cover, const OvRect& all, const OvPageObject& former,
                                          const OvPageObject& next) {
    constexpr double leastGap = 5;
    constexpr double mostGap = 0.07;  // of the cover
    constexpr double tolerance = 1;
    const OvRect photo = commonPart(roomOf(former), all);
    OvRect room = all;
    for (const OvPageObject& other : cover.objects()) {
        if (&other == &former || &other == &next || other.isBackground()) continue;
        // A sticker on the photo decorates the next one, too.
        if (other.isEmbellishment() && overlaps(roomOf(other), photo)) continue;
        if (!other.isText()) return {};
        // Its box may be wider than its words, and the photo lie on the rest.
        const OvRect box = overlaps(other.getRect(), photo) ? other.getBoundsAt({}) : other.getRect();
        // Another line would make it grow to both sides.
        const double gap = std::clamp(box.h, leastGap, mostGap * all.h), onPhoto = box.h / 2 + tolerance;
        std::vector<OvRect> strips = stripsBeside(grown(box, gap), room);
        std::erase_if(strips,
                      [&](const OvRect& strip) { return !encloses(grown(strip, gap + onPhoto), photo); });
        if (strips.empty()) return {};
        room = *std::ranges::max_element(strips, {}, areaOf);
    }
    return room == all ? std::nullopt : std::optional(room);
}

}  // namespace

std::optional<OvRect> findRoomOnCover(const OvDoc& calendar, const OvPageObject& former,
                                      const OvPageObject& next) {
    constexpr double leastSeen = 0.8;
    constexpr double clearlySmaller = 0.8;
    constexpr double margin = 0.1;  // of the room
    constexpr double low = 0.45;    // of the cover, as on a new one
    const OvRect shown = swappedIfAcross(former.getRect(), former.getRotation());
    const OvRect photo = swappedIfAcross(next.getStoredRect(), next.getRotation());
    const double wider = photo.w / photo.h * shown.h / shown.w;
    if (std::min(wider, 1 / wider) >= leastSeen) return {};

    const OvRect all = calendar.getPageRectRelative(0, true);
    const auto beside = findRoomBesideTitle(calendar.getPage(0), all, former, next);
    if (!beside) return {};
    const OvRect inside = commonPart(*beside, grown(all, -margin * std::min(beside->w, beside->h)));
    // One that goes from side to side reaches a third edge unless it is low, and any other keeps off all.
    const auto wholeAs = [&](const OvRect& shape) {
        OvRect whole = beside->rotatedSize(shape, 0);
        if (whole.w < all.w || former.hasFrame()) return inside.rotatedSize(shape, 0);
        if (whole.h > low * all.h) whole.y = beside->y > all.y ? beside->y + beside->h - whole.h : beside->y;
        return whole;
    };
    const OvRect before = roomOf(former), usual = wholeAs(before);
    const double dpi = former.getCachedDpi() * before.w / usual.w;
    const double sharp = dpi > 0 ? sharpShareAt(dpi) : 1;  // a new calendar has coarse photos smaller
    return before.w < clearlySmaller * sharp * usual.w ? std::nullopt : std::optional(wholeAs(photo));
}

}  // namespace Ov
