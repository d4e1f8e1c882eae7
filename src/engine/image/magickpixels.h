#pragma once

#include <Magick++.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace Ov {

// The border between the image library's 16-bit samples and our 8-bit pixels. Versions 6 and 7 of the library
// differ in how samples lie, and in what the functions below call: no other file knows which of them it is.

#if MagickLibVersion < 0x700
using Samples = Magick::PixelPacket;
#else
using Samples = Magick::Quantum;  // a pixel has one for each channel of its image
#endif

/// Red, green and blue, or grey, which the library keeps in all three; false for CMYK.
bool hasPlainColours(const Magick::Image& image);
/// The same picture, converted when it has other colours.
Magick::Image withPlainColours(const Magick::Image& image);

/// The samples are some of the image's, which has plain colours.
void toPixels(const Magick::Image& image, const Samples* samples, size_t count, uint32_t* pixels);
void fromPixels(const uint32_t* pixels, size_t count, const Magick::Image& image, Samples* samples);

/// One row of an image with plain colours.
void readRow(const Magick::Image& image, int row, uint32_t* pixels);
void writeRow(Magick::Image& image, int row, const uint32_t* pixels);
/// One row of a CMYK image, four bytes a pixel.
void readInks(const Magick::Image& image, int row, uint8_t* inks);

/// Makes the samples of an image our own to write: not shared, no palette, plain colours.
void prepareForWriting(Magick::Image& image);
/// Opaque where it had none.
void addAlpha(Magick::Image& image);
/// Calls the samples so without changing them.
void relabelColourSpace(Magick::Image& image, Magick::ColorspaceType colourSpace);
void relabelProfile(Magick::Image& image, const std::vector<uint8_t>& iccProfile);

/// Passes the rows of a part of the image to the function, which changes them. The part lies within the
/// image.
template <typename Change>
void changePixels(Magick::Image& image, int x, int y, int width, int height, Change change) {
    prepareForWriting(image);
    if (image.colorSpace() == Magick::GRAYColorspace)  // which may have no room for colours
        relabelColourSpace(image, Magick::sRGBColorspace);
    std::vector<uint32_t> row(width);
    for (int line = y; line < y + height; ++line) {
        Samples* samples = image.getPixels(x, line, size_t(width), 1);
        if (!samples) throw Magick::ErrorCache("a row of pixels can't be had");
        toPixels(image, samples, row.size(), row.data());
        change(row.data(), row.size(), line);
        fromPixels(row.data(), row.size(), image, samples);
        image.syncPixels();
    }
}

template <typename Change>
void changePixels(Magick::Image& image, Change change) {
    changePixels(image, 0, 0, int(image.columns()), int(image.rows()), change);
}

}  // namespace Ov
