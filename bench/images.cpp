// Pictures on the screen, against what others take for the same.
// Needs vipsthumbnail (package libvips-tools).
#include <benchmark/benchmark.h>
#include <cairo.h>

#include "album.h"
#include "engine/image/image.h"
#include "engine/image/magickimage.h"
#include "engine/image/polygontexturefiller.h"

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
    // Rows are two pixels longer than the canvas is wide, so the stride is 1442 * 4 = 5768 bytes.
    // The size of the vector and the stride must change together.
    std::vector<uint32_t> pixels(size_t(width + 2) * (height + 2));
    const TargetBitmap target{width, height, (width + 2) * 4, reinterpret_cast<uint8_t*>(pixels.data())};
    ShapePath path = ShapePath::fromRect(place);
    // Turned about the middle of the canvas, (720, 540), as cairo does below.
    path.rotate(double(state.range(0)), {width / 2.0, height / 2.0});
    PolygonTextureFiller filler;
    // Draws the photo now, so that the first round doesn't pay for it.
    photo();
    for (auto _ : state) {
        filler.fill(target, path, OvRect(0, 0, width, height), photo(), nullptr, 256);
        // Nothing reads the pixels, so the compiler must be told that they matter.
        benchmark::ClobberMemory();
    }
}
BENCHMARK(fillTurnedPhoto)->Arg(10)->Arg(90)->Arg(0)->Unit(benchmark::kMillisecond);

void cairoBilinear(benchmark::State& state) {
    // A copy of its own, since cairo wants writable pixels. Cairo doesn't copy them, so it must
    // outlive the texture.
    Image source = photo();
    cairo_surface_t* texture = cairo_image_surface_create_for_data(
        reinterpret_cast<uint8_t*>(source.pixels()), CAIRO_FORMAT_RGB24, width, height, width * 4);
    cairo_surface_t* canvas = cairo_image_surface_create(CAIRO_FORMAT_RGB24, width, height);
    cairo_t* context = cairo_create(canvas);
    // Takes effect from the last call to the first: the photo is enlarged from 1440 by 1080 to
    // 1840 by 1580, moved to (-200, -250), then turned about the middle of the canvas.
    cairo_translate(context, width / 2.0, height / 2.0);
    cairo_rotate(context, double(state.range(0)) * 3.14159265358979 / 180);
    cairo_translate(context, -width / 2.0, -height / 2.0);
    cairo_translate(context, place.x, place.y);
    cairo_scale(context, place.w / width, place.h / height);
    // Must follow the transformations, for cairo fixes the place of a source by the matrix in
    // force at this call.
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

Image loadForCanvas(const wxString& path) {
    MagickImage photo;
    // The size is that of the files from takePhotos and must change with them. Fitting comes
    // before converting, so that colours are converted only for the pixels that are kept.
    photo.setTargetSize(MagickImage::sizeOnScreen(wxSize(6000, 4000)));
    photo.read(path);
    photo.fitToScreen();
    photo.convertForDisplay();
    return Image(photo);
}

void canvasPicture(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(loadForCanvas(album::photoPath(0)));
}
BENCHMARK(canvasPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

void canvasPictureVips(benchmark::State& state) {
    // The space after out.v parts the output from the photo's path. Starting the shell and the
    // program counts too.
    for (auto _ : state)
        album::runProgram("vipsthumbnail -s 1440x1080 -e srgb -o " + bench::Home::path("out.v ") +
                          album::photoPath(0));
}
BENCHMARK(canvasPictureVips)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace

int main(int argc, char** argv) {
    return album::runBenchmarks(argc, argv, 1);
}
