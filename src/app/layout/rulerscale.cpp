/*
 * Chooses the distance between a ruler's numbers from the unit and the zoom.
 */
#include "app/layout/rulerscale.h"

#include <algorithm>

#include "engine/values/ovrect.h"

namespace Ov {

RulerScale RulerScale::at(double zoom, RulerUnit unit) {
    constexpr int pixelStep = 40;
    switch (unit) {
        case RulerUnit::inches:
            return {1, 25.4 * zoom, 10};
        case RulerUnit::pixels:
            return {pixelStep, pixelStep, 10};
        default:
            // At zoom 0.5, 4 / 0.5 = 8 makes steps of 80 millimetres, 40 pixels apart.
            const int step = std::max(1, roundHalfUp(4 / zoom)) * 10;
            return {step, step * zoom, step * zoom >= 40 ? 10 : 5};
    }
}

}  // namespace Ov
