#pragma once

#include <cstdint>
#include <vector>

namespace Ov {

/// One arrangement that the search has found.
struct AceCandidate {
    std::vector<uint8_t> code;  ///< the move of every photo but the first
    int orderIndex = 0;
    double photoArea = 0;   ///< of all photos on the page
    double boundsArea = 0;  ///< of the arrangement before it was fitted to the page
    int alignedEdges = 0;
};

/// Keeps the best candidates: most photo, then the smallest bounds, then most edges in line.
class AceCandidateList {
public:
    explicit AceCandidateList(int capacity) : m_capacity(capacity) {}

    /// False when a candidate with so little photo can't be among the best any more.
    bool hasRoomFor(double photoArea) const { return photoArea >= m_hopelessBelow; }
    void add(const AceCandidate& candidate);
    /// Unless one with the same scores is there: mostly the same layout, mirrored.
    void addUnique(const AceCandidate& candidate);
    /// The best, the best first.
    const std::vector<AceCandidate>& sort();

private:
    const size_t m_capacity;
    std::vector<AceCandidate> m_candidates;  // up to twice the capacity, so that they are seldom sorted
    double m_hopelessBelow = 0;
};

}  // namespace Ov
