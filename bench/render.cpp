// Drawing a page with one turned photo again, everything cached, against filling that photo's pixels alone.
#include <benchmark/benchmark.h>

#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"
#include "setup.h"
#include "support/photos.h"

namespace Ov {
namespace {

// Sets up one page with one turned photo and times two ways of drawing it: straight into the
// renderer's buffer, and through the page's objects as a full pass. Each benchmark builds its own
// Scene before its loop, so that only the drawing counts. The photo comes from memory in both.
constexpr int width = 1440, height = 1080;
const OvColour white(255, 255, 255);

// Answers the same image whatever picture is asked for, so the path given to the picture is never
// opened through it and no loading gets into the times.
class OnePhoto : public PictureSource {
public:
    std::shared_ptr<const Image> getImage(const OvPicture&, bool) override { return image; }
    const std::shared_ptr<const Image> image = std::make_shared<Image>(photos::draw(width, height));
};

struct Scene {
    Scene() {
        // Keeps the proportions 292 to 210: 1440 * 210 / 292 is 1035.6, cut to 1035.
        renderer.resize(width, int(width * 210 / 292));
        picture.setRect({0, 0, 0, 0});
        picture.setFineRotation(10);
        document->getPage(2).addObject(picture);
        renderer.getBuffer().clear(white);
    }

    // Members are built in the order they stand in: the renderer below takes the document and the
    // photo, so both must come before it.
    const std::shared_ptr<OvDoc> document = [] {
        std::shared_ptr<OvDoc> book =
            DocType::Base::docType("Photobook", PageFormat(), PhotoSortOrder::none)->createDocument();
        while (book->getNrPages() < 2) book->appendEmptyPage();
        return book;
    }();
    const WorkingDocument working{*document};
    const std::shared_ptr<OnePhoto> photo = std::make_shared<OnePhoto>();
    CanvasDibRenderer renderer{nullptr, width, height, *document, 2, photo};
    OvPicture picture{"file:///photos/one.jpg", OvRect(0, 0, 260, 180), false};
};

void fillPhoto(benchmark::State& state) {
    Scene scene;
    const double zoom = scene.renderer.getZoom();
    for (auto _ : state) {
        // Goes past the page and its objects, and does not clear the buffer between rounds;
        // drawPage does both on top of this.
        scene.renderer.getBuffer().drawPictureWithFrame(scene.picture, *scene.photo->image, zoom, true, 256,
                                                        {}, {}, scene.renderer.pageOrigin(), 1);
    }
}
BENCHMARK(fillPhoto)->Unit(benchmark::kMillisecond);

void drawPage(benchmark::State& state) {
    Scene scene;
    DibRenderer& renderer = scene.renderer;
    for (auto _ : state) {
        // Everything up to endPass is one round, clearing and options included.
        renderer.beginPass();
        renderer.getBuffer().clear(white);
        DrawOptions options;
        options.zoom = renderer.getZoom();
        options.pageIndex = 2;
        options.document = scene.document.get();
        for (const OvPageObject& object : scene.document->getPage(2).objects()) {
            object.drawBackgroundLayer(renderer, options);
            object.draw(renderer, options);
        }
        renderer.endPass();
    }
}
BENCHMARK(drawPage)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Ov

int main(int argc, char** argv) {
    const Ov::bench::Engine engine;
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
