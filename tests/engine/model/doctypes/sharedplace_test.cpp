// Photos of all proportions in the one place that a month has for them.
#include "engine/model/doctypes/sharedplace.h"

#include <gtest/gtest.h>

#include "engine/values/rects.h"

using namespace Ov;
using DocType::PhotoSize;
using DocType::shareOverMonths;

namespace {

// Used below as a lower limit: a part has to show at least 1 - 0.043 = 0.957 of its photo's
// height.
constexpr double mostCut = 0.043;  // of a photo's height: heads are near the upper edge
// The sides are as 190 / 125 = 1.52 to 1, so a photo of 1.5 that fills it alone shows 1.5 * 125 /
// 190 = 0.987 of its height.
const OvRect place(0, 5, 190, 125);
// The first number is width divided by height, the second counts the dots across the width, as the
// test of old photos uses it.
constexpr PhotoSize wide{1.5, 4000}, upright{0.75, 3000}, square{1, 3000}, panorama{3, 6000},
    screen{0.46, 1080}, film{9 / 16.0, 2160}, old{4 / 3.0, 640};

struct Case {
    const char* name;
    std::vector<PhotoSize> photos;  // for each month
    // Parts expected in each month. It is less than the number of photos where a mixed group does
    // not go together: 1 of 3 for a wide one among uprights.
    size_t shown;
};

}  // namespace

TEST(SharedPlace, NoPhotoLosesItsHeadsAndTheFolderLastsAllYear) {
    const Case cases[] = {
        {"wide", {wide, wide}, 1},
        {"upright", {upright, upright}, 2},
        {"one upright", {upright}, 1},
        {"squares", {square, square, square}, 3},
        {"panoramas", {panorama, panorama}, 2},
        {"a wide one among uprights", {upright, wide, upright}, 1},
        {"a telephone's", {screen, wide, screen}, 1},
        {"upright films", {film, film}, 2},
        {"an upright film beside others", {upright, film}, 2},
        {"old and small", {old, old, old, old}, 4},
    };
    for (const auto& [name, ofMonth, shown] : cases) {
        SCOPED_TRACE(name);
        std::vector<PhotoSize> photos;
        // Puts twelve copies of the group in a row, so the photos of a month should start near
        // month * ofMonth.size().
        for (int month = 0; month < 12; ++month) photos.insert(photos.end(), ofMonth.begin(), ofMonth.end());
        const auto months = shareOverMonths(12, place, photos);
        ASSERT_EQ(months.size(), 12u);
        size_t next = 0;
        for (size_t month = 0; month < months.size(); ++month) {
            // A month shows a run of neighbours: parts[i] is the place of photos[first + i].
            const auto& [first, parts] = months[month];
            EXPECT_EQ(parts.size(), shown) << month;
            // No photo stands in two months and the order is kept, though photos may be skipped
            // between two runs.
            EXPECT_GE(first, next);
            // With three photos in a group, month 4 may start up to 4.5 away from photo 12.
            EXPECT_NEAR(double(first), double(month * ofMonth.size()), double(ofMonth.size()) * 1.5);
            next = first + parts.size();
            for (size_t i = 0; i < parts.size(); ++i) {
                // Below 1 the height is cut and this is the share of it that is left; above 1 the
                // sides are cut and 1 / wider is the share left of the width.
                const double wider = photos[first + i].proportion * parts[i].h / parts[i].w;
                EXPECT_GE(wider, 1 - mostCut) << parts[i].toText();
                EXPECT_GE(1 / wider, 0.8) << parts[i].toText();
                // A union that is no larger than the place proves that the part lies inside it.
                EXPECT_NEAR(unite(place, parts[i]).w, place.w, 0.001);
                EXPECT_NEAR(unite(place, parts[i]).h, place.h, 0.001);
                for (size_t other = 0; other < i; ++other) EXPECT_FALSE(overlaps(parts[i], parts[other]));
            }
        }
    }
}

TEST(SharedPlace, AWidePlaceShowsHeadsOfCommonPhotosAndNoScreenBesideThem) {
    const OvRect widePlace(0, 5, 277, 171);
    const std::vector<PhotoSize> photos{upright, screen, {4 / 3.0, 4000}, {4 / 3.0, 4000}, screen, upright};
    for (const auto& [first, parts] : shareOverMonths(2, widePlace, photos)) {
        ASSERT_FALSE(parts.empty());
        for (size_t i = 0; i < parts.size(); ++i) {
            // Comparing doubles exactly works here because the photos are copies of the same
            // constant.
            EXPECT_NE(photos[first + i].proportion, screen.proportion);
            EXPECT_GE(photos[first + i].proportion * parts[i].h / parts[i].w, 1 - mostCut);
        }
    }
}

TEST(SharedPlace, OfManyPhotosThoseAreTakenThatFillThePlace) {
    std::vector<PhotoSize> photos;
    for (int i = 0; i < 15; ++i) photos.insert(photos.end(), {{4 / 3.0, 4000}, wide});
    // A wide photo shows 1.5 * 178 / 277 = 0.964 of its height here, above the limit of 0.957; one
    // of 4 / 3 would show only 0.857. Thirty photos for twelve months leave a choice between them.
    for (const auto& [first, parts] : shareOverMonths(12, {0, 5, 277, 178}, photos)) {
        ASSERT_EQ(parts.size(), 1u);
        EXPECT_EQ(photos[first].proportion, wide.proportion);
        EXPECT_NEAR(parts[0].w, 277, 0.001);
    }
}

// In the first case 2 * 91 / 190 = 0.958 of the height is just enough to reach both sides. In the
// fourth, 4 / 3.0 * 186 / 277 = 0.895 is too little, so the photo has to end inside.
TEST(SharedPlace, PhotosReachTheSidesOrEndWellInside) {
    constexpr PhotoSize narrow{2 / 3.0, 3000};
    const struct {
        const char* name;
        OvRect place;
        std::vector<PhotoSize> photos;
        // Free share of the place's width on each side: 0.0775 of 277 is 21.5 at the left and as
        // much at the right.
        double margin;
    } cases[] = {
        {"twice as wide as high", {0, 5, 190, 91}, {{2, 4000}}, 0},
        {"uprights of two cameras", {0, 5, 277, 125}, {upright, narrow, narrow}, 0},
        {"they would lose their heads", {0, 5, 277, 178}, {upright, narrow}, 0.0775},
        {"a telephone's", {0, 5, 277, 186}, {{4 / 3.0, 4000}}, 0.0775},
        {"too few dots", {0, 3, 190, 137}, {old, {0.75, 480}}, 0.0775},
    };
    for (const auto& [name, place, photos, margin] : cases) {
        SCOPED_TRACE(name);
        const auto months = shareOverMonths(1, place, photos);
        ASSERT_EQ(months[0].parts.size(), photos.size());
        const OvRect &first = months[0].parts.front(), &last = months[0].parts.back();
        EXPECT_NEAR(first.x - place.x, margin * place.w, 0.001);
        EXPECT_NEAR(last.x + last.w, place.x + place.w * (1 - margin), 0.001);
        for (size_t i = 0; i < photos.size(); ++i) {
            const double wider = photos[i].proportion * months[0].parts[i].h / months[0].parts[i].w;
            EXPECT_GE(wider, 1 - mostCut);
        }
    }
}

TEST(SharedPlace, OldPhotosAreNoLargerThanTheirDotsAllow) {
    const std::vector<PhotoSize> photos(30, old);
    for (const auto& [first, parts] : shareOverMonths(12, {0, 5, 277, 192}, photos)) {
        ASSERT_FALSE(parts.empty());
        // At 150 dots to an inch of 25.4 mm, 640 dots may be 108.4 mm wide at most.
        for (const OvRect& part : parts) EXPECT_LE(part.w, old.pixels * 25.4 / 150 + 0.001);
    }
}

TEST(SharedPlace, FewPhotosAreSharedOutOneByOne) {
    const std::vector<PhotoSize> photos(5, upright);
    size_t shown = 0;
    for (const auto& month : shareOverMonths(6, place, photos)) {
        EXPECT_LE(month.parts.size(), 1u);
        shown += month.parts.size();
    }
    EXPECT_EQ(shown, 5u);
    for (const auto& month : shareOverMonths(6, place, {})) EXPECT_TRUE(month.parts.empty());
}
