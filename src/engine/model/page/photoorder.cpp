/*
 * Works out the order of a page's photos from their levels and from numbers kept as tags. The
 * number decides first, and among equal numbers the photo that lies higher comes first.
 * getLevelsInOrder turns this into a new stacking; withPhotosInOrder applies it and then drops the
 * numbers, which the levels now replace.
 */
#include "engine/model/page/photoorder.h"

#include <algorithm>
#include <numeric>
#include <ranges>

#include "engine/model/objects/ovpageobject.h"
#include "engine/model/page/ovpage.h"
#include "engine/model/page/photoplace.h"

namespace Ov {

namespace {

constexpr char numberTag[] = "addedAs";

/// 0 without one.
long numberOf(const OvPageObject& photo) {
    const TagEntry* tag = photo.getTagTable().find(numberTag);
    int number = 0;
    // A tag that can't be read as a number counts as none.
    return tag && tag->value.ToInt(&number) ? number : 0;
}

}  // namespace

bool hasPhotoNumber(const OvPageObject& photo) {
    return numberOf(photo) > 0;
}

long getNextPhotoNumber(const OvPage& page) {
    long highest = 0;
    for (const OvPageObject& object : page.objects()) highest = std::max(highest, numberOf(object));
    return highest + 1;
}

std::vector<long> getPhotoNumbersOn(const OvPage& page, const OvPage& other) {
    std::vector<long> numbers(other.getObjectCount());
    long next = getNextPhotoNumber(page);
    // The levels run from the bottom to the top, so they are read backwards to give the first
    // photo the lowest number. Other objects use up numbers too, which leaves gaps but doesn't
    // change the order.
    for (const int index : getLevelsInOrder(other) | std::views::reverse) numbers[index] = next++;
    return numbers;
}

void setPhotoNumber(OvPageObject& object, long number) {
    if (number > 0 && (object.isUserPhoto() || isPhotoOrPlace(object))) {
        object.setTag(numberTag, wxString::Format("%ld", number));
    } else {
        object.removeTag(numberTag);
    }
}

void takePhotoNumber(OvPageObject& photo, const OvPageObject& other) {
    setPhotoNumber(photo, numberOf(other));
}

void exchangePhotoNumbers(OvPageObject& a, OvPageObject& b) {
    // Kept before a's number is overwritten by that of b.
    const long number = numberOf(a);
    takePhotoNumber(a, b);
    setPhotoNumber(b, number);
}

std::vector<int> getLevelsInOrder(const OvPage& page) {
    std::vector<int> levels(page.getObjectCount());
    std::iota(levels.begin(), levels.end(), 0);
    std::vector<int> photos;
    for (int i = page.getObjectCount() - 1; i >= 0; --i) {
        if (isArranged(*page.getObject(i))) photos.push_back(i);
    }
    const std::vector<int> fromTheTop = photos;
    // Has to be stable: photos with the same number keep their order from the top down.
    std::ranges::stable_sort(photos, {}, [&page](int index) { return numberOf(*page.getObject(index)); });
    // Deals the photos out again over the levels that photos had. With photos at 0, 2 and 3, a
    // text at 1 and a number only on 3, the order is 2, 0, 3 and the levels become 3, 1, 0, 2.
    for (size_t i = 0; i < photos.size(); ++i) levels[fromTheTop[i]] = photos[i];
    return levels;
}

OvPage withPhotosInOrder(OvPage page) {
    // Must come before the numbers are removed, since the order is read from them.
    page.reorder(getLevelsInOrder(page));
    for (OvPageObject& object : page.objects()) setPhotoNumber(object, 0);
    return page;
}

}  // namespace Ov
