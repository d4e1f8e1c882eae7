/*
 * Paints a page of a project into a buffer and hands it back as an image, or joins two such pages
 * side by side. Both entry points go through draw(), which derives the width from the page's shape
 * and the height asked for. The photos come from one source that outlives the calls, so later
 * pictures reuse what earlier ones have read.
 */
#include "spreadpicture.h"

#include "engine/core/textexception.h"
#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/dibrenderer/pagepainting.h"
#include "engine/image/image.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpicture.h"

using namespace Ov;

namespace {

class SmallPictures : public PictureSource {
public:
    std::shared_ptr<const Image> getImage(const OvPicture& picture, bool) override {
        const wxString& location = picture.getImageReference().location;
        // The entry is made before the photo is read. If reading throws, it stays null, and the
        // next request for this location tries again.
        auto& image = m_images[location];
        if (image) return image;
        const auto item = Media::Store::instance().getImageItem(location);
        MagickImage read;
        read.setTargetSize({side, side});
        // The key is the location alone, so the first request settles the resolution for later
        // ones.
        const bool isDesign = picture.isBackground() && !picture.getImageReference().isFile();
        if (!item ||
            !item->readImage(read, isDesign ? Media::Resolution::preview : Media::Resolution::canvas))
            throw Ov::TextException(location + " can't be read");
        const auto small = std::make_shared<Image>(read);
        small->scaleToFit(side, side);
        return image = small;
    }

private:
    static constexpr int side = 400;
    std::map<wxString, std::shared_ptr<const Image>> m_images;
};

MagickImage draw(OvDoc& project, int page, int height, bool withBinding) {
    static const auto pictures = std::make_shared<SmallPictures>();
    const WorkingDocument working(project);
    const OvRect rect = page == 0 ? project.getPageSizeWithSpine(0, true) : project.getPageRect(page);
    // A page 280 wide and 210 high, without overlap and drawn 240 high, becomes 280 * 240 / 210 =
    // 320 wide.
    const int width = roundHalfUp((rect.w - project.getSpanOverlap(page)) * height / rect.h);
    CanvasDibRenderer renderer(nullptr, width, height, project, page, pictures);
    renderer.setOriginX(getOriginOfShownPage(project, page));
    renderer.beginPass();
    // Paper goes first, as the content is painted over it.
    paintPaper(renderer, project, OvRect(0, 0, width, height));
    PagePainting painting;
    painting.options.zoom = height / rect.h;
    paintPageContent(renderer, project, painting);
    paintPageMask(renderer, project, painting.options.zoom);
    if (withBinding && project.getDocType().hasGutterGradient())
        renderer.drawGutterGradient(project, painting.options.zoom);
    renderer.endPass();
    Image picture(width, height);
    renderer.getBuffer().copyToImage(picture);
    return MagickImage(picture);
}

}  // namespace

MagickImage drawPage(OvDoc& project, int page, int height) {
    return draw(project, page, height, false);
}

MagickImage drawSpread(OvDoc& project, int leftPage, int height) {
    // Both pages are drawn equally high, so they meet flush when appended from left to right. A
    // page must follow leftPage.
    std::vector<Magick::Image> pages{draw(project, leftPage, height, true),
                                     draw(project, leftPage + 1, height, true)};
    MagickImage spread;
    Magick::appendImages(&spread, pages.begin(), pages.end());
    return spread;
}
