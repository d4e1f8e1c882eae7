/*
 * Chooses the function that blends a span of a picture into the target, and supplies the
 * four-pixel arithmetic for SSE2 and for processors without a branch of their own. SpanFillLoop is
 * written once against a small set of operations: it loads pixels with their right neighbours,
 * weights them by fractions, scales them by alpha and stores the result. PlainChannels and
 * Sse2Channels both offer that set, so the type alone decides how the same steps are carried out.
 * Both work in 16 bits and round their divisions alike.
 */
#include "engine/image/spanfill.h"

#include "engine/image/spanfillloop.h"

#ifdef __x86_64__
#include <emmintrin.h>
#endif

namespace Ov {

#ifdef __x86_64__
// Defined in spanfillavx2.cpp, which is compiled with AVX2 switched on, so it may be called only
// on a processor that has it.
FillSpan chooseSpanFillAvx2(const SpanSource& source);
#endif

namespace {

/// For processors that have no loop of their own.
struct PlainChannels {
    // Element i is channel i % 4 (blue, green, red, alpha) of pixel i / 4; element 6 is the red of
    // the second pixel.
    uint16_t value[16];

    template <typename Make>
    static PlainChannels make(Make make) {
        PlainChannels result;
        for (int i = 0; i < 16; ++i) result.value[i] = uint16_t(make(i));
        return result;
    }
    static PlainChannels every(uint16_t value) {
        return make([=](int) { return value; });
    }
    static PlainChannels fractions(int64_t position, int64_t step) {
        // Of the 16 fraction bits the upper eight are kept. Position 0x18000 with step 0x4000
        // means 1.5, 1.75, 2 and 2.25, which gives 128, 192, 0 and 64, each repeated for a pixel's
        // four channels.
        return make([=](int i) { return ((position + i / 4 * step) >> 8) & 255; });
    }
    static PlainChannels load(const uint32_t* pixels) {
        return make([=](int i) { return (pixels[i / 4] >> (i % 4 * 8)) & 255; });
    }
    static void load(const Places<uint32_t>& at, PlainChannels& left, PlainChannels& right) {
        const uint32_t* places[] = {at.first, at.second, at.third, at.fourth};
        left = make([&](int i) { return (places[i / 4][0] >> (i % 4 * 8)) & 255; });
        right = make([&](int i) { return (places[i / 4][1] >> (i % 4 * 8)) & 255; });
    }
    static void load(const Places<uint8_t>& at, PlainChannels& left, PlainChannels& right) {
        const uint8_t* places[] = {at.first, at.second, at.third, at.fourth};
        // The one mask byte goes into all four channels, so that it can be multiplied with an
        // alpha spread the same way.
        left = make([&](int i) { return places[i / 4][0]; });
        right = make([&](int i) { return places[i / 4][1]; });
    }
    void store(uint32_t* pixels) const {
        for (int i = 0; i < 4; ++i) {
            const auto byte = [&](int channel) {
                return uint32_t(std::min<int>(value[i * 4 + channel], 255));
            };
            // The target keeps its own alpha byte; only the colours are replaced.
            pixels[i] = (pixels[i] & 0xff000000) | byte(2) << 16 | byte(1) << 8 | byte(0);
        }
    }
    PlainChannels operator*(const PlainChannels& other) const {
        return make([&](int i) { return value[i] * other.value[i]; });
    }
    PlainChannels operator+(const PlainChannels& other) const {
        return make([&](int i) { return value[i] + other.value[i]; });
    }
    PlainChannels operator-(const PlainChannels& other) const {
        return make([&](int i) { return value[i] - other.value[i]; });
    }
    PlainChannels dividedBy255() const {
        // Exact for products of two bytes: 255 * 255 = 65025 gives (65025 + 254 + 1) / 256 = 255,
        // where dividing by 256 alone would give 254 and darken opaque pixels.
        return make([&](int i) { return (value[i] + value[i] / 256 + 1) / 256; });
    }
    PlainChannels dividedBy256() const {
        return make([&](int i) { return value[i] / 256; });
    }
    PlainChannels alpha() const {
        // i | 3 is the last element of the same pixel: 4 to 7 all read element 7.
        return make([&](int i) { return value[i | 3]; });
    }
    // Expects the result of alpha(), where a pixel's four elements are equal, so one of each is
    // enough. As none exceeds 255, only four opaque pixels reach the sum.
    bool isFull() const { return value[0] + value[4] + value[8] + value[12] == 4 * 255; }
};

#ifdef __x86_64__
struct Sse2Channels {
    __m128i first, second;  // two pixels each

    static Sse2Channels every(uint16_t value) {
        return {_mm_set1_epi16(short(value)), _mm_set1_epi16(short(value))};
    }
    static Sse2Channels fractions(int64_t position, int64_t step) {
        const auto two = [](int64_t a, int64_t b) {
            const __m128i both = _mm_set_epi64x(b >> 8 & 255, a >> 8 & 255);
            // Each fraction starts in the lowest 16 bits of its half; shuffling with 0 copies it
            // to the pixel's other channels.
            return _mm_shufflehi_epi16(_mm_shufflelo_epi16(both, 0), 0);
        };
        return {two(position, position + step), two(position + 2 * step, position + 3 * step)};
    }
    static Sse2Channels widen(__m128i bytes) {
        const __m128i zero = _mm_setzero_si128();
        return {_mm_unpacklo_epi8(bytes, zero), _mm_unpackhi_epi8(bytes, zero)};
    }
    static Sse2Channels load(const uint32_t* pixels) {
        return widen(_mm_loadu_si128(reinterpret_cast<const __m128i*>(pixels)));
    }
    static void load(const Places<uint32_t>& at, Sse2Channels& left, Sse2Channels& right) {
        const auto two = [](const uint32_t* a, const uint32_t* b) {
            return _mm_castsi128_ps(_mm_unpacklo_epi64(_mm_loadl_epi64(reinterpret_cast<const __m128i*>(a)),
                                                       _mm_loadl_epi64(reinterpret_cast<const __m128i*>(b))));
        };
        const __m128 a = two(at.first, at.second), b = two(at.third, at.fourth);
        // Elements 0 and 2 of a and b are the pixels themselves, 1 and 3 their right neighbours.
        // The casts to float change no bits; they only give access to a shuffle with two sources.
        left = widen(_mm_castps_si128(_mm_shuffle_ps(a, b, _MM_SHUFFLE(2, 0, 2, 0))));
        right = widen(_mm_castps_si128(_mm_shuffle_ps(a, b, _MM_SHUFFLE(3, 1, 3, 1))));
    }
    static void load(const Places<uint8_t>& at, Sse2Channels& left, Sse2Channels& right) {
        const auto spread = [](int a, int b) {
            return _mm_shufflehi_epi16(_mm_shufflelo_epi16(_mm_set_epi64x(b, a), 0), 0);
        };
        left = {spread(at.first[0], at.second[0]), spread(at.third[0], at.fourth[0])};
        right = {spread(at.first[1], at.second[1]), spread(at.third[1], at.fourth[1])};
    }
    void store(uint32_t* pixels) const {
        auto* target = reinterpret_cast<__m128i*>(pixels);
        const __m128i kept = _mm_set1_epi32(int(0xff000000));
        const __m128i bytes = _mm_packus_epi16(first, second);
        _mm_storeu_si128(target, _mm_or_si128(_mm_andnot_si128(kept, bytes),
                                              _mm_and_si128(kept, _mm_loadu_si128(target))));
    }
    Sse2Channels operator*(const Sse2Channels& other) const {
        // The low 16 bits are the whole product as long as it stays below 65536, as it does for
        // two bytes.
        return {_mm_mullo_epi16(first, other.first), _mm_mullo_epi16(second, other.second)};
    }
    Sse2Channels operator+(const Sse2Channels& other) const {
        return {_mm_add_epi16(first, other.first), _mm_add_epi16(second, other.second)};
    }
    Sse2Channels operator-(const Sse2Channels& other) const {
        return {_mm_sub_epi16(first, other.first), _mm_sub_epi16(second, other.second)};
    }
    Sse2Channels dividedBy255() const {
        // p + p / 256 + 1, divided by 256, is (p + 1) * 257 divided by 65536
        const __m128i one = _mm_set1_epi16(1), factor = _mm_set1_epi16(257);
        // Products can exceed 32767, so the high half must be the unsigned one: 65026 * 257 /
        // 65536 = 255. A value of 65535 would wrap to 0 when one is added.
        return {_mm_mulhi_epu16(_mm_add_epi16(first, one), factor),
                _mm_mulhi_epu16(_mm_add_epi16(second, one), factor)};
    }
    Sse2Channels dividedBy256() const { return {_mm_srli_epi16(first, 8), _mm_srli_epi16(second, 8)}; }
    Sse2Channels alpha() const {
        const auto spread = [](__m128i two) {
            return _mm_shufflehi_epi16(_mm_shufflelo_epi16(two, 0xff), 0xff);
        };
        return {spread(first), spread(second)};
    }
    bool isFull() const {
        const __m128i full = _mm_set1_epi16(255);
        return _mm_movemask_epi8(_mm_cmpeq_epi16(_mm_and_si128(first, second), full)) == 0xffff;
    }
};
#endif

}  // namespace

// The function returned fits only sources like this one: it depends on whether there is a mask and
// whether opacity is below 256, and the masked loops read maskBytes without testing it. Choose
// again when either changes.
FillSpan chooseSpanFill(const SpanSource& source, Processor processor) {
#ifdef __x86_64__
    if (processor == Processor::avx2) return chooseSpanFillAvx2(source);
    if (processor == Processor::sse2) return SpanFillLoop<Sse2Channels>::choose(source);
#endif
    (void)processor;
    return SpanFillLoop<PlainChannels>::choose(source);
}

}  // namespace Ov
