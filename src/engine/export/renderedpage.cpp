/*
 * Draws a page's objects into an image with bleed, and saves or scales regions of it. The objects
 * are handed this page and draw by calling its methods, which turn millimetres into pixels and
 * clip to the image. A scrambled file of the whole page is kept for reuse until the image is
 * changed or another page is rendered.
 */
#include "engine/export/renderedpage.h"

#include "engine/export/layers.h"
#include "engine/export/printpicture.h"
#include "engine/export/renderfailure.h"
#include "engine/image/jpegwriter.h"
#include "engine/image/pixeleffects.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/barcode.h"
#include "engine/model/objects/exactclass.h"
#include "engine/settings/appsettings.h"
#include "engine/values/rects.h"

namespace Ov::Export {
namespace {

wxRect within(const Image& image, const OvRect& pixels) {
    // Clipping keeps the pixel loops inside the image; a rectangle wholly outside becomes empty.
    return roundToPixels(pixels).Intersect(wxRect(0, 0, image.width(), image.height()));
}

/// Presses take a page without any colour for one in black and white, and print it differently.
void markAsColoured(Image& image) {
    constexpr int pixels = 10;
    std::fill_n(image.row(0), std::min(pixels, image.width()), makePixel(255, 255, 0, 255));
}

}  // namespace

void RenderedPage::renderPage(int index, const OvPage& page) {
    const OvDoc& document = m_context.document;
    const OvRect trim = document.getCoverCentredRect(index);
    const Point margin = document.getMarginOrigin(index);
    const double spine = index < 1 ? document.getSpineWidth(0) : 0;
    m_pageIndex = index;
    // The spine widens the cover only: a trim of 400 by 200 with a bleed of 3 and a spine of 10
    // gives 416 by 206.
    m_pageRect = {0, 0, trim.w + 2 * bleed + spine, trim.h + 2 * bleed};
    m_origin = {margin.x - trim.x + bleed, margin.y - trim.y + bleed};
    // Forgotten before rendering, or the former page's file would be answered for this one and its
    // photo named in an error.
    m_savedFile = {};
    m_photoPath.clear();
    try {
        render(page);
    } catch (...) {
        rethrowAsRenderFailure(index, m_photoPath);
    }
}

void RenderedPage::render(const OvPage& page) {
    const OvRect size = scaled(m_pageRect, m_context.pixelsPerMm());
    // Pages of the same size reuse the memory, so the fill below is needed to clear the former
    // page.
    if (m_image.width() != int(size.w) || m_image.height() != int(size.h)) {
        m_image = Image();  // never two pages at once
        m_image = Image(int(size.w), int(size.h));
    }
    m_image.fill(getPageColour());
    for (const OvPageObject& object : page.objects()) {
        m_context.checkCancel();
        if (!isExactly<PageObjects::Barcode>(object)) object.prepareRender(*this);
        if (object.isPicture()) m_context.progress.postGaugeStep();
    }
    // Done last, so that no object covers the marked pixels.
    if (AppSettings::getInstance().getForcePdfGreyscaleToColour()) markAsColoured(m_image);
}

OvColour RenderedPage::getPageColour() const {
    const OvColour colour = m_context.convertColour(m_context.document.getPageColour(m_pageIndex));
    return {colour.r, colour.g, colour.b};
}

OvRect RenderedPage::toImage(const OvRect& rect) const {
    // Moved in millimetres first and scaled then: 10 with an origin of 3 at 12 pixels per
    // millimetre gives 156.
    return scaled(movedBy(rect, m_origin), m_context.pixelsPerMm());
}

bool RenderedPage::renderPicture(const OvPicture& picture) {
    // Set before any decoding, so that a failure can name the photo.
    m_photoPath = picture.getImageReference().path;
    const auto snapped =
        picture.cloneSnappedToPage(m_pageIndex, m_context.document.getMarginOrigin(m_pageIndex),
                                   m_context.product.getAutoCropNearSpine());
    return printPicture(m_context, m_pageIndex, static_cast<const OvPicture&>(*snapped),
                        toImage(snapped->getRect()), m_image);
}

void RenderedPage::fillRect(const OvRect& rect, const OvColour& colour) {
    blendRect(rect, colour, 1);
}

void RenderedPage::blendRect(const OvRect& rect, const OvColour& colour, double opacity) {
    const OvColour tint = m_context.convertColour(colour);
    const wxRect area = within(m_image, toImage(rect));
    const auto mix = [opacity](int under, int over) {
        // A fifth of 255 comes out a hair below 51, and white on white would be printed with a tint.
        constexpr double hair = 1e-6;
        // Both shares are cut to whole numbers separately: 101 under 200 at half opacity gives 50
        // + 100 = 150.
        return std::min(255, int(under * (1 - opacity) + hair) + int(over * opacity + hair));
    };
    for (int y = area.y; y < area.y + area.height; ++y) {
        for (uint32_t& pixel : std::span(m_image.row(y) + area.x, size_t(area.width))) {
            pixel = makePixel(mix(redOf(pixel), tint.r), mix(greenOf(pixel), tint.g),
                              mix(blueOf(pixel), tint.b), 255);
        }
    }
}

Image& RenderedPage::changeImage() {
    // The caller may write to the image, so the saved file no longer matches it.
    m_savedFile = {};
    return m_image;
}

wxRect RenderedPage::toPixels(const OvRect& region) const {
    // Regions count from the image's corner, so the origin isn't added as in toImage.
    return within(m_image, scaled(region, m_context.pixelsPerMm()));
}

const ImageFile& RenderedPage::saveScrambled() {
    if (m_savedFile.path.empty()) m_savedFile = saveRegion(m_pageRect, true);
    return m_savedFile;
}

ImageFile RenderedPage::saveRegion(const OvRect& region, bool scrambled) const {
    m_context.checkCancel();
    return m_context.saveImageFile(encodeJpeg(m_image, toPixels(region), m_context.jpegQuality), scrambled);
}

Image RenderedPage::scaleRegion(const OvRect& region, const wxSize& size) const {
    const wxRect part = toPixels(region);
    Image result(size.x, size.y);
    resample(
        {part.width, part.height},
        [&](int y, uint32_t* pixels) {
            // Source rows are fetched as they are needed, and each one is a chance to cancel.
            m_context.checkCancel();
            std::copy_n(m_image.row(part.y + y) + part.x, part.width, pixels);
        },
        {size.x, size.y}, [&](int y, const uint32_t* pixels) { std::copy_n(pixels, size.x, result.row(y)); });
    return result;
}

void RenderedPage::cropTopAndBottom(double crop) {
    // With 10 pixels per millimetre, a crop of 2 takes 20 rows from each end, and old row 20
    // becomes row 0. A crop of -2 adds 20 rows at each end, which keep the page colour. The caller
    // must see to it that rows remain.
    const int rows = roundHalfUp(crop * m_context.pixelsPerMm());
    Image changed(m_image.width(), m_image.height() - 2 * rows);
    changed.fill(getPageColour());
    for (int y = std::max(0, rows); y < m_image.height() - std::max(0, rows); ++y)
        std::copy_n(m_image.row(y), m_image.width(), changed.row(y - rows));
    changeImage() = std::move(changed);
    // The page's height follows the image, so that later saving covers exactly what is left.
    m_pageRect.h -= 2 * crop;
}

}  // namespace Ov::Export
