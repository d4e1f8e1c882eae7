#pragma once

#include <wx/string.h>

#include <memory>
#include <mutex>

#include "engine/media/framestretch.h"
#include "engine/values/ovrect.h"

namespace Ov {

class Image;
class ImageMask;
namespace Media {
class FrameItem;
}

/// A picture frame of a package as it is drawn: decoded once at one size and shared by all pictures that wear
/// it. Any thread may ask for it and for its pictures.
class PicFrame {
public:
    enum Kind { full = 0, sixth = 1, fifteenth = 2, any = 3 };

    /// None when the reference names no frame. "any" takes a size that is there already, else the full one.
    static std::shared_ptr<PicFrame> get(const wxString& reference, int kind);
    /// The same, with its middle stretched to the proportions of a photo.
    static std::shared_ptr<PicFrame> getAround(const OvRect& photo, const wxString& reference, int kind);
    static bool isFrameReference(const wxString& reference);
    /// Drops the last full-size frame, the only one that is kept.
    static void clearCache();
    /// Drops those of every size, since nothing can be read from packages that were replaced.
    static void clearAll();

    PicFrame(const wxString& reference, int kind, std::shared_ptr<const Media::FrameItem> item);
    /// By whole pixels.
    PicFrame(std::shared_ptr<PicFrame> original, const FrameStretch& stretch);
    ~PicFrame();

    /// None when the package has none.
    std::shared_ptr<const Image> getImage();
    std::shared_ptr<const ImageMask> getMask();

    const wxString path;
    const int kind;
    const std::shared_ptr<const Media::FrameItem> item;
    const OvRect innerRect;  // the photo's window, whole pixels at this size
    const OvRect outerRect;
    const FrameMiddle middle;
    const wxString name;
    const bool under;
    const int sortOrder;
    const bool kritter;

private:
    const std::shared_ptr<PicFrame> m_original;  // of a stretched frame
    const FrameStretch m_stretch;
    std::mutex m_mutex;
    std::shared_ptr<const Image> m_image;
    std::shared_ptr<const ImageMask> m_mask;
    // A frame may lack either, and must not look for it again at every painting.
    bool m_isImageRead = false;
    bool m_isMaskRead = false;
};

}  // namespace Ov
