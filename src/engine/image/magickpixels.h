#pragma once

#include <Magick++.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace Ov {

// The border between the image library's 16-bit samples and our 8-bit pixels.

/// Red, green and blue, or grey, which the library keeps in all three; false for CMYK.
bool hasPlainColours(const Magick::Image& image);
/// The same picture, converted when it has other colours.
Magick::Image withPlainColours(const Magick::Image& image);

void toPixels(const Magick::PixelPacket* samples, size_t count, bool hasAlpha, uint32_t* pixels);
void fromPixels(const uint32_t* pixels, size_t count, Magick::PixelPacket* samples);

/// One row of an image with plain colours.
void readRow(const Magick::Image& image, int row, uint32_t* pixels);
void writeRow(Magick::Image& image, int row, const uint32_t* pixels);

/// Makes the samples of an image our own to write: not shared, no palette, plain colours.
void prepareForWriting(Magick::Image& image);

/// Passes the rows of a part of the image to the function, which changes them. The part lies within the
/// image.
template <typename Change>
void changePixels(Magick::Image& image, int x, int y, int width, int height, Change change) {
    prepareForWriting(image);
    std::vector<uint32_t> row(width);
    for (int line = y; line < y + height; ++line) {
        Magick::PixelPacket* samples = image.getPixels(x, line, size_t(width), 1);
        if (!samples) throw Magick::ErrorCache("a row of pixels can't be had");
        toPixels(samples, row.size(), image.matte(), row.data());
        change(row.data(), row.size(), line);
        fromPixels(row.data(), row.size(), samples);
        image.syncPixels();
    }
}

template <typename Change>
void changePixels(Magick::Image& image, Change change) {
    changePixels(image, 0, 0, int(image.columns()), int(image.rows()), change);
}

}  // namespace Ov
