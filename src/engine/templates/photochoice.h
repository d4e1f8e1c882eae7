// The photo for a place that takes just one, as on a cover.
#pragma once

#include <vector>

#include "engine/model/objects/ovpicture.h"

namespace Ov::Template {

/// Its pixels as it is seen, whichever way it was held.
OvPicture::PixelSize seenPixelsOf(const OvPicture& photo);

/// How much of its size a place may keep for the photo to print well there; 1 where it needn't shrink. It is
/// never so little that a stamp would be left.
double sharpShareOf(const OvPicture::PixelSize& photo, const OvRect& place);

/// The photo that loses least in the place, among those with pixels enough if there are any. Of equals it is
/// the first. There has to be one.
size_t choosePhotoFor(const OvRect& place, const std::vector<OvPicture::PixelSize>& photos);

/// Whether the photo keeps its heads and is sharp all over the place.
bool fillsWell(const OvPicture::PixelSize& photo, const OvRect& place);

/// The part in the middle of the place that it fills as a whole, or nearly. Where the place reaches the edges
/// of the page, a photo that goes from side to side reaches the upper one, too, and any other keeps off all.
OvRect partFor(const OvPicture::PixelSize& photo, const OvRect& place, bool reachesEdges);

}  // namespace Ov::Template
