#pragma once

#include <wx/datetime.h>

#include <mutex>
#include <optional>

#include "engine/media/item.h"
#include "engine/media/photoattributes.h"
#include "engine/media/photoheader.h"

namespace Ov {
class Image;
class MagickImage;
}  // namespace Ov

namespace Ov::Media {

enum class Resolution { print = 0, canvas = 1, preview = 2, any = 3 };

/// Anything that can be placed as a picture: a photo file, a branding image or an image of a package. Size
/// and pixels are those of the upright photo, however it lies in its file. Reading never throws: a photo that
/// can't be read answers false or none, and the log says why.
class ImageItem : public Item {
public:
    using Item::Item;
    bool isImage() const override { return true; }

    virtual bool readImage(MagickImage& image, Resolution resolution) const = 0;
    /// Converted for display. The preview is made once and kept.
    std::shared_ptr<Image> getImage(Resolution resolution) const;
    virtual std::optional<PixelSize> getPixelSize(Resolution resolution) const = 0;
    virtual bool hasResolution(Resolution resolution) const = 0;
    /// The toolkit's invalid time when the file can't be asked.
    virtual wxDateTime getModificationTime() const = 0;
    virtual wxDateTime getDateTaken() const { return getModificationTime(); }
    /// 1 to 8 as in EXIF, 0 when absent.
    virtual int getExifOrientation() const { return 0; }
    /// The turn that this asks for, clockwise: 0, 90, 180 or 270. What is read has been turned.
    int getExifRotation() const;
    /// 1 for CMYK, 0 for any other.
    virtual int getColourSpace() const { return 0; }
    virtual bool canApplyImageEffects() const { return true; }

    /// The stored turns; without a record those that the EXIF orientation asks for.
    PhotoAttributes getPhotoAttributes() const;
    void setPhotoAttributes(const PhotoAttributes& attributes) const;
    void releaseCache() const override;

private:
    mutable std::mutex m_previewMutex;
    mutable std::shared_ptr<Image> m_preview;
};

}  // namespace Ov::Media
