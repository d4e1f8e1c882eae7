#pragma once

#include "engine/values/pageformat.h"

namespace Ov::Media {

/// Photos below these proportions show people as often as a landscape, and faces don't belong in the fold.
inline constexpr double leastPanorama = 2.4;

/// How much wider than a page a photo with this width by height is, where both are equally high.
inline double widthInPages(double proportion, const PageFormat& format) {
    const OvRect page = format.getPageSize();
    return proportion / (page.w / page.h);
}

/// True for a panorama that would be small on a page, so that it gets two.
inline bool isPanorama(double proportion, const PageFormat& format) {
    return proportion >= leastPanorama && widthInPages(proportion, format) > 1.65;
}

}  // namespace Ov::Media
