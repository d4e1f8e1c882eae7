#pragma once

#include "engine/media/imageitem.h"

namespace Ov::Media {

/// A photo of the user's, whether or not its file exists now.
class FileImageItem : public ImageItem {
public:
    explicit FileImageItem(const ImageReference& reference);

    bool readImage(MagickImage& image, Resolution resolution) const override;
    std::optional<PixelSize> getPixelSize(Resolution resolution) const override;
    bool hasResolution(Resolution resolution) const override;
    wxDateTime getModificationTime() const override;
    wxDateTime getDateTaken() const override;
    int getExifOrientation() const override;
    int getColourSpace() const override;
};

}  // namespace Ov::Media
