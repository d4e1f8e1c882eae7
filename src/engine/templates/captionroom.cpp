#include "engine/templates/captionroom.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/spanned.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/page/ovpage.h"
#include "engine/templates/headroom.h"
#include "engine/templates/pagearea.h"
#include "engine/templates/pairing.h"

namespace Ov::Template {

namespace {

constexpr double sameLine = 1;        // millimetres
constexpr double aboveNextPhoto = 1;  // the same
constexpr double rounding = 0.01;     // the same
constexpr double mostLowered = 0.4;   // of a photo's height: a stamp below a long text would be no gain

using Photos = std::vector<OvPageObject*>;

double bottomOf(const OvRect& rect) {
    return rect.y + rect.h;
}

bool hasCaption(const OvPageObject& photo) {
    return photo.isPicture() && photo.canHaveText() && !photo.getText().empty();
}

/// Its upper edge stays. It loses a little below and above, or gets smaller as a whole.
void lower(OvPageObject& photo, double height) {
    if (height <= 0) return;
    const OvRect room = roomOf(photo);
    const double share = 1 - height / room.h;
    const bool staysWide = photo.isRightAngleRotation() && share >= 1 - 2 * cutsNoHead;
    const double width = staysWide ? room.w : share * room.w;
    giveRoom(photo, {room.x + (room.w - width) / 2, room.y, width, share * room.h});
}

/// How far down the words below the photo may reach.
double findLimit(const OvPageObject& photo, const Photos& photos, const OvRect& safe) {
    const OvRect box = photo.getBoundingRect();
    double limit = bottomOf(safe);
    for (const OvPageObject* other : photos) {
        const OvRect room = roomOf(*other);
        const bool isBelow = room.y > box.y - sameLine && room.x < box.x + box.w && box.x < room.x + room.w;
        if (isBelow) limit = std::min(limit, room.y - aboveNextPhoto);
    }
    return limit;
}

/// By how much the photos of a row must get lower. Nothing where that can't help.
double findExcess(const Photos& row, const Photos& photos, const OvRect& safe) {
    double excess = 0;
    for (bool isFound = false; !isFound;) {  // below a smaller photo the words may take more lines
        isFound = true;
        for (const OvPageObject* photo : row) {
            if (excess > mostLowered * roomOf(*photo).h) return 0;
            if (!hasCaption(*photo)) continue;
            const std::unique_ptr<OvPageObject> trial = photo->clone();
            lower(*trial, excess);
            fitTextHeight(*trial);
            const double over = bottomOf(trial->getBoundingRect()) - findLimit(*photo, photos, safe);
            if (!(over > 0)) continue;
            excess += over + rounding;
            isFound = false;
        }
    }
    return excess;
}

}  // namespace

void makeRoomForCaptions(OvPage& page, const OvRect& safe) {
    Photos photos;
    for (OvPageObject& object : page.objects()) {
        if (isPhotoOrPlace(object) && !isSpanned(object)) photos.push_back(&object);
    }
    Photos left = photos;
    while (!left.empty()) {
        const double bottom = bottomOf(roomOf(*left.front()));
        const auto others = std::ranges::partition(left, [bottom](const OvPageObject* photo) {
            return std::abs(bottomOf(roomOf(*photo)) - bottom) >= sameLine;
        });
        const Photos row(others.begin(), others.end());
        left.erase(others.begin(), others.end());
        const double excess = bottom > bottomOf(safe) + sameLine ? 0 : findExcess(row, photos, safe);
        for (OvPageObject* photo : row) {
            lower(*photo, excess);
            if (hasCaption(*photo)) fitTextHeight(*photo);
        }
    }
}

}  // namespace Ov::Template
