/*
 * Makes a mask of one byte a pixel, from ready bytes or from a picture turned grey first; an empty
 * picture leaves a mask of size 0.
 */
#include "engine/image/imagemask.h"

#include "engine/image/image.h"
#include "engine/image/pixeleffects.h"

namespace Ov {

ImageMask::ImageMask(int width, int height, std::vector<uint8_t> bytes)
    : m_width(width), m_height(height), m_bytes(std::move(bytes)) {}

ImageMask::ImageMask(const Magick::Image& picture) {
    Image grey(picture);
    if (!grey.isOk()) return;
    m_width = grey.width();
    m_height = grey.height();
    m_bytes.resize(size_t(m_width) * m_height);
    grey.applyTone(1, {}, {});
    // One channel is enough, as grey has three equal ones. Black 0 becomes 255, white becomes 0.
    for (size_t i = 0; i < m_bytes.size(); ++i) m_bytes[i] = uint8_t(255 - redOf(grey.pixels()[i]));
}

}  // namespace Ov
