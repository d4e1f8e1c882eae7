// Pictures that are drawn at less than half their size are halved first: a fill would skip pixels, and fine
// patterns would turn to grit.
#pragma once

#include "engine/image/image.h"
#include "engine/image/imagemask.h"

namespace Ov {

/// How many times, so that a picture of this size is still as wide as it is drawn.
int countHalvings(int width, int height, double drawnWidth);
Image halve(const Image& source);
ImageMask halve(const ImageMask& source);

}  // namespace Ov
