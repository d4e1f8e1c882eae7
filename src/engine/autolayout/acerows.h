#pragma once

#include "engine/autolayout/acesearch.h"

namespace Ov {

/// Layouts of rows and columns within each other whose edges all line up, with the photos in reading order;
/// the best first. Only those that keep to the sizes asked for, so there may be none; up to eight photos.
/// Photos of different shapes may change places, unless all keep the sizes that they have.
std::vector<AceLayout> lineUpPhotos(const std::vector<AcePhoto>& photos, const AceSearchTerms& terms);

}  // namespace Ov
