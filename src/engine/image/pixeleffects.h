#pragma once

#include <cstddef>
#include <cstdint>

#include "engine/values/imageeffects.h"

namespace Ov {

// The colour effects on a run of pixels (bytes blue, green, red, alpha). Alpha stays as it is unless an
// operation is named after it.

/// 2 warm, 3 from the first colour at black to the second at white, any other greyscale.
void applyTone(uint32_t* pixels, size_t count, int tone, const OvColour& colour1, const OvColour& colour2);
/// Greys have no hue and stay.
void rotateHue(uint32_t* pixels, size_t count, int degrees);
/// -128 leaves no colour, 0 changes nothing.
void adjustSaturation(uint32_t* pixels, size_t count, int saturation);
/// Tone, or else hue and saturation.
void applyColourEffects(uint32_t* pixels, size_t count, const ImageEffects& effects);
/// In 256ths.
void multiplyAlpha(uint32_t* pixels, size_t count, int factor);

struct Hsv {
    int hue = -1;          // degrees; -1 for grey
    int hueRemainder = 0;  // degrees within its sixth of the circle
    int chroma = 0;
    int value = 0;
};
struct Rgb {
    int red = 0;
    int green = 0;
    int blue = 0;
};
Hsv rgbToHsv(int red, int green, int blue);
Rgb hsvToRgb(int hue, int hueRemainder, int chroma, int value);
void clampChannels(int& red, int& green, int& blue);

constexpr uint32_t makePixel(int red, int green, int blue, int alpha) {
    return uint32_t(alpha) << 24 | uint32_t(red) << 16 | uint32_t(green) << 8 | uint32_t(blue);
}
constexpr int redOf(uint32_t pixel) {
    return pixel >> 16 & 255;
}
constexpr int greenOf(uint32_t pixel) {
    return pixel >> 8 & 255;
}
constexpr int blueOf(uint32_t pixel) {
    return pixel & 255;
}
constexpr int alphaOf(uint32_t pixel) {
    return pixel >> 24;
}

}  // namespace Ov
