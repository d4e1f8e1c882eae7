#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

namespace Ov {

/// For names of cache files only; it protects nothing.
std::array<uint8_t, 16> md5(const void* data, size_t length);

}  // namespace Ov
