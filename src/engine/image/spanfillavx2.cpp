// Only this file is compiled for processors with AVX2: what it includes from elsewhere comes before the
// switch.
#ifdef __x86_64__
#include <immintrin.h>

#include <algorithm>
#include <cstring>

#include "engine/image/spanfill.h"

#pragma GCC push_options
#pragma GCC target("avx2")

#include "engine/image/spanfillloop.h"

namespace Ov {
namespace {

// The operations SpanFillLoop needs, on one 256-bit register: the first two pixels in the lower
// 128 bits, the last two in the upper. The byte shuffle works on each half by itself, which shapes
// the loads below. Since the type is in an unnamed namespace, the loop built from it belongs to
// this unit alone, and its AVX2 code can't be merged with another unit's.
struct Avx2Channels {
    __m256i all;

    static OV_INLINE Avx2Channels every(uint16_t value) { return {_mm256_set1_epi16(short(value))}; }
    static OV_INLINE Avx2Channels fractions(int64_t position, int64_t step) {
        // Cutting position and step to 32 bits loses nothing: only bits 8 to 15 are used, and in
        // sums and products those depend on no higher bits.
        const __m128i steps = _mm_mullo_epi32(_mm_set1_epi32(int(step)), _mm_setr_epi32(0, 1, 2, 3));
        const __m128i positions = _mm_add_epi32(_mm_set1_epi32(int(position)), steps);
        // Byte 1 of a position is the upper half of its fraction, 128 for 0x18000. Both halves get
        // all four positions, because the shuffle can't reach across.
        return {_mm256_shuffle_epi8(_mm256_broadcastsi128_si256(positions), everyFourth(1))};
    }
    static OV_INLINE Avx2Channels load(const uint32_t* pixels) {
        return {_mm256_cvtepu8_epi16(_mm_loadu_si128(reinterpret_cast<const __m128i*>(pixels)))};
    }
    static OV_INLINE void load(const Places<uint32_t>& at, Avx2Channels& left, Avx2Channels& right) {
        const auto two = [](const uint32_t* a, const uint32_t* b) {
            return _mm_castsi128_ps(_mm_unpacklo_epi64(_mm_loadl_epi64(reinterpret_cast<const __m128i*>(a)),
                                                       _mm_loadl_epi64(reinterpret_cast<const __m128i*>(b))));
        };
        const __m128 a = two(at.first, at.second), b = two(at.third, at.fourth);
        left.all = _mm256_cvtepu8_epi16(_mm_castps_si128(_mm_shuffle_ps(a, b, _MM_SHUFFLE(2, 0, 2, 0))));
        right.all = _mm256_cvtepu8_epi16(_mm_castps_si128(_mm_shuffle_ps(a, b, _MM_SHUFFLE(3, 1, 3, 1))));
    }
    static OV_INLINE void load(const Places<uint8_t>& at, Avx2Channels& left, Avx2Channels& right) {
        const auto two = [](const uint8_t* place) {
            uint16_t bytes;
            // Fetches a mask byte and its right neighbour together, at any alignment. On
            // little-endian x86 the left one becomes byte 0, the right one byte 1.
            std::memcpy(&bytes, place, sizeof bytes);
            return int(bytes);
        };
        const __m128i pairs = _mm_setr_epi32(two(at.first), two(at.second), two(at.third), two(at.fourth));
        const __m256i both = _mm256_broadcastsi128_si256(pairs);
        left.all = _mm256_shuffle_epi8(both, everyFourth(0));
        right.all = _mm256_shuffle_epi8(both, everyFourth(1));
    }
    /// One byte of each of four numbers, once for each channel.
    static OV_INLINE __m256i everyFourth(char n) {
        const char a = n, b = char(n + 4), c = char(n + 8), d = char(n + 12);
        // An index of -1 writes a zero, which widens each byte to 16 bits. With n = 1 the lower
        // half repeats bytes 1 and 5, the upper half 9 and 13.
        return _mm256_setr_epi8(a, -1, a, -1, a, -1, a, -1, b, -1, b, -1, b, -1, b, -1,  //
                                c, -1, c, -1, c, -1, c, -1, d, -1, d, -1, d, -1, d, -1);
    }
    OV_INLINE void store(uint32_t* pixels) const {
        auto* target = reinterpret_cast<__m128i*>(pixels);
        // Packing the halves as two separate registers keeps the four pixels in order; a 256-bit
        // pack would work half by half.
        const __m128i bytes = _mm_packus_epi16(_mm256_castsi256_si128(all), _mm256_extracti128_si256(all, 1));
        const __m128i kept = _mm_set1_epi32(int(0xff000000));
        // Where the top bit of a kept byte is set, the blend takes the target's byte, so its alpha
        // survives.
        _mm_storeu_si128(target, _mm_blendv_epi8(bytes, _mm_loadu_si128(target), kept));
    }
    OV_INLINE Avx2Channels operator*(const Avx2Channels& other) const {
        return {_mm256_mullo_epi16(all, other.all)};
    }
    OV_INLINE Avx2Channels operator+(const Avx2Channels& other) const {
        return {_mm256_add_epi16(all, other.all)};
    }
    OV_INLINE Avx2Channels operator-(const Avx2Channels& other) const {
        return {_mm256_sub_epi16(all, other.all)};
    }
    OV_INLINE Avx2Channels dividedBy255() const {
        // p + p / 256 + 1, divided by 256, is (p + 1) * 257 divided by 65536
        return {_mm256_mulhi_epu16(_mm256_add_epi16(all, _mm256_set1_epi16(1)), _mm256_set1_epi16(257))};
    }
    OV_INLINE Avx2Channels dividedBy256() const { return {_mm256_srli_epi16(all, 8)}; }
    OV_INLINE Avx2Channels alpha() const {
        return {_mm256_shufflehi_epi16(_mm256_shufflelo_epi16(all, 0xff), 0xff)};
    }
    OV_INLINE bool isFull() const {
        return _mm256_movemask_epi8(_mm256_cmpeq_epi16(all, _mm256_set1_epi16(255))) == -1;
    }
};

}  // namespace

// This function is itself compiled for AVX2, so the processor must be checked before the call, not
// just before the loop runs.
FillSpan chooseSpanFillAvx2(const SpanSource& source) {
    return SpanFillLoop<Avx2Channels>::choose(source);
}

}  // namespace Ov

#pragma GCC pop_options
#endif
