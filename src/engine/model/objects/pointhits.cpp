#include "engine/model/objects/pointhits.h"

#include "engine/image/image.h"
#include "engine/image/imagemask.h"

namespace Ov {

namespace {

int pixelAt(double part, double whole, int pixels) {
    return whole > 0 ? std::clamp(static_cast<int>(part / whole * pixels), 0, pixels - 1) : 0;
}

}  // namespace

bool isInside(const OvRect& rect, const Point& point) {
    return rect.x <= point.x && point.x <= rect.x + rect.w && rect.y <= point.y && point.y <= rect.y + rect.h;
}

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
