#pragma once

#include <cstdint>

namespace Ov {

/// Any of a rectangle's edges. A handle is the edge that a drag of it moves, or the two of a corner.
enum class Edges : uint8_t { none = 0, bottom = 1, top = 2, right = 4, left = 8, all = 15 };

constexpr Edges operator|(Edges a, Edges b) {
    return Edges(uint8_t(a) | uint8_t(b));
}

constexpr Edges operator&(Edges a, Edges b) {
    return Edges(uint8_t(a) & uint8_t(b));
}

/// One of the wanted is enough.
constexpr bool has(Edges edges, Edges wanted) {
    return (edges & wanted) != Edges::none;
}

constexpr bool isCorner(Edges handle) {
    return has(handle, Edges::left | Edges::right) && has(handle, Edges::top | Edges::bottom);
}

}  // namespace Ov
