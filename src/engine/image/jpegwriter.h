// JPEG files straight from our own pixels, without a profile. Failures throw std::runtime_error. Any thread.
#pragma once

#include <wx/gdicmn.h>

#include <cstdint>
#include <vector>

namespace Ov {

class Image;

/// Alpha is left out. Below a quality of 90 four pixels share their colour.
std::vector<uint8_t> encodeJpeg(const Image& image, int quality);
/// The same for a part that lies within the image.
std::vector<uint8_t> encodeJpeg(const Image& image, const wxRect& part, int quality);
/// Four bytes a pixel, cyan first, 255 full ink. They are stored as they are, which is how PDF reads them;
/// programs for photos expect them inverted.
std::vector<uint8_t> encodeCmykJpeg(const uint8_t* inks, int width, int height, int quality);

}  // namespace Ov
