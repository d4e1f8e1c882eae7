#pragma once

#include "engine/media/framestretch.h"
#include "engine/media/item.h"
#include "engine/values/ovrect.h"

namespace Ov {
class Image;
class ImageMask;
}  // namespace Ov

namespace Ov::Media {

/// A picture frame of a package: its picture, the mask of its photo window and where that window lies.
class FrameItem : public Item {
public:
    /// Kinds of frame pictures: full size, a sixth and a fifteenth of it.
    enum Size { full = 0, sixth = 1, fifteenth = 2 };

    FrameItem(ItemInfo info, const OvRect& inner, const OvRect& outer, const FrameMiddle& middle, bool under,
              bool kritter);
    bool isFrame() const override { return true; }

    OvRect getInnerRect(int kind = full) const;
    OvRect getOuterRect(int kind = full) const;
    FrameMiddle getMiddle(int kind = full) const;
    bool isUnder() const { return m_under; }      // lies beneath the photo
    bool isKritter() const { return m_kritter; }  // the crop follows the frame

    virtual std::unique_ptr<Image> loadFrameImage(int kind) const = 0;
    /// Black shows the photo, white hides it; none when the frame has no mask.
    virtual std::unique_ptr<ImageMask> loadFrameMask(int kind) const = 0;

private:
    OvRect m_inner;
    OvRect m_outer;
    FrameMiddle m_middle;
    bool m_under;
    bool m_kritter;
};

}  // namespace Ov::Media
