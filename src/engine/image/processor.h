#pragma once

namespace Ov {

/// What the fastest loops over pixels are written for. All give the same bytes.
enum class Processor { any, sse2, avx2 };

inline Processor bestProcessor() {
#ifdef __x86_64__
    static const Processor best = __builtin_cpu_supports("avx2") ? Processor::avx2 : Processor::sse2;
    return best;
#else
    return Processor::any;
#endif
}

}  // namespace Ov
