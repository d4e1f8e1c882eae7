#pragma once

#include <cstdint>

/// The tabs of the panel at the left, as products and commands name them.
enum class LeftPanelTab : int32_t { none, photos, backgrounds, frames, layouts, embellishments };
