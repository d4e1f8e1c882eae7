/*
 * Gives the photos of a page together the height of those on the facing one, with a single factor
 * for all of them. Every check comes before the first change, so the page is either fitted as a
 * whole or left as it was. Photos that shrink do so in both directions, while those that get
 * higher keep their width.
 */
#include "engine/autolayout/facingpage.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/templates/pagearea.h"
#include "engine/templates/pairing.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double mostShrunk = 0.82;
constexpr double mostStretched = 1.1;
constexpr double sameLine = 1;  // millimetres

std::vector<OvPageObject*> photosOf(OvPage& page) {
    std::vector<OvPageObject*> photos;
    for (OvPageObject& object : page.objects()) {
        if (Template::isPhotoOrPlace(object)) photos.push_back(&object);
    }
    return photos;
}

bool canStretch(const OvPageObject& object, double step) {
    // What isn't exactly a picture passes. Stretching by 1.1 spreads the pixels as much, so a
    // picture needs 1.1 times the lowest good resolution beforehand.
    const auto* photo = asExactly<OvPicture>(object);
    return !photo || photo->getCachedDpi() >= step * lowestGoodDpi;
}

}  // namespace

void lineUpWithFacing(OvPage& page, int index, const OvPage& facing, const OvDoc& document) {
    const auto own = Template::roomOfPhotos(page);
    const auto other = Template::roomOfPhotos(facing);
    if (!own || !other || std::abs(centreOf(*own).y - centreOf(*other).y) > sameLine) return;
    const std::vector<OvPageObject*> photos = photosOf(page);
    // Own photos 100 high beside 90 give 0.9 and shrink; beside 80 they give 0.8, which is below
    // the limit, and stay.
    const double step = other->h / own->h;
    const bool isHigher = step < 1;
    if (step < mostShrunk || step > mostStretched || other->h > document.getSafeRect(index).h) return;
    const auto mayChange = [&](const OvPageObject* photo) {
        return !isSpanned(*photo) && photo->isRightAngleRotation() && (isHigher || canStretch(*photo, step));
    };
    if (!std::ranges::all_of(photos, mayChange)) return;
    for (OvPageObject* photo : photos) {
        const OvRect room = Template::roomOf(*photo);
        OvRect rect = shrunk(room, *own, step);
        if (!isHigher) rect.x = room.x, rect.w = room.w;
        Template::giveRoom(*photo, rect);
    }
}

}  // namespace Ov
