#pragma once

#include <cstdint>
#include <functional>

#include "engine/image/image.h"
#include "engine/image/processor.h"

namespace Ov {

using ReadRow = std::function<void(int row, uint32_t* pixels)>;
using WriteRow = std::function<void(int row, const uint32_t* pixels)>;

struct PixelArea {
    int width;
    int height;
};

/// Scales a picture with the Lanczos filter, row after row from the top, so that neither picture need lie in
/// memory as a whole. Transparent pixels don't lend their colours to their neighbours.
void resample(PixelArea from, const ReadRow& read, PixelArea to, const WriteRow& write,
              Processor processor = bestProcessor());
Image resample(const Image& source, int width, int height, Processor processor = bestProcessor());

}  // namespace Ov
