#pragma once

#include "engine/media/imageitem.h"

namespace Ov::Media {

/// A picture of the branding archives, under "pkg://res/" and its name.
class ResourceImageItem : public ImageItem {
public:
    explicit ResourceImageItem(const ImageReference& reference);

    bool readImage(MagickImage& image, Resolution resolution) const override;
    std::optional<PixelSize> getPixelSize(Resolution resolution) const override;
    bool hasResolution(Resolution resolution) const override { return resolution == Resolution::print; }
    wxDateTime getModificationTime() const override;
};

}  // namespace Ov::Media
