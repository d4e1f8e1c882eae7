#pragma once

#include "support/photos.h"

namespace Ov::photos {

/// A PNG of 60 by 40 pixels with a camera's mark of how it lies, before its pixels or behind them.
inline std::vector<uint8_t> makeTurnedPng(int orientation, bool isBehindPixels = false) {
    std::vector<uint8_t> png = MagickImage(draw(60, 40)).writeBlob("PNG");
    // The block without what makes it one of a JPEG
    std::vector<uint8_t> exif = exifBlock({.orientation = orientation});
    exif.erase(exif.begin(), exif.begin() + 10);
    const size_t length = exif.size();
    const std::initializer_list<uint8_t> start{0,   0,  uint8_t(length >> 8), uint8_t(length), 'e', 'X',
                                               'I', 'f'};
    exif.insert(exif.begin(), start);
    exif.insert(exif.end(), 4, 0);  // a checksum that nobody checks
    constexpr long behindHeader = 8 + 25, end = 12;
    png.insert(isBehindPixels ? png.end() - end : png.begin() + behindHeader, exif.begin(), exif.end());
    return png;
}

}  // namespace Ov::photos
