#pragma once

#include <span>
#include <vector>

#include "engine/values/ovrect.h"

namespace Ov::DocType {

/// The part of its width that a photo keeps where it is cut at its sides to fill a place.
inline constexpr double leastOfWidth = 0.82;

struct PhotoSize {
    double proportion;  ///< width by height
    int pixels;         ///< of its width
};

/// What a month shows in its place for a photo: some photos that follow each other, or none.
struct SharedPlace {
    size_t first = 0;
    std::vector<OvRect> parts;
};

/// Chooses photos for a year, month by month, in their order and from all over the folder. Where no wide
/// photo fills the place without losing heads, upright ones stand there side by side, and squares and old
/// small ones in groups.
std::vector<SharedPlace> shareOverMonths(int months, const OvRect& place, std::span<const PhotoSize> photos);

/// The parts that these photos have of a place when a month shows all of them; none when they are too many.
std::vector<OvRect> sharePlace(const OvRect& place, std::span<const PhotoSize> photos);

}  // namespace Ov::DocType
