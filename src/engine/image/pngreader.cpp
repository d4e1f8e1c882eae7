/*
 * Uses libpng's simplified interface: the header is read first, unsuitable sizes and depths are
 * turned down, and the pixels are decoded straight into the new image.
 */
#include "engine/image/pngreader.h"

#include <png.h>
#include <wx/scopeguard.h>

namespace Ov {

std::optional<Image> readSmallPng(std::span<const uint8_t> bytes) {
    constexpr png_uint_32 longestSide = 2048;
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    wxON_BLOCK_EXIT1(png_image_free, &png);
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return {};
    if (png.width > longestSide || png.height > longestSide || (png.format & PNG_FORMAT_FLAG_LINEAR))
        return {};
    Image image(int(png.width), int(png.height));
    // Only now, since the check above needs the format of the file itself.
    png.format = PNG_FORMAT_BGRA;
    if (!png_image_finish_read(&png, nullptr, image.pixels(), 0, nullptr)) return {};
    return image;
}

}  // namespace Ov
