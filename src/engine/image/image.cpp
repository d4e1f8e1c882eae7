/*
 * Holds a picture as one block of 32-bit pixels, with the ways into it from wxWidgets, ImageMagick
 * and raw cache files, the ways out, and the edits. The readers build an Image of the new size
 * first, so the size check of that constructor covers them. Most edits change the pixels in place;
 * scaling and quarter turns build a new picture and put it in place of the old one. Nothing here
 * locks the pixels, so pictures that are shared are handed round as const, and withEffects works
 * on a copy.
 */
#include "engine/image/image.h"

#include <wx/bitmap.h>
#include <wx/ffile.h>
#include <wx/filename.h>
#include <wx/image.h>
#include <wx/log.h>

#include <algorithm>
#include <atomic>
#include <new>

#include "engine/core/messagetext.h"
#include "engine/image/brandingimage.h"
#include "engine/image/magickimage.h"
#include "engine/image/magickpixels.h"
#include "engine/image/photocorrection.h"
#include "engine/image/pixeleffects.h"
#include "engine/image/resample.h"
#include "engine/platform/guithread.h"
#include "engine/platform/wholefile.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {
namespace {

/// A colour over another as the rest of the program mixes them: rounded down.
int mix(int top, int topAlpha, int below) {
    // 100 over 200 at alpha 128 gives (12800 + 25400) / 255 = 149.8, so 149.
    return int((top * topAlpha + below * (255 - topAlpha)) / 255.0);
}

}  // namespace

Image::Image(int width, int height) : m_width(width), m_height(height) {
    // Counted in 64 bits, since the product of two ints may not fit in one. 32768 by 32768 is
    // exactly 2^30 and already refused, before any memory is asked for.
    const int64_t count = int64_t(width) * height;
    if (width < 0 || height < 0 || count >= int64_t(1) << 30) throw std::bad_alloc();
    m_pixels.resize(size_t(count));
}

Image::Image(const wxImage& image) {
    fromWxImage(image);
}

Image::Image(const Magick::Image& image, bool pad) {
    fromMagickImage(image, pad);
}

Image::Image(const wxBitmap& bitmap) {
    // A bitmap without pixels becomes the placeholder picture, unlike an invalid wxImage, which
    // leaves this one empty.
    if (bitmap.IsOk() && bitmap.GetWidth() > 0 && bitmap.GetHeight() > 0) {
        fromWxImage(bitmap.ConvertToImage());
    } else {
        setIncompatible();
    }
}

void Image::setPixel(int x, int y, uint8_t red, uint8_t green, uint8_t blue) {
    row(y)[x] = makePixel(red, green, blue, 255);
}

void Image::fromWxImage(const wxImage& image) {
    if (!image.IsOk()) {
        *this = Image();
        return;
    }
    *this = Image(image.GetWidth(), image.GetHeight());
    const uint8_t* rgb = image.GetData();
    const uint8_t* alpha = image.GetAlpha();
    for (size_t i = 0; i < m_pixels.size(); ++i, rgb += 3) {
        // wxImage keeps alpha in a block of its own, or has none; then the picture is opaque.
        m_pixels[i] = makePixel(rgb[0], rgb[1], rgb[2], alpha ? alpha[i] : 255);
    }
}

void Image::fromMagickImage(const Magick::Image& image, bool pad) {
    const Magick::Image source = withPlainColours(image);
    const int columns = int(source.columns());
    const int rows = int(source.rows());
    // Padding adds two columns and two rows at the right and the bottom; the loop below fills the
    // extra rows with copies of the last one.
    const int extra = pad ? 2 : 0;
    Image result(columns + extra, rows + extra);
    for (int y = 0; y < rows; ++y) readRow(source, y, result.row(y));
    // Without the test for rows, an empty picture would be copied from row -1.
    for (int y = rows; rows > 0 && y < result.m_height; ++y) {
        std::copy_n(result.row(rows - 1), result.m_width, result.row(y));
    }
    *this = std::move(result);
}

wxImage Image::toWxImage(bool withAlpha) const {
    if (!isOk()) return wxImage();
    // false leaves the new pixels uncleared, which is fine as the loop writes each of them.
    wxImage image(m_width, m_height, false);
    // This makes the alpha block, so GetAlpha below gives null just when no alpha is wanted.
    if (withAlpha) image.SetAlpha();
    uint8_t* rgb = image.GetData();
    uint8_t* alpha = image.GetAlpha();
    for (const uint32_t pixel : m_pixels) {
        *rgb++ = uint8_t(redOf(pixel));
        *rgb++ = uint8_t(greenOf(pixel));
        *rgb++ = uint8_t(blueOf(pixel));
        if (alpha) *alpha++ = uint8_t(alphaOf(pixel));
    }
    return image;
}

wxBitmap Image::toBitmap(bool withAlpha) const {
    return isOk() ? wxBitmap(toWxImage(withAlpha)) : wxBitmap();
}

void Image::setIncompatible() {
    // Made on first use and then copied. Should the branding picture fail to load, a single red
    // pixel takes its place, so that callers still get something to draw.
    static const Image placeholder = [] {
        Image image;
        if (!loadBrandingImage("incompatible-image.jpg", image) || !image.isOk()) {
            image = Image(1, 1);
            image.setPixel(0, 0, 255, 0, 0);
        }
        return image;
    }();
    *this = placeholder;
}

// The file is bare pixels without a header, so the caller must know the size: 100 by 50 reads
// 20000 bytes. A shorter file gives false, but the former picture is gone by then. A longer one
// isn't noticed.
bool Image::loadRaw(int width, int height, const wxString& path) {
    *this = Image(width, height);
    if (!isOk() || !wxFileName::FileExists(path)) return false;
    wxFFile file(path, "rb");
    const size_t length = m_pixels.size() * sizeof(uint32_t);
    return file.IsOpened() && file.Read(m_pixels.data(), length) == length;
}

bool Image::saveRaw(const wxString& path) const {
    if (writeWholeFile(path, m_pixels.data(), m_pixels.size() * sizeof(uint32_t), FileUse::cache))
        return true;
    // The log gets every failure, the user just the first. The error text has to be fetched before
    // other calls can change the system's last error.
    wxLogMessage("Can't write %s: %s", path, wxSysErrorMsgStr());
    static std::atomic_flag told;  // once is enough: a full disk fails every picture
    if (!told.test_and_set()) {
        const wxString text = translate(
            "Error saving cache image [%s]\n\nA file may be corrupted in the software's cache. To clear the "
            "cache go to Preferences, and click on Clear Cache. If this fails, you could also try deleting "
            "some files and emptying the recycling bin before trying again.",
            path);
        postNotice(wrapMessageText(text, 345), translate("Save cache image"));
    }
    return false;
}

void Image::scaleToFit(int boxWidth, int boxHeight) {
    if (!isOk() || boxWidth <= 0 || boxHeight <= 0) return;
    // The smaller ratio makes both sides fit: 4000 by 3000 in 800 by 800 gives 0.2, so 800 by 600.
    // A picture that fits already is left as it is, not enlarged. A very narrow one keeps at least
    // one pixel across.
    const double scale = std::min(double(boxWidth) / m_width, double(boxHeight) / m_height);
    if (scale >= 1) return;
    *this =
        resample(*this, std::max(1, int(scale * m_width + 0.5)), std::max(1, int(scale * m_height + 0.5)));
}

void Image::rotate(int degrees) {
    // Brings negative and large angles into 0 to 3: -90 becomes 270 and so 3. For angles between
    // quarter turns the value isn't used.
    const int quarters = (degrees % 360 + 360) % 360 / 90;
    if (degrees % 90 != 0) {
        MagickImage image(*this);
        image.rotate(degrees);
        fromMagickImage(image);
    } else if (quarters == 2) {
        // Half a turn is both flips, done in place without a second picture.
        flipHorizontal();
        flipVertical();
    } else if (quarters != 0) {
        Image turned(m_height, m_width);
        for (int y = 0; y < m_height; ++y) {
            // One quarter is clockwise: the top row becomes the right column. Three quarters send
            // it to the left column, read from the bottom up.
            const int column = quarters == 1 ? m_height - 1 - y : y;
            for (int x = 0; x < m_width; ++x)
                turned.row(quarters == 1 ? x : m_width - 1 - x)[column] = row(y)[x];
        }
        *this = std::move(turned);
    }
}

void Image::flipHorizontal() {
    for (int y = 0; y < m_height; ++y) std::reverse(row(y), row(y) + m_width);
}

void Image::flipVertical() {
    // Stops at the middle, or the rows would be swapped back. The middle row of an odd height
    // stays where it is.
    for (int y = 0; y < m_height / 2; ++y) std::swap_ranges(row(y), row(y) + m_width, row(m_height - 1 - y));
}

void Image::fill(const OvColour& colour) {
    std::fill(m_pixels.begin(), m_pixels.end(), makePixel(colour.r, colour.g, colour.b, colour.a));
}

void Image::brighten(uint8_t amount) {
    for (uint32_t& pixel : m_pixels) {
        // Clamped, as a sum above 255 would not fit its byte. Alpha stays.
        pixel = makePixel(std::min(redOf(pixel) + amount, 255), std::min(greenOf(pixel) + amount, 255),
                          std::min(blueOf(pixel) + amount, 255), alphaOf(pixel));
    }
}

void Image::multiplyAlpha(float opacity) {
    // Ov:: is needed, since the member of the same name hides the free function. An opacity of 0.5
    // becomes 127, rounded down.
    Ov::multiplyAlpha(m_pixels.data(), m_pixels.size(), int(opacity * 255));
}

void Image::drawImage(const Image& source, int x, int y, bool keepSourceAlpha) {
    // Clips the source to this picture; x and y may be negative. The far edges are added in 64
    // bits so that a large offset can't overflow.
    const int left = std::max(x, 0);
    const int top = std::max(y, 0);
    const int right = int(std::min<int64_t>(m_width, int64_t(x) + source.m_width));
    const int bottom = int(std::min<int64_t>(m_height, int64_t(y) + source.m_height));
    for (int line = top; line < bottom; ++line) {
        const uint32_t* from = source.row(line - y) + (left - x);
        uint32_t* to = row(line) + left;
        for (int column = left; column < right; ++column, ++from, ++to) {
            const int alpha = alphaOf(*from);
            const auto blend = [alpha](int over, int under) {
                // Shifts instead of dividing by 255: 200 over 100 at alpha 128 gives 100 + 50 =
                // 150. At alpha 0 the colour below stays exactly as it was.
                return std::min((over * alpha >> 8) + (under * (256 - alpha) >> 8), 255);
            };
            *to = makePixel(blend(redOf(*from), redOf(*to)), blend(greenOf(*from), greenOf(*to)),
                            blend(blueOf(*from), blueOf(*to)), keepSourceAlpha ? alpha : 255);
        }
    }
}

void Image::flattenOnColour(const OvColour& background) {
    for (uint32_t& pixel : m_pixels) {
        const int alpha = alphaOf(pixel);
        pixel = makePixel(mix(redOf(pixel), alpha, background.r), mix(greenOf(pixel), alpha, background.g),
                          mix(blueOf(pixel), alpha, background.b), 255);
    }
}

// Lays this picture over a branding picture, or over a plain colour when no name is given; the
// result is opaque. The amount brightens the branding picture or, without a name, the colour.
void Image::blendOnColour(const wxString& resourceName, const OvColour& colour, uint8_t amount) {
    Image below;
    if (!resourceName.empty()) loadBrandingIcon(resourceName, below);  // as fine as the button's own picture
    // Without a picture of its own this one takes the size of the branding picture. Its new pixels
    // are transparent, so what lies below shows in full.
    if (!isOk()) {
        if (!below.isOk()) return;
        *this = Image(below.m_width, below.m_height);
    }
    // Brightened before it is flattened, so that the colour seen through its transparent parts
    // stays as given.
    below.brighten(amount);
    const OvColour plain = resourceName.empty() ? colour.brighten(amount) : colour;
    below.flattenOnColour(colour);
    for (int y = 0; y < m_height; ++y) {
        for (int x = 0; x < m_width; ++x) {
            uint32_t& pixel = row(y)[x];
            // This picture may be larger than the one below; beyond its edges the plain colour is
            // used.
            const bool covered = x < below.m_width && y < below.m_height;
            const uint32_t under = covered ? below.row(y)[x] : makePixel(plain.r, plain.g, plain.b, 255);
            const int alpha = alphaOf(pixel);
            pixel =
                makePixel(mix(redOf(pixel), alpha, redOf(under)), mix(greenOf(pixel), alpha, greenOf(under)),
                          mix(blueOf(pixel), alpha, blueOf(under)), 255);
        }
    }
}

void Image::applyTone(int tone, const OvColour& colour1, const OvColour& colour2) {
    Ov::applyTone(m_pixels.data(), m_pixels.size(), tone, colour1, colour2);
}

void Image::rotateHue(int degrees) {
    Ov::rotateHue(m_pixels.data(), m_pixels.size(), degrees);
}

void Image::applyEffects(const ImageEffects& effects) {
    applyColourEffects(m_pixels.data(), m_pixels.size(), effects);
}

void Image::greyOut(double opacity) {
    multiplyAlpha(float(opacity));
    applyEffects(ImageEffects(0, 0, -128, 256));
}

void Image::applyAutoColourCorrection(double strength) {
    // A copy, so scaling the ratio leaves the stored settings alone. A strength of 1 or more uses
    // them as they are.
    AutoCorrectSettings settings = AppSettings::getInstance().getPerfectlyClearParams();
    if (strength < 1.0) settings.fImageRatio = float(settings.fImageRatio * strength);
    correctPhoto(*this, settings);
}

std::shared_ptr<const Image> withEffects(std::shared_ptr<const Image> image, const ImageEffects& effects) {
    // With nothing to change the same picture is passed on without a copy, and null stays null.
    // Otherwise a copy is altered, since others may hold this one.
    if (!image || !effects.isActive()) return image;
    auto result = std::make_shared<Image>(*image);
    result->applyEffects(effects);
    return result;
}

}  // namespace Ov
