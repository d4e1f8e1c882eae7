#include "engine/media/imageitem.h"

#include "engine/image/image.h"
#include "engine/image/magickimage.h"
#include "engine/media/photoattributestore.h"
#include "engine/media/readpicture.h"

namespace Ov::Media {

namespace {

double rotationOf(int exifOrientation) {
    switch (exifOrientation) {
        case 3:
            return 180;
        case 6:
        case 7:
            return 90;
        case 5:
        case 8:
            return 270;
        default:
            return 0;
    }
}

}  // namespace

std::shared_ptr<Image> ImageItem::getImage(Resolution resolution) const {
    const auto read = [&]() -> std::shared_ptr<Image> {
        MagickImage picture;
        if (!readImage(picture, resolution)) return nullptr;
        return makeScreenImage(reference().location, picture);
    };
    if (resolution != Resolution::preview) return read();
    std::lock_guard lock(m_previewMutex);
    if (!m_preview) m_preview = read();
    return m_preview;
}

void ImageItem::releaseCache() const {
    std::lock_guard lock(m_previewMutex);
    m_preview.reset();
}

PhotoAttributes ImageItem::getPhotoAttributes() const {
    const wxString& location = reference().location;
    if (const auto stored = PhotoAttributeStore::instance().getAttributes(location)) return *stored;
    return {location, rotationOf(getExifOrientation()), 0};
}

void ImageItem::setPhotoAttributes(const PhotoAttributes& attributes) const {
    PhotoAttributes own = attributes;
    own.path = reference().location;
    PhotoAttributeStore::instance().setAttributes(own);
}

}  // namespace Ov::Media
