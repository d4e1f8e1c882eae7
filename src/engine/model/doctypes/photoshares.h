// How many photos each page gets when a book is filled from folders.
#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov::DocType {

/// The paths of the photos on each page.
using PhotoShares = std::vector<std::vector<wxString>>;

/// A random number of photos for each page, within the limits as far as the photos go, and at least one. When
/// both limits are the same, only the last page has fewer. The same again for the same numbers, so that the
/// seed of a layout gives back the whole book.
std::vector<int> shareOver(int pages, int photos, int fewest, int most);

/// The photos in their order, so many for each page; those left over are dropped.
PhotoShares shareOut(const std::vector<wxString>& photos, const std::vector<int>& counts);

}  // namespace Ov::DocType
