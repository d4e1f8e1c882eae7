// How page objects are placed, sized, framed and turned.

#include <cmath>
#include <numbers>

#include "engine/core/textexception.h"
#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/media/picframe.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/pointhits.h"
#include "engine/settings/appsettings.h"
#include "engine/values/rects.h"

namespace {

// Does the arithmetic for an object's place, size, frame and turn. An object keeps an upright
// rectangle and two angles that add up to its rotation; outlines, bounds and hit tests are worked
// out from these when asked for, turned about the middle of getRect(). Most sizing starts from the
// framed rectangle, computes where that should lie and hands it to resizeTo, which for a picture
// takes the frame off again through unframeRect.
double rotationThreshold() {
    return static_cast<uint32_t>(Ov::AppSettings::getInstance().getRotationThreshold());
}

// std::fmod keeps the sign of its first argument, so a negative angle needs a full turn added: -90
// becomes 270, while 450 becomes 90.
double normalised(double angle) {
    const double rest = std::fmod(angle, 360);
    return angle < 0 ? rest + 360 : rest;
}

/// Any size of the frame, for its proportions; none when they can't be used.
std::shared_ptr<Ov::PicFrame> frameForProportions(const Ov::FrameType& frameType) {
    auto frame = Ov::PicFrame::get(frameType.path, Ov::PicFrame::any);
    // Both rectangles need an area because unframeRect divides by the sides of the stretched outer
    // one.
    return frame && Ov::hasArea(frame->innerRect) && Ov::hasArea(frame->outerRect) ? frame : nullptr;
}

}  // namespace

// ---- Rotation

double Ov::snapAngle(double angle) {
    const double turned = normalised(angle);
    const double quarter = turned - std::fmod(turned, 90);
    return std::fmod(angle, 90) > rotationThreshold() ? quarter + 90 : quarter;
}

// What remains beside the nearest quarter turn, with a shortfall given as an angle just below 360.
// At a threshold of 45, 100 gives 10, and 170, which belongs to 180, gives 80 + 270 = 350.
double Ov::quarterTurnResidual(double angle) {
    const double rest = std::fmod(normalised(angle), 90);
    return rest > rotationThreshold() ? rest + 270 : rest;
}

// The fraction is cut off first, so callers see whole degrees: 90 and 0.7 give 90, and
// isRightAngleRotation then says yes.
double OvPageObject::getRotation() const {
    const double sum = m_quarterRotation + m_fineRotation;
    const double rest = std::fmod(std::trunc(sum), 360);
    return sum < 0 ? rest + 360 : rest;
}

void OvPageObject::setQuarterRotation(double angle) {
    m_quarterRotation = normalised(angle);
}

void OvPageObject::setFineRotation(double angle) {
    m_fineRotation = normalised(angle);
}

// The quarter part stays as it is. At a threshold of 45 a fine rotation of 350 becomes 360, which
// getRotation folds back to 0.
void OvPageObject::snapRotation() {
    m_fineRotation = Ov::snapAngle(m_fineRotation);
}

// Uses the sum with its fraction and doesn't fold it: at a threshold of 45, 270 and 80 give 360,
// not 0. Nothing is stored.
double OvPageObject::getSnappedRotation() const {
    const double sum = m_quarterRotation + m_fineRotation;
    const double rest = std::fmod(sum, 90);
    return rest > rotationThreshold() ? sum - rest + 90 : sum - rest;
}

bool OvPageObject::isRightAngleRotation() const {
    return std::fmod(getRotation(), 90) == 0;
}

// ---- Frames

OvRect OvPageObject::frameRectFor(const Ov::FrameType& frameType, const OvRect& inner) const {
    if (frameType.style == Ov::FrameType::keyline) return Ov::grown(inner, frameType.width);
    if (frameType.style != Ov::FrameType::image) return inner;
    const auto frame = frameForProportions(frameType);
    return frame ? frame->placeAround(inner, frame->outerRect) : inner;
}

// The way back from frameRectFor: finds the room inside a frame that is to fill the whole
// rectangle. Here a frame that can't be used throws.
OvRect OvPageObject::unframeRect(const OvRect& rect) const {
    const Ov::FrameType frameType = getFrameType();
    if (frameType.style == Ov::FrameType::keyline) return Ov::grown(rect, -frameType.width);
    if (frameType.style != Ov::FrameType::image) return rect;
    const auto frame = frameForProportions(frameType);
    if (!frame) throw Ov::TextException("Can't load frame");
    const auto stretch = Ov::FrameStretch::fit(frame->outerRect, frame->middle, rect);
    const OvRect window = stretch.apply(frame->innerRect);
    const OvRect outer = stretch.apply(frame->outerRect);
    // The stretched frame needn't have the size of rect, so the window is carried over in
    // proportion: if outer is 100 wide and rect 200, a window 10 from the left edge of outer lands
    // 20 from that of rect.
    const double scaleX = rect.w / outer.w;
    const double scaleY = rect.h / outer.h;
    return {rect.x + (window.x - outer.x) * scaleX, rect.y + (window.y - outer.y) * scaleY, window.w * scaleX,
            window.h * scaleY};
}

// frameRectFor goes by the frame's outer edge; this takes the full image, with whatever is clear
// around it, which the pixel test in containsPoint needs.
OvRect OvPageObject::getFramePageRect() const {
    const Ov::FrameType frameType = getFrameType();
    const OvRect rect = getRect();
    if (frameType.style != Ov::FrameType::image) return frameRectFor(frameType, rect);
    const auto frame = frameForProportions(frameType);
    if (!frame) throw Ov::TextException("OvPageObject::getFramePageRect: can't load frame");
    double width = 0;
    double height = 0;
    // The mask gives the proportions only when there is no image.
    if (const auto image = frame->getImage()) {
        width = image->width();
        height = image->height();
    } else if (const auto mask = frame->getMask()) {
        width = mask->width();
        height = mask->height();
    } else {
        throw Ov::TextException("OvPageObject::getFramePageRect: can't load mask " + frame->path);
    }
    return frame->placeAround(rect, {0, 0, width, height});
}

// ---- Outlines and bounds

ShapePath OvPageObject::getOutline() const {
    ShapePath path = ShapePath::fromRect(m_rect);
    // For a picture m_rect is the whole photo and getRect() its crop, so the photo turns about the
    // middle of the part that shows.
    path.rotate(getRotation(), Ov::centreOf(getRect()));
    return path;
}

ShapePath OvPageObject::getFrameOutline() const {
    ShapePath path = ShapePath::fromRect(getFramePageRect());
    path.rotate(getRotation(), Ov::centreOf(getRect()));
    return path;
}

OvRect OvPageObject::getRotatedBounds() const {
    // An object that can't turn keeps its framed rectangle, whatever angle it holds.
    if (getRotation() == 0 || (!canRotate() && !canRotateObjectType3())) return getFramedRect();
    ShapePath path = ShapePath::fromRect(getFramedRect());
    path.rotate(getRotation(), Ov::centreOf(getRect()));  // the frame's own middle may be another
    return path.getBounds();
}

// Without adjust neither frame nor rotation counts. At an oblique angle the framed rectangle comes
// back unturned, so there it isn't the true extent.
OvRect OvPageObject::getQuarterTurnBounds(bool adjust) const {
    if (!adjust) return getRect();
    return isRightAngleRotation() ? getRotatedBounds() : getFramedRect();
}

OvRect OvPageObject::getBoundsAt(const Ov::Point& offset) const {
    OvRect bounds = Ov::movedBy(getFrameAreaOutline().getBounds(), offset);
    // The caption hangs below the bounds of the turned object: only the height grows, the top
    // stays.
    if (!isEmbellishment() && canHaveText() && !getText().empty()) bounds.h += getBoundingRect().h;
    return bounds;
}

// Turns the point back rather than the object forward, so that hit tests can work with upright
// rectangles.
Ov::Point OvPageObject::toLocalPoint(const Ov::Point& point) const {
    return Ov::rotatePoint(point, -getRotation(), Ov::centreOf(getRect()));
}

bool OvPageObject::containsPoint(double x, double y) const {
    const OvRect rect = getRect();
    const Ov::Point point = toLocalPoint({x, y});
    // A keyline is hit anywhere within its outer edge. Around other objects a frame counts only
    // where its image is opaque, and not at all without an image.
    if (getFrameType().style == Ov::FrameType::keyline) return Ov::isInside(getFramedRect(), point);
    if (Ov::isInside(rect, point)) return true;
    const auto frame = getFrameImage(Ov::PicFrame::sixth);
    const auto image = frame ? frame->getImage() : nullptr;
    return image && Ov::isOpaque(*image, getFramePageRect(), point);
}

// ---- Placing and sizing

void OvPageObject::setStoredRect(const OvRect& rect) {
    m_rect = rect;
    setPlaceholder(false);
}

// Only the sides are taken over; x and y of the argument are ignored.
void OvPageObject::setSize(const OvRect& rect) {
    m_rect.w = rect.w;
    m_rect.h = rect.h;
    setPlaceholder(false);
}

void OvPageObject::fitToRect(const OvRect& rect) {
    // A frame that can't be loaded takes no room, as in frameRectFor, nor does a line that would leave none.
    const Ov::FrameType frame = getFrameType();
    // Has to be asked beforehand, because unframeRect throws for such a frame.
    const bool isMissing = frame.style == Ov::FrameType::image && !frameForProportions(frame);
    const OvRect window = isMissing ? rect : unframeRect(rect);
    m_rect = Ov::hasArea(window) ? window : rect;
    setPlaceholder(false);
}

void OvPageObject::scale(double factor) {
    scaleXY(factor, factor);
}

// Scales about the origin, so the place changes as well: with a factor of 2 an object at 10 moves
// to 20.
void OvPageObject::scaleXY(double factorX, double factorY) {
    const OvRect framed = getFramedRect();
    resizeTo({framed.x * factorX, framed.y * factorY, framed.w * factorX, framed.h * factorY});
}

// The shift isn't scaled: x = 10 with a factor of 2 and dx = 5 gives 25.
void OvPageObject::scaleThenOffset(double factor, double dx, double dy) {
    const OvRect framed = getFramedRect();
    resizeTo({framed.x * factor + dx, framed.y * factor + dy, framed.w * factor, framed.h * factor});
}

void OvPageObject::moveHorizontally(double dx) {
    resizeTo(Ov::movedBy(getFramedRect(), dx, 0));
}

void OvPageObject::moveVertically(double dy) {
    resizeTo(Ov::movedBy(getFramedRect(), 0, dy));
}

void OvPageObject::fillRect(const OvRect& rect) {
    // A line stays as wide as it is: what it surrounds is scaled. Beside a wide one hardly anything would be
    // left.
    const Ov::FrameType frame = getFrameType();
    // In a rectangle of 100 by 50 a line of 2 is thin, since 8 is less than 50. One of 13 isn't,
    // and the framed rectangle is then scaled as a whole.
    const bool isThin = 4 * frame.width < std::min(rect.w, rect.h);
    const double line = frame.style == Ov::FrameType::keyline && isThin ? frame.width : 0;
    const OvRect inner = Ov::grown(getFramedRect(), -line);
    if (!Ov::hasArea(inner) || !Ov::hasArea(rect)) return;
    ShapePath corners = ShapePath::fromRect(rect);
    // The rectangle is turned back into the object's own axes, and the box around its corners is
    // what the upright object must cover. At 90 degrees, 100 by 60 becomes 60 by 100.
    if (const double angle = getRotation(); angle != 0) corners.rotate(-angle, Ov::centreOf(rect));
    const OvRect box = Ov::grown(corners.getBounds(), -line);
    // The larger factor covers the box and lets the other side stick out: 40 by 30 in a box of 100
    // by 60 is scaled by 2.5 to 100 by 75, with 7.5 over at top and bottom.
    const double scale = std::max(box.w / inner.w, box.h / inner.h);
    const double width = inner.w * scale;
    const double height = inner.h * scale;
    const Ov::Point centre = Ov::centreOf(box);
    resizeTo(Ov::grown({centre.x - width / 2, centre.y - height / 2, width, height}, line));
    setPlaceholder(false);
}

void OvPageObject::fitInside(const OvRect& rect) {
    const OvRect framed = getFramedRect();
    // Without an area there are no proportions to keep, so the object stays as it is, its
    // placeholder mark included.
    if (!Ov::hasArea(framed) || !Ov::hasArea(rect)) return;
    resizeTo(rect.rotatedSize(framed, getRotation()));
    setPlaceholder(false);
}

// The reverse of getRotatedBounds: looks for the upright rectangle that fits the given one once
// turned. A turned object is width * cosine + height * sine wide, which is solved for one side
// with the proportions kept.
void OvPageObject::resizeToRotatedBounds(const OvRect& rect) {
    const double rotation = getRotation();
    if (rotation == 0 || (!canRotate() && !canRotateObjectType3())) {
        resizeTo(rect);
        return;
    }
    const OvRect framed = getFramedRect();
    if (!Ov::hasArea(framed)) return;
    const double angle = rotation * std::numbers::pi / 180;
    const double sine = std::abs(std::sin(angle));
    const double cosine = std::abs(std::cos(angle));
    // The longer side decides: along it the turned object takes the whole box.
    if (framed.h >= framed.w) {
        const double proportion = framed.h / framed.w;
        const double width = rect.w / (proportion * sine + cosine);
        const double height = proportion * width;
        // A tall object is fitted to the width alone, without asking rect.h, and once turned
        // begins at the top of the box. For 20 by 40 at 90 degrees in a box 80 wide at the origin,
        // width is 40 and height 80, placed at (20, -20); turned, that covers 80 by 40.
        const double turnedHeight = height * cosine + width * sine;
        resizeTo({rect.x + (rect.w - width) / 2, rect.y + (turnedHeight - height) / 2, width, height});
    } else {
        const double proportion = framed.w / framed.h;
        const double height = rect.h / (proportion * sine + cosine);
        const double width = proportion * height;
        // The same with the axes exchanged: the height is filled and the turned object begins at
        // the left of the box.
        const double turnedWidth = width * cosine + height * sine;
        resizeTo({rect.x + (turnedWidth - width) / 2, rect.y + (rect.h - height) / 2, width, height});
    }
}

bool OvPageObject::resizeBySides(double zoom, const OvRect& startRect, const Ov::Point& startPoint,
                                 const Ov::Point& point, Ov::Edges handle, double smallestSide) {
    using enum Ov::Edges;
    // Measured from the start of the drag and applied to the rectangle of that moment, so repeated
    // calls don't add up their rounding. The points are in zoomed units, the rectangle isn't.
    const double dx = (point.x - startPoint.x) / zoom;
    const double dy = (point.y - startPoint.y) / zoom;
    OvRect rect = startRect;
    if (has(handle, left)) {
        // Moving x and shortening the width by the same keeps the right side in place.
        rect.x += dx;
        rect.w -= dx;
    } else if (has(handle, right)) {
        rect.w += dx;
    }
    if (has(handle, top)) {
        rect.y += dy;
        rect.h -= dy;
    } else if (has(handle, bottom)) {
        rect.h += dy;
    }
    // Asked this way round, the test also refuses a side that is NaN. The object is still
    // untouched at this point.
    if (!(rect.w >= smallestSide && rect.h >= smallestSide)) return false;
    setRect(rect);
    return true;
}
