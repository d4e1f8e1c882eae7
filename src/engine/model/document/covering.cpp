/*
 * Judges by rectangles what the photos of a page hide. A layout's rooms or the bounds of words go
 * through coveredShare, which estimates by sample points, so its answers come in steps of 1/400
 * and are no exact areas. The order of a page's objects counts as well: earlier ones lie under
 * later ones, and the background comes first. Nothing here changes a page.
 */
#include "engine/model/document/covering.h"

#include <algorithm>

#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/values/rects.h"

namespace Ov {

double coveredShare(const OvRect& rect, const std::vector<OvRect>& others) {
    constexpr int steps = 20;  // in each direction
    int covered = 0;
    for (int i = 0; i < steps * steps; ++i) {
        // Samples lie in the middle of their cells: i = 25 is column 5 of row 1, at 0.275 of the
        // width and 0.075 of the height. A point under two rectangles counts once.
        const Point point{rect.x + rect.w * (i % steps + 0.5) / steps,
                          rect.y + rect.h * (i / steps + 0.5) / steps};
        covered += std::ranges::any_of(others, [&](const OvRect& each) { return isInside(each, point); });
    }
    return double(covered) / (steps * steps);
}

bool isPhotoAsBackground(const OvPageObject& background) {
    return background.isPicture() && !background.isPackageImage();
}

bool hidesBackground(const OvPage& layout, const OvPage& page, const PageArea& area) {
    constexpr double mostCovered = 0.85;  // of the page; photos within the margins cover less
    // Object 0 is the background only if the page has one, so that is asked first.
    if (!page.hasBackground() || !isPhotoAsBackground(*page.getObject(0))) return false;
    std::vector<OvRect> rooms;
    for (const OvPageObject& object : layout.objects()) {
        if (!object.isBackground() && !object.isText()) rooms.push_back(roomOf(object));
    }
    // 340 of the 400 points are exactly 0.85 and don't hide it yet; 341 do.
    return coveredShare(area.page, rooms) > mostCovered;
}

// The first arranged object decides, whatever stays in place before it. Without one, an object
// that stays and comes later is enough.
bool liesUnderPhotos(const OvPage& page, const OvPageObject& object) {
    bool isFound = false;
    bool isUnderStaying = false;
    for (const OvPageObject& each : page.objects()) {
        if (&each == &object)
            isFound = true;
        else if (isArranged(each))
            return isFound;
        else if (isFound && isStaying(each))
            isUnderStaying = true;
    }
    return isUnderStaying;
}

std::optional<OvRect> roomOfPhotos(const OvPage& page) {
    std::optional<OvRect> all;
    for (const OvPageObject& object : page.objects()) {
        if (isPhotoOrPlace(object)) all = unite(all.value_or(roomOf(object)), roomOf(object));
    }
    return all;
}

bool isWritten(const OvPageObject& object) {
    return isExactly<OvText>(object) && !object.isPlaceholder() && !object.getText().empty();
}

std::vector<OvRect> roomsOfWords(const OvPage& page) {
    std::vector<OvRect> rooms;
    for (const OvPageObject& object : page.objects()) {
        if (isWritten(object)) rooms.push_back(object.getRotatedBounds());
    }
    return rooms;
}

double shareOfWordsOnPhotos(const OvPage& page, const std::vector<OvRect>& photos) {
    double most = 0;
    for (const OvRect& words : roomsOfWords(page)) most = std::max(most, coveredShare(words, photos));
    return most;
}

}  // namespace Ov
