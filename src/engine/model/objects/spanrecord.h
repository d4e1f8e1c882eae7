#pragma once

#include <wx/string.h>

#include <cstdint>

namespace persist {
class ArchiveCursor;
}

/// How one half of a photo across two pages finds the other half.
class SpanRecord {
public:
    enum Direction : int32_t { none = 0, left = 1, right = 2 };

    SpanRecord() = default;
    SpanRecord(int32_t direction, int32_t pointsToIndex)
        : direction(direction), pointsToIndex(pointsToIndex) {}
    bool operator==(const SpanRecord&) const = default;

    int getNeighbourPage(int page) const { return direction == left ? page - 1 : page + 1; }
    /// For debug texts: the side names where the partner lies.
    wxString describe() const;
    void serialize(persist::ArchiveCursor& archive);

    int32_t direction = none;   // where the partner's page lies: left the one before, right the next
    int32_t pointsToIndex = 0;  // the partner's place in that page's order
};
