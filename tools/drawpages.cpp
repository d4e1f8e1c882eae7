// draw-pages PROJECT FOLDER [HEIGHT]: writes each page of a project as a picture, so high in pixels, as the
// editor shows it.
#include <wx/filename.h>
#include <wx/init.h>

#include <iostream>

#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/dibrenderer/pagepainting.h"
#include "engine/dibrenderer/screenpicture.h"
#include "engine/image/magickimage.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/registerpersistfactories.h"

using namespace Ov;

namespace {

/// Reads each photo whenever it is drawn.
class UncachedPictures : public PictureSource {
public:
    // Answers null when the store has no item for the photo. Nothing is kept between calls, so
    // only the photos in use take up memory, at the price of reading one again each time.
    std::shared_ptr<const Image> getImage(const OvPicture& picture, bool) override {
        const auto item = Media::Store::instance().getImageItem(picture.getImageReference().location);
        return item ? withEffects(readForCanvas(picture, *item), picture.imageEffects) : nullptr;
    }
};

// Paints from the bottom up, each step over the one before: paper, content, mask, gutter shadow,
// page number and binding. The renderer must already have the page's index and size, because the
// area is taken from it.
void drawPage(CanvasDibRenderer& renderer, const OvDoc& document, int page) {
    const DocType::Base& product = document.getDocType();
    const double zoom = renderer.getZoom();
    const OvRect all(0, 0, renderer.getWidth(), renderer.getHeight());
    renderer.setOriginX(getOriginOfShownPage(document, page));
    renderer.beginPass();
    paintPaper(renderer, document, all);
    paintPageContent(renderer, document, {.options = {.zoom = zoom}});
    paintPageMask(renderer, document, zoom);
    // The cover, page 0, has no gutter.
    if (page > 0 && product.hasGutterGradient()) renderer.drawGutterGradient(document, zoom);
    paintPageNumber(renderer, document, zoom, all);
    // With 0 there is no binding to draw.
    if (const int rings = product.getBindingPatternStyle()) renderer.drawSpiralBinding(all, rings);
    renderer.endPass();
}

}  // namespace

int main(int argc, char** argv) {
    if (argc < 3) {
        std::cerr << "draw-pages PROJECT FOLDER [HEIGHT]\n";
        return 2;
    }
    const wxInitializer toolkit;
    registerPersistFactories();
    Media::Store::instance().rescanPackages();
    const wxFileName project(wxString::FromUTF8(argv[1]));
    const wxString folder = wxString::FromUTF8(argv[2]);
    // Text that isn't a number counts as 0 and is raised to 1, so the height is never zero or
    // negative.
    const int height = argc > 3 ? std::max(1, atoi(argv[3])) : 600;
    // A document needs a product from the start; load then reads the project into it.
    auto document =
        std::make_shared<OvDoc>(DocType::Base::docType("Photobook", PageFormat(), PhotoSortOrder::none));
    try {
        document->load(project.GetFullPath());
        // Upgraded before the photos are checked, as older projects lack details about them.
        document->upgradeFromVersion();
        document->checkPhotoDimensions(nullptr);
    } catch (const std::exception& failure) {
        std::cerr << failure.what() << "\n";
        return 1;
    }
    setWindowDocument(document);
    // The size is provisional; each page sets its own below.
    CanvasDibRenderer renderer(nullptr, 10, 10, *document, 1, std::make_shared<UncachedPictures>());
    for (int page = firstShownPage(*document); page <= document->getNrPages(); ++page) {
        renderer.setPageIndex(*document, page);
        // The cover is measured with its spine.
        const OvRect rect = page == 0 ? document->getPageSizeWithSpine(0, true) : document->getPageRect(page);
        // The width follows from the height: 300 by 200 without overlap gives 300 * 600 / 200 =
        // 900 pixels at a height of 600. Fractions are cut off.
        const wxSize size(int((rect.w - document->getSpanOverlap(page)) * height / rect.h), height);
        renderer.resize(size.x, size.y);
        drawPage(renderer, *document, page);
        Image picture(size.x, size.y);
        renderer.getBuffer().copyToImage(picture);
        // Numbers are one higher than the page's index: the cover, page 0, becomes "-001" and page
        // 1 "-002". The zeros keep the files in order when sorted by name.
        MagickImage(picture).write(wxString::Format("%s/%s-%03d.png", folder, project.GetName(), page + 1));
    }
    // Gives up the window's hold on the document while the toolkit still lives.
    setWindowDocument(nullptr);
}
