// Many photos at once, through the caches that the canvas and the page thumbnails use, against one
// single-threaded vipsthumbnail (package libvips-tools) for each core.
#include <sys/resource.h>
#include <wx/app.h>

#include <algorithm>
#include <fstream>
#include <thread>

#include "album.h"
#include "engine/dibrenderer/caches/picturecache.h"
#include "engine/image/image.h"
#include "support/photowindow.h"

using namespace Ov;

namespace {

constexpr int onCanvas = 40;
// Also the number of photos that main has made, so it must not fall below onCanvas.
constexpr int previewCount = 240;

// The frames of 90 by 60 have the proportions of the photos, 3 to 2, so nothing need be trimmed.
// Automatic correction is off because vipsthumbnail does nothing of the kind.
std::vector<OvPicture> place(int count) {
    std::vector<OvPicture> pictures;
    for (int i = 0; i < count; ++i) {
        pictures.emplace_back("file://" + album::photoPath(i), OvRect(0, 0, 90, 60), false);
        pictures.back().setAutoColourCorrection(false);
    }
    return pictures;
}

// Both must be emptied between rounds, or the next would find the pictures of the last one ready.
void clearCaches() {
    CanvasImageCache::instance().clearAll();
    PictureCache::instance().clear();
}

long memoryInUse() {
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    // The second figure in statm is the resident memory in pages, here taken to be of 4 KB.
    return resident * 4096;
}

/// What all threads and programs have taken: on a busy machine it says more than the clock.
class ProcessorTime {
public:
    // To be created right before the loop, for it counts from here, and what happens while the
    // benchmark's timing is paused as well. The destructor needs the loop to be over, since it
    // divides by the rounds done.
    explicit ProcessorTime(benchmark::State& state) : m_state(state), m_start(now()) {}
    ~ProcessorTime() { m_state.counters["CPU_s"] = (now() - m_start) / double(m_state.iterations()); }

private:
    static double now() { return sidebyside::processorTimeOfAll(); }

    benchmark::State& m_state;
    const double m_start;
};

void vipsMany(benchmark::State& state, int count, const char* options) {
    std::string command = "VIPS_CONCURRENCY=1 sh -c '";
    const int cores = int(std::thread::hardware_concurrency());
    // Deals out the photos in turn: with 8 cores, the first program gets 0, 8, 16, 24 and 32 of
    // 40. All run in the background of one shell, whose wait holds back its end until the last has
    // finished.
    for (int core = 0; core < cores; ++core) {
        command += std::string("vipsthumbnail ") + options + " -o " + bench::Home::path("out-") +
                   std::to_string(core) + ".v";
        for (int n = core; n < count; n += cores) command += " " + album::photoPath(n);
        command += " & ";
    }
    command += "wait'";
    const ProcessorTime processors(state);
    for (auto _ : state) album::runProgram(command);
}

void canvasPictures(benchmark::State& state) {
    const auto pictures = place(onCanvas);
    PhotoWindow window;
    static const long before = memoryInUse();  // repetitions keep what they have taken
    long results = 0;
    const ProcessorTime processors(state);
    for (auto _ : state) {
        window.show(pictures);
        // A narrower image doesn't count as arrived. The loop must process pending events itself,
        // as no event loop runs during a benchmark.
        const auto hasCome = [](const auto& image) { return image && image->width() > 1000; };
        while (!std::ranges::all_of(window.images, hasCome)) {
            wxTheApp->ProcessPendingEvents();
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        // Four bytes a pixel, with the first image standing for all, as the photos are of one
        // size. At 1440 by 960, forty would take 221 MB.
        results = 4L * window.images[0]->width() * window.images[0]->height() * long(pictures.size());
        state.PauseTiming();
        window.show({});
        clearCaches();
        state.ResumeTiming();
    }
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    const int workers = int(std::thread::hardware_concurrency()) - 1;
    // Linux gives the peak in KB. Less what was there before and the finished pictures, it leaves
    // what the work itself needed, shared among one worker fewer than there are cores.
    state.counters["MB_a_worker"] = double(usage.ru_maxrss * 1024 - before - results) / workers / 1e6;
}
BENCHMARK(canvasPictures)->Unit(benchmark::kMillisecond)->UseRealTime();

void canvasPicturesVips(benchmark::State& state) {
    vipsMany(state, onCanvas, "-s 1440x1080 -e srgb");
}
BENCHMARK(canvasPicturesVips)->Unit(benchmark::kMillisecond)->UseRealTime();

void previews(benchmark::State& state) {
    const auto pictures = place(previewCount);
    const ProcessorTime processors(state);
    for (auto _ : state) {
        clearCaches();
        forEachParallel(pictures.size(), [&](size_t i) {
            // Each thread makes its source once and keeps it for all its photos. The width asked
            // for below is that of the reference, 200 pixels, so that both do the same amount of
            // work.
            thread_local const auto source = PictureCache::instance().makeSource();
            if (source->getImage(pictures[i], true)->width() != 200) std::abort();
        });
    }
}
BENCHMARK(previews)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

void previewsVips(benchmark::State& state) {
    vipsMany(state, previewCount, "-s 200 -e srgb");
}
BENCHMARK(previewsVips)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

}  // namespace

int main(int argc, char** argv) {
    return album::runBenchmarks(argc, argv, previewCount);
}
