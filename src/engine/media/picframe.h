#pragma once

#include <wx/string.h>

#include <cmath>
#include <map>
#include <memory>
#include <mutex>
#include <tuple>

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
    /// Drops those of every size, since packages may have been replaced.
    static void clearAll();

    PicFrame(const wxString& reference, int kind, std::shared_ptr<const Media::FrameItem> item);
    /// By whole pixels.
    PicFrame(std::shared_ptr<PicFrame> original, const FrameStretch& stretch);
    ~PicFrame();

    /// None when the package has none. Halved to what is needed for so many pixels, since a crop asks for
    /// another stretched one at every step.
    std::shared_ptr<const Image> getImage(double drawnWidth = HUGE_VAL);
    std::shared_ptr<const ImageMask> getMask(double drawnWidth = HUGE_VAL);
    /// Of the whole picture, which needn't be made for it; zeros when there is none.
    wxSize getImageSize();
    /// Where this part of its picture lies when it is laid around the photo.
    OvRect placeAround(const OvRect& photo, const OvRect& part) const;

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
    template <class Picture>
    using Copies = std::map<int, std::shared_ptr<const Picture>>;  // by how often they are halved

    template <class Picture>
    wxSize getSize();
    template <class Picture>
    std::shared_ptr<const Picture> find(int halvings);
    template <class Picture>
    std::shared_ptr<const Picture> make(int halvings);

    const std::shared_ptr<PicFrame> m_original;  // of a stretched frame
    const FrameStretch m_stretch;
    std::recursive_mutex m_mutex;  // a copy is made of a larger one
    // A frame may lack either, and must not look for it again at every painting.
    std::tuple<Copies<Image>, Copies<ImageMask>> m_copies;
};

}  // namespace Ov
