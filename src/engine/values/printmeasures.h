// What the press asks of every product. Editing, the warnings and the export must agree on it.
#pragma once

namespace Ov {

/// Millimetres by which a page is printed beyond where it is cut.
inline constexpr double bleed = 3;

/// With fewer dots for an inch a photo looks coarse in print.
inline constexpr double lowestGoodDpi = 150;

}  // namespace Ov
