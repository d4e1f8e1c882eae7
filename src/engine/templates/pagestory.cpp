/*
 * Runs a layout step and writes down its effect: the rooms of the photos are taken before and
 * after, and the step's name goes into the text only if one of their edges has moved visibly or
 * the page's object count has changed.
 */
#include "engine/templates/pagestory.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/model/objects/objectroom.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"

namespace Ov::Template {

namespace {

constexpr double unseen = 0.5;  // millimetres

std::vector<OvRect> roomsOfPhotos(const OvPage& page) {
    std::vector<OvRect> rooms;
    for (const OvPageObject& object : page.objects()) {
        if (isPhotoOrPlace(object)) rooms.push_back(roomOf(object));
    }
    return rooms;
}

/// The farthest that an edge of a photo has gone.
double farthestMove(const std::vector<OvRect>& before, const std::vector<OvRect>& after) {
    double farthest = 0;
    // Photos are matched by their position in the page's object order. If the step adds or removes
    // one, only the shared length is compared, and those behind it may meet a different partner.
    for (size_t i = 0; i < std::min(before.size(), after.size()); ++i) {
        const OvRect &a = before[i], &b = after[i];
        farthest = std::max({farthest, std::abs(a.x - b.x), std::abs(a.x + a.w - b.x - b.w),
                             std::abs(a.y - b.y), std::abs(a.y + a.h - b.y - b.h)});
    }
    return farthest;
}

}  // namespace

void PageStory::step(const char* name, OvPage& page, const std::function<void()>& take) {
    const std::vector<OvRect> before = roomsOfPhotos(page);
    const int objects = page.getObjectCount();
    take();
    const double moved = farthestMove(before, roomsOfPhotos(page));
    if (moved > unseen) {
        tell(wxString::Format("%s (%.0f mm)", name, std::max(moved, 1.0)));
    } else if (page.getObjectCount() != objects) {
        tell(name);
    }
}

}  // namespace Ov::Template
