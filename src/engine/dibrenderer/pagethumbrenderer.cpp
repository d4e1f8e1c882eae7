/*
 * Draws a whole page into a small buffer in two rounds, backgrounds first and then the upper
 * parts, and the page mask last if it is wanted. The base class calls back into the two overrides
 * for photos and texts. Photos are drawn with their frames, while a text becomes a plain grey
 * block. The renderer can be used for page after page, since each call clears the buffer and sets
 * the page anew.
 */
#include "engine/dibrenderer/pagethumbrenderer.h"

#include "engine/dibrenderer/pagepainting.h"
#include "engine/image/screencolour.h"
#include "engine/media/picframe.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"

namespace Ov {
PageThumbRenderer::PageThumbRenderer(int width, int height, std::shared_ptr<PictureSource> pictures)
    : DibRenderer(width, height, PicFrame::fifteenth, std::move(pictures)) {}

void PageThumbRenderer::renderPage(const OvDoc& document, const OvPage& page, const OvRect& pageRect,
                                   int pageIndex, bool checkVisibility, const OvColour& background) {
    getBuffer().clear(toScreenColour(background));
    setPageIndex(document, pageIndex);
    // Reduced copies that the previous page used survive this call, so a page drawn again finds
    // them; those unused since then go.
    m_reducedImages.forgetUnused();
    DrawOptions options;
    // The smaller ratio makes the whole rectangle fit: 200 x 100 pixels for 400 x 100 mm give
    // min(0.5, 1) = 0.5 pixels per millimetre. The rectangle must not be empty.
    options.zoom = std::min(getWidth() / pageRect.w, getHeight() / pageRect.h);
    options.pageIndex = pageIndex;
    options.document = &document;

    const auto isLeftOut = [pageIndex](const OvPageObject& object) {
        return !object.isRenderable() || (pageIndex == -1 && isExactly<PageObjects::SpineText>(object));
    };
    for (const OvPageObject& object : page.objects()) {
        // Grid cells below -1 skip both tests in this round, so even an object that isn't
        // renderable gets its background drawn.
        const bool drawn =
            pageIndex < -1 || (!isLeftOut(object) && (!checkVisibility || isObjectVisible(object)));
        if (drawn) object.drawBackgroundLayer(*this, options);
        ++options.objectIndex;
    }

    const Point marginOrigin = document.getMarginOrigin(pageIndex);
    const double spineStrip = document.getDocType().getAutoCropNearSpine();
    for (const OvPageObject& object : page.objects()) {
        if (isLeftOut(object)) continue;
        object.cloneSnappedToPage(pageIndex, marginOrigin, spineStrip)->draw(*this, options);
    }
    if (drawPageMask) paintPageMask(*this, document, options.zoom);
}

void PageThumbRenderer::drawPictureObject(int, const OvPicture& picture, double zoom, bool,
                                          const Clip& clip) {
    drawFramedPicture(picture, zoom, clip);
}

OvRect PageThumbRenderer::drawTextObject(const OvPageObject& object, double zoom, const Clip&) {
    const OvRect rect = object.getBoundingRect();
    const Point corner = pageToDevice({rect.x, rect.y}, zoom);
    const OvRect place(corner.x, corner.y, rect.w * zoom, rect.h * zoom);
    // An empty text paints nothing, but the caller still gets its place in pixels.
    if (object.getText().empty()) return place;
    constexpr Surface::Colour grey{170, 170, 170};
    setPen({grey, 1, Surface::Line::solid});
    setBrush({grey, true});
    drawRectangleDevice(place.x, place.y, place.w, place.h);
    return place;
}

}  // namespace Ov
