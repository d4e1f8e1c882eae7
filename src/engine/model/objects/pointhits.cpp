/*
 * Tells whether a point hits a set pixel of a mask or an opaque pixel of an image: its offset into
 * the rectangle becomes a fraction of the side, and that a pixel index.
 */
#include "engine/model/objects/pointhits.h"

#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

int pixelAt(double part, double whole, int pixels) {
    // A point on the far border has part equal to whole: 50 / 50 * 10 gives 10, which the clamp
    // brings back to 9, the last pixel.
    return whole > 0 ? std::clamp(static_cast<int>(part / whole * pixels), 0, pixels - 1) : 0;
}

}  // namespace

bool showsThrough(const ImageMask& mask, const OvRect& rect, const Point& point) {
    if (mask.width() <= 0 || mask.height() <= 0 || !isInside(rect, point)) return false;
    return mask.at(pixelAt(point.x - rect.x, rect.w, mask.width()),
                   pixelAt(point.y - rect.y, rect.h, mask.height())) != 0;
}

bool isOpaque(const Image& image, const OvRect& rect, const Point& point) {
    if (image.width() <= 0 || image.height() <= 0 || !isInside(rect, point)) return false;
    return image.isOpaqueAt(pixelAt(point.x - rect.x, rect.w, image.width()),
                            pixelAt(point.y - rect.y, rect.h, image.height()));
}

}  // namespace Ov
