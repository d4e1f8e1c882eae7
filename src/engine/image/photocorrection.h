#pragma once

#include "engine/settings/autocorrectsettings.h"

namespace Ov {

class Image;

/// Corrects a photo as most people like it: levels, exposure, white balance, livelier colours and gentle
/// sharpening. What to do is decided from a small copy, so thumbnail, screen and print look alike, and the
/// same photo always gives the same result. Alpha stays.
void correctPhoto(Image& image, const AutoCorrectSettings& settings);
/// The same for a part of a photo, which looks as it would in the corrected whole. That may be a small copy.
void correctPhoto(Image& part, const Image& whole, const AutoCorrectSettings& settings);

}  // namespace Ov
