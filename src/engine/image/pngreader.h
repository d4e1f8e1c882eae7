#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "engine/image/image.h"

namespace Ov {

/// The windows are made of hundreds of small PNG files, and the image library takes longer to prepare for one
/// than to read it. Nothing for a file of another kind, a large, deep or damaged one: these are left to the
/// library. A colour profile is not applied.
std::optional<Image> readSmallPng(std::span<const uint8_t> bytes);

}  // namespace Ov
