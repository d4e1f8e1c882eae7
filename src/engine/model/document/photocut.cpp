#include "engine/model/document/photocut.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double same = 0.1;      // millimetres
constexpr double byFrame = 0.04;  // of the whole: a frame takes a little of what its place has left

/// What a page cuts off the top of a photo of this height. Its edge takes the rest.
double offTopOnPage(double height) {
    return std::max(0.0, mostOffTop * height - bleed);
}

/// One direction of a photo: so much is cut off at either side.
struct Cut {
    double first, last, whole;

    double shown() const { return whole - first - last; }
    bool isEven() const { return std::abs(first - last) < 2 * same; }
    bool isSlight() const { return isEven() && first < byFrame * whole; }

    /// Whether a page of this height would cut the photo like this, whichever way up, to spare its head.
    bool isByPage(double height) const {
        const double scale = height / shown();
        const double atTop = offTopOnPage(scale * whole);
        return !isEven() && atTop > same && std::abs(scale * std::min(first, last) - atTop) < same;
    }
};

/// A place or a page cuts a photo in one direction.
bool isCut(const OvPageObject& photo, const auto& isSo) {
    const OvRect whole = photo.getStoredRect();
    const OvRect shown = photo.getLocalRect();
    const Cut across{shown.x, whole.w - shown.x - shown.w, whole.w};
    const Cut down{shown.y, whole.h - shown.y - shown.h, whole.h};
    return (across.isSlight() && isSo(down)) || (down.isSlight() && isSo(across));
}

void keepHead(OvPicture& photo) {
    const bool liesOnSide = liesAcross(photo.getRotation());
    const bool isTopFirst = photo.getRotation() < 180;  // a quarter turn brings the left side to the top
    const OvRect whole = photo.getStoredRect();
    const OvRect shown = photo.getRect();
    OvRect crop = photo.getLocalRect();
    const double height = liesOnSide ? whole.w : whole.h;
    const double cut = height - (liesOnSide ? crop.w : crop.h);
    const double atTop = offTopOnPage(height);
    if (cut / 2 <= atTop) return;
    (liesOnSide ? crop.x : crop.y) = isTopFirst ? atTop : cut - atTop;
    photo.setSize(crop);
    photo.setRect(shown);
}

}  // namespace

bool hasOwnCrop(const OvPageObject& photo) {
    return photo.lockCrop || !(isCut(photo, std::mem_fn(&Cut::isEven)) || isCutByPage(photo));
}

/// On a page it is as high as that; elsewhere it has got another size since.
bool isCutByPage(const OvPageObject& photo) {
    const auto document = currentDocument();
    return isCut(photo, [&document](const Cut& cut) {
        return cut.isByPage(cut.shown()) ||
               (document && cut.isByPage(document->getPageRectRelative(1, true).h));
    });
}

/// Frames may change, too: else a page would look different whenever the user comes back to a template.
OvRect roomWithoutPlace(const OvPageObject& photo) {
    const auto* place = asExactly<PageObjects::PicturePlaceHolder>(photo);
    if (place && place->getPhoto()) return roomWithoutPlace(*place->getPhoto());
    return hasOwnCrop(photo) ? roomOf(photo)
                             : swappedIfAcross(photo.getStoredRect(), photo.getSnappedRotation());
}

void coverPage(OvPageObject& picture, const std::function<void()>& cover) {
    auto* photo = dynamic_cast<OvPicture*>(&picture);
    if (!photo || photo->isPlaceholder() || hasOwnCrop(*photo)) return cover();
    photo->resetCrop();
    cover();
    if (!photo->isPackageImage() && photo->isRightAngleRotation()) keepHead(*photo);
}

void turnInRoom(OvPageObject& photo, double degrees) {
    const OvRect framed = photo.getFramedRect();
    const double turned = degrees - photo.getQuarterRotation();
    if (turned == 0) return;
    photo.setQuarterRotation(degrees);
    const auto fit = [&] { photo.fitToRect(swappedIfAcross(framed, turned)); };
    if (photo.isBackground()) {
        coverPage(photo, fit);
    } else if (liesAcross(turned)) {
        fit();
    }
}

}  // namespace Ov
