/*
 * Recolours runs of packed pixels in place with integer arithmetic. A greyscale tone goes through
 * a table of 256 finished colours, looked up by lightness. Without a tone, the hue is turned by
 * way of HSV and then the saturation is changed, each pixel on its own. No state outlives a call.
 */
#include "engine/image/pixeleffects.h"

#include <algorithm>
#include <array>

namespace Ov {
namespace {

/// Every tone depends on the lightness alone.
using ToneTable = std::array<uint32_t, 256>;

// The entries have alpha 0, so that the caller can combine them with the alpha of the pixel by a
// plain "or".
ToneTable makeToneTable(int tone, const OvColour& colour1, const OvColour& colour2) {
    const auto between = [](int dark, int light, int lightness) {
        // Works in both directions: from 200 to 100, lightness 128 gives 200 - 50.2, cut to 149.
        return int(dark + lightness * (light - dark) / 255.0);
    };
    ToneTable table;
    for (int l = 0; l < 256; ++l) {
        if (tone == 2) {
            table[l] = makePixel(std::min(l + 49, 255), std::max(l - 14, 0), std::max(l - 56, 0), 0);
        } else if (tone == 3) {
            table[l] = makePixel(between(colour1.r, colour2.r, l), between(colour1.g, colour2.g, l),
                                 between(colour1.b, colour2.b, l), 0);
        } else {
            table[l] = makePixel(l, l, l, 0);
        }
    }
    return table;
}

}  // namespace

void applyTone(uint32_t* pixels, size_t count, int tone, const OvColour& colour1, const OvColour& colour2) {
    const ToneTable table = makeToneTable(tone, colour1, colour2);
    for (size_t i = 0; i < count; ++i) {
        const uint32_t p = pixels[i];
        // The weights add up to 1024, so white gives exactly 255 and the index can't leave the
        // table.
        const int lightness = (601 * greenOf(p) + 306 * redOf(p) + 117 * blueOf(p)) >> 10;
        pixels[i] = (p & 0xff000000) | table[lightness];
    }
}

void rotateHue(uint32_t* pixels, size_t count, int degrees) {
    // The remainder keeps its sign. Adding 360 further down makes up for that: hue 10 turned by
    // -30 becomes 340.
    degrees %= 360;
    for (size_t i = 0; i < count; ++i) {
        const uint32_t p = pixels[i];
        const Hsv hsv = rgbToHsv(redOf(p), greenOf(p), blueOf(p));
        // The hue of a grey is -1, which must not be turned into a real one.
        if (hsv.chroma == 0) continue;
        const int hue = (hsv.hue + degrees + 360) % 360;
        const Rgb rgb = hsvToRgb(hue, hsv.hueRemainder, hsv.chroma, hsv.value);
        pixels[i] = makePixel(rgb.red, rgb.green, rgb.blue, alphaOf(p));
    }
}

void adjustSaturation(uint32_t* pixels, size_t count, int saturation) {
    // Each channel keeps the share "own" of itself and takes the rest from the grey of the same lightness.
    const int own = (std::clamp(saturation, -128, 127) + 128) * 128;
    // Negative for a saturation above 0, which pushes the channels away from the grey. They may
    // then leave 0 to 255, hence the clamping below. At 0 it is nothing, and "own" is the full
    // 16384.
    const int rest = 16384 - own;
    const int fromRed = (rest * 4898) >> 14;
    const int fromGreen = (rest * 9617) >> 14;
    const int fromBlue = (rest * 1867) >> 14;
    for (size_t i = 0; i < count; ++i) {
        const uint32_t p = pixels[i];
        // The 8192 is half of 16384 and makes the shifts below round to the nearest value.
        const int grey = fromRed * redOf(p) + fromGreen * greenOf(p) + fromBlue * blueOf(p) + 8192;
        int red = (grey + own * redOf(p)) >> 14;
        int green = (grey + own * greenOf(p)) >> 14;
        int blue = (grey + own * blueOf(p)) >> 14;
        clampChannels(red, green, blue);
        pixels[i] = makePixel(red, green, blue, alphaOf(p));
    }
}

void applyColourEffects(uint32_t* pixels, size_t count, const ImageEffects& effects) {
    if (effects.greyIndex > 0) {
        applyTone(pixels, count, effects.greyIndex, effects.duotoneClr1, effects.duotoneClr2);
        return;
    }
    // The order matters, because the saturation step cuts off channels and so changes what a later
    // turn would start from.
    if (effects.hue != 0) rotateHue(pixels, count, effects.hue);
    if (effects.saturation != 0) adjustSaturation(pixels, count, effects.saturation);
}

void multiplyAlpha(uint32_t* pixels, size_t count, int factor) {
    for (size_t i = 0; i < count; ++i) {
        // 256 keeps the alpha, 128 turns 255 into 127, and larger factors stop at 255.
        const int alpha = std::clamp((factor * alphaOf(pixels[i])) >> 8, 0, 255);
        pixels[i] = (pixels[i] & 0x00ffffff) | uint32_t(alpha) << 24;
    }
}

Hsv rgbToHsv(int red, int green, int blue) {
    const int value = std::max({red, green, blue});
    const int chroma = value - std::min({red, green, blue});
    if (chroma == 0) return {-1, 0, 0, value};
    // The position on the circle, where one sixth is as long as the chroma. Red 200, green 100,
    // blue 150 give chroma 100 and distance -50, so hue -30, which wraps to 330. If two channels
    // share the maximum, either branch gives the same hue.
    const int distance = red == value     ? green - blue
                         : green == value ? 2 * chroma + blue - red
                                          : 4 * chroma + red - green;
    int hue = distance * 60 / chroma;
    if (hue < 0) hue += 360;
    return {hue, hue % 60, chroma, value};
}

Rgb hsvToRgb(int hue, int hueRemainder, int chroma, int value) {
    if (chroma == 0) return {value, value, value};
    // The remainder is below 60, so this lies between 0 and the chroma, and the channels between
    // "low" and "value".
    const int x = (hue % 60 * chroma + hueRemainder) / 60;
    const int low = value - chroma;
    switch (hue / 60) {
        case 0:
            return {value, low + x, low};
        case 1:
            return {value - x, value, low};
        case 2:
            return {low, value, low + x};
        case 3:
            return {low, value - x, value};
        case 4:
            return {low + x, low, value};
        default:
            return {value, low, value - x};
    }
}

void clampChannels(int& red, int& green, int& blue) {
    red = std::clamp(red, 0, 255);
    green = std::clamp(green, 0, 255);
    blue = std::clamp(blue, 0, 255);
}

}  // namespace Ov
