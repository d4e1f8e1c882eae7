/*
 * Scales 32-bit pixels with a Lanczos filter in two passes, first across each source row, then
 * down the columns. A Window of weights is worked out for each result column and row; source rows
 * are read in order as they are needed, and only as many scaled rows are kept as the deepest
 * window spans. Colours are multiplied by their alpha before filtering and divided by it
 * afterwards, so that transparent pixels don't tint their neighbours.
 */
#include "image/resample.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "image/pixeleffects.h"

namespace Ov {
namespace {

constexpr int weightBits = 14;
// A full sample becomes 255 * 64 = 16320 between the passes, which leaves an int16_t room for
// overshoot to about twice that. Times a weight of 1, which is 16384, it makes 267386880, well
// inside an int32_t.
constexpr int betweenBits = 6;  // fraction bits that rows keep between the two passes

/// Which samples make up one of the result, and how much each counts.
struct Window {
    int first = 0;
    std::vector<int16_t> weights;
};

double lanczos(double x) {
    if (x == 0) return 1;
    if (std::abs(x) >= 3) return 0;
    const double angle = x * std::numbers::pi;
    return 3 * std::sin(angle) * std::sin(angle / 3) / (angle * angle);
}

std::vector<Window> makeWindows(int from, int to) {
    const double scale = double(to) / from;
    // Shrinking widens the filter so that no source samples are skipped; enlarging keeps it at 1.
    // From 100 to 50, result 10 has its centre at 21 and a width of 2, and so takes samples 15 to
    // 26.
    const double width = std::max(1.0, 1 / scale);  // of the filter, in samples of the source
    std::vector<Window> windows(to);
    std::vector<double> weights;
    for (int i = 0; i < to; ++i) {
        const double centre = (i + 0.5) / scale;
        const int first = std::max(0, int(centre - 3 * width + 0.5));
        // The window is cut at the picture's borders but keeps at least one sample; dividing by
        // the sum below makes up for the missing weights.
        const int last = std::min(from, std::max(int(centre + 3 * width + 0.5), first + 1));
        weights.clear();
        double sum = 0;
        for (int j = first; j < last; ++j) sum += weights.emplace_back(lanczos((j + 0.5 - centre) / width));
        windows[i].first = first;
        // What rounding leaves over goes to the next weight, so that plain areas keep their colour.
        double carry = 0;
        for (const double weight : weights) {
            // Three equal weights come to 5461.33 each and are stored as 5461, 5462 and 5461,
            // exactly 16384 together.
            const double exact = weight / sum * (1 << weightBits) + carry;
            const int rounded = int(std::lround(exact));
            carry = exact - rounded;
            windows[i].weights.push_back(int16_t(rounded));
        }
    }
    return windows;
}

void multiplyByAlpha(uint32_t* pixels, int count) {
    for (int i = 0; i < count; ++i) {
        const int a = alphaOf(pixels[i]);
        if (a == 255) continue;
        // Adding 127 rounds to the nearest: 201 at alpha 128 gives 101, where plain division would
        // give 100.
        const auto times = [a](int channel) { return (channel * a + 127) / 255; };
        pixels[i] =
            makePixel(times(redOf(pixels[i])), times(greenOf(pixels[i])), times(blueOf(pixels[i])), a);
    }
}

[[gnu::optimize("O3")]] void scaleRow(const uint32_t* row, const std::vector<Window>& windows,
                                      int16_t* result) {
    for (const Window& window : windows) {
        const auto* sample = reinterpret_cast<const uint8_t*>(row + window.first);
        int32_t sum[4] = {};
        for (const int16_t weight : window.weights) {
            for (int c = 0; c < 4; ++c) sum[c] += weight * sample[c];
            sample += 4;
        }
        // Shifts by 8 of the 14 weight bits, after adding half for rounding. Nothing is clamped
        // yet, so overshoot survives into the second pass. The channels stay in memory order:
        // blue, green, red, alpha.
        for (int c = 0; c < 4; ++c) {
            *result++ =
                int16_t((sum[c] + (1 << (weightBits - betweenBits - 1))) >> (weightBits - betweenBits));
        }
    }
}

[[gnu::optimize("O3")]] void addRow(const int16_t* row, int16_t weight, int count, int32_t* sum) {
    for (int i = 0; i < count; ++i) sum[i] += row[i] * weight;
}

[[gnu::optimize("O3")]] void finishRow(const int32_t* sum, int count, uint8_t* result) {
    constexpr int bits = weightBits + betweenBits;
    for (int i = 0; i < count; ++i)
        result[i] = uint8_t(std::clamp((sum[i] + (1 << (bits - 1))) >> bits, 0, 255));
}

/// Sums whose alpha isn't exactly full: the filter overshoots at edges, in the colours as in the alpha, so
/// they are divided before either is cut off.
void divideByAlpha(const int32_t* sum, int count, uint32_t* result) {
    constexpr int32_t full = 255 << (weightBits + betweenBits);
    for (int i = 0; i < count; ++i, sum += 4) {
        const int64_t alpha = sum[3];
        // Full alpha has nothing to undo. An alpha that rounds to more than 0 comes from a
        // positive sum, so the division never meets zero.
        if (alpha == full || alphaOf(result[i]) == 0) continue;
        const auto over = [alpha](int64_t channel) {
            // The fraction bits cancel out: a colour of 100 over an alpha of 128 gives 199. The
            // product needs 64 bits.
            return int(std::clamp<int64_t>(channel * 255 / alpha, 0, 255));
        };
        result[i] = makePixel(over(sum[2]), over(sum[1]), over(sum[0]), alphaOf(result[i]));
    }
}

}  // namespace

void resample(PixelArea from, const ReadRow& read, PixelArea to, const WriteRow& write) {
    // With an empty side neither callback is called.
    if (from.width <= 0 || from.height <= 0 || to.width <= 0 || to.height <= 0) return;
    const std::vector<Window> across = makeWindows(from.width, to.width);
    const std::vector<Window> down = makeWindows(from.height, to.height);
    size_t deepest = 0;
    for (const Window& window : down) deepest = std::max(deepest, window.weights.size());

    const int channels = to.width * 4;
    std::vector<uint32_t> source(from.width);
    std::vector<std::vector<int16_t>> rows(deepest,
                                           std::vector<int16_t>(channels));  // the last ones, in a ring
    std::vector<int32_t> sum(channels);
    std::vector<uint32_t> result(to.width);
    int next = 0;
    for (int y = 0; y < to.height; ++y) {
        const Window& window = down[y];
        // Each source row is read at most once, in rising order. With a deepest window of 6, row 6
        // overwrites row 0, which no window reaching row 6 still needs.
        for (; next < window.first + int(window.weights.size()); ++next) {
            read(next, source.data());
            multiplyByAlpha(source.data(), from.width);
            scaleRow(source.data(), across, rows[next % deepest].data());
        }
        std::fill(sum.begin(), sum.end(), 0);
        for (size_t i = 0; i < window.weights.size(); ++i) {
            addRow(rows[(window.first + i) % deepest].data(), window.weights[i], channels, sum.data());
        }
        finishRow(sum.data(), channels, reinterpret_cast<uint8_t*>(result.data()));
        // Must follow finishRow, whose rounded alpha it reads and keeps.
        divideByAlpha(sum.data(), to.width, result.data());
        write(y, result.data());
    }
}

// Rows are copied into a buffer before the alpha is multiplied in, so the source stays unchanged.
Image resample(const Image& source, int width, int height) {
    Image result(width, height);
    resample(
        {source.width(), source.height()},
        [&](int y, uint32_t* pixels) { std::copy_n(source.row(y), source.width(), pixels); }, {width, height},
        [&](int y, const uint32_t* pixels) { std::copy_n(pixels, width, result.row(y)); });
    return result;
}

}  // namespace Ov
