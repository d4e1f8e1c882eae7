// Whether pages look well, alone and in a row.
#include "engine/templates/pagelook.h"

#include <cmath>
#include <numeric>

#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/page/ovpage.h"
#include "engine/templates/pagearea.h"
#include "engine/templates/pairing.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

// What is wrong with a page by itself
constexpr double leavesSideBlank = 25;  // beside photos at the other edge
constexpr double mostLopsided = 0.3;    // of the page's width
constexpr double hasStamps = 4;         // for each halving below the least share of the largest photo
constexpr double leastOfLargest = 0.2;
constexpr double wastesRoom = 6;  // times what is missing
constexpr double leastFilled = 0.3;

// ... and beside the pages before it
constexpr double repeats = 6;           // the page before; less for each further one
constexpr double unlikeItsFacing = 3;   // for each doubling beyond fourfold photos
constexpr double meetsFacing = 14;      // in the gutter, without the gap that other photos have
constexpr double missesLargePhoto = 4;  // after many pages without any
constexpr double largePhoto = 0.6;      // of the page
constexpr size_t manyPages = 6;

}  // namespace

PageLook::PageLook(const OvPage& page, const PageArea& area) {
    for (const OvPageObject& object : page.objects()) {
        hasTexts = hasTexts || isExactly<OvText>(object);
        hasStickers = hasStickers || (object.isEmbellishment() && !object.isBackground());
        if (!isPhotoOrPlace(object)) continue;
        const OvRect room = roomOf(object);
        photos = areas.empty() ? room : unite(photos, room);
        areas.push_back(room.w * room.h);
    }
    std::ranges::sort(areas);
    reachesLeft = !areas.empty() && photos.x <= area.page.x;
    reachesRight = !areas.empty() && photos.x + photos.w >= area.page.x + area.page.w;
}

void PageLook::scale(double share, const OvRect& around) {
    for (double& area : areas) area *= share * share;
    photos = shrunk(photos, around, share);
}

bool PageLook::isLike(const PageLook& other) const {
    return std::ranges::equal(areas, other.areas, [](double a, double b) {
        constexpr double alike = 1.05;
        return std::max(a, b) < std::min(a, b) * alike;
    });
}

bool PageLook::leavesStrip(const PageArea& area) const {
    constexpr double widest = 12;  // millimetres, of which the fold hides some
    const double left = photos.x - area.page.x;
    const double right = area.page.x + area.page.w - photos.x - photos.w;
    return (reachesLeft && right > 0 && right < widest) || (reachesRight && left > 0 && left < widest);
}

/// Where nothing is to be written, the photos should have the room.
double judgeBalance(const OvPage& layout, const PageLook& look, const PageArea& area) {
    std::optional<OvRect> all;
    for (const OvPageObject& object : layout.objects()) {
        if (!object.isBackground()) all = unite(all.value_or(roomOf(object)), roomOf(object));
    }
    if (!all || look.areas.empty()) return 0;
    const OvRect& page = area.page;
    const double left = std::max(0.0, all->x - page.x);
    const double right = std::max(0.0, page.x + page.w - all->x - all->w);
    double fault = std::abs(left - right) > mostLopsided * page.w ? leavesSideBlank : 0;
    fault += hasStamps * std::max(0.0, std::log2(leastOfLargest * look.largest() / look.areas.front()));
    const double filled = std::accumulate(look.areas.begin(), look.areas.end(), 0.0) / (page.w * page.h);
    if (!look.hasTexts) fault += wastesRoom * std::max(0.0, leastFilled - filled);
    return fault;
}

double judgeRhythm(const PageLook& look, const std::vector<PageLook>& before, const PageArea& area,
                   bool facesLast) {
    double fault = 0;
    for (size_t i = 0; i < before.size(); ++i) {
        const bool makesOnePicture = i == 0 && facesLast && !look.hasStickers;
        if (!makesOnePicture && look.isLike(before[i])) fault += repeats / double(i + 1);
    }
    if (facesLast) {
        if (before[0].reachesRight && look.reachesLeft) fault += meetsFacing;
        if (before[0].middle() > 0 && look.middle() > 0)
            fault +=
                unlikeItsFacing * std::max(0.0, std::abs(std::log2(look.middle() / before[0].middle())) - 2);
    }
    const auto isLarge = [&](const PageLook& page) {
        return page.largest() > largePhoto * area.page.w * area.page.h;
    };
    if (before.size() >= manyPages && std::ranges::none_of(before, isLarge) && !isLarge(look))
        fault += missesLargePhoto;
    return fault;
}

std::optional<double> stepToFacing(const PageLook& look, const PageLook& facing) {
    constexpr double sameLine = 1;  // millimetres
    if (look.hasStickers || look.areas.empty() || facing.areas.empty()) return {};
    if (std::abs(centreOf(look.photos).y - centreOf(facing.photos).y) > sameLine) return {};
    const double step = facing.photos.h / look.photos.h;
    return std::min(step, 1 / step) < nearlyAsHigh ? std::nullopt : std::optional(step);
}

}  // namespace Ov::Template
