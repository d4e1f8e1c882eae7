/*
 * Draws the whole cover part as soon as page 0 has been rendered: it saves the front once as a
 * JPEG and then writes a sheet for each cover part the product asks for. A CoverGeometry per part
 * says where image, spine, flaps and marks lie, and the draw methods only follow it. What is drawn
 * later lies over what came before, so the order of the calls matters. The codes of the parts are
 * collected on the way for a meta line, and the finished part is stored last.
 */
#include "engine/export/finalcoverdocument.h"

#include "engine/export/covertexts.h"
#include "engine/export/finalpagesdocument.h"
#include "engine/export/renderedpage.h"
#include "engine/image/jpegwriter.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/product/coverexportdata.h"
#include "engine/settings/appsettings.h"
#include "engine/values/rects.h"

namespace Ov::Export {
namespace {

/// The front with its bleed, without the strip of the spine and what else the image has.
OvRect frontRegion(const DocType::Base& product) {
    // The left edge comes from the page's place in the rendered image, the size from the format
    // with a bleed on either side.
    const OvRect page = product.getPageFormat().getPageSize();
    return {product.getPageRect(0).x, 0, page.w + 2 * bleed, page.h + 2 * bleed};
}

}  // namespace

PageProcessor::Answer FinalCoverDocument::processRenderedPage(int index, const OvPage& page,
                                                              RenderedPage& rendered) {
    // Other pages pass by; nothing here needs them.
    if (index != 0) return Answer::Continue;
    const DocType::Base& product = m_context.product;
    const OvRect front = frontRegion(product);
    const double aspect = front.w / front.h;

    // One image serves all parts; the lab has always got it in the size of this one.
    const double scale =
        CoverGeometry(m_context.document, {CoverPartType::DustJacket, CoverSize::A4}, aspect).scale;
    const wxRect pixels = rendered.toPixels(front);
    // Rounded up, so that no fraction of a pixel is lost: 1000 pixels at a scale of 0.7071 make
    // 708.
    const wxSize size(int(std::ceil(pixels.width * scale)), int(std::ceil(pixels.height * scale)));
    // Has to be set before the loop, since the parts draw this same file, each into its own
    // imageRect.
    m_coverImage =
        m_context.saveImageFile(encodeJpeg(rendered.scaleRegion(front, size), m_context.jpegQuality), true);

    wxString covers = "Covers = ";
    for (const CoverPartSpec& part :
         chooseCoverParts(product.getCoverExportCodes(), product.getPageFormat())) {
        const CoverGeometry geometry(m_context.document, part, aspect);
        beginPage(geometry.partRect);
        // The ground for all that follows. It is smaller than the sheet by the slug on each side,
        // which stays free of the colour.
        drawImage(getCoverColourImage(), grown(geometry.partRect, -slug));
        if (part.type == CoverPartType::SpiralFront || part.type == CoverPartType::SpiralBack)
            drawSpiralCoverPart(page, part, geometry);
        else
            drawRegularCoverPart(page, part, geometry);
        if (AppSettings::getInstance().getExportBarcodes()) drawCoverBarcode(familyOf(part.type), geometry);
        drawLabel(AppSettings::getInstance().getExporterTextStyle(),
                  part.getSizeLabel() + " (" + part.getExportCode() + ")", {10, geometry.partRect.h - 3.5});
        covers << part.getExportCode() << ",";
    }
    // Takes off the last comma: the codes A and B give "Covers = A,B".
    m_context.appendMetaLine(covers.RemoveLast());
    storePart(coverEntry);
    return Answer::Continue;
}

// From the bottom up: the image, the coloured areas that cover parts of it, then texts, logos and
// marks. The texts must come after the coloured areas, which could otherwise hide them.
void FinalCoverDocument::drawRegularCoverPart(const OvPage& cover, const CoverPartSpec& part,
                                              const CoverGeometry& geometry) {
    const CoverFamily family = familyOf(part.type);
    // The coloured block below begins 20 left of the spine and ends at the spine's right edge, or
    // 2 before it in the spiral family. A spine at 200 that is 10 wide is covered from 180 to 210,
    // or to 208.
    const OvRect& spine = geometry.spineRect;
    drawImage(m_coverImage, geometry.imageRect);
    if (geometry.stripRect) drawImage(getCoverColourImage(), *geometry.stripRect);
    // Hides the image's bleed beside the spine.
    drawImage(getCoverColourImage(),
              {spine.x - 20, spine.y + slug, spine.w + (family == CoverFamily::spiral ? 18 : 20),
               spine.h - 2 * slug});
    drawFrontCoverTexts(cover, geometry);
    // A part may have a spine without width, which has no room for a text.
    if (m_context.product.exportsSpineText(coverPartName(part.type)) && spine.w > 0)
        drawSpineText(spine, geometry.scale);
    drawLogos(family, geometry);
    drawCoverMarks(family, geometry);
}

void FinalCoverDocument::drawSpiralCoverPart(const OvPage& cover, const CoverPartSpec& part,
                                             const CoverGeometry& geometry) {
    if (part.type == CoverPartType::SpiralFront) {
        drawImage(m_coverImage, geometry.imageRect);
        drawFrontCoverTexts(cover, geometry);
    } else {
        const CoverExportData data = getExportData();
        const int row = data.logoPositions.onBackCover;
        drawBrandingImage(backCoverLogo, geometry.imageRect, Column::centre, row, geometry.logoScale, true);
        CopyrightTextStyle scaled = data.backCoverCopyrightText;
        // The fraction is cut off: size 9 at a scale of 0.75 gives 6. The unscaled style is handed
        // over as well, so the scaling works on a copy.
        scaled.size = int(scaled.size * geometry.logoScale);
        drawCopyrightBackground(data.backCoverCopyrightText, scaled, row, backCoverLogo, geometry.imageRect,
                                geometry.logoScale);
    }
    if (m_context.product.exportsSpineText(coverPartName(part.type)))
        drawSpineText(geometry.spineRect, geometry.scale);
    drawTrimOutline(geometry.partRect);
}

/// They count from the image, so that they stand on their photos on every kind of part.
void FinalCoverDocument::drawFrontCoverTexts(const OvPage& cover, const CoverGeometry& geometry) {
    // Boxes count from the margin's origin, the image from the outer edge of its bleed, so both
    // offsets are added before scaling. At a scale of 0.5, an origin at 10 and a box at 30 put the
    // words half of (bleed + 40) to the right of the image's edge.
    const Point origin = m_context.document.getMarginOrigin(0);
    for (const OvPageObject& object : cover.objects()) {
        if (!hasPrintedText(object)) continue;
        const OvRect box = object.getBoundingRect();
        drawWords(object,
                  {geometry.imageRect.x + (bleed + origin.x + box.x) * geometry.scale,
                   geometry.imageRect.y + (bleed + origin.y + box.y) * geometry.scale},
                  geometry.scale);
    }
}

void FinalCoverDocument::drawLogos(CoverFamily family, const CoverGeometry& geometry) {
    const CoverExportData data = getExportData();
    const LogoPositions& rows = data.logoPositions;
    const double scale = geometry.logoScale;
    if (family == CoverFamily::dustJacket) {
        drawBrandingImage("cover-flap-back.png", geometry.backFlapRect, Column::left, rows.onBackFlap, scale,
                          true);
        drawBrandingImage("cover-flap-front.png", geometry.frontFlapRect, Column::right, rows.onFrontFlap,
                          scale, true);
    }
    drawBrandingImage(backCoverLogo, geometry.backCoverRect, Column::centre, rows.onBackCover, scale, true);
    drawCopyrightBox(data.backCoverCopyrightText, rows.onBackCover, backCoverLogo, geometry.backCoverRect,
                     scale);
}

void FinalCoverDocument::drawCoverMarks(CoverFamily family, const CoverGeometry& geometry) {
    const OvRect& sheet = geometry.partRect;
    const OvRect& spine = geometry.spineRect;
    const double length = family == CoverFamily::hard ? 12 : markLength;
    if (family == CoverFamily::dustJacket || family == CoverFamily::hard) {
        // One mark at the top edge and one ending at the bottom edge: on a hard cover's sheet 300
        // high they start at 0 and 288.
        for (const double y : {0.0, sheet.h - length})
            drawMark({CoverMark::vertical, sheet.w / 2, y, length, markGrey});
    }
    if (family == CoverFamily::spiral || family == CoverFamily::spiralTopBottom)
        drawMarks(geometry.windowMarks);

    // This family has two separate pages on its sheet, each with an outline of its own, and takes
    // none of the marks further down.
    if (family == CoverFamily::spiralTopBottom) {
        // The vertical position is mirrored: a page 100 high at 20 on a sheet 300 high is outlined
        // at 180. It is grown by the slug because drawTrimOutline otherwise gets whole sheets,
        // slug included.
        for (const OvRect& page : {geometry.imageRect, geometry.backCoverRect})
            drawTrimOutline(grown({page.x, sheet.h - page.y - page.h, page.w, page.h}, slug));
        return;
    }
    drawTrimOutline(sheet);
    // The black pen comes second, so that its marks lie on top of the others.
    for (const Pen& pen : {underMarks, blackMarks}) {
        if (family == CoverFamily::spiral)
            drawSpiralCoverCropMarks(spine, pen);
        else
            drawAdditionalCoverCropMarks(spine, length, pen);
    }
    // Hard covers get a second set of marks, 10 outside the spine on both sides: for a spine at
    // 200 that is 12 wide, they belong to 190 and 222.
    if (family == CoverFamily::hard) {
        constexpr double hinge = 10;
        for (const Pen& pen : {Pen{markGrey, 1, Cap::square}, blackMarks})
            drawAdditionalCoverCropMarks({spine.x - hinge, spine.y, spine.w + 2 * hinge, spine.h}, length,
                                         pen);
    }
    drawMarks(geometry.marks);
}

// The cases narrow down from the top, so their order counts. A spiral back without the bottom
// position falls through to the common place at {7, 17}, and only hard covers reach the last two
// calls.
void FinalCoverDocument::drawCoverBarcode(CoverFamily family, const CoverGeometry& geometry) {
    const OvRect& sheet = geometry.partRect;
    constexpr double size = 28;
    if (family == CoverFamily::spiralFront) return;
    // Measured from the lower right corner, and smaller than elsewhere: on a sheet of 300 by 200
    // it stands at {251, 171}.
    if (family == CoverFamily::spiralBack && wantsBarcodeAtBottom())
        return drawBarcode(barcodeBlock, {sheet.w - 49, sheet.h - 29}, 24);
    if (family == CoverFamily::spiralTopBottom)
        return drawBarcode(barcodeBlock, {7, geometry.backCoverRect.y + 17}, size);
    if (family != CoverFamily::hard) return drawBarcode(barcodeBlock, {7, 17}, size);
    if (m_context.product.getPlcBarcodePosition() == int(PlcBarcodePosition::flushBottom))
        return drawBarcode(wideBarcodeBlock, {geometry.spineRect.x - 100, sheet.h - 10}, size);
    // A wider bleed moves it towards the corner: with a bleed of 3 it stands at {7, 12}.
    drawBarcode(barcodeBlock, {10 - geometry.bleed, 15 - geometry.bleed}, size);
}

}  // namespace Ov::Export
