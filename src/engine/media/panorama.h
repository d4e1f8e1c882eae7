#pragma once

#include "engine/values/pageformat.h"

namespace Ov::Media {

/// True when a photo with this width by height is about twice as wide as a page, so that it may fill two.
inline bool isPanorama(double proportion, const PageFormat& format) {
    const OvRect page = format.getPageSize();
    const double ratio = proportion / (page.w / page.h);
    return ratio > 1.75 && ratio < 2.5;
}

}  // namespace Ov::Media
