/*
 * Halves pictures and masks by taking the mean of blocks of two by two pixels, and works out how
 * often to do so for a drawn width. Rows of opaque pixels get by with fast arithmetic on packed
 * channels, while a row with transparency is done over with its colours weighted by alpha.
 */
#include "engine/image/halving.h"

#include <algorithm>

#include "engine/image/pixeleffects.h"

namespace Ov {
namespace {

/// Two channels of four pixels at a time: the others keep zeros between them.
uint32_t meanOfLanes(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
    // Four bytes and the 2 for rounding add up to at most 1022, which fits the 16 bits of a lane.
    // The last mask drops the bits that the shift brings over from the upper lane. 1, 2, 2 and 2
    // give 9 >> 2 = 2.
    constexpr uint32_t lanes = 0x00ff00ff, half = 0x00020002;
    return (((a & lanes) + (b & lanes) + (c & lanes) + (d & lanes) + half) >> 2) & lanes;
}

uint32_t mean(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
    return meanOfLanes(a, b, c, d) | meanOfLanes(a >> 8, b >> 8, c >> 8, d >> 8) << 8;
}

/// A transparent pixel doesn't lend its colour to its neighbours.
uint32_t meanByAlpha(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
    int red = 0, green = 0, blue = 0, alpha = 0;
    for (const uint32_t pixel : {a, b, c, d}) {
        const int weight = alphaOf(pixel);
        red += redOf(pixel) * weight;
        green += greenOf(pixel) * weight;
        blue += blueOf(pixel) * weight;
        alpha += weight;
    }
    // An opaque pixel of red 200 among three transparent ones gives red 200 and alpha (255 + 2) /
    // 4 = 64. The test keeps four transparent ones from dividing by zero.
    return alpha ? makePixel(red / alpha, green / alpha, blue / alpha, (alpha + 2) / 4) : 0;
}

}  // namespace

int countHalvings(int width, int height, double drawnWidth) {
    constexpr int smallest = 32;  // what is left must still fill a polygon
    int count = 0;
    // 4000 by 3000 drawn 900 wide is halved twice: 2000 is still at least 1800, 1000 isn't. The
    // limit on the smaller side also ends the loop for a drawn width of 0.
    for (; width >= 2 * drawnWidth && std::min(width, height) >= smallest; ++count) {
        width /= 2;
        height /= 2;
    }
    return count;
}

Image halve(const Image& source) {
    // An odd last column or row is left out: 5 pixels give 2.
    Image half(source.width() / 2, source.height() / 2);
    for (int y = 0; y < half.height(); ++y) {
        const uint32_t* upper = source.row(2 * y);
        const uint32_t* lower = source.row(2 * y + 1);
        uint32_t* pixels = half.row(y);
        // Its top byte stays 255 just when the alpha of every pixel read for this row is 255; then
        // the plain mean is right.
        uint32_t common = 0xffffffff;
        for (int x = 0; x < half.width(); ++x) {
            const uint32_t a = upper[2 * x], b = upper[2 * x + 1], c = lower[2 * x], d = lower[2 * x + 1];
            common &= a & b & c & d;
            pixels[x] = mean(a, b, c, d);
        }
        if (common >> 24 == 255) continue;
        for (int x = 0; x < half.width(); ++x)
            pixels[x] = meanByAlpha(upper[2 * x], upper[2 * x + 1], lower[2 * x], lower[2 * x + 1]);
    }
    return half;
}

ImageMask halve(const ImageMask& source) {
    const int width = source.width() / 2, height = source.height() / 2;
    std::vector<uint8_t> half;
    half.reserve(size_t(width) * height);
    for (int y = 0; y < 2 * height; y += 2) {
        for (int x = 0; x < 2 * width; x += 2) {
            const int upper = source.at(x, y) + source.at(x + 1, y);
            const int lower = source.at(x, y + 1) + source.at(x + 1, y + 1);
            half.push_back(uint8_t((upper + lower + 2) / 4));
        }
    }
    return {width, height, std::move(half)};
}

}  // namespace Ov
