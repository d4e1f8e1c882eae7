/*
 * Checks the fast layout search against PlainSearch, which tries the codes one after the other and
 * works each out from the start. Both get the same photos and terms, and the areas covered by the
 * photos must agree rank by rank. A rule changed in the search, on placing, scaling or rejecting,
 * therefore has to be changed in PlainSearch as well. Further tests cover the lowering of classes,
 * the reports of progress and cancelling.
 */
#include "engine/autolayout/acesearch.h"

#include <random>
#include <span>

#include "engine/autolayout/acecandidatelist.h"

using namespace Ov;

namespace {

/// The search in its plainest form, which builds every code from nothing: what the fast one has to find.
class PlainSearch {
public:
    // Needs at least two photos, as a code has one digit for each photo after the first.
    PlainSearch(std::vector<AcePhoto> photos, const AceSearchTerms& terms)
        : m_photos(std::move(photos)), m_terms(terms), m_count(int(m_photos.size())) {}

    std::vector<double> findBestAreas() {
        resize(m_photos);
        std::ranges::stable_sort(m_photos, std::greater(),
                                 [](auto& photo) { return photo.width * photo.height; });
        AceCandidateList best(m_terms.wanted);
        enumerate(m_photos, best);
        if (m_count >= 4) {
            std::vector<AcePhoto> ends;
            for (int i = 0; i < m_count; i += 2) ends.push_back(m_photos[i]);
            // A second order with the largest photos at both ends of the chain: five photos,
            // sorted by size, come as 0, 2, 4, 3, 1, and four as 0, 2, 3, 1. The results of both
            // orders compete in the same list.
            for (int i = m_count - 1 - m_count % 2; i > 0; i -= 2) ends.push_back(m_photos[i]);
            enumerate(ends, best);
        }
        std::vector<double> areas;
        for (const AceCandidate& candidate : best.sort()) areas.push_back(candidate.photoArea);
        return areas;
    }

private:
    // Not a valid digit, so it cannot be mistaken for the place of a failure.
    static constexpr int works = -1;

    // Sets the shorter side to 5, 11 or 17 gaps for the classes 1, 2 and 3. Two of class 1 with a
    // gap between them are 5 + 1 + 5 = 11, just as long as one of class 2. The proportions stay,
    // and the old size does not matter, so photos can be resized again after a change of class.
    void resize(std::vector<AcePhoto>& photos) const {
        for (AcePhoto& photo : photos) {
            const double factor =
                (6 * int(photo.priority) - 1) * m_terms.verticalGap / std::min(photo.width, photo.height);
            photo.width *= factor;
            photo.height *= factor;
        }
    }

    // Counts through the codes like an odometer. If a digit fails, all codes that begin the same
    // way would fail too, so those after it are reset and it is raised itself: 0, 3, 5 failing at
    // digit 1 goes on with 0, 4, 0. Digit 0 is never carried, and the loop ends when it reaches
    // its limit.
    void enumerate(const std::vector<AcePhoto>& order, AceCandidateList& best) const {
        const auto limit = [this](int digit) { return m_count < 4 ? 12 : digit == 0 ? 4 : 8; };
        for (std::vector<int> code(m_count - 1); code[0] < limit(0);) {
            AceCandidate candidate;
            int digit = build(code, order, candidate);
            if (digit == works) {
                m_count < 4 ? best.add(candidate) : best.addUnique(candidate);
                digit = m_count - 2;
            }
            std::fill(code.begin() + digit + 1, code.end(), 0);
            while (++code[digit] == limit(digit) && digit > 0) code[digit--] = 0;
        }
    }

    // Places each photo next to the one before it, digit k - 1 deciding for photo k. Returns the
    // digit that makes the code impossible, or works.
    int placeChain(const std::vector<int>& code, const std::vector<AcePhoto>& order,
                   std::vector<OvRect>& rects) const {
        for (int i = 1; i < m_count - 1; ++i) {
            const auto [a, b] = std::minmax(code[i - 1], code[i]);
            // Rejects a step followed by its opposite, which would lead back onto the photo
            // before. Moves 0 to 7 come in pairs for right, below, left and above, so 0 and 4 are
            // opposite (0 and 2 when halved); from 8 on each direction has one move, as 8 and 10.
            if (b < 8 ? b / 2 - a / 2 == 2 : a >= 8 && b - a == 2) return i;
        }
        rects = {{0, 0, order[0].width, order[0].height}};
        for (int k = 1; k < m_count; ++k) {
            const int move = code[k - 1];
            const OvRect p = rects.back();
            double w = order[k].width, h = order[k].height;
            const bool sideBySide = move < 8 ? move % 4 < 2 : move % 2 == 0;
            // Sides that differ by less than 10 are made equal: 65 next to 60 is scaled by 60 /
            // 65. Then aligning at either edge or in the middle comes to the same, and just the
            // even move below 8 is let through, to avoid finding a layout several times.
            if (std::abs(sideBySide ? h - p.h : w - p.w) < 10) {
                if (move % 2 == 1 || move >= 8) return k - 1;
                const double factor = sideBySide ? p.h / h : p.w / w;
                w *= factor, h *= factor;
            }
            const double right = p.x + p.w + m_terms.horizontalGap, left = p.x - m_terms.horizontalGap - w;
            const double below = p.y + p.h + m_terms.verticalGap, above = p.y - m_terms.verticalGap - h;
            const double bottoms = p.y + p.h - h, rights = p.x + p.w - w;
            const double middle = p.y + (p.h - h) / 2, centre = p.x + (p.w - w) / 2;
            // The order must fit the tests on move above: 0 to 7 align at an edge, 8 to 11 at the
            // middle.
            const std::pair<double, double> places[] = {{right, p.y},    {right, bottoms}, {rights, below},
                                                        {p.x, below},    {left, bottoms},  {left, p.y},
                                                        {p.x, above},    {rights, above},  {right, middle},
                                                        {centre, below}, {left, middle},   {centre, above}};
            const auto [x, y] = places[move];
            for (const OvRect& r : rects) {
                if (x < r.x + r.w && r.x < x + w && y < r.y + r.h && r.y < y + h) return k - 1;
            }
            rects.emplace_back(x, y, w, h);
        }
        return works;
    }

    // Works out one code completely. The candidate must come in fresh, as its sums are added to;
    // it is touched only once the classes are settled.
    int build(const std::vector<int>& code, const std::vector<AcePhoto>& order,
              AceCandidate& candidate) const {
        std::vector<OvRect> rects;
        if (const int digit = placeChain(code, order, rects); digit != works) return digit;
        double left = 0, top = 0, right = 0, bottom = 0;
        for (const OvRect& r : rects) {
            left = std::min(left, r.x), top = std::min(top, r.y);
            right = std::max(right, r.x + r.w), bottom = std::max(bottom, r.y + r.h);
        }
        const double share =
            std::max((right - left) / m_terms.roomWidth, (bottom - top) / m_terms.roomHeight);
        // Dividing by this makes the layout fill 95 percent of the room in its tighter direction:
        // a share of 1.9 gives 2.
        double divisor = share / 0.95;
        // Two photos are shrunk further until neither is wider than its resolution allows, but not
        // below 35 percent of that size.
        for (int i = 0; m_count == 2 && i < 2; ++i)
            divisor = std::max(divisor, std::min(rects[i].w / order[i].widest, share / 0.95 / 0.35));

        std::vector<AcePhoto> lowered = order;
        bool again = false;
        for (int i = 0; i < m_count; ++i) {
            if (rects[i].w / divisor <= order[i].widest) continue;
            again = order[i].priority != Priority::Low;
            if (again) lowered[i].priority = Priority::Value(order[i].priority - 1);
        }
        // Builds the same code again with the smaller sizes, and it may now fail. This ends,
        // because each round lowers a class and a low one cannot go further.
        if (again) return resize(lowered), build(code, lowered, candidate);

        candidate.boundsArea = (right - left) * (bottom - top);
        for (int i = 0; i < m_count; ++i) {
            const OvRect& a = rects[i];
            // Divided twice, once for the width and once for the height, to get the area at final
            // size.
            candidate.photoArea += a.w * a.h / divisor / divisor;
            for (const OvRect& b : std::span(rects).first(i)) {
                // Compares left, top, right and bottom edges. Two equal photos side by side share
                // top and bottom and count 2.
                for (double apart : {a.x - b.x, a.y - b.y, a.x + a.w - b.x - b.w, a.y + a.h - b.y - b.h}) {
                    candidate.alignedEdges += std::abs(apart) < 0.1;
                }
            }
        }
        return works;
    }

    std::vector<AcePhoto> m_photos;
    const AceSearchTerms m_terms;
    // Declared after m_photos, whose size it is initialised with.
    const int m_count;
};

constexpr AceSearchTerms terms{277, 190, 8.3, 5.7, 20, true, true};

std::vector<AcePhoto> randomPhotos(int count, std::mt19937& random, bool coarse) {
    std::uniform_real_distribution<> side(40, 90);
    std::vector<AcePhoto> photos;
    for (int i = 0; i < count; ++i) {
        photos.push_back({side(random), side(random), Priority::Value(1 + random() % 3)});
        // Limits of 60 to 135 make some photos too wide for their class, so that lowering is
        // tested too.
        if (coarse) photos.back().widest = 1.5 * side(random);
    }
    return photos;
}

TEST(AceSearch, FindsWhatThePlainSearchFinds) {
    LayoutProgress progress;
    for (unsigned seed = 0; seed < 60; ++seed) {
        std::mt19937 random(seed);
        // Two to six photos, with a limited width for odd seeds; as 5 and 2 have no common factor,
        // each number of photos comes with and without limits.
        const auto photos = randomPhotos(2 + seed % 5, random, seed % 2);
        const std::vector<double> expected = PlainSearch(photos, terms).findBestAreas();
        const std::vector<AceLayout> layouts = *searchLayouts(photos, terms, progress);
        ASSERT_EQ(layouts.size(), expected.size()) << "seed " << seed;
        for (size_t rank = 0; rank < layouts.size(); ++rank) {
            double area = 0;
            for (const AceBox& box : layouts[rank]) area += box.rect.w * box.rect.h;
            ASSERT_NEAR(area, expected[rank], 0.2) << "seed " << seed << ", rank " << rank;
        }
    }
}

TEST(AceSearch, EachPhotoKeepsItsOwnClassWhenAnotherIsLoweredTwice) {
    const std::vector<AcePhoto> photos = {{60, 40, Priority::Low},
                                          {60, 40, Priority::Medium},
                                          {60, 40, Priority::High, 10},
                                          {40, 60, Priority::High}};
    LayoutProgress progress;
    const auto layouts = searchLayouts(photos, terms, progress);
    for (const AceLayout& layout : *layouts) {
        for (const AceBox& box : layout) {
            EXPECT_EQ(box.priority, box.photo == 2 ? Priority(Priority::Low) : photos[box.photo].priority);
        }
    }
}

TEST(AceSearch, ReportsEachValueOnceAndStopsWhenCancelled) {
    struct Listener : LayoutProgress {
        // Cancels as soon as enough values have come, so the size of the list also shows whether
        // the search went on reporting.
        bool isCancelled() const override { return values.size() >= cancelAfter; }
        void reportProgress(int value) override { values.push_back(value); }
        std::vector<int> values;
        size_t cancelAfter = 1000;
    } listener;
    std::mt19937 random(1);
    const auto photos = randomPhotos(8, random, false);
    EXPECT_TRUE(searchLayouts(photos, terms, listener));
    EXPECT_GT(listener.values.size(), 20u);
    // Looks for a value not larger than the one before; finding none means that they rise
    // strictly.
    EXPECT_EQ(std::ranges::adjacent_find(listener.values, std::greater_equal()), listener.values.end());
    EXPECT_LT(listener.values.back(), LayoutProgress::searchRange);

    // Without this the values of the first run would cancel the second before it began.
    listener.values.clear();
    listener.cancelAfter = 3;
    EXPECT_FALSE(searchLayouts(photos, terms, listener));
    EXPECT_EQ(listener.values.size(), 3u);
}

}  // namespace
