/*
 * Loads the pictures of the branding and prepares icons for screens of different density. Loading
 * hands findFile() a function that decodes the bytes, by a quick way for small PNGs and by
 * ImageMagick for the rest. Icons look for a variant drawn for the scale first and make do with an
 * enlarged plain picture. Their bitmaps then carry the scale as a factor, which drawing and
 * bundling use to tell logical size from pixels.
 */
#include "engine/image/brandingimage.h"

#include <wx/bmpbndl.h>
#include <wx/dc.h>
#include <wx/graphics.h>
#include <wx/log.h>

#include "engine/core/exceptiontext.h"
#include "engine/image/image.h"
#include "engine/image/magickimage.h"
#include "engine/image/pngreader.h"
#include "engine/platform/screenfigures.h"
#include "engine/settings/brandingconfig.h"

namespace Ov {

namespace {

bool decode(const wxString& name, const std::vector<uint8_t>& bytes, MagickImage& image) {
    try {
        // Read into a picture of its own, so that the caller's stays as it was if the bytes are no
        // good.
        MagickImage read;
        read.readBlob(bytes);
        image = read;
        return true;
    } catch (const std::exception& e) {
        wxLogMessage("Branding picture %s can't be read: %s", name, textOf(e));
        return false;
    }
}

bool decode(const wxString& name, const std::vector<uint8_t>& bytes, Image& image) {
    if (auto png = readSmallPng(bytes)) {
        image = std::move(*png);
        return true;
    }
    MagickImage read;
    if (!decode(name, bytes, read)) return false;
    image.fromMagickImage(read);
    return true;
}

// Repeats each pixel as a square without smoothing: at scale 2, column 5 comes from column 2.
Image enlarged(const Image& image, int scale) {
    Image large(image.width() * scale, image.height() * scale);
    for (int y = 0; y < large.height(); ++y) {
        for (int x = 0; x < large.width(); ++x) large.row(y)[x] = image.row(y / scale)[x / scale];
    }
    return large;
}

}  // namespace

bool loadBrandingImage(const wxString& name, MagickImage& image) {
    return BrandingConfig::getInstance().findFile(
        name, [&](const std::vector<uint8_t>& bytes) { return decode(name, bytes, image); });
}

bool loadBrandingImage(const wxString& name, Image& image) {
    return BrandingConfig::getInstance().findFile(
        name, [&](const std::vector<uint8_t>& bytes) { return decode(name, bytes, image); });
}

// An invalid wxImage if the picture can't be loaded.
wxImage getBrandingWxImage(const wxString& name) {
    Image image;
    return loadBrandingImage(name, image) ? image.toWxImage(true) : wxImage();
}

int getIconScale() {
    return ScreenFigures::current().iconScale;
}

bool loadBrandingIcon(const wxString& name, Image& image, int scale) {
    if (scale <= 1) return loadBrandingImage(name, image);
    const wxString variant = wxString::Format("%s@%dx.%s", name.BeforeLast('.'), scale, name.AfterLast('.'));
    std::vector<uint8_t> bytes;
    if (BrandingConfig::getInstance().readVariant(name, variant, bytes) && decode(variant, bytes, image))
        return true;
    if (!loadBrandingImage(name, image)) return false;
    image = enlarged(image, scale);
    return true;
}

// The image must have been loaded for getIconScale(): at 2, its 32 pixels count as 16 logical
// ones.
wxBitmap toIconBitmap(const Image& image, bool withAlpha) {
    wxBitmap bitmap = image.toBitmap(withAlpha);
    if (bitmap.IsOk()) bitmap.SetScaleFactor(getIconScale());
    return bitmap;
}

wxBitmap getBrandingBitmap(const wxString& name) {
    Image image;
    return loadBrandingIcon(name, image) ? toIconBitmap(image, true) : wxBitmap();
}

void drawIcon(wxDC& dc, const wxBitmap& icon, const wxPoint& place) {
    if (icon.GetScaleFactor() <= dc.GetContentScaleFactor()) return dc.DrawBitmap(icon, place);
    // An icon finer than its target is drawn at its logical size, so 32 pixels with a factor of 2
    // fill 16 x 16. This way needs a dc with a graphics context.
    const wxSize size = icon.GetLogicalSize();
    dc.GetGraphicsContext()->DrawBitmap(icon, place.x, place.y, size.x, size.y);
}

wxBitmapBundle forEveryScreen(const wxBitmap& icon) {
    if (!icon.IsOk() || icon.GetScaleFactor() == 1) return icon;
    const wxSize size = icon.GetLogicalSize();
    // Screens of scale 1 get a version of their own, averaged down to the logical size, next to
    // the fine one.
    const wxImage coarse = icon.ConvertToImage().Scale(size.x, size.y, wxIMAGE_QUALITY_BOX_AVERAGE);
    return wxBitmapBundle::FromBitmaps(coarse, icon);
}

}  // namespace Ov
