// A layout is a chain: every photo is placed beside, above or below the one before it. The search tries all
// chains, adding one photo at a time to the one it has, and keeps those that show most photo on the page.
#include "engine/autolayout/acesearch.h"

#include <array>

#include "engine/autolayout/acecandidatelist.h"
#include "engine/values/photolimits.h"

namespace Ov {

namespace {

constexpr double snapsWithin = 10;
constexpr double inLineWithin = 0.1;
constexpr double pageFill = 0.95;

struct Move {
    bool sideBySide;
    bool forward;    // to the right or downwards
    double aligned;  // 0 tops or left edges, 1 bottoms or right edges
    bool snaps;      // false where equal sides would only repeat another move's layout
};

constexpr std::array<Move, 12> moves = {{
    {true, true, 0, true},
    {true, true, 1, false},
    {false, true, 1, true},
    {false, true, 0, false},
    {true, false, 1, true},
    {true, false, 0, false},
    {false, false, 0, true},
    {false, false, 1, false},
    // Centred; for two or three photos only
    {true, true, 0.5, false},
    {false, true, 0.5, false},
    {true, false, 0.5, false},
    {false, false, 0.5, false},
}};
constexpr int edgeMoves = 8;
constexpr int firstMoves = 4;  // the others would give the mirror images

bool goesStraightBack(int first, int second) {
    return moves[first].sideBySide == moves[second].sideBySide &&
           moves[first].forward != moves[second].forward && (first < edgeMoves) == (second < edgeMoves);
}

struct Size {
    double width = 0;
    double height = 0;
};

/// A photo as the search needs it.
struct Piece {
    int photo = 0;
    int priority = 0;
    Size startSize;
    std::array<Size, 4> sizes;  // by priority
    double coarseness = 0;      // times a width: above 1 it prints coarse
};

/// One placed photo, and the sums of the chain up to it.
struct Link {
    double x = 0, y = 0, w = 0, h = 0;
    double left = 0, top = 0, right = 0, bottom = 0;
    double area = 0;
    double sharpFrom = 0;  // the smallest divisor at which no photo prints coarse
    int move = 0;
    int priority = 0;
};

struct Chain {
    std::vector<Link> links;
    int length = 0;  // of the part that is placed
};

class Search {
public:
    Search(const std::vector<AcePhoto>& photos, const AceSearchTerms& terms, LayoutProgress& progress);
    std::optional<std::vector<AceLayout>> run();

private:
    // What the steps answer: the digit of the code that is to move on next, or one of these.
    static constexpr int cancelled = -1;
    static constexpr int goOn = std::numeric_limits<int>::max();

    void startOrder(int index);
    int extend(int position);
    int score();
    bool place(Chain& chain, int position, Size size, int priority) const;
    double divisorOf(const Link& last) const;
    const Chain* lowerLowResolution(int& failedDigit);
    int countAlignedEdges(const Chain& chain) const;
    void reportProgress();
    AceLayout makeLayout(const AceCandidate& candidate, int variant);

    const AceSearchTerms m_terms;
    LayoutProgress& m_progress;
    const int m_count;
    const bool m_few;             // all moves, one order, no mirror images
    std::vector<Piece> m_bySize;  // the largest first
    std::vector<Piece> m_order;
    std::vector<Chain> m_chains;  // the code's own, then one for each time that priorities are lowered
    AceCandidate m_current;
    AceCandidateList m_best;
    int m_reported = -1;
};

Search::Search(const std::vector<AcePhoto>& photos, const AceSearchTerms& terms, LayoutProgress& progress)
    : m_terms(terms),
      m_progress(progress),
      m_count(static_cast<int>(photos.size())),
      m_few(m_count < 4),
      m_chains(2 * m_count + 1, {std::vector<Link>(m_count)}),
      m_best(std::max(1, terms.wanted)) {
    for (int i = 0; i < m_count; ++i) {
        const AcePhoto& photo = photos[i];
        Piece piece{i, photo.priority, {photo.width, photo.height}, {}, 1 / photo.widest};
        for (size_t priority = 0; priority < piece.sizes.size(); ++priority) {
            const double factor =
                shorterSideInGaps[priority] * terms.verticalGap / std::min(photo.width, photo.height);
            piece.sizes[priority] = {photo.width * factor, photo.height * factor};
        }
        if (terms.applyPriorities) piece.startSize = piece.sizes[piece.priority];
        m_bySize.push_back(piece);
    }
    // Photos of one shape and class keep the list's order, whatever their last digits say.
    std::ranges::stable_sort(m_bySize, std::greater(), [&photos](const Piece& piece) {
        return std::lround(piece.startSize.width * piece.startSize.height * photos[piece.photo].areaShare);
    });
    m_current.code.resize(m_count - 1);
}

std::optional<std::vector<AceLayout>> Search::run() {
    for (int index = 0; index < (m_few ? 1 : 2); ++index) {
        startOrder(index);
        if (extend(1) == cancelled) return std::nullopt;
    }
    std::vector<AceLayout> layouts;
    for (const AceCandidate& candidate : m_best.sort()) {
        layouts.push_back(makeLayout(candidate, m_few ? 0 : static_cast<int>(layouts.size() % 4)));
    }
    return layouts;
}

/// The first order goes from large to small; the second has the two largest photos at its ends.
void Search::startOrder(int index) {
    m_current.orderIndex = index;
    m_order = m_bySize;
    for (int i = 0; index == 1 && i < m_count; ++i) {
        m_order[i % 2 == 0 ? i / 2 : m_count - 1 - i / 2] = m_bySize[i];
    }
    for (Chain& chain : m_chains) chain.length = 0;
    place(m_chains[0], 0, m_order[0].startSize, m_order[0].priority);
}

int Search::extend(int position) {
    const int digit = position - 1;
    const int limit = m_few ? static_cast<int>(moves.size()) : digit == 0 ? firstMoves : edgeMoves;
    const Piece& piece = m_order[position];
    if (digit < 4 && m_progress.isCancelled()) return cancelled;  // what lies deeper takes microseconds

    for (int move = 0; move < limit; ++move) {
        if (digit > 0 && goesStraightBack(m_current.code[digit - 1], move)) continue;
        m_current.code[digit] = static_cast<uint8_t>(move);
        if (digit == (m_few ? 0 : 1)) reportProgress();
        if (!place(m_chains[0], position, piece.startSize, piece.priority)) continue;
        const int next = position + 1 < m_count ? extend(position + 1) : score();
        if (next < digit) return next;
    }
    return goOn;
}

void Search::reportProgress() {
    const auto& code = m_current.code;
    const int value = m_few ? code[0] * LayoutProgress::searchRange / static_cast<int>(moves.size())
                            : (m_current.orderIndex * firstMoves + code[0]) * edgeMoves + code[1];
    if (std::exchange(m_reported, value) != value) m_progress.reportProgress(value);
}

/// Adds the photo at this position by its move in the current code; false when it doesn't go there.
bool Search::place(Chain& chain, int position, Size size, int priority) const {
    Link* const links = chain.links.data();
    const double coarseness = m_order[position].coarseness;
    double w = size.width;
    double h = size.height;
    if (position == 0) {
        links[0] = {0, 0, w, h, 0, 0, w, h, w * h, w * coarseness, 0, priority};
        chain.length = 1;
        return true;
    }

    chain.length = position;
    const Link& before = links[position - 1];
    const int code = m_current.code[position - 1];
    const Move& move = moves[code];
    double x, y;
    if (move.sideBySide) {
        if (std::abs(h - before.h) < snapsWithin) {
            if (!move.snaps) return false;
            w *= before.h / h;
            h = before.h;
        }
        x = move.forward ? before.x + before.w + m_terms.horizontalGap : before.x - m_terms.horizontalGap - w;
        y = before.y + (before.h - h) * move.aligned;
    } else {
        if (std::abs(w - before.w) < snapsWithin) {
            if (!move.snaps) return false;
            h *= before.w / w;
            w = before.w;
        }
        x = before.x + (before.w - w) * move.aligned;
        y = move.forward ? before.y + before.h + m_terms.verticalGap : before.y - m_terms.verticalGap - h;
    }
    const double right = x + w;
    const double bottom = y + h;
    for (int i = position - 2; i >= 0; --i) {
        const Link& other = links[i];
        // One branch for all four sides: which of them misses is a matter of chance.
        if ((x < other.x + other.w) & (other.x < right) & (y < other.y + other.h) & (other.y < bottom)) {
            return false;
        }
    }
    links[position] = {x,
                       y,
                       w,
                       h,
                       std::min(before.left, x),
                       std::min(before.top, y),
                       std::max(before.right, right),
                       std::max(before.bottom, bottom),
                       before.area + w * h,
                       std::max(before.sharpFrom, w * coarseness),
                       code,
                       priority};
    chain.length = position + 1;
    return true;
}

/// What the chain's lengths are divided by on the page. Two photos keep the sizes that they have, if they
/// fit; in chosen ones they grow as far as they print well.
double Search::divisorOf(const Link& last) const {
    const double share =
        std::max((last.right - last.left) / m_terms.roomWidth, (last.bottom - last.top) / m_terms.roomHeight);
    const double filling = share / pageFill;
    if (m_count > 2) return filling;
    if (m_terms.hasChosenSizes()) return std::clamp(last.sharpFrom, filling, filling / leastSharpShare);
    return share <= 1 ? 1 : filling;
}

/// The current code's chain, built again with smaller photos for as long as the last one that prints coarse
/// can get smaller. Null when the code doesn't work with those sizes.
const Chain* Search::lowerLowResolution(int& failedDigit) {
    for (Chain* chain = m_chains.data();; ++chain) {
        if (!m_terms.checkResolution) return chain;
        const double divisor = divisorOf(chain->links.back());
        if (chain->links.back().sharpFrom <= divisor) return chain;
        const auto isCoarse = [&](int i) { return chain->links[i].w * m_order[i].coarseness > divisor; };
        int last = m_count - 1;
        while (!isCoarse(last)) --last;
        if (chain->links[last].priority == Priority::Low) return chain;

        Chain& next = chain[1];
        for (int i = 0; i < m_count; ++i) {
            const int priority = std::max<int>(Priority::Low, chain->links[i].priority - isCoarse(i));
            // Its beginning is mostly that of the code before.
            const bool stands = i < next.length && next.links[i].priority == priority &&
                                (i == 0 || next.links[i].move == m_current.code[i - 1]);
            if (stands || place(next, i, m_order[i].sizes[priority], priority)) continue;
            failedDigit = i - 1;
            return nullptr;
        }
    }
}

int Search::score() {
    int failedDigit = 0;
    const Chain* chain = lowerLowResolution(failedDigit);
    if (!chain) return failedDigit;

    const Link& last = chain->links.back();
    const double divisor = divisorOf(last);
    m_current.photoArea = last.area / (divisor * divisor);
    if (!m_best.hasRoomFor(m_current.photoArea)) return goOn;
    m_current.boundsArea = (last.right - last.left) * (last.bottom - last.top);
    m_current.alignedEdges = countAlignedEdges(*chain);
    if (m_few) {
        m_best.add(m_current);
    } else {
        m_best.addUnique(m_current);
    }
    return goOn;
}

int Search::countAlignedEdges(const Chain& chain) const {
    const auto inLine = [](double a, double b) { return std::abs(a - b) < inLineWithin; };
    int count = 0;
    for (int i = 1; i < m_count; ++i) {
        for (int j = 0; j < i; ++j) {
            const Link& a = chain.links[i];
            const Link& b = chain.links[j];
            count += inLine(a.x, b.x) + inLine(a.x + a.w, b.x + b.w) + inLine(a.y, b.y) +
                     inLine(a.y + a.h, b.y + b.h);
        }
    }
    return count;
}

/// Variant 1 is mirrored from left to right, 2 from top to bottom, 3 both ways.
AceLayout Search::makeLayout(const AceCandidate& candidate, int variant) {
    startOrder(candidate.orderIndex);
    m_current.code = candidate.code;
    for (int i = 1; i < m_count; ++i) place(m_chains[0], i, m_order[i].startSize, m_order[i].priority);
    int neverFails = 0;
    const Chain& chain = *lowerLowResolution(neverFails);

    const Link& last = chain.links.back();
    const double divisor = divisorOf(last);
    AceLayout layout;
    for (int i = 0; i < m_count; ++i) {
        const Link& link = chain.links[i];
        OvRect rect((link.x - (last.left + last.right) / 2) / divisor + m_terms.roomWidth / 2,
                    (link.y - (last.top + last.bottom) / 2) / divisor + m_terms.roomHeight / 2,
                    link.w / divisor, link.h / divisor);
        if (variant & 1) rect.x = m_terms.roomWidth - rect.x - rect.w;
        if (variant & 2) rect.y = m_terms.roomHeight - rect.y - rect.h;
        layout.push_back({m_order[i].photo, static_cast<Priority::Value>(link.priority), rect});
    }
    return layout;
}

}  // namespace

std::optional<std::vector<AceLayout>> searchLayouts(const std::vector<AcePhoto>& photos,
                                                    const AceSearchTerms& terms, LayoutProgress& progress) {
    return Search(photos, terms, progress).run();
}

}  // namespace Ov
