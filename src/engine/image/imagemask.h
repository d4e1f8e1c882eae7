#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace Magick {
class Image;
}

namespace Ov {

/// Which part of a picture shows: one byte a pixel, row by row, 255 fully. Never changed once built.
class ImageMask {
public:
    /// Black shows, white hides.
    explicit ImageMask(const Magick::Image& picture);
    ImageMask(int width, int height, std::vector<uint8_t> bytes);

    int width() const { return m_width; }
    int height() const { return m_height; }
    const uint8_t* bytes() const { return m_bytes.data(); }
    uint8_t at(int x, int y) const { return m_bytes[size_t(y) * m_width + x]; }

private:
    int m_width = 0;
    int m_height = 0;
    std::vector<uint8_t> m_bytes;
};

}  // namespace Ov
