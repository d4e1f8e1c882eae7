// Date, size and orientation of a folder with 1,000 photos, against the image library's own tool and against
// asking for the files' times alone.
#include <benchmark/benchmark.h>
#include <sys/stat.h>
#include <wx/filename.h>

#include <cstdlib>

#include "engine/media/photodatabase.h"
#include "engine/media/photoheaderstore.h"
#include "setup.h"
#include "support/photos.h"

using namespace Ov;

namespace {

// Times the reading of photo headers through a PhotoHeaderStore twice: with the database deleted
// before each round, and with one that an earlier call has gone through. Each has a reference on
// the same photos: a run of identify, and plain stat calls. All four share the folder that
// folder() makes at its first call, inside the temporary home that the engine in main sets up, so
// that engine must exist before a benchmark runs.
constexpr size_t count = 1000;

class Folder {
public:
    Folder() : path(bench::Home::path("photos")) {
        wxFileName::Mkdir(path);
        for (size_t i = 0; i < count; i++) paths.push_back(path + wxString::Format("/%04zu.jpg", i));
        const auto preview = photos::makeJpeg({.width = 160, .height = 120});
        const auto jpeg = photos::makeJpeg({.width = 3000,
                                            .height = 2000,
                                            .dateTaken = "2024:07:31 18:05:09",
                                            .orientation = 6,
                                            .preview = preview});
        photos::save(paths[0], jpeg);
        // The other 999 names are hard links to the first file, so the folder takes the space of
        // one photo.
        for (size_t i = 1; i < count; i++)
            std::filesystem::create_hard_link(paths[0].utf8_string(), paths[i].utf8_string());
    }

    const wxString path;
    std::vector<wxString> paths;
};

const Folder& folder() {
    static const Folder photos;
    return photos;
}

// A file that is not there makes std::remove fail, which is ignored, so the first round needs no
// special case. The database must be closed by then.
void removeDatabase() {
    for (const char* ending : {"", "-wal", "-shm"})
        std::remove((folder().path + "/photo.db" + ending).utf8_str());
}

void firstTime(benchmark::State& state) {
    // Makes the photos before the clock starts; otherwise the first round would pay for them.
    folder();
    for (auto _ : state) {
        removeDatabase();
        Media::PhotoDatabase database(folder().path + "/photo.db");
        benchmark::DoNotOptimize(Media::PhotoHeaderStore(database).getAll(folder().paths));
    }
}

void firstTimeReference(benchmark::State& state) {
    // Batches of 125 make 8 runs of identify for 1,000 photos, so more than 8 cores bring nothing
    // further.
    const wxString command = "ls " + folder().path +
                             "/*.jpg | xargs -P $(nproc) -n 125 identify -ping -format "
                             "'%w %h %[exif:DateTimeOriginal] %[exif:Orientation]\\n' > /dev/null";
    for (auto _ : state) {
        if (std::system(command.utf8_str()) != 0) state.SkipWithError("identify failed");
    }
}

void secondTime(benchmark::State& state) {
    Media::PhotoDatabase database(folder().path + "/photo.db");
    Media::PhotoHeaderStore(database).getAll(folder().paths);
    for (auto _ : state) benchmark::DoNotOptimize(Media::PhotoHeaderStore(database).getAll(folder().paths));
}

void secondTimeReference(benchmark::State& state) {
    std::vector<std::string> paths;
    // Converted beforehand, so that the loop holds nothing but the stat calls.
    for (const wxString& path : folder().paths) paths.push_back(path.utf8_string());
    for (auto _ : state) {
        struct stat file;
        for (const std::string& path : paths) benchmark::DoNotOptimize(stat(path.c_str(), &file));
    }
}

BENCHMARK(firstTime)->Unit(benchmark::kMillisecond)->UseRealTime();
// The work is done in child processes, which the CPU time of this thread would miss.
BENCHMARK(firstTimeReference)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(secondTime)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(secondTimeReference)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace

int main(int argc, char** argv) {
    const bench::Engine engine;
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
