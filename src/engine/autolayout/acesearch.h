// The search for layouts of a few photos, on plain numbers. Lengths are millimetres.
#pragma once

#include <array>
#include <limits>
#include <optional>
#include <vector>

#include "engine/autolayout/layoutprogress.h"
#include "engine/model/objects/priority.h"
#include "engine/values/ovrect.h"

namespace Ov {

struct AcePhoto {
    double width = 0;  ///< as it is seen: turned and framed
    double height = 0;
    Priority priority;
    /// Any wider, it would print coarse.
    double widest = std::numeric_limits<double>::infinity();
    /// What a slanted photo covers of its bounds.
    double areaShare = 1;
};

/// The size classes, by priority.
inline constexpr std::array<double, 4> shorterSideInGaps = {11, 5, 11, 17};

struct AceBox {
    int photo = 0;
    Priority priority;  ///< lower than the photo's when its resolution asked for that
    OvRect rect;
    bool isFilled = false;  ///< a little of the photo is cut off, for edges that line up
};
/// Each photo once, in any order.
using AceLayout = std::vector<AceBox>;

struct AceSearchTerms {
    double roomWidth = 0;  ///< between the page's margins
    double roomHeight = 0;
    double horizontalGap = 0;
    double verticalGap = 0;  ///< also the unit of the size classes
    int wanted = 1;
    bool checkResolution = false;
    bool applyPriorities = false;    ///< otherwise the photos start with the sizes that they have
    bool freeSizes = false;          ///< the photos line up in the sizes that suit the page best
    bool mayCrop = false;            ///< ... and lose a little for that
    std::vector<OvRect> words = {};  ///< what the user has written in the room: better not under photos

    /// By the user, or by lot.
    bool hasChosenSizes() const { return applyPriorities && !freeSizes; }
};

/// Layouts that show less than this part of what the best one shows are no choice.
inline constexpr double nearlyBest = 0.8;

/// For two photos or more; the best layout first. None when it was cancelled.
std::optional<std::vector<AceLayout>> searchLayouts(const std::vector<AcePhoto>& photos,
                                                    const AceSearchTerms& terms, LayoutProgress& progress);

}  // namespace Ov
