// Whether pages look well, alone and in a row.
#include "engine/templates/pagelook.h"

#include <cmath>
#include <numeric>

#include "engine/model/document/pagearea.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"
#include "engine/templates/faults.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

constexpr double mostLopsided = 0.3;    // of the page's width
constexpr double leastOfLargest = 0.2;  // of its area; smaller photos are stamps
constexpr double leastFilled = 0.3;     // of the page
constexpr double largePhoto = 0.6;      // the same
constexpr size_t manyPages = 6;         // without a large photo
constexpr double alikeOnFacing = 2;     // doublings of the photos

}  // namespace

// One pass over the page gathers what the judging functions below compare. Flags once set stay
// set, and photos grows into the rectangle round all photos and photo places.
PageLook::PageLook(const OvPage& page, const PageArea& area) {
    for (const OvPageObject& object : page.objects()) {
        hasTexts = hasTexts || isExactly<OvText>(object);
        hasStickers = hasStickers || (object.isEmbellishment() && !object.isBackground());
        if (!isPhotoOrPlace(object)) continue;
        const OvRect room = roomOf(object);
        // The list of areas also tells whether this is the first photo, so the area may be added
        // only after this line; otherwise the first rectangle would be united with an unset one.
        photos = areas.empty() ? room : unite(photos, room);
        areas.push_back(areaOf(room));
    }
    // Smallest first: isLike compares the areas pair by pair, and judgeBalance takes the front one
    // as the smallest.
    std::ranges::sort(areas);
    reachesLeft = !areas.empty() && photos.x <= area.page.x;
    reachesRight = !areas.empty() && photos.x + photos.w >= area.page.x + area.page.w;
}

void PageLook::scale(double share, const OvRect& around) {
    // Lengths shrink by the share, areas by its square: half the width leaves a quarter of the
    // area. The same factor for each keeps them sorted.
    for (double& area : areas) area *= share * share;
    photos = shrunk(photos, around, share);
}

bool PageLook::isLike(const PageLook& other) const {
    // Only the number and sizes of the photos count, not their places. Areas of 100 and 104 are
    // alike, 100 and 106 are not; two pages without photos are.
    return std::ranges::equal(areas, other.areas, [](double a, double b) {
        constexpr double alike = 1.05;
        return std::max(a, b) < std::min(a, b) * alike;
    });
}

bool PageLook::leavesStrip(const PageArea& area) const {
    constexpr double widest = 12;  // millimetres, of which the fold hides some
    const double left = photos.x - area.page.x;
    const double right = area.page.x + area.page.w - photos.x - photos.w;
    // A gap of 8 mm opposite the side that the photos reach is a strip; none at all, or one of 12
    // mm or more, is not.
    return (reachesLeft && right > 0 && right < widest) || (reachesRight && left > 0 && left < widest);
}

/// Where nothing is to be written, the photos should have the room.
void judgeBalance(Faults& faults, const OvPage& layout, const PageLook& look, const PageArea& area) {
    std::optional<OvRect> all;
    for (const OvPageObject& object : layout.objects()) {
        if (!object.isBackground()) all = unite(all.value_or(roomOf(object)), roomOf(object));
    }
    if (!all || look.areas.empty()) return;
    const OvRect& page = area.page;
    // What hangs over the edge counts as reaching it, so the bleed doesn't distort the comparison.
    const double left = std::max(0.0, all->x - page.x);
    const double right = std::max(0.0, page.x + page.w - all->x - all->w);
    if (std::abs(left - right) > mostLopsided * page.w) faults.add(leavesSideBlank);
    // Above zero once the smallest photo has less than a fifth of the largest one's area: with 100
    // and 10 it is log2(2) = 1.
    faults.add(hasStamps, std::log2(leastOfLargest * look.largest() / look.areas.front()));
    const double filled = std::accumulate(look.areas.begin(), look.areas.end(), 0.0) / areaOf(page);
    if (!look.hasTexts) faults.add(wastesRoom, leastFilled - filled);
}

void judgeRhythm(Faults& faults, const PageLook& look, const std::vector<PageLook>& before,
                 const PageArea& area, bool facesLast) {
    for (size_t i = 0; i < before.size(); ++i) {
        const bool makesOnePicture = i == 0 && facesLast && !look.hasStickers;
        // The nearest page comes first and weighs 1, the next 1/2, then 1/3.
        if (!makesOnePicture && look.isLike(before[i])) faults.add(repeats, 1 / double(i + 1));
    }
    if (facesLast) {
        // With facesLast there must be at least one page in before, and its first is the facing
        // one.
        const PageLook& facing = before[0];
        if (facing.reachesRight && look.reachesLeft) faults.add(meetsFacing);
        // Four times the size either way is two doublings and gives 0, eight times gives 1. The
        // check for zero keeps the division and the logarithm defined.
        if (facing.middle() > 0 && look.middle() > 0)
            faults.add(isUnlikeFacing, std::abs(std::log2(look.middle() / facing.middle())) - alikeOnFacing);
    }
    const auto isLarge = [&](const PageLook& page) {
        return page.largest() > largePhoto * area.page.w * area.page.h;
    };
    // Earlier pages are measured against the area of this one, too.
    if (before.size() >= manyPages && std::ranges::none_of(before, isLarge) && !isLarge(look))
        faults.add(missesLargePhoto);
}

std::optional<double> stepToFacing(const PageLook& look, const PageLook& facing) {
    constexpr double sameLine = 1;  // millimetres
    if (look.hasStickers || look.areas.empty() || facing.areas.empty()) return {};
    if (std::abs(centreOf(look.photos).y - centreOf(facing.photos).y) > sameLine) return {};
    const double step = facing.photos.h / look.photos.h;
    // The step is the factor that brings these photos to the height of the facing ones. Taking the
    // smaller of it and its inverse treats higher and lower alike: 90 beside 100 and 100 beside 90
    // both give 0.9.
    return std::min(step, 1 / step) < nearlyAsHigh ? std::nullopt : std::optional(step);
}

}  // namespace Ov::Template
