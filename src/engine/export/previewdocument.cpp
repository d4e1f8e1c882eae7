/*
 * Makes the proof PDF: each page is an image with the texts and shapes drawn over it. On the
 * workers, processRenderedPage puts the watermark on a rendered page and stores it as a part;
 * later processPage, on the calling thread, finds the part by its index and draws the rest on top.
 * begin must come first, since it opens the target and loads the watermark. The pages grow in a
 * temporary file, to which finish adds the closing ones before writeProof copies it into the
 * proof.
 */
#include "engine/export/previewdocument.h"

#include <wx/filefn.h>

#include <cerrno>
#include <numbers>

#include "engine/core/exceptiontext.h"
#include "engine/core/experr.h"
#include "engine/export/covertexts.h"
#include "engine/export/finalpagesdocument.h"
#include "engine/export/layers.h"
#include "engine/export/renderedpage.h"
#include "engine/image/colourprofile.h"
#include "engine/image/jpegwriter.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/product/coverexportdata.h"
#include "engine/platform/pdfviewing.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/values/rects.h"

namespace Ov::Export {
namespace {

using Answer = PageProcessor::Answer;

/// Images end at whole points within a page. So it's written larger by this, and cut in the proof.
constexpr double cutAway = 1;

// At least one pixel each way, so that a strong reduction can't leave an empty image.
wxSize scaledSize(const Image& image, double factor) {
    return {std::max(1, roundHalfUp(image.width() * factor)),
            std::max(1, roundHalfUp(image.height() * factor))};
}

/// A sheet as it lies around a page of the proof.
OvRect aroundTrim(const OvRect& sheet) {
    // A proof page has its origin at the corner of the trimmed page, so the sheet starts at
    // negative coordinates.
    return {-sheetMargin, -sheetMargin, sheet.w, sheet.h};
}

}  // namespace

// ---- The file

Answer PreviewDocument::begin() {
    const StagedFile& proof = m_context.proofFile;
    try {
        // A folder in the place of the file gets the same message as a file that can't be opened.
        if (wxDirExists(proof.getPath())) throw FileFailure(proof.getPath(), EISDIR);
        // Opened before any page is rendered, so a target that can't be written ends the export
        // early.
        m_proof = std::make_unique<OutputFile>(proof.getDraftPath(), proof.getPath());
    } catch (const FileFailure& failure) {
        throw ExpErr(141, 1, 0,
                     translate("Couldn't export file %s. Check that a previously exported Proof PDF is not "
                               "currently open for viewing.\nError code: %d",
                               proof.getPath(), failure.code) +
                         "\n" + failure.text());
    }
    // Loaded before the workers start, which then only read it.
    m_watermark = m_context.loadBrandingPicture("preview.png");
    return Answer::Continue;
}

PdfCanvas::Write PreviewDocument::getOutputStream() {
    m_pagesPath = m_context.tempFiles.newTempFile();
    m_pages = std::make_unique<OutputFile>(m_pagesPath);
    return [this](std::span<const uint8_t> bytes) { m_pages->write(bytes); };
}

void PreviewDocument::writeProof() {
    if (m_pagesWritten == 0) beginInnerPage(1);  // a PDF needs one
    // The end of the document still goes through m_pages, so this comes before closing it, and the
    // copy reads the file only once it is closed.
    endDocument();
    m_pages->close();
    copyPdfForViewing(m_pagesPath,
                      {.twoPageRight = m_context.product.usesPdfTwoPageView(),
                       .rgbProfile = m_context.getExportProfile().profileData,
                       .cutAway = cutAway * pointsPerMm},
                      [this](std::span<const uint8_t> bytes) {
                          // Asked for each piece, so a long copy can be cancelled. An exception
                          // from here skips the close below.
                          m_context.checkCancel();
                          m_proof->write(bytes);
                      });
    m_proof->close(true);
}

// ---- The images, on the workers

void PreviewDocument::applyWatermark(Image& image, const wxRect& area) {
    if (!m_watermark.isOk()) return;
    // The tighter limit wins and keeps the proportions. In an area of 1000 x 800, a mark of 500 x
    // 100 could grow by 1.5 in width and 1.6 in height, so it becomes 750 x 150.
    const wxSize size = scaledSize(m_watermark, std::min(0.75 * area.width / m_watermark.width(),
                                                         0.2 * area.height / m_watermark.height()));
    std::shared_ptr<const Image> mark;
    {
        // Workers share the scaled mark. Resampling under the lock lets one do the work while
        // others of the same size wait for it.
        const std::lock_guard lock(m_watermarkMutex);
        if (!m_scaledWatermark || wxSize(m_scaledWatermark->width(), m_scaledWatermark->height()) != size)
            m_scaledWatermark = std::make_shared<Image>(resample(m_watermark, size.x, size.y));
        // This copy of the pointer keeps the mark alive while it is drawn without the lock, even
        // if another worker replaces it with one of another size.
        mark = m_scaledWatermark;
    }
    drawLayer(image, *mark, {area.x + (area.width - size.x) / 2, area.y + (area.height - size.y) / 2});
}

void PreviewDocument::saveCoverHalves(RenderedPage& rendered) {
    const OvRect full = m_context.product.getFullPageRect(0);
    for (const int page : {0, -1}) {
        const OvRect half = m_context.product.getPageRect(page);
        // The page rectangles start at the trim, the rendered image one bleed before it.
        const OvRect region(half.x + bleed, half.y + bleed, half.w, half.h);
        applyWatermark(rendered.changeImage(), rendered.toPixels(region));
        // With its bleed at three sides, and none at the spine.
        const OvRect image(region.x - (page == 0 ? 0 : bleed), half.y, half.w + bleed, half.h + 2 * bleed);
        // The rendered cover has no room for the spine, so the front moves over by its width. With
        // halves of 200, a bleed of 3 and a full page that starts at 0, the front is cut out at
        // 203, and a spine of 10 puts it at 210.
        const double spine = page == 0 ? m_context.document.getSpineWidth(0) : 0;
        addRenderedPart(0, page == 0 ? PartNumber::frontCover : PartNumber::backCover,
                        {rendered.saveRegion(image, false),
                         {image.x - bleed - full.x + spine, image.y - bleed - full.y, image.w, image.h}});
    }
}

Answer PreviewDocument::processRenderedPage(int index, const OvPage&, RenderedPage& rendered) {
    // A wrapped cover is stored as two parts because the spine comes between them; any other page
    // is one.
    if (index == 0 && m_context.product.isCoverWrapAround()) {
        saveCoverHalves(rendered);
    } else {
        const OvRect size = rendered.getPageRect();
        OvRect shown = size;
        // Where a window shows only part of the page, the watermark is centred in that part.
        if (const auto window = findPageWindow(m_context.document, index))
            shown = {bleed + window->x, bleed + window->y, window->w, window->h};
        applyWatermark(rendered.changeImage(), rendered.toPixels(shown));
        addRenderedPart(index, PartNumber::proofPage,
                        {rendered.saveScrambled(), {-bleed - getShift(index), -bleed, size.w, size.h}});
    }
    return Answer::Continue;
}

// ---- The pages

double PreviewDocument::getHiddenWidth(int index) const {
    const bool isBoundAtSide = m_context.product.getPageFormat().bindingEdge == 1;
    // Whole millimetres only: an overlap of 4.7 hides 4. Covers hide nothing.
    return index > 0 && isBoundAtSide ? std::trunc(m_context.product.getSpanPagesOverlap()) : 0;
}

double PreviewDocument::getShift(int index) const {
    // A right page loses its strip at the left, so its content moves there; a left page is merely
    // narrower. With 4 hidden of 210, both are 206 wide, and the right one starts at -4.
    return m_context.document.isRightPage(index) ? getHiddenWidth(index) : 0;
}

void PreviewDocument::beginProofPage(double width, double height) {
    // Pages have to begin here, as writeProof cuts the same amount from them: 206 mm is written as
    // 207.
    beginPage({0, 0, width + cutAway, height + cutAway});
}

void PreviewDocument::beginInnerPage(int index) {
    const OvRect full = m_context.product.getFullPageRect(index);
    beginProofPage(full.w - getHiddenWidth(index), full.h);
}

Answer PreviewDocument::processPage(int index, const OvPage& page) {
    const DocType::Base& product = m_context.product;
    if (index > 0) {
        beginInnerPage(index);
    } else {
        const OvRect full = product.getFullPageRect(0);
        beginProofPage(full.w + m_context.document.getSpineWidth(0), full.h);
    }
    // Only a cover stored as halves has no such part, and drawCover puts it together. Texts follow
    // the image, or it would hide them.
    if (const auto part = findRenderedPart(index, PartNumber::proofPage)) {
        drawImage(part->file, part->rect);
        drawVectorContent(index, page);
    } else if (index == 0) {
        drawCover(page);
    }
    // After the content, so that whatever sticks out of the window is covered too.
    drawAroundWindow(index);
    // It stands where the inside of the cover would, so that viewers show the spreads as they are.
    if (index == 0 && !product.isPageOneOnLeft() && product.insertsBlankFirstPage())
        drawProofInstructionsPage();
    ++m_pagesWritten;
    return Answer::Continue;
}

void PreviewDocument::drawCover(const OvPage& page) {
    const DocType::Base& product = m_context.product;
    const OvRect back = product.getPageRect(-1), backNoFlap = product.getPageRectNoFlap(-1);
    // A little under both halves, or viewers let the paper shine through where they meet.
    drawImage(getCoverColourImage(), {back.w - 1, 0, m_context.document.getSpineWidth(0) + 2, back.h});
    // The halves lie over the coloured strip and under the texts, so the order of these steps
    // matters.
    for (const PartNumber half : {PartNumber::backCover, PartNumber::frontCover}) {
        if (const auto part = findRenderedPart(0, half)) drawImage(part->file, part->rect);
    }
    drawVectorContent(0, page);
    if (product.hasCoverBarcodes()) {
        constexpr int middle = 1;
        const OvRect full = product.getFullPageRectRelative(-1), place = product.getBarcodes().front().rect;
        drawBrandingImage("barcode.png", {place.x - full.x, place.y - full.y, 0, 0}, Column::left, middle, 1,
                          false);
    }

    const CoverExportData data = getExportData();
    // Size 1 enlarges the logo by 1.41 each way, which doubles its area.
    const double scale = AppSettings::getInstance().getCoverLogoScale(product.getTypeName()) *
                         (product.getPageFormat().size == 1 ? std::numbers::sqrt2 : 1);
    // The flap is at the outer left of the back, so the box starts after it: at 80 for a back of
    // 290 that is 210 without its flap.
    drawCopyrightBox(data.backCoverCopyrightText, data.logoPositions.onBackCover, backCoverLogo,
                     {back.w - backNoFlap.w, 0, backNoFlap.w, backNoFlap.h}, scale);
}

void PreviewDocument::drawVectorContent(int index, const OvPage& page) {
    const OvDoc& document = m_context.document;
    const DocType::Base& product = m_context.product;
    const OvRect full = product.getFullPageRectRelative(index);
    // The spine of a flat cover lies beside it, and moves nothing.
    const bool hasSpineBetween = index == 0 && product.isCoverWrapAround() && product.hasSpineInCoverSpread();
    for (const OvPageObject& designed : page.objects()) {
        // An object outside the text pass isn't drawn itself: the document's spine text takes its
        // turn in the stacking order.
        if (!designed.isDrawnInTextPass()) {
            drawSpineTextCentred();
            continue;
        }
        // Snapping works on a copy, since workers may be rendering from the same document at this
        // moment.
        const auto object = designed.cloneSnappedToPage(index, document.getMarginOrigin(index),
                                                        product.getAutoCropNearSpine());
        // Only texts on the front make room for the spine; those on the back keep their place.
        const double spine =
            hasSpineBetween && isTextOnFront(*object, document) ? document.getSpineWidth(0) : 0;
        // The shift has to equal that of the image in processRenderedPage, or texts and pictures
        // would part.
        object->drawToPdf(*this, {spine - full.x - getShift(index), -full.y});
    }
    drawPageNumbers(index, {-getShift(index), 0});
}

void PreviewDocument::drawAroundWindow(int index) {
    const std::optional<OvRect> window = findPageWindow(m_context.document, index);
    if (!window) return;
    for (const OvRect& strip : stripsBeside(*window, getPageRect()))
        fillRect(strip, m_context.product.getMaskColour(), 1);
}

void PreviewDocument::drawProofInstructionsPage() {
    const OvRect first = m_context.document.getPageRect(1);
    const OvRect page(0, 0, first.w - m_context.product.getSpanPagesOverlap(), first.h);
    beginProofPage(page.w, page.h);
    const Image picture = m_context.loadBrandingPicture("proof-pdf-instructions.jpg");
    // The page has already begun, so the spreads stay in step with or without the picture.
    if (!picture.isOk()) return drawNote(translate("This page is intentionally blank"), {5, 5});

    std::vector<uint8_t> jpeg;
    try {
        jpeg = encodeJpeg(picture, 92);
    } catch (const std::runtime_error& failure) {
        throw ExpErr(143, 1, 0, textOf(failure));
    }
    // The picture is shrunk to fit but not enlarged beyond mmPerPixel. On a page of 200 x 200, one
    // of 3000 x 1500 pixels is at most 200 x 100, with 50 left above and below.
    const double scale = std::min({mmPerPixel, page.w / picture.width(), page.h / picture.height()});
    const double width = picture.width() * scale, height = picture.height() * scale;
    drawJpeg(std::move(jpeg), {(page.w - width) / 2, (page.h - height) / 2, width, height});
}

// ---- The end

Answer PreviewDocument::finish() {
    const DocType::Base& product = m_context.product;
    if (AppSettings::getInstance().getExportLogoAndBarcodePageInPreviewPDF(product.getTypeName())) {
        // A back that is among the designed pages gets its marks on the page drawn last, without a
        // new one. Otherwise one page is added, or the closing pages that the product asks for.
        if (product.hasBackPage() && m_pagesWritten > 0)
            decorateCardBack();
        else if (product.isCard() || !product.appendsBackPages())
            addBackPage();
        else
            addClosingPages();
    }
    writeProof();
    return Answer::Continue;
}

void PreviewDocument::addClosingPages() {
    OvRect sheet = aroundTrim(m_context.getExportPageRect(1));
    for (const int number : closingPageNumbers(m_context.product, m_context.document.getNrPages())) {
        beginInnerPage(number);
        // Set anew for each page, as left and right pages shift differently. After the loop it
        // fits the last one, which is the page that gets decorated.
        sheet.x = -sheetMargin - getShift(number);
    }
    decorateBackPage(sheet);
}

void PreviewDocument::decorateCardBack() {
    const OvRect sheet = m_context.getExportPageRect(4);
    if (AppSettings::getInstance().getShowBarcodeOnGiftCard())
        drawBarcode(largeBarcodeBlock, {sheet.w - 57.2, 5}, 40);
    const CoverExportData data = getExportData();
    drawCopyrightBox(data.backPageCopyrightText, data.logoPositions.onBackPage, backCoverLogo,
                     aroundTrim(sheet), 1);
}

void PreviewDocument::addBackPage() {
    const DocType::Base& product = m_context.product;
    const OvRect page = m_context.document.getPageRect(1), sheet = m_context.getExportPageRect(1);
    beginProofPage(page.w, page.h);
    // Reaches over the trim by the bleed, so that no white edge is left.
    if (!product.hasInnerPages()) drawImage(getCoverColourImage(), grown(page, bleed));
    // Measured from the right and bottom of the sheet: at a width of 300, the block starts at 228
    // with inner pages and at 246 without.
    if (AppSettings::getInstance().getExportBarcodes())
        drawBarcode(barcodeBlock, {sheet.w - (product.hasInnerPages() ? 72 : 54), sheet.h - 34}, 24);

    const CoverExportData data = getExportData();
    const bool isCover = !product.appendsBackPages();
    const char* logo = isCover ? backCoverLogo : backPageLogo;
    const int row = isCover ? data.logoPositions.onBackCover : data.logoPositions.onBackPage;
    drawBrandingImage(logo, aroundTrim(sheet), Column::centre, row, 1, isCover);
    drawCopyrightBox(isCover ? data.backCoverCopyrightText : data.backPageCopyrightText, row, logo,
                     aroundTrim(sheet), 1);
}

}  // namespace Ov::Export
