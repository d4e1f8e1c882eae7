#pragma once

#include <optional>

#include "engine/values/ovrect.h"

class OvPicture;

namespace Ov {

/// Where a background lies, or a photo that reaches from one edge of its page to the other. There it stays,
/// cropped, when its photo gets other proportions. Any other picture takes them on, and has no such place.
std::optional<OvRect> getCoveredPlace(const OvPicture& picture);

}  // namespace Ov
