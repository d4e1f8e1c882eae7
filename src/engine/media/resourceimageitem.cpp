#include "engine/media/resourceimageitem.h"

#include "engine/image/brandingimage.h"
#include "engine/image/magickimage.h"
#include "engine/media/photoheader.h"
#include "engine/settings/brandingconfig.h"

namespace Ov::Media {

ResourceImageItem::ResourceImageItem(const ImageReference& reference)
    : ImageItem(Kind::brandingImage, ItemInfo(reference)) {}

bool ResourceImageItem::readImage(MagickImage& image, Resolution) const {
    return loadBrandingImage(reference().path, image);
}

std::optional<PixelSize> ResourceImageItem::getPixelSize(Resolution) const {
    PhotoHeader header;
    const auto hasSize = [&](const std::vector<uint8_t>& bytes) {
        header = readPhotoHeader(reference().location, bytes);
        return header.width > 0;
    };
    if (!BrandingConfig::getInstance().findFile(reference().path, hasSize)) return {};
    return PixelSize{header.width, header.height};
}

wxDateTime ResourceImageItem::getModificationTime() const {
    return BrandingConfig::getInstance().getFileTime(reference().path);
}

}  // namespace Ov::Media
