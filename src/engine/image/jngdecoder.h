#pragma once

#include <cstddef>
#include <cstdint>

#include "engine/image/image.h"

namespace Ov {

/// Decodes a JNG picture, as older packages hold them: a JPEG with transparency.
class JngDecoder {
public:
    static bool isJng(const void* data, size_t length);
    /// Throws a Magick::Exception with the reason.
    static Image decode(const void* data, size_t length);
};

}  // namespace Ov
