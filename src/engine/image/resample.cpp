/*
 * Scales pictures with a Lanczos filter in two passes of integer arithmetic. The weights for all
 * columns and rows are worked out first. Source rows are then read once each, from the top,
 * multiplied by their alpha, scaled across and kept in a ring just deep enough for the tallest
 * window. Each row of the result is a weighted sum of rows in the ring, divided by its alpha again
 * where needed. Colour is weighted by alpha so that the hidden colour of transparent pixels
 * doesn't bleed into their neighbours.
 */
#include "engine/image/resample.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numbers>
#include <vector>

#include "engine/image/pixeleffects.h"

#ifdef __x86_64__
#include <immintrin.h>
#endif

namespace Ov {
namespace {

// A weight of 1 is 16384, which leaves room in 16 bits for negative weights and for some above 1.
constexpr int weightBits = 14;
// Full brightness becomes 255 * 64 = 16320, so that overshoot in either direction still fits 16
// bits.
constexpr int betweenBits = 6;  // fraction bits that rows keep between the two passes

/// Which samples make up one of the result, and how much each counts. The weights come in pairs, those of a
/// row in fours, the last of which may be nothing.
struct Window {
    int first = 0;
    std::vector<int16_t> weights;

    int pairs() const { return int(weights.size()) / 2; }
    int pair(int i) const {
        int both;
        // Two neighbouring weights in one number, as the multiply-and-add instructions take them.
        // Copied, because the memory holds 16-bit values.
        std::memcpy(&both, weights.data() + 2 * i, sizeof both);
        return both;
    }
};

double lanczos(double x) {
    // The limit of the formula below, which would divide 0 by 0.
    if (x == 0) return 1;
    if (std::abs(x) >= 3) return 0;
    const double angle = x * std::numbers::pi;
    return 3 * std::sin(angle) * std::sin(angle / 3) / (angle * angle);
}

std::vector<Window> makeWindows(int from, int to, size_t atOnce) {
    const double scale = double(to) / from;
    // When shrinking, the filter grows with the step so that every sample counts: from 400 to 100
    // it is 4 wide and a window spans 24 samples. When enlarging it stays 1, for about 6 samples.
    const double width = std::max(1.0, 1 / scale);  // of the filter, in samples of the source
    std::vector<Window> windows(to);
    std::vector<double> weights;
    for (int i = 0; i < to; ++i) {
        // Measured between pixel centres: from 400 to 100, the first result pixel has its centre
        // at 2, the middle of samples 0 to 3.
        const double centre = (i + 0.5) / scale;
        const int first = std::max(0, int(centre - 3 * width + 0.5));
        // At least one sample, and none beyond the picture.
        const int last = std::min(from, std::max(int(centre + 3 * width + 0.5), first + 1));
        weights.clear();
        double sum = 0;
        for (int j = first; j < last; ++j) sum += weights.emplace_back(lanczos((j + 0.5 - centre) / width));
        windows[i].first = first;
        // What rounding leaves over goes to the next weight, so that plain areas keep their colour.
        double carry = 0;
        for (const double weight : weights) {
            // Dividing by the sum also makes up for samples that are missing at the borders. Three
            // equal weights are 5461.33 each and become 5461, 5462 and 5461, together exactly
            // 16384.
            const double exact = weight / sum * (1 << weightBits) + carry;
            const int rounded = int(std::lround(exact));
            carry = exact - rounded;
            windows[i].weights.push_back(int16_t(rounded));
        }
        while (windows[i].weights.size() % atOnce) windows[i].weights.push_back(0);
    }
    return windows;
}

[[gnu::optimize("O3")]] bool isOpaque(const uint32_t* pixels, int count) {
    uint32_t all = ~0u;
    // The alpha of the combined value is 255 only if that of every pixel is.
    for (int i = 0; i < count; ++i) all &= pixels[i];
    return alphaOf(all) == 255;
}

/// Answers whether anything shines through.
bool multiplyByAlpha(uint32_t* pixels, int count) {
    if (isOpaque(pixels, count)) return false;
    for (int i = 0; i < count; ++i) {
        const int a = alphaOf(pixels[i]);
        if (a == 255) continue;
        // Rounds to the nearest: 200 at alpha 128 becomes 100.
        const auto times = [a](int channel) { return (channel * a + 127) / 255; };
        pixels[i] = a == 0 ? 0
                           : makePixel(times(redOf(pixels[i])), times(greenOf(pixels[i])),
                                       times(blueOf(pixels[i])), a);
    }
    return true;
}

// The first pass drops 8 bits and keeps 6 of the fraction; the second drops the remaining 20.
constexpr int shiftAcross = weightBits - betweenBits;
constexpr int shiftDown = weightBits + betweenBits;

#ifdef __x86_64__
/// Four samples times their weights at once: a pair in each half, channel by channel.
[[gnu::target("avx2")]] void scaleRowAvx2(const uint32_t* row, const std::vector<Window>& windows,
                                          int16_t* result) {
    const __m256i mixed = _mm256_setr_epi8(0, -1, 4, -1, 1, -1, 5, -1, 2, -1, 6, -1, 3, -1, 7, -1,  //
                                           8, -1, 12, -1, 9, -1, 13, -1, 10, -1, 14, -1, 11, -1, 15, -1);
    const __m256i halves = _mm256_setr_epi32(0, 0, 0, 0, 1, 1, 1, 1);
    for (const Window& window : windows) {
        __m256i sums = _mm256_setzero_si256();
        for (size_t i = 0; i < window.weights.size(); i += 4) {
            // Always reads four samples, even where the last weights are padding. That may reach
            // up to three pixels past the row, for which the caller leaves room.
            const __m128i four = _mm_loadu_si128(reinterpret_cast<const __m128i*>(row + window.first + i));
            const __m128i weights =
                _mm_loadl_epi64(reinterpret_cast<const __m128i*>(window.weights.data() + i));
            sums = _mm256_add_epi32(
                sums,
                _mm256_madd_epi16(_mm256_shuffle_epi8(_mm256_broadcastsi128_si256(four), mixed),
                                  _mm256_permutevar8x32_epi32(_mm256_castsi128_si256(weights), halves)));
        }
        // Adds both halves, which gives one sum for each channel, before the only rounding.
        __m128i sum = _mm_add_epi32(_mm256_castsi256_si128(sums), _mm256_extracti128_si256(sums, 1));
        sum = _mm_srai_epi32(_mm_add_epi32(sum, _mm_set1_epi32(1 << (shiftAcross - 1))), shiftAcross);
        _mm_storel_epi64(reinterpret_cast<__m128i*>(result), _mm_packs_epi32(sum, sum));
        result += 4;
    }
}

/// Two samples times their weights at once.
void scaleRow(const uint32_t* row, const std::vector<Window>& windows, int16_t* result, Processor processor) {
    // The caller must name this processor only where it is present, as nothing is checked here.
    if (processor == Processor::avx2) return scaleRowAvx2(row, windows, result);
    const __m128i zero = _mm_setzero_si128();
    for (const Window& window : windows) {
        // Starts with half of the divisor, so that the shift rounds.
        __m128i sum = _mm_set1_epi32(1 << (shiftAcross - 1));
        for (int i = 0; i < window.pairs(); ++i) {
            const __m128i two = _mm_loadl_epi64(reinterpret_cast<const __m128i*>(row + window.first + 2 * i));
            // Puts the same channel of both samples side by side and widens it to 16 bits, so that
            // each multiply-and-add yields the sum for one channel.
            const __m128i mixed = _mm_unpacklo_epi8(_mm_unpacklo_epi8(two, _mm_srli_si128(two, 4)), zero);
            sum = _mm_add_epi32(sum, _mm_madd_epi16(mixed, _mm_set1_epi32(window.pair(i))));
        }
        sum = _mm_srai_epi32(sum, shiftAcross);
        _mm_storel_epi64(reinterpret_cast<__m128i*>(result), _mm_packs_epi32(sum, sum));
        result += 4;
    }
}

/// Two pixels at a time.
void addRows(const std::vector<const int16_t*>& rows, const Window& window, int count, int32_t* sums,
             uint32_t* result) {
    // For an odd count the last round also handles a pixel past the end, so rows, sums and result
    // need an even width.
    for (int x = 0; x < count; x += 2) {
        __m128i first = _mm_setzero_si128(), second = first;
        for (int i = 0; i < window.pairs(); ++i) {
            const auto load = [&](int row) {
                return _mm_loadu_si128(reinterpret_cast<const __m128i*>(rows[row] + x * 4));
            };
            const __m128i a = load(2 * i), b = load(2 * i + 1), weights = _mm_set1_epi32(window.pair(i));
            first = _mm_add_epi32(first, _mm_madd_epi16(_mm_unpacklo_epi16(a, b), weights));
            second = _mm_add_epi32(second, _mm_madd_epi16(_mm_unpackhi_epi16(a, b), weights));
        }
        // Kept unrounded and not cut off, for the division by alpha that may follow.
        _mm_storeu_si128(reinterpret_cast<__m128i*>(sums + x * 4), first);
        _mm_storeu_si128(reinterpret_cast<__m128i*>(sums + x * 4 + 4), second);
        const __m128i half = _mm_set1_epi32(1 << (shiftDown - 1));
        first = _mm_srai_epi32(_mm_add_epi32(first, half), shiftDown);
        second = _mm_srai_epi32(_mm_add_epi32(second, half), shiftDown);
        // The two packing steps cut the values off to 0 to 255.
        const __m128i words = _mm_packs_epi32(first, second);
        _mm_storel_epi64(reinterpret_cast<__m128i*>(result + x), _mm_packus_epi16(words, words));
    }
}
#else
void scaleRow(const uint32_t* row, const std::vector<Window>& windows, int16_t* result, Processor) {
    for (const Window& window : windows) {
        const auto* sample = reinterpret_cast<const uint8_t*>(row + window.first);
        for (int channel = 0; channel < 4; ++channel) {
            int32_t sum = 1 << (shiftAcross - 1);
            for (size_t i = 0; i < window.weights.size(); ++i)
                sum += window.weights[i] * sample[i * 4 + channel];
            *result++ = int16_t(sum >> shiftAcross);
        }
    }
}

void addRows(const std::vector<const int16_t*>& rows, const Window& window, int count, int32_t* sums,
             uint32_t* result) {
    auto* bytes = reinterpret_cast<uint8_t*>(result);
    for (int i = 0; i < count * 4; ++i) {
        sums[i] = 0;
        for (size_t row = 0; row < window.weights.size(); ++row)
            sums[i] += rows[row][i] * window.weights[row];
        // The same rounding and cutting off as in the vector version.
        bytes[i] = uint8_t(std::clamp((sums[i] + (1 << (shiftDown - 1))) >> shiftDown, 0, 255));
    }
}
#endif

/// Sums whose alpha isn't exactly full: the filter overshoots at edges, in the colours as in the alpha, so
/// they are divided before either is cut off.
void divideByAlpha(const int32_t* sum, int count, uint32_t* result) {
    // What the alpha sum comes to when all samples are opaque, as the weights add up to exactly 1
    // in both passes.
    constexpr int32_t full = 255 << (weightBits + betweenBits);
    for (int i = 0; i < count; ++i, sum += 4) {
        const int64_t alpha = sum[3];
        // Full alpha would divide by 1. An alpha that rounds to 0 is skipped as well, so the
        // divisor below is always positive.
        if (alpha == full || alphaOf(result[i]) == 0) continue;
        const auto over = [alpha](int64_t channel) {
            // A colour of 100 under alpha 128 becomes 100 * 255 / 128 = 199. The product needs 64
            // bits.
            return int(std::clamp<int64_t>(channel * 255 / alpha, 0, 255));
        };
        result[i] = makePixel(over(sum[2]), over(sum[1]), over(sum[0]), alphaOf(result[i]));
    }
}

}  // namespace

void resample(PixelArea from, const ReadRow& read, PixelArea to, const WriteRow& write, Processor processor) {
    // An empty source or result reads and writes nothing.
    if (from.width <= 0 || from.height <= 0 || to.width <= 0 || to.height <= 0) return;
    const std::vector<Window> across = makeWindows(from.width, to.width, 4);
    const std::vector<Window> down = makeWindows(from.height, to.height, 2);
    size_t deepest = 0;
    // The ring must hold all rows of the largest window. Windows only move downwards, so a row is
    // overwritten only when no later window needs it.
    for (const Window& window : down) deepest = std::max(deepest, window.weights.size());

    // Room for those of the last weights that are nothing.
    std::vector<uint32_t> source(from.width + 3);
    // Rounded up to even, since rows are added two pixels at a time.
    const int width = to.width + to.width % 2;
    std::vector<std::vector<int16_t>> ring(deepest, std::vector<int16_t>(width * 4));  // the last rows
    std::vector<const int16_t*> rows(deepest);
    std::vector<int32_t> sums(width * 4);
    std::vector<uint32_t> result(width);
    int next = 0;
    int lastClear = -1;  // the last row of which something shines through
    for (int y = 0; y < to.height; ++y) {
        const Window& window = down[y];
        const int count = int(window.weights.size());
        // The last weight of a window may be padding for a row below the picture. That row is not
        // read; its slot holds something else, which counts 0 times.
        for (; next < std::min(window.first + count, from.height); ++next) {
            read(next, source.data());
            if (multiplyByAlpha(source.data(), from.width)) lastClear = next;
            scaleRow(source.data(), across, ring[next % deepest].data(), processor);
        }
        // Puts the rows into the order of the weights, wherever they lie in the ring.
        for (int i = 0; i < count; ++i) rows[i] = ring[(window.first + i) % deepest].data();
        addRows(rows, window, to.width, sums.data(), result.data());
        // If all rows of the window are opaque, the alpha is exactly full and there is nothing to
        // divide.
        if (lastClear >= window.first) divideByAlpha(sums.data(), to.width, result.data());
        write(y, result.data());
    }
}

Image resample(const Image& source, int width, int height, Processor processor) {
    Image result(width, height);
    // Rows are copied because the scaling multiplies them by alpha in place, which must not touch
    // the source.
    resample(
        {source.width(), source.height()},
        [&](int y, uint32_t* pixels) { std::copy_n(source.row(y), source.width(), pixels); }, {width, height},
        [&](int y, const uint32_t* pixels) { std::copy_n(pixels, width, result.row(y)); }, processor);
    return result;
}

}  // namespace Ov
