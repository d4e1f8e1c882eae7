#pragma once

#include <cstdint>

namespace Ov {

/// The paper that a project is printed on, its book size to the user. The numbers are stored.
enum class ExportSize : int32_t {
    none = 0,
    a3 = 100,  // Large
    a4 = 101,  // Regular
    a5 = 102,  // Small
    a6 = 103,  // Mini
};

}  // namespace Ov
