// What layouts may do to photos, wherever they place any.
#pragma once

#include <algorithm>

#include "engine/values/printmeasures.h"

namespace Ov {

/// People's heads are near the upper edge of a photo: so much of its height may be missing there. With a
/// little less, common photos would no longer reach the sides of a calendar's months.
inline constexpr double mostOffTop = 0.0215;

/// The part of its height that a photo keeps at the least in a place that cuts it above and below.
inline constexpr double leastOfHeight = 1 - 2 * mostOffTop;

/// The part of a photo that others may hide, and it is still seen.
inline constexpr double mostHidden = 0.6;

/// A photo with too few dots for its size gets smaller until it prints well, but not below this part: a stamp
/// on an empty page would be the greater fault.
inline constexpr double leastSharpShare = 0.35;

/// The part of its size that it may keep, or by what it may grow, where it prints with so many dots an inch.
inline double sharpShareAt(double dpi, double most = 1) {
    return std::clamp(dpi / lowestGoodDpi, leastSharpShare, most);
}

}  // namespace Ov
