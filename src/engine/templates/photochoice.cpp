#include "engine/templates/photochoice.h"

#include <algorithm>

#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

constexpr double alike = 0.03;
constexpr double leastOfWidth = 0.8;      // of a photo all over a page
constexpr double leastOnCover = 0.96;     // of one on a cover, whose place can have its shape
constexpr double coarseness = 2;          // compared with the same share cut off at the sides
constexpr double mostBetweenEdges = 0.8;  // of the height
constexpr double headless = 1.5;          // the same for a share of the height, where heads are

double lossOf(const OvPicture::PixelSize& photo, const OvRect& place) {
    const double wider = photo.width / photo.height * place.h / place.w;
    return wider >= 1 ? 1 - 1 / wider : headless * (1 - wider);
}

}  // namespace

OvPicture::PixelSize seenPixelsOf(const OvPicture& photo) {
    const auto [width, height] = photo.getPixelSize();
    return liesAcross(photo.getRotation()) ? OvPicture::PixelSize{height, width}
                                           : OvPicture::PixelSize{width, height};
}

double sharpShareOf(const OvPicture::PixelSize& photo, const OvRect& place) {
    return sharpShareAt(std::min(photo.width / place.w, photo.height / place.h) * 25.4);
}

size_t choosePhotoFor(const OvRect& place, const std::vector<OvPicture::PixelSize>& photos) {
    const auto faultOf = [&](const OvPicture::PixelSize& photo) {
        return lossOf(photo, place) + coarseness * (1 - sharpShareOf(photo, place));
    };
    size_t best = 0;
    for (size_t i = 1; i < photos.size(); ++i) {
        if (faultOf(photos[i]) < faultOf(photos[best]) - alike) best = i;
    }
    return best;
}

bool fillsWell(const OvPicture::PixelSize& photo, const OvRect& place) {
    const double wider = photo.width / photo.height * place.h / place.w;
    return wider >= leastOfHeight && 1 / wider >= leastOfWidth && sharpShareOf(photo, place) == 1;
}

OvRect partFor(const OvPicture::PixelSize& photo, const OvRect& place, bool reachesEdges) {
    const double whole = photo.width / photo.height;
    const double proportion = std::clamp(place.w / place.h, whole * leastOnCover, whole / leastOfHeight);
    const double width = std::min(place.w, place.h * proportion);
    const double height = std::min(place.h, place.w / proportion);
    const OvRect part(place.x + (place.w - width) / 2, place.y + (place.h - height) / 2, width, height);
    const double share = sharpShareOf(photo, part);
    if (!reachesEdges) return shrunk(part, part, share);
    if (width == place.w && share == 1) return {place.x, place.y, width, height};
    return shrunk(part, part, std::min(share, mostBetweenEdges * place.h / height));
}

}  // namespace Ov::Template
