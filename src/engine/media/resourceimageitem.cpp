#include "engine/media/resourceimageitem.h"

#include "engine/image/brandingimage.h"
#include "engine/image/magickimage.h"
#include "engine/settings/brandingconfig.h"

namespace Ov::Media {

ResourceImageItem::ResourceImageItem(const ImageReference& reference)
    : ImageItem(Kind::brandingImage, ItemInfo(reference)) {}

bool ResourceImageItem::readImage(MagickImage& image, Resolution) const {
    return loadBrandingImage(reference().path, image);
}

std::optional<PixelSize> ResourceImageItem::getPixelSize(Resolution resolution) const {
    MagickImage image;
    if (!readImage(image, resolution)) return {};
    return PixelSize{int(image.columns()), int(image.rows())};
}

wxDateTime ResourceImageItem::getModificationTime() const {
    return BrandingConfig::getInstance().getFileTime(reference().path);
}

}  // namespace Ov::Media
