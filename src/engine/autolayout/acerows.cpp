// All ways to join the photos in rows and columns are tried. What shows most photo wins.
#include "engine/autolayout/acerows.h"

#include <algorithm>
#include <cmath>
#include <list>
#include <numeric>
#include <ranges>

#include "engine/autolayout/aceblock.h"
#include "engine/autolayout/straightgaps.h"
#include "engine/values/photolimits.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

constexpr size_t mostPhotos = 8;
constexpr size_t mostLayouts = 5;
constexpr double pageFill = 0.95;
constexpr double mostUneven = 0.4;   // how far sizes may stray from those asked for, as a logarithm
constexpr double hiddenWords = 0.5;  // what a layout is worth that hides a text

// Where nobody has asked for sizes
constexpr double leastOfLargest = 0.22;  // of its area, or a photo looks like a stamp
constexpr double evennessCounts = 0.25;  // the exponent: a large photo among smaller ones is welcome
constexpr double oldPhoto = 0.65;        // of the room's width
constexpr double albumFill = 0.85;
constexpr double mostOfWidth = 0.12;     // cut from a photo, so that the rows reach all edges
constexpr double otherOrder = 0.85;      // what a layout is worth whose photos have changed places
constexpr double wholenessCounts = 3;    // the exponent, where photos get narrower for gaps in one line
constexpr size_t mostStraightened = 10;  // layouts: the others won't be shown
constexpr size_t mostReordered = 5;      // photos
constexpr double alike = 1.03;           // proportions

/// With what is cut off.
double wholeWidth(const AcePhoto& photo, const OvRect& place) {
    return std::max(place.w, place.h * photo.width / photo.height);
}

/// Whether the photo loses little in the place, and prints well all over it.
bool fillsWell(const AcePhoto& photo, const OvRect& place) {
    const double wider = photo.width / photo.height * place.h / place.w;
    return wider >= leastOfHeight && 1 / wider >= 1 - mostOfWidth && wholeWidth(photo, place) <= photo.widest;
}

class Rows;

struct Candidate {
    double score = 0;
    AceLayout layout;  // the photos are counted in the order of its rows
    const AceBlock* whole = nullptr;
    const Rows* rows = nullptr;
};

/// Unless the photos are to keep the sizes that they have, it leaves out what comes nowhere near the best.
class Choice {
public:
    explicit Choice(const AceSearchTerms& terms) : m_share(terms.applyPriorities ? nearlyBest : 0) {}

    void add(Candidate candidate) {
        if (candidate.score < m_share * m_best) return;
        m_best = std::max(m_best, candidate.score);
        m_candidates.push_back(std::move(candidate));
    }

    bool isEmpty() const { return m_candidates.empty(); }

    /// The best first.
    std::vector<Candidate> getBest(size_t count) && {
        std::erase_if(m_candidates, [this](const Candidate& each) { return each.score < m_share * m_best; });
        std::ranges::stable_sort(m_candidates, std::greater(), &Candidate::score);
        if (m_candidates.size() > count) m_candidates.resize(count);
        return std::move(m_candidates);
    }

private:
    const double m_share;
    double m_best = 0;
    std::vector<Candidate> m_candidates;
};

/// The photos in one order.
class Rows {
public:
    Rows(const std::vector<AcePhoto>& photos, const std::vector<int>& order, const AceSearchTerms& terms)
        : m_order(order),
          m_worth(std::ranges::is_sorted(order) ? 1 : otherOrder),
          m_terms(terms),
          m_fill(fillFor(photos, terms)),
          m_blocks(proportionsOf(photos, order), terms.verticalGap) {
        for (const int photo : order) m_photos.push_back(photos[photo]);
    }

    void fitAll(Choice& choice) const {
        for (const AceBlock& whole : m_blocks.getAll()) {
            auto candidate = fit(whole);
            if (!candidate) continue;
            candidate->whole = &whole;
            candidate->rows = this;
            choice.add(std::move(*candidate));
        }
    }

    /// None when the photos would lose too much for gaps in one line.
    std::optional<Candidate> straightened(Candidate candidate) const {
        StraightGaps gaps(*candidate.whole, m_photos.size(), m_terms.verticalGap);
        while (gaps.narrowPhotos(candidate.layout)) {
            const auto straight =
                gaps.getLeastKept() < 1 - mostOfWidth ? std::nullopt : fit(gaps.makeBlock());
            if (!straight) return std::nullopt;
            candidate.score = straight->score * std::pow(gaps.getLeastKept(), wholenessCounts);
            candidate.layout = straight->layout;
            for (AceBox& box : candidate.layout) box.isFilled = true;
        }
        return candidate;
    }

    AceLayout inOrderOfList(AceLayout layout) const {
        for (AceBox& box : layout) box.photo = m_order[box.photo];
        return layout;
    }

private:
    static std::vector<double> proportionsOf(const std::vector<AcePhoto>& photos,
                                             const std::vector<int>& order) {
        std::vector<double> proportions;
        for (const int photo : order) proportions.push_back(photos[photo].width / photos[photo].height);
        return proportions;
    }

    /// Old photos with few pixels have a wide margin around them, as in an album.
    static double fillFor(const std::vector<AcePhoto>& photos, const AceSearchTerms& terms) {
        const auto isOld = [&](const AcePhoto& photo) { return photo.widest < terms.roomWidth * oldPhoto; };
        return terms.freeSizes && std::ranges::all_of(photos, isOld) ? albumFill : pageFill;
    }

    /// None when a photo would vanish, or get a size that nobody asked for.
    std::optional<Candidate> fit(const AceBlock& whole) const {
        Candidate candidate;
        if (!fillPage(whole, candidate.layout) && !placeInMiddle(whole, candidate.layout))
            return std::nullopt;
        double share = 1;
        double evenness = 1;
        if (m_terms.freeSizes) {
            evenness = smallestOfLargest(candidate.layout);
            if (evenness < leastOfLargest) return std::nullopt;
            evenness = std::pow(evenness, evennessCounts);
        } else {
            const Sizes sizes = compareSizes(candidate.layout);
            if (sizes.uneven > mostUneven || !keepsSizes(candidate.layout)) return std::nullopt;
            evenness = 1 - sizes.uneven;
            // Two needn't fill a page.
            if (m_photos.size() == 2 && !m_terms.applyPriorities) share = std::min(1.0, 1 / sizes.enlarged);
        }
        if (m_terms.checkResolution) share = std::min(share, sharpShare(candidate.layout));
        shrink(candidate.layout, share);
        for (const AceBox& box : candidate.layout) candidate.score += areaOf(box.rect);
        candidate.score *=
            evenness * m_worth * (1 - (1 - hiddenWords) * hiddenShareOfWords(candidate.layout));
        return candidate;
    }

    bool placeInMiddle(const AceBlock& whole, AceLayout& layout) const {
        layout.clear();
        const double height =
            std::min(m_terms.roomHeight * m_fill, whole.heightAt(m_terms.roomWidth * m_fill));
        return place(whole, inMiddle(whole.widthAt(height), height), layout);
    }

    /// False where the photos would lose too much, or print coarse.
    bool fillPage(const AceBlock& whole, AceLayout& layout) const {
        if (!m_terms.freeSizes || !m_terms.mayCrop) return false;
        if (!place(whole, inMiddle(m_terms.roomWidth * m_fill, m_terms.roomHeight * m_fill), layout))
            return false;
        return std::ranges::all_of(layout, [this](AceBox& box) {
            box.isFilled = true;
            return fillsWell(m_photos[box.photo], box.rect);
        });
    }

    OvRect inMiddle(double width, double height) const {
        return {(m_terms.roomWidth - width) / 2, (m_terms.roomHeight - height) / 2, width, height};
    }

    bool place(const AceBlock& block, const OvRect& rect, AceLayout& layout) const {
        if (rect.w <= 0 || rect.h <= 0) return false;
        if (block.kind == AceBlock::photo) {
            layout.push_back({block.index, m_photos[block.index].priority, rect});
            return true;
        }
        OvRect first = rect;
        OvRect second = rect;
        if (block.kind == AceBlock::row) {
            const double own = block.first->widthAt(rect.h);
            first.w = (rect.w - m_terms.verticalGap) * own / (own + block.second->widthAt(rect.h));
            second.x += first.w + m_terms.verticalGap;
            second.w -= first.w + m_terms.verticalGap;
        } else {
            const double own = block.first->heightAt(rect.w);
            first.h = (rect.h - m_terms.verticalGap) * own / (own + block.second->heightAt(rect.w));
            second.y += first.h + m_terms.verticalGap;
            second.h -= first.h + m_terms.verticalGap;
        }
        return place(*block.first, first, layout) && place(*block.second, second, layout);
    }

    /// Compared with those asked for, on the average.
    struct Sizes {
        double enlarged;
        double uneven;
    };
    Sizes compareSizes(const AceLayout& layout) const {
        double sum = 0, squares = 0;
        for (const AceBox& box : layout) {
            const AcePhoto& photo = m_photos[box.photo];
            const double wanted = m_terms.applyPriorities
                                      ? shorterSideInGaps[photo.priority] * m_terms.verticalGap
                                      : std::min(photo.width, photo.height);
            const double size = std::log(std::min(box.rect.w, box.rect.h) / wanted);
            sum += size;
            squares += size * size;
        }
        const double mean = sum / layout.size();
        return {std::exp(mean), std::sqrt(std::max(0.0, squares / layout.size() - mean * mean))};
    }

    bool keepsSizes(const AceLayout& layout) const {
        if (!m_terms.applyPriorities) return true;
        std::vector<PrioritizedArea> photos;
        for (const AceBox& box : layout) photos.push_back({box.priority, areaOf(box.rect)});
        return areLargeAsWanted(photos);
    }

    /// Of the text that the photos cover most.
    double hiddenShareOfWords(const AceLayout& layout) const {
        double most = 0;
        for (const OvRect& text : m_terms.words) {
            double hidden = 0;  // the photos don't overlap
            for (const AceBox& box : layout) hidden += hiddenShare(text, box.rect);
            most = std::max(most, hidden);
        }
        return most;
    }

    /// What the smallest photo has of the largest one's area; one with few pixels needn't have more than
    /// those allow.
    double smallestOfLargest(const AceLayout& layout) const {
        const auto areas = layout | std::views::transform([](const AceBox& box) { return areaOf(box.rect); });
        const double largest = std::ranges::max(areas);
        double least = 1;
        for (const AceBox& box : layout) {
            const AcePhoto& photo = m_photos[box.photo];
            const double sharp = photo.widest * photo.widest * photo.height / photo.width;
            least = std::min(least, areaOf(box.rect) / std::min(largest, sharp));
        }
        return least;
    }

    double sharpShare(const AceLayout& layout) const {
        double share = 1;
        for (const AceBox& box : layout) {
            const AcePhoto& photo = m_photos[box.photo];
            share = std::min(share, photo.widest / wholeWidth(photo, box.rect));
        }
        return std::max(share, leastSharpShare);
    }

    void shrink(AceLayout& layout, double share) const {
        const OvRect room(0, 0, m_terms.roomWidth, m_terms.roomHeight);
        for (AceBox& box : layout) box.rect = shrunk(box.rect, room, share);
    }

    const std::vector<int> m_order;
    const double m_worth;
    std::vector<AcePhoto> m_photos;
    const AceSearchTerms& m_terms;
    const double m_fill;  // of the room
    const AceBlocks m_blocks;
};

/// Photos of one shape keep their order: nothing is won by another.
bool keepsLikeInOrder(const std::vector<AcePhoto>& photos, const std::vector<int>& order) {
    for (size_t i = 0; i < order.size(); ++i) {
        for (size_t j = i + 1; j < order.size(); ++j) {
            const double a = photos[order[i]].width / photos[order[i]].height;
            const double b = photos[order[j]].width / photos[order[j]].height;
            if (order[i] > order[j] && std::max(a, b) < std::min(a, b) * alike) return false;
        }
    }
    return true;
}

/// In every order that may serve the page; that of the list counts for more.
std::list<Rows> joinInAnyOrder(const std::vector<AcePhoto>& photos, const AceSearchTerms& terms) {
    std::vector<int> order(photos.size());
    std::iota(order.begin(), order.end(), 0);
    std::list<Rows> all;
    do {
        if (keepsLikeInOrder(photos, order)) all.emplace_back(photos, order, terms);
    } while (terms.applyPriorities && photos.size() <= mostReordered &&
             std::ranges::next_permutation(order).found);
    return all;
}

/// In one line, two photos have the same height or width, whatever sizes are asked for. The search gives them
/// these, and that can be seen unless one is much longer than the other.
bool areBetterApart(const std::vector<AcePhoto>& photos) {
    if (photos.size() != 2 || photos[0].priority == photos[1].priority) return false;
    std::vector<PrioritizedArea> wanted;
    for (const AcePhoto& photo : photos) {
        const double factor = shorterSideInGaps[photo.priority] / std::min(photo.width, photo.height);
        wanted.push_back({photo.priority, factor * factor * photo.width * photo.height});
    }
    return areLargeAsWanted(wanted);
}

}  // namespace

std::vector<AceLayout> lineUpPhotos(const std::vector<AcePhoto>& photos, const AceSearchTerms& terms) {
    if (photos.empty() || photos.size() > mostPhotos) return {};
    if (terms.hasChosenSizes() && areBetterApart(photos)) return {};
    const std::list<Rows> orders = joinInAnyOrder(photos, terms);
    Choice choice(terms);
    for (const Rows& rows : orders) rows.fitAll(choice);
    std::vector<Candidate> best = std::move(choice).getBest(mostStraightened);
    if (terms.freeSizes && terms.mayCrop) {
        Choice straight(terms);
        for (const Candidate& each : best) {
            if (auto candidate = each.rows->straightened(each)) straight.add(std::move(*candidate));
        }
        if (!straight.isEmpty()) best = std::move(straight).getBest(mostLayouts);
    }
    std::vector<AceLayout> layouts;
    for (const Candidate& each : best | std::views::take(mostLayouts))
        layouts.push_back(each.rows->inOrderOfList(each.layout));
    return layouts;
}

}  // namespace Ov
