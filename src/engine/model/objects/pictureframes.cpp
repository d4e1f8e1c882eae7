// The frames of pictures, and what of a framed picture lies under a point.
#include "engine/image/image.h"
#include "engine/image/imagemask.h"
#include "engine/media/picframe.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pointhits.h"
#include "engine/values/rects.h"

using Ov::FrameType;
using Ov::PicFrame;

namespace {

OvRect scaledIntoMiddle(const OvRect& rect, double factor, const OvRect& other) {
    const double width = rect.w * factor;
    const double height = rect.h * factor;
    return {other.x + (other.w - width) / 2, other.y + (other.h - height) / 2, width, height};
}

/// The largest rectangle with those proportions inside the other one, in its middle.
OvRect fittedInside(const OvRect& rect, const OvRect& outer) {
    return scaledIntoMiddle(rect, std::min(outer.w / rect.w, outer.h / rect.h), outer);
}

/// The smallest one around it.
OvRect fittedAround(const OvRect& rect, const OvRect& inner) {
    return scaledIntoMiddle(rect, std::max(inner.w / rect.w, inner.h / rect.h), inner);
}

}  // namespace

void OvPicture::setFrameType(const FrameType& frameType) {
    if (frameType.style == FrameType::none && hasFrame()) {
        // The photo takes the frame's room, or that which the frame was fitted into.
        const OvRect framed = getFramedRect();
        if (m_frameType.style == FrameType::keyline) {
            m_frameType = frameType;
            fitToRect(framed);
        } else {
            scaleToVisibleRect(fittedAround(getRect(), framed), true);
        }
    }
    m_frameType = frameType;
    setPlaceholder(false);
}

void OvPicture::applyFrameType(const FrameType& frameType, bool small) {
    if (frameType.style == FrameType::image) {
        applyImageFrame(frameType, small);
    } else if (frameType.style == FrameType::keyline) {
        applyKeylineFrame(frameType);
    } else {
        setFrameType(frameType);
    }
    setPlaceholder(false);
}

void OvPicture::applyImageFrame(const FrameType& frameType, bool small) {
    // Once there at this size, nobody loads the full one for the frame's proportions.
    const auto frame = PicFrame::get(frameType.path, small ? PicFrame::fifteenth : PicFrame::sixth);
    if (!frame || !Ov::hasArea(frame->innerRect) || !Ov::hasArea(frame->outerRect)) return;
    const OvRect room = getFramedRect();
    if (frame->kritter) {
        // The crop takes the frame's proportions, around its middle.
        const OvRect crop = fittedInside(frame->outerRect, m_crop);
        if (Ov::hasArea(crop)) setSize(crop);
    }
    m_frameType = frameType;
    scaleToVisibleRect(unframeRect(fittedInside(getFramedRect(), room)), true);
}

void OvPicture::applyKeylineFrame(const FrameType& frameType) {
    const OvRect framed = getFramedRect();
    m_frameType = frameType;
    cover(unframeRect(framed));
    setPlaceholder(false);
}

bool OvPicture::hasKritterFrame() const {
    const auto frame = getFrameImage(PicFrame::any);
    return frame && frame->kritter;
}

// ---- Hits

bool OvPicture::hitsPicture(const Ov::Point& pagePoint) const {
    const Ov::Point point = toLocalPoint(pagePoint);
    const OvRect rect = getRect();
    if (m_frameType.style != FrameType::image) return Ov::isInside(rect, point);
    const auto frame = getFrameImage(PicFrame::sixth);
    if (!frame) return false;
    const auto mask = frame->getMask();
    return mask ? Ov::showsThrough(*mask, rect, point) : Ov::isInside(rect, point);
}

bool OvPicture::hitsFrame(const Ov::Point& pagePoint) const {
    const Ov::Point point = toLocalPoint(pagePoint);
    const OvRect framed = getFramedRect();
    if (m_frameType.style == FrameType::keyline)
        return Ov::isInside(framed, point) && !Ov::isInside(getRect(), point);
    const auto frame = getFrameImage(PicFrame::sixth);
    if (!frame) return false;
    if (frame->under) return true;
    const auto image = frame->getImage();
    return image && Ov::isOpaque(*image, getFramePageRect(), point);
}
