#pragma once

#include <cstdint>

/// How photos taken from a folder are put in order.
enum class PhotoSortOrder : int32_t { none = 250, byName = 251, byDate = 252 };
