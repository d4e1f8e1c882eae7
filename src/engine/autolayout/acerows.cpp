// A block is a photo, or two blocks beside or above each other. Since the photos keep their proportions, the
// width of a block grows evenly with its height, and so does that of what it is joined to. One way down the
// tree then gives every photo its place, and all ways to join the photos can be tried.
#include "engine/autolayout/acerows.h"

#include <algorithm>
#include <cmath>

namespace Ov {

namespace {

constexpr size_t mostPhotos = 8;
constexpr size_t mostLayouts = 5;
constexpr double pageFill = 0.95;
constexpr double mostUneven = 0.4;      // how far sizes may stray from those asked for, as a logarithm
constexpr double smallestShare = 0.35;  // of the size on the page, however few pixels a photo has

struct Block {
    enum Kind { photo, row, column };
    Kind kind = photo;
    // The width is `slope` times the height, and `extra`.
    double slope = 1;
    double extra = 0;
    const Block* first = nullptr;
    const Block* second = nullptr;
    int index = 0;  // of a photo

    double heightAt(double width) const { return (width - extra) / slope; }
};

struct Candidate {
    double score = 0;
    AceLayout layout;
};

class Rows {
public:
    Rows(const std::vector<AcePhoto>& photos, const AceSearchTerms& terms)
        : m_photos(photos), m_terms(terms) {
        joinAll();
    }

    std::vector<AceLayout> choose() const {
        std::vector<Candidate> candidates;
        for (const Block& whole : m_blocks[0][m_photos.size()]) {
            if (auto candidate = fit(whole)) candidates.push_back(std::move(*candidate));
        }
        std::ranges::stable_sort(candidates, std::greater(), &Candidate::score);
        std::vector<AceLayout> layouts;
        for (Candidate& each : candidates) {
            if (layouts.size() < mostLayouts) layouts.push_back(std::move(each.layout));
        }
        return layouts;
    }

private:
    void joinAll() {
        const size_t count = m_photos.size();
        m_blocks.assign(count, std::vector<std::vector<Block>>(count + 1));
        for (size_t i = 0; i < count; ++i) {
            Block photo;
            photo.slope = m_photos[i].width / m_photos[i].height;
            photo.index = static_cast<int>(i);
            m_blocks[i][i + 1].push_back(photo);
        }
        for (size_t length = 2; length <= count; ++length) {
            for (size_t start = 0; start + length <= count; ++start) {
                for (size_t middle = start + 1; middle < start + length; ++middle)
                    join(m_blocks[start][middle], m_blocks[middle][start + length],
                         m_blocks[start][start + length]);
            }
        }
    }

    void join(const std::vector<Block>& firsts, const std::vector<Block>& seconds,
              std::vector<Block>& joined) const {
        const double gap = m_terms.verticalGap;
        for (const Block& a : firsts) {
            for (const Block& b : seconds) {
                // Three in a row come about in two ways, of which one will do.
                if (b.kind != Block::row)
                    joined.push_back({Block::row, a.slope + b.slope, a.extra + b.extra + gap, &a, &b});
                if (b.kind == Block::column) continue;
                const double slope = 1 / (1 / a.slope + 1 / b.slope);
                joined.push_back(
                    {Block::column, slope, slope * (a.extra / a.slope + b.extra / b.slope - gap), &a, &b});
            }
        }
    }

    /// None when a photo would vanish, or get a size that nobody asked for.
    std::optional<Candidate> fit(const Block& whole) const {
        const double height =
            std::min(m_terms.roomHeight * pageFill, whole.heightAt(m_terms.roomWidth * pageFill));
        const double width = whole.slope * height + whole.extra;
        Candidate candidate;
        if (!place(whole, {(m_terms.roomWidth - width) / 2, (m_terms.roomHeight - height) / 2, width, height},
                   candidate.layout))
            return std::nullopt;
        const Sizes sizes = compareSizes(candidate.layout);
        if (sizes.uneven > mostUneven) return std::nullopt;
        double share =
            m_photos.size() == 2 ? std::min(1.0, 1 / sizes.enlarged) : 1;  // two needn't fill a page
        if (m_terms.checkResolution) share = std::min(share, sharpShare(candidate.layout));
        shrink(candidate.layout, share);
        for (const AceBox& box : candidate.layout) candidate.score += box.rect.w * box.rect.h;
        candidate.score *= 1 - sizes.uneven;
        return candidate;
    }

    bool place(const Block& block, const OvRect& rect, AceLayout& layout) const {
        if (rect.w <= 0 || rect.h <= 0) return false;
        if (block.kind == Block::photo) {
            layout.push_back({block.index, m_photos[block.index].priority, rect});
            return true;
        }
        OvRect first = rect;
        OvRect second = rect;
        if (block.kind == Block::row) {
            first.w = block.first->slope * rect.h + block.first->extra;
            second.x += first.w + m_terms.verticalGap;
            second.w -= first.w + m_terms.verticalGap;
        } else {
            first.h = block.first->heightAt(rect.w);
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

    double sharpShare(const AceLayout& layout) const {
        double share = 1;
        for (const AceBox& box : layout) share = std::min(share, m_photos[box.photo].widest / box.rect.w);
        return std::max(share, smallestShare);
    }

    void shrink(AceLayout& layout, double share) const {
        for (AceBox& box : layout) {
            box.rect = {m_terms.roomWidth / 2 + (box.rect.x - m_terms.roomWidth / 2) * share,
                        m_terms.roomHeight / 2 + (box.rect.y - m_terms.roomHeight / 2) * share,
                        box.rect.w * share, box.rect.h * share};
        }
    }

    const std::vector<AcePhoto>& m_photos;
    const AceSearchTerms& m_terms;
    std::vector<std::vector<std::vector<Block>>> m_blocks;  // by their first photo and the one after the last
};

}  // namespace

std::vector<AceLayout> lineUpPhotos(const std::vector<AcePhoto>& photos, const AceSearchTerms& terms) {
    if (photos.size() < 2 || photos.size() > mostPhotos) return {};
    return Rows(photos, terms).choose();
}

}  // namespace Ov
