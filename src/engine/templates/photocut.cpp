#include "engine/templates/photocut.h"

#include <algorithm>
#include <cmath>

#include "engine/model/document/pagearea.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

constexpr double same = 0.1;      // millimetres
constexpr double byFrame = 0.04;  // of the whole: a frame takes a little of what its place has left

/// One direction of a photo: so much is cut off at either side.
struct Cut {
    double first, last, whole;

    bool isEven() const { return std::abs(first - last) < 2 * same; }
    bool isSlight() const { return isEven() && first < byFrame * whole; }
    bool isByPlace() const {
        const double less = std::min(first, last);
        return isEven() || (less > same && less < mostOffTop * whole);
    }
};

}  // namespace

bool hasOwnCrop(const OvPageObject& photo) {
    const OvRect whole = photo.getStoredRect();
    const OvRect shown = photo.getLocalRect();
    const Cut across{shown.x, whole.w - shown.x - shown.w, whole.w};
    const Cut down{shown.y, whole.h - shown.y - shown.h, whole.h};
    const bool isByPlace = (across.isSlight() && down.isByPlace()) || (down.isSlight() && across.isByPlace());
    return photo.lockCrop || !isByPlace;
}

/// Frames may change, too: else a page would look different whenever the user comes back to a template.
OvRect roomWithoutPlace(const OvPageObject& photo) {
    return hasOwnCrop(photo) ? roomOf(photo)
                             : swappedIfAcross(photo.getStoredRect(), photo.getSnappedRotation());
}

void keepHead(OvPicture& photo) {
    if (photo.isPackageImage() || !photo.isRightAngleRotation() || hasOwnCrop(photo)) return;
    const bool liesOnSide = liesAcross(photo.getRotation());
    const bool isTopFirst = photo.getRotation() < 180;  // a quarter turn brings the left side to the top
    const OvRect whole = photo.getStoredRect();
    const OvRect shown = photo.getRect();
    OvRect crop = photo.getLocalRect();
    const double height = liesOnSide ? whole.w : whole.h;
    const double cut = height - (liesOnSide ? crop.w : crop.h);
    const double atTop = std::max(0.0, mostOffTop * height - bleed);  // the page's edge takes the rest
    if (cut / 2 <= atTop) return;
    (liesOnSide ? crop.x : crop.y) = isTopFirst ? atTop : cut - atTop;
    photo.setSize(crop);
    photo.setRect(shown);
}

}  // namespace Ov::Template
