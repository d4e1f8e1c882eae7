/*
 * Collects candidates unsorted until twice the capacity is reached or the result is asked for. A
 * full list also sets the area below which hasRoomFor turns candidates away.
 */
#include "engine/autolayout/acecandidatelist.h"

namespace Ov {

namespace {

constexpr double sameWithin = 0.1;

/// Equal areas that were added up in another order differ in their last digits; the next score decides then.
auto rankOf(const AceCandidate& candidate) {
    // The sort is ascending, so scores that should be large are negated.
    return std::tuple(-std::lround(candidate.photoArea * 1000), std::lround(candidate.boundsArea * 1000),
                      -candidate.alignedEdges);
}

}  // namespace

void AceCandidateList::add(const AceCandidate& candidate) {
    m_candidates.push_back(candidate);
    // With a capacity of 5, the tenth candidate cuts the list to five. The slack admits areas a
    // trifle below the last one's, as smaller bounds may decide between equals.
    if (m_candidates.size() == 2 * m_capacity) m_hopelessBelow = sort().back().photoArea - sameWithin;
}

void AceCandidateList::addUnique(const AceCandidate& candidate) {
    const auto isSame = [&candidate](const AceCandidate& held) {
        return std::abs(held.photoArea - candidate.photoArea) < sameWithin &&
               std::abs(held.boundsArea - candidate.boundsArea) < sameWithin &&
               held.alignedEdges == candidate.alignedEdges;
    };
    if (std::ranges::none_of(m_candidates, isSame)) add(candidate);
}

const std::vector<AceCandidate>& AceCandidateList::sort() {
    std::ranges::stable_sort(m_candidates, {}, rankOf);
    if (m_candidates.size() > m_capacity) m_candidates.resize(m_capacity);
    return m_candidates;
}

}  // namespace Ov
