/*
 * Shrinks each rendered page to a thumbnail, converts it to sRGB, draws the texts on it and posts
 * it as a preview. Unless the export is quick, it also goes into the archive as a JPEG. A
 * wrap-around cover takes its own path: its halves are moved apart to make room for the spine, and
 * the front is cut out again for an entry of its own. Sizes are worked out in millimetres and cut
 * to whole pixels late, with a snap to the A4 figures where rounding would miss them.
 */
#include "engine/export/thumbnailprocessor.h"

#include "engine/export/layers.h"
#include "engine/export/renderedpage.h"
#include "engine/export/thumbnailtextrenderer.h"
#include "engine/image/colourprofilestore.h"
#include "engine/image/colourtransform.h"
#include "engine/image/jpegwriter.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"

namespace Ov::Export {
namespace {

constexpr int quality = 50;
// The sides of an A4 page at two pixels a millimetre, which the lab's shop counts on.
constexpr int longSide = 594, shortSide = 420;

// Saves a side that rounding has put just beside the wanted one: 593.6 would be cut to 593 by
// int(), but becomes 594.
double snapped(double side, int to) {
    return std::abs(side - to) < 1 ? to : side;
}

int shortestSide() {
    return std::clamp(AppSettings::getInstance().getExportThumbnailSize(), 8, 2000);
}

// Works in place. If no transform is to be had, the pixels stay as they are.
void convertToSRGB(Image& image, const ColourProfile& from) {
    if (from.isSRGB) return;
    const auto sRGB = ColourProfileStore::instance().getSharedProfile(ColourProfileStore::sRGB);
    if (const auto transform = ColourTransform::get(from.profileData, sRGB->profileData))
        transform->convert(image.pixels(), image.pixels(), size_t(image.width()) * image.height());
}

wxString pageEntry(int number) {
    return wxString::Format("p%03d.jpg", number);
}

}  // namespace

// The shorter side is the one from the settings. With 420 there, an aspect of 0.5 gives 420 x 840
// and an aspect of 2 gives 840 x 420.
wxSize ThumbnailProcessor::thumbnailSize(double aspect) {
    const int side = shortestSide();
    if (aspect < 1) return {side, int(snapped(side / aspect, longSide))};
    return {int(snapped(side * aspect, longSide)), side};
}

PageProcessor::Answer ThumbnailProcessor::processRenderedPage(int index, const OvPage& page,
                                                              RenderedPage& rendered) {
    const bool isCoverSpread = index == 0 && m_context.product.isCoverWrapAround();
    Image thumbnail = isCoverSpread ? shrinkCover(rendered) : shrinkPage(index, rendered);
    convertToSRGB(thumbnail, m_context.getExportProfile());
    // After the conversion, which would otherwise change the colours of the texts as well.
    ThumbnailTextRenderer(m_context.document, index, thumbnail).drawTexts(page);
    m_context.progress.postPreview(thumbnail, index);
    if (!m_context.quick) store(thumbnail, index, isCoverSpread);
    return Answer::Continue;
}

// The trim begins one bleed inside the image. The size comes from page 1 for whichever page this
// is, so that the thumbnails of inner pages match.
Image ThumbnailProcessor::shrinkPage(int index, const RenderedPage& rendered) const {
    const OvRect trim = m_context.product.getFullPageRect(index), first = m_context.document.getPageRect(1);
    return rendered.scaleRegion({bleed, bleed, trim.w, trim.h}, thumbnailSize(first.w / first.h));
}

// With a cover of 420 x 297 mm, a spine of 10 mm and a height of 594, zoom is 2 and the spread 860
// pixels wide. The halves take 420 each, the second from 440 on, and the 20 pixels between them
// keep the cover's colour. As the halves are set against the outer edges, rounding only alters the
// width of the spine.
Image ThumbnailProcessor::shrinkCover(const RenderedPage& rendered) const {
    const OvRect full = m_context.product.getFullPageRect(0), first = m_context.document.getPageRect(1);
    const int height = first.w < first.h ? longSide : shortestSide();
    const double zoom = height / full.h;
    const double spine = m_context.document.getSpineWidth(0), half = full.w / 2;
    Image spread(int((full.w + spine) * zoom), height);
    spread.fill(m_context.getCoverColour());
    const wxSize size(roundHalfUp(half * zoom), height);
    drawLayer(spread, rendered.scaleRegion({bleed, bleed, half, full.h}, size), {0, 0});
    drawLayer(spread, rendered.scaleRegion({bleed + half, bleed, half, full.h}, size),
              {spread.width() - size.x, 0});
    return spread;
}

void ThumbnailProcessor::store(const Image& thumbnail, int index, bool isCoverSpread) {
    const DocType::Base& product = m_context.product;
    ExportArchive& archive = m_context.getArchive();
    const std::vector<uint8_t> jpeg = encodeJpeg(thumbnail, quality);
    if (isCoverSpread) {
        archive.addImage("c000.jpg", jpeg);
        const double zoom = thumbnail.height() / product.getFullPageRect(0).h;
        const OvRect front = product.getCoverNoFlapRectInFull();
        const auto side = [zoom](double length) {
            return int(snapped(snapped(length * zoom, longSide), shortSide));
        };
        // The front's place is given for a cover without a spine, so the spine is added here.
        wxRect part(int((front.x + m_context.document.getSpineWidth(0)) * zoom), int(front.y * zoom),
                    side(front.w), side(front.h));
        // A snapped side can reach a pixel beyond the thumbnail.
        part.Intersect(wxRect(0, 0, thumbnail.width(), thumbnail.height()));
        return archive.addImage(pageEntry(0), encodeJpeg(thumbnail, part, quality));
    }
    if (product.hasCover()) return archive.addImage(pageEntry(index), jpeg);

    // The back of the cover comes last, and the front also stands for the whole.
    const bool isBack = product.hasCoverAmongPages() && index == 1;
    // With 24 pages and the cover among them, index 1 becomes p024, index 2 both p001 and p000,
    // index 3 p002 and index 24 p023.
    const bool isFront = product.hasCoverAmongPages() && index == 2;
    archive.addImage(pageEntry(isBack ? m_context.document.getNrPages() : index - 1), jpeg);
    if (isFront) archive.addImage(pageEntry(0), jpeg);
}

}  // namespace Ov::Export
