/*
 * Measures how well letters stand out from a ground, and finds a shade or a ground with which they
 * do. contrastBetween is the measure that the functions after it rest on, and leastContrast the
 * limit that isLight and readableOn share.
 */
#include "engine/text/readableground.h"

#include <algorithm>
#include <cmath>

namespace Ov {

namespace {

constexpr OvColour white(255, 255, 255);

/// As bright as people see it, from 0 to 1.
double luminanceOf(const OvColour& colour) {
    const auto linear = [](uint8_t channel) {
        const double value = channel / 255.0;
        return value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(colour.r) + 0.7152 * linear(colour.g) + 0.0722 * linear(colour.b);
}

}  // namespace

double contrastBetween(const OvColour& letters, const OvColour& ground) {
    constexpr double strayLight = 0.05;
    // The braces matter: this form of minmax returns values, where the two-argument one would
    // return references to temporaries. The stray light keeps the divisor above 0, so white on
    // black gives 1.05 / 0.05 = 21.
    const auto [darker, lighter] = std::minmax({luminanceOf(letters), luminanceOf(ground)});
    return (lighter + strayLight) / (darker + strayLight);
}

bool isLight(const OvColour& letters) {
    return contrastBetween(letters, white) < leastContrast;
}

OvColour readableOn(const OvColour& ground, const OvColour& letters) {
    if (contrastBetween(letters, ground) >= leastContrast) return letters;
    constexpr double withEase = 4.5;  // which black or white reaches on any ground; papers have a texture
    // Goes outwards from the given colour, so the first shade that passes is the nearest; at equal
    // distance the negative adjustment wins.
    for (int step = 1; step < 255; ++step) {
        for (const OvColour& shade : {letters.adjusted(-step), letters.adjusted(step)}) {
            if (contrastBetween(shade, ground) >= withEase) return shade;
        }
    }
    constexpr OvColour black(0, 0, 0);
    return contrastBetween(white, ground) > contrastBetween(black, ground) ? white : black;
}

OvColour groundFor(const OvColour& letters) {
    constexpr OvColour grey(64, 64, 64);
    return isLight(letters) ? grey : white;
}

}  // namespace Ov
