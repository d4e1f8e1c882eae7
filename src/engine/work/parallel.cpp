/*
 * Spreads indexes over several threads, the caller's included, which draw them from one shared
 * counter.
 */
#include "engine/work/parallel.h"

#include <algorithm>
#include <atomic>
#include <vector>

#include "engine/platform/threads.h"

namespace Ov {

namespace {

void forEachOn(size_t threads, size_t count, const std::function<void(size_t index)>& function) {
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        // The atomic increment gives each index to one thread, and quick threads take more.
        for (size_t index = next++; index < count; index = next++) function(index);
    };
    // Declared after the counter and the lambda, so the helpers are joined before what they use
    // goes away.
    std::vector<std::jthread> helpers;
    // Starts at 1 because the caller works too: 8 threads and 3 indexes make 2 helpers.
    for (size_t i = 1; i < std::min(threads, count); i++)
        helpers.push_back(startThread("Parallel", normalPriority, work));
    work();
}

}  // namespace

void forEachParallel(size_t count, const std::function<void(size_t index)>& function) {
    forEachOn(size_t(countProcessors()), count, function);
}

void forEachWaiting(size_t count, const std::function<void(size_t index)>& function) {
    constexpr size_t threads = 32;
    forEachOn(threads, count, function);
}

}  // namespace Ov
