#include "dibrenderer/picturesource.h"

#include "image/image.h"
#include "image/magickimage.h"
#include "media/store.h"
#include "model/ovpicture.h"

namespace Ov {

std::shared_ptr<const Image> UncachedPictures::getImage(const OvPicture& picture, bool load) {
    using Media::Resolution;
    const auto item =
        load ? Media::Store::instance().getImageItem(picture.getImageReference().location) : nullptr;
    MagickImage read;
    if (!item || !item->readImage(read, Resolution::canvas)) return nullptr;
    if (!item->hasResolution(Resolution::canvas)) read.fitToScreen();
    read.convertForDisplay();
    const auto image = std::make_shared<Image>(read);
    if (picture.getAutoColourCorrection()) {
        const auto size = item->getPixelSize(Resolution::canvas);
        image->applyAutoColourCorrection(size ? double(image->width()) / size->width : 1);
    }
    return withEffects(image, picture.imageEffects);
}

}  // namespace Ov
