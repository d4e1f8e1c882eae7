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

void returnFreedMemory() {
    constexpr int size = 1 << 20;  // of blocks that lie apart, and of free room at the end of a heap
    mallopt(M_MMAP_THRESHOLD, size);
    mallopt(M_TRIM_THRESHOLD, size);
}

}  // namespace Ov
