#include "engine/work/parallel.h"

#include <algorithm>
#include <atomic>
#include <thread>
#include <vector>

#include "engine/platform/crashreporter.h"

namespace Ov {

void forEachParallel(size_t count, const std::function<void(size_t index)>& function) {
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t index = next++; index < count; index = next++) function(index);
    };
    // Asking the system takes longer than many a loop.
    static const size_t processors = std::max(std::thread::hardware_concurrency(), 1u);
    std::vector<std::jthread> helpers;
    for (size_t i = 1; i < std::min(processors, count); i++) {
        helpers.emplace_back([&] {
            CrashReporter::prepareThread();
            work();
        });
    }
    work();
}

}  // namespace Ov
