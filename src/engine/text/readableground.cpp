#include "engine/text/readableground.h"

#include <cmath>

namespace Ov {

namespace {

/// As bright as people see it, from 0 to 1.
double luminanceOf(const OvColour& colour) {
    const auto linear = [](uint8_t channel) { return std::pow(channel / 255.0, 2.2); };
    return 0.2126 * linear(colour.r) + 0.7152 * linear(colour.g) + 0.0722 * linear(colour.b);
}

}  // namespace

OvColour groundFor(const OvColour& letters) {
    constexpr double lightest = 0.3;  // that still stands out from white, with a contrast of 3:1
    constexpr OvColour white(255, 255, 255), grey(64, 64, 64);
    return luminanceOf(letters) > lightest ? grey : white;
}

}  // namespace Ov
