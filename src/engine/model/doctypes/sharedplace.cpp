#include "engine/model/doctypes/sharedplace.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ranges>

#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov::DocType {

namespace {

constexpr double gap = 5;
constexpr double wellInside = 0.845;    // of the place's width: what ends further out misses the days below
constexpr double worthOfNext = 0.9;     // rather one large photo than two that fill the place as well
constexpr double smallestPart = 0.2;    // of the area of the largest
constexpr double slimmestPhoto = 0.55;  // 9:16; slimmer ones show a telephone's screen: the last choice
constexpr double almostSharp = 0.97;    // of the dots that print wants: not worth a margin
constexpr double leastFilled = 0.2;     // of the place, or the month looks empty
constexpr double worthOfAnyPhoto = 2;   // rather a poor month than an empty one
constexpr double costOfDelay = 0.5;     // rather a photo of the next weeks than one that leaves much white

/// How many photos stand above each other in each column.
using Columns = std::vector<size_t>;
const Columns arrangements[] = {{1}, {1, 1}, {2}, {1, 1, 1}, {1, 2}, {2, 2}};

size_t sizeOf(const Columns& columns) {
    return std::accumulate(columns.begin(), columns.end(), size_t(0));
}

using Photos = std::span<const PhotoSize>;

/// Photos above each other, all of one width.
struct Column {
    Photos photos;
    double gaps;
    double slope = 0;  // how much wider it gets with its height

    explicit Column(Photos photos) : photos(photos), gaps(gap * double(photos.size() - 1)) {
        for (const PhotoSize& photo : photos) slope += 1 / photo.proportion;
        slope = 1 / slope;
    }
    double widthAt(double height) const { return (height - gaps) * slope; }
};

/// Either the photos fill the place, or they stand in its middle: whole, unless they would nearly reach its
/// sides.
std::vector<OvRect> arrange(const OvRect& place, const std::vector<Column>& columns) {
    const double room = place.w - gap * double(columns.size() - 1);
    double slope = 0;
    double start = 0;
    for (const Column& column : columns) {
        slope += column.slope;
        start += column.widthAt(0);
    }
    const double width = start + slope * place.h;
    const double wanted = room / width;  // how much wider they would fill the place
    const bool fills = wanted >= leastOfWidth && 1 / wanted >= leastOfHeight;
    const double height = fills ? place.h : std::min((room - start) / slope, place.h);
    const double inside = room - (1 - wellInside) * place.w;
    const double stretch = fills ? wanted : wanted > 1 ? std::min(inside / width, 1.0) : 1;

    std::vector<OvRect> parts;
    double x = place.x + (room - (start + slope * height) * stretch) / 2;
    for (const Column& column : columns) {
        const double width = column.widthAt(height);
        double y = place.y + (place.h - height) / 2;
        for (const PhotoSize& photo : column.photos) {
            parts.emplace_back(x, y, width * stretch, width / photo.proportion);
            y += parts.back().h + gap;
        }
        x += width * stretch + gap;
    }
    return parts;
}

/// How many times wider a photo is than the part that shows it.
double excessOf(const PhotoSize& photo, const OvRect& part) {
    return photo.proportion * part.h / part.w;
}

/// Photos that would look coarse in print get smaller, and those beside them as well.
void shrinkToSharp(std::vector<OvRect>& parts, const OvRect& place, Photos photos) {
    double share = 1;
    for (size_t i = 0; i < parts.size(); ++i) {
        const double sharpWidth = photos[i].pixels / lowestGoodDpi * 25.4;
        share = std::min(share, sharpWidth / (parts[i].w * std::max(1.0, excessOf(photos[i], parts[i]))));
    }
    if (share >= almostSharp) return;
    const double width = parts.back().x + parts.back().w - parts.front().x;
    share = std::clamp(share, leastSharpShare, wellInside * place.w / width);
    for (OvRect& part : parts) part = shrunk(part, place, share);
}

std::vector<OvRect> arrange(const OvRect& place, const Columns& counts, Photos photos) {
    std::vector<Column> columns;
    size_t next = 0;
    for (const size_t count : counts) {
        columns.emplace_back(photos.subspan(next, count));
        next += count;
    }
    std::vector<OvRect> parts = arrange(place, columns);
    shrinkToSharp(parts, place, photos);
    return parts;
}

/// The part of the place that shows photos, less what they lose.
double worthOf(const std::vector<OvRect>& parts, const OvRect& place, Photos photos) {
    const auto [smallest, largest] = std::ranges::minmax(parts | std::views::transform(areaOf));
    if (smallest < smallestPart * largest) return 0;
    double worth = 0;
    for (size_t i = 0; i < parts.size(); ++i) {
        if (photos[i].proportion < slimmestPhoto) return 0;
        const double excess = excessOf(photos[i], parts[i]);
        worth += areaOf(parts[i]) * std::min(excess, 1 / excess);
    }
    worth /= areaOf(place);
    return worth < leastFilled ? 0 : worth * std::pow(worthOfNext, double(parts.size() - 1));
}

}  // namespace

std::vector<SharedPlace> shareOverMonths(int months, const OvRect& place, Photos photos) {
    // What the first months make of the first photos at their best, from none of both on.
    struct Best {
        double worth = 0;
        const Columns* lastMonth = nullptr;
        bool leavesLastPhoto = false;
    };
    const size_t count = photos.size();
    std::vector<std::vector<Best>> best(months + 1, std::vector<Best>(count + 1));
    std::vector<std::vector<double>> worth;  // of each arrangement with the photos from each one on
    for (const Columns& columns : arrangements) {
        const size_t size = sizeOf(columns);
        worth.emplace_back();
        for (size_t first = 0; first + size <= count; ++first) {
            const Photos chosen = photos.subspan(first, size);
            worth.back().push_back(worthOf(arrange(place, columns, chosen), place, chosen));
        }
    }
    for (int month = 1; month <= months; ++month) {
        for (size_t end = 0; end <= count; ++end) {
            Best& here = best[month][end];
            here.worth = best[month - 1][end].worth;
            if (end > 0 && best[month][end - 1].worth > here.worth)
                here = {best[month][end - 1].worth, nullptr, true};
            for (size_t i = 0; i < worth.size(); ++i) {
                const size_t size = sizeOf(arrangements[i]);
                if (size > end) continue;
                const double delay =
                    (double(end) - double(size) / 2) / double(count) - (month - 0.5) / months;
                const double total = best[month - 1][end - size].worth + worthOfAnyPhoto +
                                     worth[i][end - size] - costOfDelay * std::abs(delay);
                if (total > here.worth) here = {total, &arrangements[i], false};
            }
        }
    }

    std::vector<SharedPlace> shared(months);
    size_t end = count;
    for (int month = months; month > 0; --month) {
        while (best[month][end].leavesLastPhoto) --end;
        const Columns* columns = best[month][end].lastMonth;
        if (!columns) continue;
        end -= sizeOf(*columns);
        shared[month - 1] = {end, arrange(place, *columns, photos.subspan(end, sizeOf(*columns)))};
    }
    return shared;
}

std::vector<OvRect> sharePlace(const OvRect& place, Photos photos) {
    std::vector<OvRect> best;
    double most = -1;
    for (const Columns& columns : arrangements) {
        if (sizeOf(columns) != photos.size()) continue;
        const std::vector<OvRect> parts = arrange(place, columns, photos);
        const double worth = worthOf(parts, place, photos);
        if (worth <= most) continue;
        most = worth;
        best = parts;
    }
    return best;
}

}  // namespace Ov::DocType
