#pragma once

#include <wx/string.h>

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/values/imageeffects.h"

class wxBitmap;
class wxImage;

namespace Magick {
class Image;
}

namespace Ov {

/// The program's picture in memory: 32-bit pixels, row by row from the top, bytes blue, green, red and alpha
/// (255 opaque), colours not multiplied by alpha. Any thread may use one, one thread at a time; what is
/// shared by shared pointers is no longer changed.
class Image {
public:
    Image() = default;
    /// All pixels transparent black. Throws std::bad_alloc when the size can't be had.
    Image(int width, int height);
    explicit Image(const wxImage& image);
    explicit Image(const Magick::Image& image, bool pad = false);
    /// Window thread only; an invalid bitmap gives the "incompatible" picture.
    explicit Image(const wxBitmap& bitmap);

    std::unique_ptr<Image> clone() const { return std::make_unique<Image>(*this); }

    int width() const { return m_width; }    // -1 when empty
    int height() const { return m_height; }  // -1 when empty
    bool isOk() const { return m_width > 0 && m_height > 0; }
    uint32_t* pixels() { return m_pixels.data(); }
    const uint32_t* pixels() const { return m_pixels.data(); }
    uint32_t* row(int y) { return m_pixels.data() + size_t(y) * m_width; }
    const uint32_t* row(int y) const { return m_pixels.data() + size_t(y) * m_width; }
    bool isOpaqueAt(int x, int y) const { return row(y)[x] >> 24 != 0; }
    void setPixel(int x, int y, uint8_t red, uint8_t green, uint8_t blue);

    void fromWxImage(const wxImage& image);
    /// With pad, two transparent columns follow at the right and the last row twice more below: room for a
    /// filter that reads its neighbours.
    void fromMagickImage(const Magick::Image& image, bool pad = false);
    wxImage toWxImage(bool withAlpha) const;
    /// Window thread only. Nothing is kept: who draws a bitmap again and again keeps it.
    wxBitmap toBitmap(bool withAlpha) const;
    /// The picture that stands for photos that can't be shown.
    void setIncompatible();

    /// Bare pixels as they lie in memory. The name says nothing about the size: the caller knows it.
    bool loadRaw(int width, int height, const wxString& path);
    /// A file that can't be written whole isn't written at all; the user hears of the first one. Hold no
    /// lock.
    bool saveRaw(const wxString& path) const;

    /// Only shrinks, keeping the proportions.
    void scaleToFit(int boxWidth, int boxHeight);
    void rotate(int degrees);
    void flipHorizontal();
    void flipVertical();

    void fill(const OvColour& colour);
    void brighten(uint8_t amount);
    /// An opacity of 1 turns alpha 255 into 254.
    void multiplyAlpha(float opacity);
    /// Lays the source over this picture at any place, also partly outside. The result is opaque, or with
    /// keepSourceAlpha as opaque as the source.
    void drawImage(const Image& source, int x, int y, bool keepSourceAlpha = false);
    void drawImageAtOrigin(const Image& source, bool keepSourceAlpha = false) {
        drawImage(source, 0, 0, keepSourceAlpha);
    }
    void flattenOnColour(const OvColour& background);
    /// This picture over a branding picture brightened by the amount, over a colour. Without a name, the
    /// brightened colour alone lies beneath.
    void blendOnColour(const wxString& resourceName, const OvColour& colour, uint8_t amount);
    /// 2 warm, 3 from the first colour at black to the second at white, any other greyscale.
    void applyTone(int tone, const OvColour& colour1, const OvColour& colour2);
    void rotateHue(int degrees);
    /// Tone or hue and saturation; the record's opacity is left to whoever draws.
    void applyEffects(const ImageEffects& effects);
    /// The look of disabled buttons.
    void greyOut(double opacity);
    /// Corrects exposure, tint and colours as the user's settings say. A strength below 1 sharpens less, for
    /// pictures shown smaller than they are.
    void applyAutoColourCorrection(double strength = 1.0);

private:
    int m_width = -1;
    int m_height = -1;
    std::vector<uint32_t> m_pixels;
};

/// The picture with these effects: a new one, or the same when they change nothing.
std::shared_ptr<const Image> withEffects(std::shared_ptr<const Image> image, const ImageEffects& effects);

}  // namespace Ov
