/*
 * Turns what a subclass's readImage() decodes into an image for the screen. The preview alone is
 * kept, under a mutex; other resolutions are decoded on each call. Turns come from the attribute
 * store, or else from the EXIF orientation.
 */
#include "engine/media/imageitem.h"

#include "engine/image/image.h"
#include "engine/image/magickimage.h"
#include "engine/media/exifturn.h"
#include "engine/media/photoattributestore.h"
#include "engine/media/readpicture.h"

namespace Ov::Media {

std::shared_ptr<Image> ImageItem::getImage(Resolution resolution) const {
    const auto read = [&]() -> std::shared_ptr<Image> {
        MagickImage picture;
        if (!readImage(picture, resolution)) return nullptr;
        return makeScreenImage(reference().location, picture);
    };
    if (resolution != Resolution::preview) return read();
    std::lock_guard lock(m_previewMutex);
    // Decoding under the lock keeps two threads from making the preview twice. A failed read
    // leaves null, so the next call tries again.
    if (!m_preview) m_preview = read();
    return m_preview;
}

void ImageItem::releaseCache() const {
    std::lock_guard lock(m_previewMutex);
    m_preview.reset();
}

int ImageItem::getExifRotation() const {
    return ExifTurn::of(getExifOrientation()).rotation;
}

PhotoAttributes ImageItem::getPhotoAttributes() const {
    const wxString& location = reference().location;
    if (const auto stored = PhotoAttributeStore::instance().getAttributes(location)) return *stored;
    return {location, double(getExifRotation()), 0};
}

void ImageItem::setPhotoAttributes(const PhotoAttributes& attributes) const {
    PhotoAttributes own = attributes;
    // The record goes under this item's location, whatever path the caller's attributes carry.
    own.path = reference().location;
    PhotoAttributeStore::instance().setAttributes(own);
}

}  // namespace Ov::Media
