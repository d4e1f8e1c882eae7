#pragma once

#include <cstddef>
#include <functional>

namespace Ov {

/// Calls the function with 0 to count − 1, on all processors at once, and returns when all are done. The
/// function must not throw.
void forEachParallel(size_t count, const std::function<void(size_t index)>& function);
/// The same for what hardly computes but waits for disks, which answer many at a time.
void forEachWaiting(size_t count, const std::function<void(size_t index)>& function);

}  // namespace Ov
