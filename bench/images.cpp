// Pictures on the screen, against what others take for the same.
// Needs vipsthumbnail (package libvips-tools).
#include <benchmark/benchmark.h>
#include <cairo.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <wx/filename.h>
#include <wx/init.h>
#include <wx/log.h>

#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

#include "image/colourprofilestore.h"
#include "image/image.h"
#include "image/magickimage.h"
#include "image/polygontexturefiller.h"
#include "platform/screenfigures.h"
#include "settings/appsettings.h"
#include "support/photos.h"

using namespace Ov;

namespace {

constexpr int width = 1440, height = 1080;

/// Covers the whole canvas when turned by ten degrees.
const OvRect place(-200, -250, width + 400, height + 500);

const Image& photo() {
    static const Image image = photos::draw(width, height);
    return image;
}

void fillTurnedPhoto(benchmark::State& state) {
    std::vector<uint32_t> pixels(size_t(width + 2) * (height + 2));
    const TargetBitmap target{width, height, (width + 2) * 4, reinterpret_cast<uint8_t*>(pixels.data())};
    ShapePath path = ShapePath::fromRect(place);
    path.rotate(double(state.range(0)), {width / 2.0, height / 2.0});
    PolygonTextureFiller filler;
    photo();
    for (auto _ : state) {
        filler.fill(target, path, OvRect(0, 0, width, height), photo(), nullptr, 256);
        benchmark::ClobberMemory();
    }
}
BENCHMARK(fillTurnedPhoto)->Arg(10)->Arg(90)->Arg(0)->Unit(benchmark::kMillisecond);

void cairoBilinear(benchmark::State& state) {
    Image source = photo();
    cairo_surface_t* texture = cairo_image_surface_create_for_data(
        reinterpret_cast<uint8_t*>(source.pixels()), CAIRO_FORMAT_RGB24, width, height, width * 4);
    cairo_surface_t* canvas = cairo_image_surface_create(CAIRO_FORMAT_RGB24, width, height);
    cairo_t* context = cairo_create(canvas);
    cairo_translate(context, width / 2.0, height / 2.0);
    cairo_rotate(context, double(state.range(0)) * 3.14159265358979 / 180);
    cairo_translate(context, -width / 2.0, -height / 2.0);
    cairo_translate(context, place.x, place.y);
    cairo_scale(context, place.w / width, place.h / height);
    cairo_set_source_surface(context, texture, 0, 0);
    cairo_pattern_set_filter(cairo_get_source(context), CAIRO_FILTER_BILINEAR);
    for (auto _ : state) {
        cairo_paint(context);
        cairo_surface_flush(canvas);
    }
    cairo_destroy(context);
    cairo_surface_destroy(canvas);
    cairo_surface_destroy(texture);
}
BENCHMARK(cairoBilinear)->Arg(10)->Arg(90)->Arg(0)->Unit(benchmark::kMillisecond);

constexpr int photoCount = 40;
std::string folder;

std::string photoPath(int i) {
    return folder + "/" + std::to_string(i % photoCount) + ".jpg";
}

/// Of 24 megapixels, in Adobe RGB.
void takePhotos() {
    const auto adobe = ColourProfileStore::instance().getSharedProfile(ColourProfileStore::adobeRGB);
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::thread::hardware_concurrency(); ++i) {
        threads.emplace_back([&] {
            for (int n = next++; n < photoCount; n = next++) {
                photos::save(photoPath(n), photos::makeJpeg({.width = 6000,
                                                             .height = 4000,
                                                             .seed = unsigned(n),
                                                             .dateTaken = "2024:07:31 18:05:09",
                                                             .profile = adobe->profileData}));
            }
        });
    }
}

void useScreenInSRGB() {
    const auto sRGB = ColourProfileStore::instance().getSharedProfile(ColourProfileStore::sRGB);
    photos::save(folder + "/screen.icc", sRGB->profileData);
    ScreenFigures figures;
    figures.profilePath = folder + "/screen.icc";
    ScreenFigures::set(figures);
    AppSettings::getInstance().setEnableColourCorrection(true);
}

Image loadForCanvas(const wxString& path) {
    MagickImage photo;
    photo.setTargetSize(MagickImage::sizeOnScreen(wxSize(6000, 4000)));
    photo.read(path);
    photo.fitToScreen();
    photo.convertForDisplay();
    return Image(photo);
}

Image loadPreview(const wxString& path) {
    MagickImage photo;
    photo.setTargetSize(wxSize(200, 133));
    photo.read(path);
    photo.resize("200x200");
    photo.convertForDisplay();
    return Image(photo);
}

long memoryInUse() {
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return resident * 4096;
}

/// On all cores; the results stay until the end, as those of a book do.
template <typename Load>
void loadMany(benchmark::State& state, int count, Load load) {
    const int workers = int(std::thread::hardware_concurrency());
    const long before = memoryInUse();
    long results = 0;
    for (auto _ : state) {
        std::vector<Image> images(count);
        std::atomic<int> next = 0;
        std::vector<std::jthread> threads;
        for (int i = 0; i < workers; ++i) {
            threads.emplace_back([&] {
                for (int n = next++; n < count; n = next++) images[n] = load(photoPath(n));
            });
        }
        threads.clear();
        results = 4L * images[0].width() * images[0].height() * count;
    }
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    state.counters["MB_a_worker"] = double(usage.ru_maxrss * 1024 - before - results) / workers / 1e6;
}

void run(const std::string& command) {
    if (std::system(command.c_str()) != 0) std::abort();
}

/// One single-threaded program for each core.
void vipsMany(benchmark::State& state, int count, const char* options) {
    std::string command = "VIPS_CONCURRENCY=1 sh -c '";
    const int cores = int(std::thread::hardware_concurrency());
    for (int core = 0; core < cores; ++core) {
        command +=
            std::string("vipsthumbnail ") + options + " -o " + folder + "/out-" + std::to_string(core) + ".v";
        for (int n = core; n < count; n += cores) command += " " + photoPath(n);
        command += " & ";
    }
    command += "wait'";
    for (auto _ : state) run(command);
}

void canvasPicture(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(loadForCanvas(photoPath(0)));
}
BENCHMARK(canvasPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

void canvasPictureVips(benchmark::State& state) {
    for (auto _ : state) run("vipsthumbnail -s 1440x1080 -e srgb -o " + folder + "/out.v " + photoPath(0));
}
BENCHMARK(canvasPictureVips)->Unit(benchmark::kMillisecond)->UseRealTime();

void canvasPictures(benchmark::State& state) {
    loadMany(state, photoCount, loadForCanvas);
}
BENCHMARK(canvasPictures)->Unit(benchmark::kMillisecond)->UseRealTime();

void canvasPicturesVips(benchmark::State& state) {
    vipsMany(state, photoCount, "-s 1440x1080 -e srgb");
}
BENCHMARK(canvasPicturesVips)->Unit(benchmark::kMillisecond)->UseRealTime();

void previews(benchmark::State& state) {
    loadMany(state, 1000, loadPreview);
}
BENCHMARK(previews)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

void previewsVips(benchmark::State& state) {
    vipsMany(state, 1000, "-s 200 -e srgb");
}
BENCHMARK(previewsVips)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

}  // namespace

int main(int argc, char** argv) {
    folder = std::filesystem::temp_directory_path() / ("orvela-photos-" + std::to_string(getpid()));
    std::filesystem::create_directory(folder);
    setenv("HOME", folder.c_str(), 1);  // not the preferences of whoever runs this
    const wxInitializer toolkit;
    const wxLogNull quiet;
    // Another process, so that its memory isn't counted.
    if (const pid_t photographer = fork()) {
        waitpid(photographer, nullptr, 0);
    } else {
        takePhotos();
        _exit(0);
    }
    useScreenInSRGB();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    std::filesystem::remove_all(folder);
}
