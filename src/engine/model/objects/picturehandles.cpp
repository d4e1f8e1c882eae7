// What dragging a picture's handles does to it.
#include "engine/model/objects/ovpicture.h"

using Ov::Edges;
using enum Ov::Edges;

namespace {

constexpr double smallestSide = 5;  // millimetres

/// The mouse's way in the picture's own directions.
Ov::Point dragged(double zoom, const Ov::Point& from, const Ov::Point& to, double rotation) {
    // Dividing by the zoom turns the mouse's way into page units, and turning it by minus the
    // rotation makes x run along the picture's width whatever its angle.
    return Ov::rotatePoint({(to.x - from.x) / zoom, (to.y - from.y) / zoom}, -rotation);
}

/// The point opposite the handle, as OvRect::rotationBounds numbers them.
int anchorOf(Edges handle) {
    // A handle in the middle of a side leaves the other axis at 1: the left one gives row 1 and
    // column 2, so 5, and the top left corner gives 8.
    const int column = has(handle, left) ? 2 : has(handle, right) ? 0 : 1;
    const int row = has(handle, top) ? 2 : has(handle, bottom) ? 0 : 1;
    return row * 3 + column;
}

}  // namespace

Edges OvPicture::getResizeHandleMask() const {
    return m_isBackground || !isMovable() || isEmbellishment() ? none : all;
}

bool OvPicture::canResizeWithHandle(Edges) const {
    return isMovable() && !lockResize;
}

bool OvPicture::canUsePhotoHandle(Edges handle) const {
    return OvPageObject::canResizeWithHandle(handle) && hasKritterFrame();
}

// Everything is computed from the state at the start of the drag, so repeated calls don't add up.
// startCrop is relative to the photo's corner. False leaves the picture as it was.
bool OvPicture::resizeByHandle(double zoom, const OvRect& startRect, const OvRect& startCrop,
                               const Ov::Point& startPoint, const Ov::Point& point, Edges handle) {
    const bool hasImageFrame = m_frameType.style == Ov::FrameType::image;
    OvRect rect(startRect.x + startCrop.x, startRect.y + startCrop.y, startCrop.w, startCrop.h);
    if (hasImageFrame) rect = frameRectFor(m_frameType, rect);

    const Ov::Point way = dragged(zoom, startPoint, point, getRotation());
    const double dx = has(handle, left) ? -way.x : has(handle, right) ? way.x : 0;
    const double dy = has(handle, top) ? -way.y : has(handle, bottom) ? way.y : 0;
    // A line would leap if it followed the mouse across its length, and is thinner than the smallest side.
    const bool isWide = rect.w > rect.h;
    const double thickness = isWide ? rect.h / rect.w : rect.w / rect.h;
    const bool isLine = thickness < 0.1;
    // A corner follows the side with the larger relative growth. At 100 by 50 with dx 10 and dy 6,
    // 10 isn't more than 12, so the height decides and growth is 6 / 50 = 0.12.
    const bool horizontal = !isCorner(handle) ? has(handle, left | right)
                            : isLine          ? isWide
                                              : dx > rect.w / rect.h * dy;
    const double growth = horizontal ? dx / rect.w : dy / rect.h;
    rect = rect.rotationBounds(growth, getRotation(), anchorOf(handle));
    // Dragged along its length, a line of 100 by 4 has thickness 0.04, so its thin side may go
    // down to 0.2.
    const double least = smallestSide * (isLine && horizontal == isWide ? thickness : 1);
    // Written as a negation so that NaN, which a side of zero can give, is refused as well.
    if (!(rect.w >= least && rect.h >= least)) return false;

    if (hasImageFrame) rect = unframeRect(rect);
    scaleToVisibleRect(rect, horizontal);
    return true;
}

bool OvPicture::scalePhotoByHandle(double zoom, const OvRect& startRect, const OvRect& startCrop,
                                   const Ov::Point& startPoint, const Ov::Point& point, Edges handle) {
    const Ov::Point way = dragged(zoom, startPoint, point, getRotation());
    const double dx = has(handle, left) ? -way.x : way.x;
    const double dy = has(handle, top) ? -way.y : way.y;
    if (isCorner(handle))
        handle = handle & (dx > dy * startRect.w / startRect.h ? left | right : top | bottom);

    // The photo is scaled about the middle of the crop, until the edge that the handle names is under the
    // mouse.
    const Ov::Point about{startCrop.x + startCrop.w / 2, startCrop.y + startCrop.h / 2};
    // Pulling an edge changes its distance from that middle. With a photo 200 wide, the middle at
    // 80 and the right edge pulled out by 12, the factor is 1 + 12 / 120 = 1.1.
    double factor = 1;
    if (has(handle, left)) factor += dx / about.x;
    if (has(handle, right)) factor += dx / (startRect.w - about.x);
    if (has(handle, top)) factor += dy / about.y;
    if (has(handle, bottom)) factor += dy / (startRect.h - about.y);
    const OvRect crop(about.x * factor - startCrop.w / 2, about.y * factor - startCrop.h / 2, startCrop.w,
                      startCrop.h);
    // The new corner plus the new crop offset gives the old visible corner, so the crop stays put
    // on the page while the photo grows or shrinks behind it.
    const OvRect photo(startRect.x + startCrop.x - crop.x, startRect.y + startCrop.y - crop.y,
                       startRect.w * factor, startRect.h * factor);
    const bool isCovered =
        crop.x >= 0 && crop.y >= 0 && crop.x + crop.w <= photo.w && crop.y + crop.h <= photo.h;
    if (!isCovered) return false;
    place(photo, crop);
    return true;
}
