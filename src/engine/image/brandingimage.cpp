#include "engine/image/brandingimage.h"

#include <wx/log.h>

#include "engine/image/image.h"
#include "engine/image/magickimage.h"
#include "engine/settings/brandingconfig.h"

namespace Ov {

bool loadBrandingImage(const wxString& name, MagickImage& image) {
    return BrandingConfig::getInstance().findFile(name, [&](const std::vector<uint8_t>& bytes) {
        try {
            MagickImage read;
            read.readBlob(bytes);
            image = read;
            return true;
        } catch (const std::exception& e) {
            wxLogMessage("Branding picture %s can't be read: %s", name, wxString::FromUTF8(e.what()));
            return false;
        }
    });
}

bool loadBrandingImage(const wxString& name, Image& image) {
    MagickImage read;
    if (!loadBrandingImage(name, read)) return false;
    image.fromMagickImage(read);
    return true;
}

wxImage getBrandingWxImage(const wxString& name) {
    Image image;
    return loadBrandingImage(name, image) ? image.toWxImage(true) : wxImage();
}

wxBitmap getBrandingBitmap(const wxString& name) {
    Image image;
    return loadBrandingImage(name, image) ? image.toBitmap(true) : wxBitmap();
}

}  // namespace Ov
