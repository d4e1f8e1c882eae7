#pragma once

#include "engine/autolayout/acesearch.h"

namespace Ov {

/// Layouts of rows and columns within each other whose edges all line up, with the photos in reading order;
/// the best first. Only those that keep to the sizes asked for, so there may be none; up to eight photos.
/// Where sizes are free, photos of different shapes may change places.
std::vector<AceLayout> lineUpPhotos(const std::vector<AcePhoto>& photos, const AceSearchTerms& terms);

}  // namespace Ov
