// What dragging a picture's handles does to it.
#include "engine/model/objects/ovpicture.h"

namespace {

// A handle is one of these rows and one of these columns.
enum { top = 1, middle = 2, bottom = 4, left = 8, centre = 16, right = 32 };
constexpr int photoHandles = 4096;  // times a handle: that of the photo under the crop
constexpr double smallestSide = 5;  // millimetres

/// The mouse's way in the picture's own directions.
Ov::Point dragged(double zoom, const Ov::Point& from, const Ov::Point& to, double rotation) {
    return Ov::rotatePoint({(to.x - from.x) / zoom, (to.y - from.y) / zoom}, -rotation);
}

/// The point opposite the handle, as OvRect::rotationBounds numbers them.
int anchorOf(int handle) {
    const int column = handle & left ? 2 : handle & right ? 0 : 1;
    const int row = handle & top ? 2 : handle & bottom ? 0 : 1;
    return row * 3 + column;
}

}  // namespace

int OvPicture::getResizeHandleMask() const {
    return m_isBackground || !isMovable() || isEmbellishment() ? 0 : 15;
}

bool OvPicture::canResizeWithHandle(int) const {
    return isMovable() && !lockResize;
}

bool OvPicture::canUsePhotoHandle(int handle) const {
    return handle % photoHandles == 0 && OvPageObject::canResizeWithHandle(handle / photoHandles) &&
           hasKritterFrame();
}

bool OvPicture::resizeByHandle(double zoom, const OvRect& startRect, const OvRect& startCrop,
                               const Ov::Point& startPoint, const Ov::Point& point, int handle) {
    const bool hasImageFrame = m_frameType.style == Ov::FrameType::image;
    OvRect rect(startRect.x + startCrop.x, startRect.y + startCrop.y, startCrop.w, startCrop.h);
    if (hasImageFrame) rect = frameRectFor(m_frameType, rect);

    const Ov::Point way = dragged(zoom, startPoint, point, getRotation());
    const double dx = handle & left ? -way.x : handle & right ? way.x : 0;
    const double dy = handle & top ? -way.y : handle & bottom ? way.y : 0;
    const bool isCorner = (handle & (left | right)) && (handle & (top | bottom));
    const bool horizontal = isCorner ? dx > rect.w / rect.h * dy : (handle & (left | right)) != 0;
    const double growth = horizontal ? dx / rect.w : dy / rect.h;
    rect = rect.rotationBounds(growth, getRotation(), anchorOf(handle));
    if (!(rect.w >= smallestSide && rect.h >= smallestSide)) return false;

    if (hasImageFrame) rect = unframeRect(rect);
    scaleToVisibleRect(rect, horizontal);
    return true;
}

bool OvPicture::scalePhotoByHandle(double zoom, const OvRect& startRect, const OvRect& startCrop,
                                   const Ov::Point& startPoint, const Ov::Point& point, int photoHandle) {
    int handle = photoHandle / photoHandles;
    const Ov::Point way = dragged(zoom, startPoint, point, getRotation());
    const double dx = handle & left ? -way.x : way.x;
    const double dy = handle & top ? -way.y : way.y;
    if ((handle & (left | right)) && (handle & (top | bottom)))
        handle &= dx > dy * startRect.w / startRect.h ? left | right : top | bottom;

    // The photo is scaled about the middle of the crop, until the edge that the handle names is under the
    // mouse.
    const Ov::Point about{startCrop.x + startCrop.w / 2, startCrop.y + startCrop.h / 2};
    double factor = 1;
    if (handle & left) factor += dx / about.x;
    if (handle & right) factor += dx / (startRect.w - about.x);
    if (handle & top) factor += dy / about.y;
    if (handle & bottom) factor += dy / (startRect.h - about.y);
    const OvRect crop(about.x * factor - startCrop.w / 2, about.y * factor - startCrop.h / 2, startCrop.w,
                      startCrop.h);
    const OvRect photo(startRect.x + startCrop.x - crop.x, startRect.y + startCrop.y - crop.y,
                       startRect.w * factor, startRect.h * factor);
    const bool isCovered =
        crop.x >= 0 && crop.y >= 0 && crop.x + crop.w <= photo.w && crop.y + crop.h <= photo.h;
    if (!isCovered) return false;
    place(photo, crop);
    return true;
}
