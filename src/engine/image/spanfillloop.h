// The loop behind every picture on a page, for whatever a processor can do at once. "Channels" holds blue,
// green, red and alpha of four pixels in 16 bits each, which the arithmetic never exceeds.
#pragma once

#include <algorithm>
#include <cstring>

#include "engine/image/spanfill.h"

namespace Ov {

#define OV_INLINE __attribute__((always_inline)) inline

/// Where four pixels lie in a picture, each with its right neighbour.
template <typename Pixel>
struct Places {
    const Pixel* first;
    const Pixel* second;
    const Pixel* third;
    const Pixel* fourth;

    OV_INLINE Places nextRow(int64_t length) const {
        return {first + length, second + length, third + length, fourth + length};
    }
};

template <typename Channels>
struct SpanFillLoop {
    /// How much the right and the lower neighbours count.
    struct Fractions {
        Channels x, y, restX, restY;
    };

    /// The mean of each pixel, its right and its lower neighbours, weighted.
    template <typename Pixel>
    static OV_INLINE Channels interpolate(const Places<Pixel>& places, int rowLength,
                                          const Fractions& fractions) {
        const auto mixPairs = [&](const Places<Pixel>& row) {
            Channels left, right;
            Channels::load(row, left, right);
            return (left * fractions.restX).dividedBy255() + (right * fractions.x).dividedBy255();
        };
        const Channels top = mixPairs(places);
        const Channels bottom = mixPairs(places.nextRow(rowLength));
        return (top * fractions.restY + bottom * fractions.y).dividedBy255();
    }

    /// At the end of a row fewer than four are wanted; the others then repeat the last one, so that nothing
    /// beyond it is read.
    template <typename Pixel>
    static OV_INLINE Places<Pixel> findPlaces(const Pixel* pixels, int64_t rowLength,
                                              const TexelPosition& start, const TexelPosition& step,
                                              int last) {
        const auto place = [&](int i) {
            const int64_t x = start.x + std::min(i, last) * step.x;
            const int64_t y = start.y + std::min(i, last) * step.y;
            return pixels + (y >> 16) * rowLength + (x >> 16);
        };
        return {place(0), place(1), place(2), place(3)};
    }

    template <bool masked, bool translucent>
    static OV_INLINE void fillFour(const SpanSource& source, uint32_t* target, const TexelPosition& texel,
                                   const TexelPosition& mask, int last) {
        Fractions fractions;
        fractions.x = Channels::fractions(texel.x, source.texelStep.x);
        fractions.y = Channels::fractions(texel.y, source.texelStep.y);
        const Channels full = Channels::every(255);
        fractions.restX = full - fractions.x;
        fractions.restY = full - fractions.y;
        const Channels colour =
            interpolate(findPlaces(source.texels, source.texelsPerRow, texel, source.texelStep, last),
                        source.texelsPerRow, fractions);
        Channels cover = colour.alpha();
        if constexpr (masked) {
            const Channels shown =
                interpolate(findPlaces(source.maskBytes, source.maskBytesPerRow, mask, source.maskStep, last),
                            source.maskBytesPerRow, fractions);
            cover = (shown * cover).dividedBy255();
        }
        if constexpr (translucent) {
            cover = cover * Channels::every(uint16_t(source.opacity));
            cover = masked ? cover.dividedBy255() : cover.dividedBy256();
        } else if constexpr (!masked) {
            if (cover.isFull()) {  // most photos
                colour.store(target);
                return;
            }
        }
        const Channels under = (Channels::load(target) * (full - cover)).dividedBy255();
        ((colour * cover).dividedBy255() + under).store(target);
    }

    template <bool masked, bool translucent>
    static OV_INLINE void fill(const SpanSource& shared, const Span& span) {
        const SpanSource source = shared;  // which no pixel can overwrite
        TexelPosition texel = span.texel;
        TexelPosition mask = span.mask;
        int i = 0;
        for (; i + 4 <= span.count; i += 4) {
            fillFour<masked, translucent>(source, span.target + i, texel, mask, 3);
            texel.x += 4 * source.texelStep.x;
            texel.y += 4 * source.texelStep.y;
            mask.x += 4 * source.maskStep.x;
            mask.y += 4 * source.maskStep.y;
        }
        const int rest = span.count - i;
        if (rest == 0) return;
        uint32_t pixels[4] = {};
        std::copy_n(span.target + i, rest, pixels);
        fillFour<masked, translucent>(source, pixels, texel, mask, rest - 1);
        std::copy_n(pixels, rest, span.target + i);
    }

    static void fillSpans(const SpanSource& source, const Span& span) { fill<false, false>(source, span); }
    static void fillSpansTranslucent(const SpanSource& source, const Span& span) {
        fill<false, true>(source, span);
    }
    static void fillSpansMasked(const SpanSource& source, const Span& span) {
        fill<true, false>(source, span);
    }
    static void fillSpansMaskedTranslucent(const SpanSource& source, const Span& span) {
        fill<true, true>(source, span);
    }

    static FillSpan choose(const SpanSource& source) {
        const bool translucent = source.opacity < 256;
        if (source.maskBytes) return translucent ? fillSpansMaskedTranslucent : fillSpansMasked;
        return translucent ? fillSpansTranslucent : fillSpans;
    }
};

}  // namespace Ov
