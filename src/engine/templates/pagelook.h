#pragma once

#include <optional>
#include <vector>

#include "engine/values/ovrect.h"

class OvPage;

namespace Ov {
struct PageArea;
}

namespace Ov::Template {

class Faults;

constexpr double nearlyAsHigh = 0.78;  ///< as the photos of the facing page; what differs more looks intended
constexpr double leastCardMargin = 0.04;  ///< of the page's width, around photos on a card below them all

/// What one sees of a page at a glance: how large its photos are. A mirrored page has the same look.
struct PageLook {
    PageLook(const OvPage& page, const PageArea& area);
    void scale(double share, const OvRect& around);

    bool isLike(const PageLook& other) const;
    /// The photos reach one side of the page and almost the other.
    bool leavesStrip(const PageArea& area) const;
    double largest() const { return areas.empty() ? 0 : areas.back(); }
    double middle() const { return areas.empty() ? 0 : areas[areas.size() / 2]; }

    std::vector<double> areas;  ///< of the photos, the smallest first
    OvRect photos;              ///< all of them
    bool reachesLeft = false;   ///< the edge of the page
    bool reachesRight = false;
    bool hasTexts = false;
    bool hasStickers = false;
};

// What is wrong with a page by itself, and beside the pages before it, the nearest first, which may face it.
void judgeBalance(Faults& faults, const OvPage& layout, const PageLook& look, const PageArea& area);
void judgeRhythm(Faults& faults, const PageLook& look, const std::vector<PageLook>& before,
                 const PageArea& area, bool facesLast);

/// By what the photos must grow or shrink to be as high as those on the facing page, if they nearly are.
std::optional<double> stepToFacing(const PageLook& look, const PageLook& facing);

}  // namespace Ov::Template
