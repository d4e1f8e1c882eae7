#include "engine/editing/drags/cropdrags.h"

#include <algorithm>

#include "engine/model/objects/ovpageobject.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr double smallestCrop = 10;  // millimetres

/// The pointer's way in the photo's own directions.
Point wayOf(const HeldObject& held, const Point& from, const Point& to) {
    return rotatePoint({to.x - from.x, to.y - from.y}, -held.object->getRotation());
}

/// The lower bound wins where a damaged project has them the wrong way round.
double limited(double value, double lowest, double highest) {
    return std::max(lowest, std::min(value, highest));
}

/// One direction of the crop, in a photo of that length. One that is too small already doesn't jump.
void moveEdge(double& start, double& length, double photo, double way, bool isFirstEdge, bool isLastEdge) {
    const double smallest = std::min(smallestCrop, length);
    if (isFirstEdge) {
        const double end = start + length;
        start = limited(start + way, 0, end - smallest);
        length = end - start;
    } else if (isLastEdge) {
        length = limited(length + way, smallest, photo - start);
    }
}

}  // namespace

void CropDrag::step(const Point& point) {
    using enum Edges;
    const Point way = wayOf(m_held, m_start, point);
    OvRect photo = m_held.rect, crop = m_held.crop;
    moveEdge(crop.x, crop.w, photo.w, way.x, has(m_handle, left), has(m_handle, right));
    moveEdge(crop.y, crop.h, photo.h, way.y, has(m_handle, top), has(m_handle, bottom));

    // A photo turns about the middle of its crop, which has moved.
    const Point before = centreOf(m_held.crop), after = centreOf(crop);
    const Point shift{after.x - before.x, after.y - before.y};
    const Point turned = rotatePoint(shift, m_held.object->getRotation());
    m_held.place(m_document, movedBy(photo, turned.x - shift.x, turned.y - shift.y), crop);
}

void PanDrag::step(const Point& point) {
    const Point way = wayOf(m_held, m_start, point);
    OvRect photo = m_held.rect, crop = m_held.crop;
    crop.x = limited(crop.x - way.x, 0, photo.w - crop.w);
    crop.y = limited(crop.y - way.y, 0, photo.h - crop.h);
    m_held.place(m_document, movedBy(photo, m_held.crop.x - crop.x, m_held.crop.y - crop.y), crop);
}

}  // namespace Ov
