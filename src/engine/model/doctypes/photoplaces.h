#pragma once

#include <vector>

class OvPage;

namespace Ov::DocType {

/// The places that a product offers on its ready pages; those in the days of a calendar are the user's.
std::vector<int> findPhotoPlaces(const OvPage& page);

}  // namespace Ov::DocType
