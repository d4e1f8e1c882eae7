#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "engine/values/ovrect.h"

/// The least by which a gap between photos misses that of the next row, or the next column, of those that do.
inline double leastGapJump(std::vector<OvRect> photos, double gap) {
    constexpr double same = 0.2;
    struct UprightGap {
        double at, from, to;
    };
    double least = std::numeric_limits<double>::infinity();
    for (int way = 0; way < 2; ++way) {
        std::vector<UprightGap> gaps;
        for (const OvRect& a : photos) {
            for (const OvRect& b : photos) {
                const double from = std::max(a.y, b.y), to = std::min(a.y + a.h, b.y + b.h);
                if (from < to && std::abs(b.x - a.x - a.w - gap) < same) gaps.push_back({b.x, from, to});
            }
        }
        for (const UprightGap& a : gaps) {
            for (const UprightGap& b : gaps) {
                const double jump = std::abs(a.at - b.at);
                if (std::abs(b.from - a.to - gap) < same && jump > same) least = std::min(least, jump);
            }
        }
        for (OvRect& photo : photos) photo = {photo.y, photo.x, photo.h, photo.w};
    }
    return least;
}
