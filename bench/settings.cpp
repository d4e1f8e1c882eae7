// Settings are asked for all the time, while drawing too: compare each with a look-up in a locked map.
#include <benchmark/benchmark.h>

#include <map>
#include <mutex>

#include "engine/settings/appsettings.h"
#include "setup.h"

using Ov::AppSettings;

namespace {

// Times a look-up among 200 strings behind a mutex as the yardstick, then four questions to the
// one AppSettings instance: a preference, two branding values and the margins. The engine in main
// must stand first, since it prepares the home and the packages.
void mapBehindALock(benchmark::State& state) {
    std::map<wxString, wxString> values;
    for (int i = 0; i < 200; ++i) values[wxString::Format("/Group%d/Key%d", i % 10, i)] = "true";
    std::mutex mutex;
    // The entry for i = 117, as 117 % 10 is 7, so the look-up finds something.
    const wxString key = "/Group7/Key117";
    for (auto _ : state) {
        const std::lock_guard lock(mutex);
        benchmark::DoNotOptimize(values.find(key));
    }
}
BENCHMARK(mapBehindALock);

void preference(benchmark::State& state) {
    // Set before the loop, so that the question meets a value that was given; it stays within the
    // temporary home.
    AppSettings::getInstance().setDefaultDoublePageView(true);
    for (auto _ : state) benchmark::DoNotOptimize(AppSettings::getInstance().getDefaultDoublePageView());
}
BENCHMARK(preference);

void brandingFlag(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(AppSettings::getInstance().getDisableUploader());
}
BENCHMARK(brandingFlag);

void brandingColour(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(AppSettings::getInstance().getBorderColour());
}
BENCHMARK(brandingColour);

void margins(benchmark::State& state) {
    // Built outside the loop, so that making the string and the format is not measured.
    const wxString type = "Photobook";
    const PageFormat format;
    for (auto _ : state) benchmark::DoNotOptimize(AppSettings::getInstance().getMargins(type, 1, format));
}
BENCHMARK(margins);

}  // namespace

int main(int argc, char** argv) {
    const Ov::bench::Engine engine;
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
