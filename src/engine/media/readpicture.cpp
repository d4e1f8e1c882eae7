#include "engine/media/readpicture.h"

#include <wx/log.h>

#include <algorithm>
#include <cmath>

#include "engine/core/exceptiontext.h"
#include "engine/image/image.h"
#include "engine/image/magickimage.h"

namespace Ov::Media {

bool readPicture(const wxString& location, const std::function<void()>& read) {
    try {
        read();
        return true;
    } catch (const std::exception& error) {
        wxLogError("%s: %s", location, textOf(error));
        return false;
    }
}

std::unique_ptr<Image> makeScreenImage(const wxString& location, MagickImage& picture) {
    std::unique_ptr<Image> image;
    readPicture(location, [&] {
        picture.convertForDisplay();
        image = std::make_unique<Image>(picture);
    });
    return image;
}

PixelSize previewSize(PixelSize size) {
    const int longer = std::max(size.width, size.height);
    if (longer <= previewSide) return size;
    const auto shrink = [longer](int side) {
        return std::max(1, int(std::lround(double(side) * previewSide / longer)));
    };
    return {shrink(size.width), shrink(size.height)};
}

void shrinkToPreview(MagickImage& image) {
    const PixelSize size = previewSize({int(image.columns()), int(image.rows())});
    if (size.width == int(image.columns()) && size.height == int(image.rows())) return;
    Magick::Geometry geometry(size.width, size.height);
    geometry.aspect(true);
    image.resize(geometry);
}

}  // namespace Ov::Media
