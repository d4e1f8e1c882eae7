#include "engine/platform/heap.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>
#include <cstdlib>

namespace Ov {

void prepareHeapForStart() {
    constexpr size_t size = 28 << 20;
    // The first block of this size lies apart. Once it is freed, the allocator takes such blocks from the
    // heap, and keeps their room afterwards: see "dynamic mmap threshold" in mallopt(3).
    void* volatile block = std::malloc(size);
    std::free(block);
    block = std::malloc(size);
    const auto address = reinterpret_cast<uintptr_t>(block);
    if (address) madvise(reinterpret_cast<void*>(address - address % getpagesize()), size, MADV_HUGEPAGE);
    std::free(block);
}

void keepNoFreedMemory() {
    // Smaller limits would fetch the picture of a page anew at every step of a slider, which takes twice as
    // long.
    mallopt(M_MMAP_THRESHOLD, 4 << 20);  // blocks that lie apart
    mallopt(M_TRIM_THRESHOLD, 8 << 20);  // what is free at the end of a heap
}

}  // namespace Ov
