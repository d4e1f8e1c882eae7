// How a picture's photo and its crop are placed and scaled together.
#include "engine/media/picframe.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/values/rects.h"

namespace {

constexpr double tolerance = 0.01;  // millimetres that a crop may reach beyond its photo
constexpr double rounding = 0.005;  // what computing may add or take away
constexpr double sameSize = 0.001;

/// A rectangle that something can be seen in; divisions by a missing size give others.
bool isVisible(const OvRect& rect) {
    return Ov::isFinite(rect) && Ov::hasArea(rect);
}

/// Widens the crop towards the wanted length, by the same on each side as far as there is photo.
void widen(double& start, double& length, double photo, double wanted) {
    const double margin = (wanted - length) / 2;
    if (margin <= 0) return;
    const double before = std::min(start, margin);
    const double after = std::min(photo - start - length, margin);
    start -= before;
    length += before + after;
}

/// Where a crop of another length begins, so that it cuts off the same share on both sides.
double movedStart(double start, double length, double photo, double wanted) {
    const double cutOff = photo - length;
    return (photo - wanted) * (cutOff > tolerance ? std::clamp(start / cutOff, 0.0, 1.0) : 0.5);
}

/// Takes away what rounding has made of a side that was to fit exactly.
void snapSide(double wanted, double& crop, double& photo) {
    if (std::abs(wanted - crop) >= rounding) return;
    crop = wanted;
    if (std::abs(crop - photo) < rounding) photo = crop;
}

/// How far something reaches across x = 0 with less than the distance: to the right, or as a negative number
/// to the left.
double overhangOf(const OvRect& bounds, double distance) {
    const double right = bounds.x + bounds.w;
    if (bounds.x >= 0 || right <= 0) return 0;
    return right < distance ? right : -bounds.x < distance ? bounds.x : 0;
}

/// With what is clear around the frame: words keep off that, too.
OvRect findWholeFrame(const OvPicture& picture) {
    const Ov::FrameType type = picture.getFrameType();
    if (type.style != Ov::FrameType::image) return picture.getFramedRect();
    const auto frame = Ov::PicFrame::get(type.path, Ov::PicFrame::sixth);
    const wxSize size = frame && Ov::hasArea(frame->innerRect) ? frame->getImageSize() : wxSize();
    if (size.x <= 0) return picture.getFramedRect();
    return frame->placeAround(picture.getRect(), {0, 0, double(size.x), double(size.y)});
}

}  // namespace

// ---- Photo and crop

OvRect OvPicture::getRect() const {
    const OvRect photo = getStoredRect();
    return {photo.x + m_crop.x, photo.y + m_crop.y, m_crop.w, m_crop.h};
}

void OvPicture::setRect(const OvRect& rect) {
    const OvRect photo = getStoredRect();
    setStoredRect({rect.x - m_crop.x, rect.y - m_crop.y, photo.w, photo.h});
}

void OvPicture::setSize(const OvRect& crop) {
    m_crop = crop;
    clampCrop();
    setPlaceholder(false);
}

void OvPicture::resetCrop() {
    const OvRect photo = getStoredRect();
    m_crop = {0, 0, photo.w, photo.h};
    setPlaceholder(false);
}

bool OvPicture::isUncropped() const {
    const OvRect photo = getStoredRect();
    return std::abs(m_crop.w - photo.w) < sameSize && std::abs(m_crop.h - photo.h) < sameSize;
}

bool OvPicture::clampCrop() {
    const OvRect photo = getStoredRect();
    // A crop at the photo's edge may come out of a computation just before it.
    const auto isOutside = [](double place, double size) { return place < -sameSize || place > size; };
    if (m_crop.w < 0 || m_crop.h < 0 || isOutside(m_crop.x, photo.w) || isOutside(m_crop.y, photo.h)) {
        m_crop = {0, 0, photo.w, photo.h};
        return true;
    }
    m_crop.x = std::max(m_crop.x, 0.0);
    m_crop.y = std::max(m_crop.y, 0.0);
    const bool tooWide = m_crop.x + m_crop.w > photo.w + tolerance;
    const bool tooHigh = m_crop.y + m_crop.h > photo.h + tolerance;
    if (tooWide) m_crop.w = photo.w - m_crop.x;
    if (tooHigh) m_crop.h = photo.h - m_crop.y;
    return tooWide || tooHigh;
}

void OvPicture::place(const OvRect& photo, const OvRect& crop) {
    if (!isVisible(photo) || !isVisible(crop)) return;
    setStoredRect(photo);
    setSize(crop);
}

OvRect OvPicture::getBoundingRect() const {
    ShapePath frame = ShapePath::fromRect(findWholeFrame(*this));
    frame.rotate(getRotation(), Ov::centreOf(getRect()));
    const OvRect bounds = frame.getBounds();
    return {bounds.x, bounds.y + bounds.h, bounds.w, m_captionHeight};
}

void OvPicture::setBoundingRect(const OvRect& rect) {
    m_captionHeight = rect.h;
    setPlaceholder(false);
}

// ---- Scaling

void OvPicture::scale(double factor) {
    scaleXY(factor, factor);
}

void OvPicture::scaleXY(double factorX, double factorY) {
    place(Ov::scaled(getStoredRect(), factorX, factorY), Ov::scaled(m_crop, factorX, factorY));
}

void OvPicture::scaleToVisibleRect(const OvRect& rect, bool horizontal) {
    const double factor = horizontal ? rect.w / m_crop.w : rect.h / m_crop.h;
    OvRect crop = Ov::scaled(m_crop, factor);
    OvRect photo = Ov::scaled(getStoredRect(), factor);
    photo.x = rect.x - crop.x;
    photo.y = rect.y - crop.y;
    if (horizontal) {
        snapSide(rect.h, crop.h, photo.h);
    } else {
        snapSide(rect.w, crop.w, photo.w);
    }
    place(photo, crop);
}

void OvPicture::resizeTo(const OvRect& outer) {
    scaleToVisibleRect(unframeRect(outer), true);
}

void OvPicture::cover(const OvRect& rect) {
    const double factor = std::max(rect.w / m_crop.w, rect.h / m_crop.h);
    const OvRect shown = Ov::scaled(m_crop, factor);
    const OvRect crop(shown.x + (shown.w - rect.w) / 2, shown.y + (shown.h - rect.h) / 2, rect.w, rect.h);
    const OvRect photo = getStoredRect();
    place({rect.x - crop.x, rect.y - crop.y, photo.w * factor, photo.h * factor}, crop);
}

void OvPicture::fitToRect(const OvRect& rect) {
    const OvRect window = unframeRect(rect);
    if (!isVisible(window) || !isVisible(m_crop)) return;
    // The crop goes whole into the window. Beside it the photo shows more of itself; only where it ends
    // before the window does, it is enlarged.
    const double factor = std::min(window.w / m_crop.w, window.h / m_crop.h);
    const OvRect photo = Ov::scaled(getStoredRect(), factor);
    OvRect crop = Ov::scaled(m_crop, factor);
    widen(crop.x, crop.w, photo.w, window.w);
    widen(crop.y, crop.h, photo.h, window.h);
    place(photo, crop);
    cover(window);
}

void OvPicture::reshapeTo(const OvRect& outer) {
    const OvRect window = unframeRect(outer);
    if (!isVisible(window) || !isVisible(m_crop)) return;
    // How far it is zoomed in: its crop beside the largest of that shape
    const OvRect photo = getStoredRect();
    const double share = std::max(m_crop.w / photo.w, m_crop.h / photo.h);
    const double factor = 1 / (share * std::min(photo.w / window.w, photo.h / window.h));
    const OvRect crop(movedStart(m_crop.x, m_crop.w, photo.w, window.w / factor) * factor,
                      movedStart(m_crop.y, m_crop.h, photo.h, window.h / factor) * factor, window.w,
                      window.h);
    place({window.x - crop.x, window.y - crop.y, photo.w * factor, photo.h * factor}, crop);
}

void OvPicture::trimCropTo(double width, double height) {
    const OvRect visible = getRect();
    double overWidth = visible.w - width;
    double overHeight = visible.h - height;
    if (hasFrame()) {
        const OvRect framed = getFramedRect();
        overWidth = framed.w > width ? visible.w * (1 - width / framed.w) : 0;
        overHeight = framed.h > height ? visible.h * (1 - height / framed.h) : 0;
    }
    constexpr double rounding = 1e-6;  // the side that fits may seem shorter
    if (overWidth < -rounding || overHeight < -rounding) return;
    m_crop = {m_crop.x + overWidth / 2, m_crop.y + overHeight / 2, m_crop.w - overWidth,
              m_crop.h - overHeight};
}

void OvPicture::fillRectTrimmed(const OvRect& rect, bool trim) {
    fillRect(rect);
    if (!trim || !isRightAngleRotation()) return;
    const OvRect room = std::fmod(getRotation(), 180) == 0 ? rect : rect.swapSizeAboutCentre();
    trimCropTo(room.w, room.h);
}

// ---- Outlines

ShapePath OvPicture::getCropOutline() const {
    const OvRect photo = getStoredRect();
    const OvRect rect = getRect();
    OvRect texture(0, 0, 1, 1);
    if (isVisible(photo)) texture = Ov::scaled(m_crop, 1 / photo.w, 1 / photo.h);
    ShapePath path = ShapePath::fromRect(rect, texture);
    path.rotate(getRotation(), {rect.x + rect.w / 2, rect.y + rect.h / 2});
    return path;
}

ShapePath OvPicture::getFrameAreaOutline() const {
    const OvRect rect = getRect();
    ShapePath path = ShapePath::fromRect(getFramedRect());
    path.rotate(getRotation(), {rect.x + rect.w / 2, rect.y + rect.h / 2});
    return path;
}

// ---- The inner edge of a cover

bool OvPicture::isNearPageEdge(int page, const Ov::Point& offset, double distance) const {
    return page <= 0 && !hasFrame() && isRightAngleRotation() &&
           overhangOf(getBoundsAt(offset), distance) != 0;
}

std::unique_ptr<OvPageObject> OvPicture::cloneSnappedToPage(int page, const Ov::Point& offset,
                                                            double distance) const {
    auto copy = clone();
    if (!isNearPageEdge(page, offset, distance)) return copy;
    const double overhang = overhangOf(getBoundsAt(offset), distance);

    // The sides of the photo, clockwise as the quarter turns are
    enum { topSide, rightSide, bottomSide, leftSide };
    const int quarterTurns = static_cast<int>(getRotation()) / 90 % 4;
    const int side = ((overhang > 0 ? rightSide : leftSide) + 4 - quarterTurns) % 4;
    const double cut = std::abs(overhang);
    OvRect crop = m_crop;
    if (side == leftSide) crop.x += cut;
    if (side == topSide) crop.y += cut;
    (side == leftSide || side == rightSide ? crop.w : crop.h) -= cut;

    // What remains stays where it was. The picture turns about its middle, which has moved.
    const OvRect rect = getRect();
    copy->setSize(crop);
    copy->setRect({rect.x + (rect.w - overhang - crop.w) / 2, rect.y + (rect.h - crop.h) / 2, 0, 0});
    return copy;
}
