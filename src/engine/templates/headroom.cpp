// Places have proportions between those of cameras and telephones, so that photos of either suit them.
#include "engine/templates/headroom.h"

#include <algorithm>
#include <vector>

#include "engine/model/page/ovpage.h"
#include "engine/templates/pagearea.h"
#include "engine/templates/pairing.h"

namespace Ov::Template {

namespace {

constexpr double mostLossAtSides = 0.15;  // of a photo above or below the one that needs it
constexpr double touching = 0.1;          // millimetres

struct Place {
    int index;
    OvRect room;
    double share;  ///< of its width at which it shows the whole height of its photo
};

/// Places that no upright line parts.
struct Strip {
    std::vector<Place> places;
    double left, right;

    double shareOfWidth() const {
        double share = 1, least = 0;
        for (const Place& place : places) {
            share = std::min(share, place.share);
            least = std::max(least, place.share * (1 - mostLossAtSides));
        }
        return std::clamp(least, share, 1.0);
    }
};

std::vector<Strip> stripsOf(const OvPage& layout, const OvPage& page) {
    std::vector<Place> places;
    for (const Pair& pair : pairPhotosWithPlaces(page, layout)) {
        const OvRect photo = roomOf(*page.getObject(pair.photo));
        const OvRect room = roomOf(*layout.getObject(pair.place));
        places.push_back({pair.place, room, photo.w / photo.h * room.h / room.w});
    }
    std::ranges::sort(places, {}, [](const Place& place) { return place.room.x; });
    std::vector<Strip> strips;
    for (const Place& place : places) {
        const double right = place.room.x + place.room.w;
        if (strips.empty() || place.room.x > strips.back().right - touching)
            strips.push_back({{}, place.room.x, right});
        strips.back().places.push_back(place);
        strips.back().right = std::max(strips.back().right, right);
    }
    return strips;
}

void fitWidth(OvPage& layout, const Place& place, const OvRect& room) {
    const OvRect& own = place.room;
    const double middle = own.x + own.w / 2;
    const double most = 2 * std::min(middle - room.x, room.x + room.w - middle);
    const double width = std::min(own.w * place.share, std::max(own.w, most));
    giveRoom(*layout.getObject(place.index), {middle - width / 2, own.y, width, own.h});
}

}  // namespace

void giveHeadroom(OvPage& layout, const OvPage& page, const OvRect& room) {
    const std::vector<Strip> strips = stripsOf(layout, page);
    if (strips.size() == 1 && strips[0].places.size() == 1)
        return fitWidth(layout, strips[0].places[0], room);
    double saved = 0;
    for (const Strip& strip : strips) saved += (1 - strip.shareOfWidth()) * (strip.right - strip.left);
    double moved = saved / 2;
    for (const Strip& strip : strips) {
        const double share = strip.shareOfWidth();
        for (const auto& [index, own, _] : strip.places) {
            const double left = strip.left + moved + (own.x - strip.left) * share;
            giveRoom(*layout.getObject(index), {left, own.y, own.w * share, own.h});
        }
        moved -= (1 - share) * (strip.right - strip.left);
    }
}

}  // namespace Ov::Template
