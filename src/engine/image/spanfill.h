#pragma once

#include <cstdint>

#include "engine/image/processor.h"

namespace Ov {

/// A place in a picture with 16 fraction bits.
struct TexelPosition {
    int64_t x = 0;
    int64_t y = 0;
};

/// Pixels next to each other in one row of the target, and where they lie in the texture and its mask.
struct Span {
    uint32_t* target;
    int count;
    TexelPosition texel;
    TexelPosition mask;
};

/// What all spans of a fill share. Both pictures have one column and row more than the positions reach.
struct SpanSource {
    const uint32_t* texels;
    int texelsPerRow;
    const uint8_t* maskBytes;  // none without a mask
    int maskBytesPerRow;
    TexelPosition texelStep;  // from one pixel to the next
    TexelPosition maskStep;
    int opacity;  // 256 is opaque
};

using FillSpan = void (*)(const SpanSource& source, const Span& span);

/// The loop for this combination of mask and opacity.
FillSpan chooseSpanFill(const SpanSource& source, Processor processor = bestProcessor());

}  // namespace Ov
