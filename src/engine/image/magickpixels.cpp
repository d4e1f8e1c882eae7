#include "engine/image/magickpixels.h"

namespace Ov {
namespace {

static_assert(sizeof(Magick::Quantum) == 2 && offsetof(Magick::PixelPacket, blue) == 0 &&
                  offsetof(Magick::PixelPacket, opacity) == 6,
              "samples lie in the order of our bytes");

constexpr uint32_t alphaBits = 0xff000000;  // the library counts opacity the other way round

}  // namespace

bool hasPlainColours(const Magick::Image& image) {
    switch (image.colorSpace()) {
        case Magick::sRGBColorspace:
        case Magick::RGBColorspace:
        case Magick::GRAYColorspace:
        case Magick::UndefinedColorspace:
        case Magick::TransparentColorspace:
            return true;
        default:
            return false;
    }
}

Magick::Image withPlainColours(const Magick::Image& image) {
    Magick::Image result(image);
    if (!hasPlainColours(image)) result.colorSpace(Magick::sRGBColorspace);
    return result;
}

[[gnu::optimize("O3")]] void toPixels(const Magick::PixelPacket* samples, size_t count, bool hasAlpha,
                                      uint32_t* pixels) {
    const auto* from = reinterpret_cast<const uint16_t*>(samples);
    auto* to = reinterpret_cast<uint8_t*>(pixels);
    for (size_t i = 0; i < count * 4; ++i) to[i] = uint8_t((from[i] * 255u + 32895u) >> 16);
    for (size_t i = 0; i < count; ++i) pixels[i] = hasAlpha ? pixels[i] ^ alphaBits : pixels[i] | alphaBits;
}

[[gnu::optimize("O3")]] void fromPixels(const uint32_t* pixels, size_t count, Magick::PixelPacket* samples) {
    const auto* from = reinterpret_cast<const uint8_t*>(pixels);
    auto* to = reinterpret_cast<uint16_t*>(samples);
    for (size_t i = 0; i < count * 4; ++i) to[i] = uint16_t(from[i] * 257);
    for (size_t i = 0; i < count; ++i) samples[i].opacity = Magick::Quantum(65535 - samples[i].opacity);
}

void readRow(const Magick::Image& image, int row, uint32_t* pixels) {
    const size_t columns = image.columns();
    const Magick::PixelPacket* samples = image.getConstPixels(0, row, columns, 1);
    if (!samples) throw Magick::ErrorCache("a row of pixels can't be had");
    toPixels(samples, columns, image.matte(), pixels);
}

void writeRow(Magick::Image& image, int row, const uint32_t* pixels) {
    Magick::PixelPacket* samples = image.setPixels(0, row, image.columns(), 1);
    if (!samples) throw Magick::ErrorCache("a row of pixels can't be had");
    fromPixels(pixels, image.columns(), samples);
    image.syncPixels();
}

void prepareForWriting(Magick::Image& image) {
    image = withPlainColours(image);
    image.modifyImage();
    image.classType(Magick::DirectClass);
}

}  // namespace Ov
