// How many photos each page gets when a book is filled from folders.
#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov::DocType {

/// The paths of the photos on each page.
using PhotoShares = std::vector<std::vector<wxString>>;

/// The same number on each page.
std::vector<int> shareEvenly(int photos, int room, int perPage);

/// A random number of photos for each page, within the limits; once all pages have theirs, they get more.
std::vector<int> shareByLimits(int photos, int room, int minimum, int maximum);

/// At least one photo on every page, as far as they go, and the others anywhere.
std::vector<int> shareByPages(int photos, int pages, int maximum);

/// The photos in their order, so many for each page; those left over are dropped.
PhotoShares shareOut(const std::vector<wxString>& photos, const std::vector<int>& counts);

}  // namespace Ov::DocType
