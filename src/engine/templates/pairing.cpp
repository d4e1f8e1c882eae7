// Which photo of a page goes to which place of a layout.
#include "engine/templates/pairing.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <span>

#include "engine/model/document/photocut.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoorder.h"
#include "engine/model/page/photoplace.h"
#include "engine/values/rects.h"

namespace Ov::Template {

namespace {

constexpr double alike = 1.03;    // proportions that differ by less are the same to the eye
constexpr double lineHeight = 2;  // millimetres: places whose tops differ by less stand in one line

struct Entry {
    int index;
    OvRect room;
    size_t order = 0;
    Priority::Value size = Priority::Medium;  // that the user wants for the photo

    double proportion() const { return room.h > 0 && room.w > 0 ? room.w / room.h : 1; }
};
using Entries = std::vector<Entry>;

Entries photosOf(const OvPage& page) {
    Entries photos;
    for (const int i : getLevelsInOrder(page) | std::views::reverse) {
        const OvPageObject& object = *page.getObject(i);
        if (isArranged(object))
            photos.push_back({i, roomWithoutPlace(object), 0, object.getPriority().orMedium()});
    }
    return photos;
}

/// Calls `use` for each stretch of the list whose entries `belong` to its first one.
void forEachRun(const Entries& entries, auto belong, auto use) {
    for (size_t first = 0, end = 0; first < entries.size(); first = end) {
        for (end = first + 1; end < entries.size() && belong(entries[first], entries[end]);) ++end;
        use(first, end - first);
    }
}

/// Line by line, each from left to right.
void putAsRead(Entries& places) {
    std::ranges::stable_sort(places, {}, [](const Entry& place) { return place.room.y; });
    forEachRun(
        places, [](const Entry& first, const Entry& next) { return next.room.y - first.room.y < lineHeight; },
        [&](size_t first, size_t count) {
            std::ranges::stable_sort(std::span(places).subspan(first, count), {},
                                     [](const Entry& place) { return place.room.x; });
        });
}

Entries placesOf(const OvPage& layout) {
    Entries places;
    for (int i = 0; i < layout.getObjectCount(); ++i) {
        if (isPhotoOrPlace(*layout.getObject(i))) places.push_back({i, roomOf(*layout.getObject(i))});
    }
    putAsRead(places);
    return places;
}

void rank(Entries& entries, size_t count) {
    entries.resize(count);
    for (size_t i = 0; i < count; ++i) entries[i].order = i;
    // Scaling blurs the last digits, and equal ones keep their order.
    std::ranges::stable_sort(entries, {},
                             [](const Entry& entry) { return std::lround(entry.proportion() * 1e3); });
}

bool areAlike(const Entry& first, const Entry& next) {
    return std::max(first.proportion(), next.proportion()) <
           std::min(first.proportion(), next.proportion()) * alike;
}

void putInOrder(Entries& entries, size_t first, size_t count) {
    std::ranges::sort(std::span(entries).subspan(first, count), {}, &Entry::order);
}

/// Where entries of `ranked` are alike, it doesn't matter for the cutting which gets which partner.
void keepOrderAmongLike(Entries& ranked, Entries& partners) {
    forEachRun(ranked, areAlike, [&](size_t first, size_t count) {
        putInOrder(ranked, first, count);
        putInOrder(partners, first, count);
    });
}

/// Nor does it where the user wants one of like photos larger than the others.
void giveLargePhotosLargePlaces(Entries& photos, Entries& places) {
    forEachRun(photos, areAlike, [&](size_t first, size_t count) {
        std::ranges::stable_sort(std::span(photos).subspan(first, count), std::greater(), &Entry::size);
        std::ranges::stable_sort(std::span(places).subspan(first, count), std::greater(),
                                 [](const Entry& place) { return areaOf(place.room); });
    });
    const auto belongTogether = [](const Entry& first, const Entry& next) {
        return areAlike(first, next) && first.size == next.size;
    };
    forEachRun(photos, belongTogether, [&](size_t first, size_t count) { putInOrder(places, first, count); });
}

}  // namespace

void sortAsRead(std::vector<int>& objects, const OvPage& page) {
    Entries places;
    for (const int index : objects) places.push_back({index, roomOf(*page.getObject(index))});
    putAsRead(places);
    std::ranges::transform(places, objects.begin(), &Entry::index);
}

std::vector<Pair> pairPhotosWithPlaces(const OvPage& page, const OvPage& layout) {
    Entries photos = photosOf(page);
    Entries places = placesOf(layout);
    const size_t count = std::min(photos.size(), places.size());
    rank(photos, count);
    rank(places, count);
    keepOrderAmongLike(places, photos);
    keepOrderAmongLike(photos, places);
    giveLargePhotosLargePlaces(photos, places);

    std::vector<Pair> pairs(count);
    for (size_t i = 0; i < count; ++i) {
        const double a = photos[i].proportion();
        const double b = places[i].proportion();
        pairs[photos[i].order] = {photos[i].index, places[i].index, 1 - std::min(a, b) / std::max(a, b)};
    }
    return pairs;
}

}  // namespace Ov::Template
