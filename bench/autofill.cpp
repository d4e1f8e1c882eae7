// Filling a photobook of 100 pages with a folder of 500 photos whose dates and sizes are known may take five
// times as long as reading the first 64 KB of each.
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <unistd.h>

#include "engine/media/photofolder.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/photolookup.h"
#include "setup.h"
#include "support/photos.h"

using namespace Ov;

namespace {

constexpr int photoCount = 500;
constexpr int pageCount = 100;

// Set by main before the benchmarks run. They are registered before main starts, when the path
// isn't known yet.
wxString folder;

void readPhotos(benchmark::State& state) {
    std::vector<char> buffer(64 * 1024);
    // Listed before the loop, so the reference holds nothing but opening, reading and closing.
    const auto paths = Media::listPhotos(folder);
    for (auto _ : state) {
        for (const wxString& path : *paths) {
            const int file = open(path.utf8_str(), O_RDONLY);
            benchmark::DoNotOptimize(read(file, buffer.data(), buffer.size()));
            // Left open, 500 files a round would reach a limit of 1,024 descriptors in the third
            // round.
            close(file);
        }
    }
}
// The processor time is that of all threads, so work handed to others counts too; the number of
// rounds goes by the wall clock.
BENCHMARK(readPhotos)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

template <PhotoSortOrder order, bool onePhotoAPage>
void fillBook(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        // Making the empty book isn't timed, but its end is: when a round is over, known goes
        // first, then working, then the book that working refers to, all before the next pause.
        const auto book = DocType::Base::docType("Photobook", PageFormat(), order)->createDocument();
        const WorkingDocument working(*book);
        state.ResumeTiming();
        // Looking up the photos belongs to the time measured, and the result must live until the
        // book is filled.
        const Media::KnownPhotoFiles known(lookUpPhotosIn({folder}));  // as the Start tab does
        if (onePhotoAPage)
            book->getDocType().autoFill({folder});
        else
            book->getDocType().addPhotosToDocument({folder}, pageCount, 0, 0);
    }
}
BENCHMARK(fillBook<PhotoSortOrder::byName, false>)
    ->Name("fillByName")
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
BENCHMARK(fillBook<PhotoSortOrder::byDate, false>)
    ->Name("fillByDate")
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
BENCHMARK(fillBook<PhotoSortOrder::byName, true>)
    ->Name("onePhotoAPage")
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace

int main(int argc, char** argv) {
    const bench::Engine engine;
    folder = bench::Home::path("photos");
    wxMkdir(folder);
    const auto jpeg = photos::makeJpeg(
        {.width = 1500, .height = 1000, .dateTaken = "2024:07:31 18:05:09", .orientation = 1});
    // Encoded once and written 500 times, from 000.jpg to 499.jpg. The leading zeros make the
    // order of names that of the numbers; the dates taken are all equal.
    for (int i = 0; i < photoCount; ++i) photos::save(folder + wxString::Format("/%03d.jpg", i), jpeg);

    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
