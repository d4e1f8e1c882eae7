#pragma once

#include <vector>

namespace Ov::DocType {

/// The width of a book's spine from a table of (up to this many pages, base, for each page) in a row. The
/// last whole entry also holds beyond its page count; an empty table gives 0.
double spineFromThickness(const std::vector<double>& table, int pageCount);

/// The first of the widths on offer that is larger, at most the last one. Without an offer any width will do.
double snapSpineToOffer(double width, const std::vector<double>& offer);

}  // namespace Ov::DocType
