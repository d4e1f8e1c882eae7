#pragma once

#include <wx/gdicmn.h>

#include <memory>
#include <vector>

#include "engine/values/ovrect.h"

namespace Ov {

class Image;
class ImageMask;

/// What alone of a frame is stretched for a wide or high photo. Without an area the whole frame is.
struct FrameMiddle {
    OvRect rect;
    double pattern = 0;  ///< pixels after which its holes or words begin anew: whole ones are added

    FrameMiddle scaled(double by) const {
        return {{rect.x * by, rect.y * by, rect.w * by, rect.h * by}, pattern * by};
    }
};

/// What the middle of a frame gains, in the frame's pixels, so that the frame has a photo's proportions
/// before it is laid around it: beside a wide photo the corners keep their shape. One of both is always 0.
struct FrameStretch {
    double across = 0;
    double down = 0;

    /// Gives that part of a frame, its window or its whole size, the proportions of the rectangle. A frame
    /// without a middle gains nothing.
    static FrameStretch fit(const OvRect& part, const FrameMiddle& middle, const OvRect& rect);

    bool isNone() const { return across == 0 && down == 0; }
    /// A rectangle of the frame that holds its middle.
    OvRect apply(const OvRect& rect) const { return {rect.x, rect.y, rect.w + across, rect.h + down}; }
    FrameStretch toWholePixels() const;
    FrameStretch scaled(double by) const { return {across * by, down * by}; }
};

/// The middle as a mask has it, which covers the window alone.
inline FrameMiddle middleInWindow(const FrameMiddle& middle, const OvRect& window) {
    const OvRect& rect = middle.rect;
    return {{rect.x - window.x, rect.y - window.y, rect.w, rect.h}, middle.pattern};
}

/// Some pixels of a stretched picture: they come out right when the whole picture is scaled to `place`.
struct FrameStrip {
    OvRect place;
    wxRect pixels;
};

/// The strips of a frame's picture, or of its mask, that make up the wanted pixels when the stretched picture
/// fills `place`. The middle counts from the picture's corner.
std::vector<FrameStrip> findFrameStrips(const FrameStretch& stretch, const FrameMiddle& middle,
                                        const wxSize& picture, const OvRect& place, const wxRect& wanted);

/// To the nearest whole size.
std::shared_ptr<const Image> stretchFrame(const Image& picture, const FrameMiddle& middle,
                                          const FrameStretch& stretch);
std::shared_ptr<const ImageMask> stretchFrame(const ImageMask& mask, const FrameMiddle& middle,
                                              const FrameStretch& stretch);

}  // namespace Ov
