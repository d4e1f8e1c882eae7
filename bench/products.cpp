// Drawing asks the product for rectangles all the time: each question may take as long as three look-ups in a
// locked map.
#include <benchmark/benchmark.h>

#include <map>
#include <mutex>

#include "engine/model/doctypes/photobook.h"
#include "engine/values/point.h"
#include "setup.h"

namespace {

// Times a look-up among 50 entries behind a mutex as the yardstick, then three questions to a
// Photobook, which share one template. The engine in main has to stand before they run.
void mapBehindALock(benchmark::State& state) {
    std::map<wxString, OvRect> rects;
    for (int i = 0; i < 50; ++i)
        rects[wxString::Format("Photobook.margin.LS.A%d.%d", i % 5, i)] = OvRect(i, 0, 1, 1);
    std::mutex mutex;
    // Matches the entry for i = 27, as 27 % 5 is 2; find must succeed, because its result is
    // dereferenced.
    const wxString key = "Photobook.margin.LS.A2.27";
    for (auto _ : state) {
        const std::lock_guard lock(mutex);
        benchmark::DoNotOptimize(rects.find(key)->second);
    }
}
BENCHMARK(mapBehindALock);

template <auto question>
void ask(benchmark::State& state) {
    const Ov::DocType::Photobook book;
    int page = 0;
    // The page runs through 1, 2 and so on to 99, then 0, so successive questions differ.
    for (auto _ : state) benchmark::DoNotOptimize((book.*question)(++page % 100));
}
using Ov::DocType::Base;
BENCHMARK(ask<&Base::getPageRect>)->Name("getPageRect");
BENCHMARK(ask<&Base::getMarginOrigin>)->Name("getMarginOrigin");
BENCHMARK(ask<&Base::getSafeRect>)->Name("getSafeRect");

}  // namespace

int main(int argc, char** argv) {
    const Ov::bench::Engine engine;
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
