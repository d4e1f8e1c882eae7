#pragma once

#include <functional>
#include <memory>

class OvPicture;

namespace Ov {

class Image;
namespace Media {
class ImageItem;
}

// Photos read for the screen, with the picture's colour correction but without its effects. None: the photo
// can't be read, and the log says why.

/// As large as the canvas needs it. Reading is abandoned, and there is no answer, once `goOn` answers false.
std::shared_ptr<Image> readForCanvas(
    const OvPicture& picture, const Media::ImageItem& item,
    const std::function<bool()>& goOn = [] { return true; });
/// False for a picture that was read for a smaller screen, or that isn't the whole photo as it stands.
bool suitsCanvas(const Image& image, const Media::ImageItem& item);
/// At most 200 pixels long: the preview that comes with the photo, else the photo decoded small.
std::shared_ptr<const Image> readForThumbnail(const OvPicture& picture, const Media::ImageItem& item);

/// Auto Enhance, as everywhere on the screen: grey photos and drawings are left alone, as in print. The image
/// is the whole photo; with fewer pixels it is sharpened less.
void correctPicture(Image& image, const Media::ImageItem& item);

/// The picture that stands for photos that can't be read.
std::shared_ptr<const Image> incompatiblePicture();
bool isIncompatiblePicture(const std::shared_ptr<const Image>& image);

}  // namespace Ov
