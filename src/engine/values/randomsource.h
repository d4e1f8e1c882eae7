#pragma once

#include <functional>
#include <memory>
#include <random>

namespace Ov {

/// Numbers from 0 up.
using RandomSource = std::function<int()>;

/// The same seed gives the same numbers again, on any machine. Copies of the source go on with one sequence.
inline RandomSource randomFrom(unsigned seed) {
    return [numbers = std::make_shared<std::mt19937>(seed)] { return static_cast<int>((*numbers)() >> 1); };
}

}  // namespace Ov
