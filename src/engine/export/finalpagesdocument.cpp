/*
 * Writes the inner pages in the order begin, the pages, finish. For each printed page,
 * processRenderedPage saves the image and notes it under the page's index, and processPage later
 * looks it up there and draws the sheet over it. The derived classes decide on a blank opening
 * sheet, on the marks of a page and on what closes the part. Closing pages are worked out from the
 * number of pages written, so finish must come after the last processPage.
 */
#include "engine/export/finalpagesdocument.h"

#include "engine/core/experr.h"
#include "engine/export/renderedpage.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/product/coverexportdata.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov::Export {

using Answer = PageProcessor::Answer;

bool wantsBarcodeAtBottom() {
    const wxString code = AppSettings::getInstance().getSoftwareCode();
    return code == "ORT" || code == "TOT";
}

// ---- What books and cards share

bool FinalPagesDocument::isPrinted(int index) const {
    // Both page methods have to ask this: a page skipped by the first only would have no image in
    // the second, which throws.
    return index > 0 || m_context.product.exportsCoverInPages();
}

Answer FinalPagesDocument::begin() {
    // The swatch and blank sheets take the size of page 1.
    const OvRect sheet = m_context.getExportPageRect(1);
    beginPage(sheet);
    drawSwatchPage(sheet);
    if (opensWithBlankPage()) {
        beginPage(sheet);
        drawNote(translate("This page is intentionally blank"), {5, 10}, 200);
        drawFoldMarks(sheet, true);
        drawTrimOutline(sheet);
    }
    return Answer::Continue;
}

Answer FinalPagesDocument::processRenderedPage(int index, const OvPage&, RenderedPage& rendered) {
    if (!isPrinted(index)) return Answer::Continue;
    const OvRect& size = rendered.getPageRect();
    addRenderedPart(index, PartNumber::printPage, {rendered.saveScrambled(), {slug, slug, size.w, size.h}});
    return Answer::Continue;
}

Answer FinalPagesDocument::processPage(int index, const OvPage& page) {
    if (!isPrinted(index)) return Answer::Continue;
    const auto part = findRenderedPart(index, PartNumber::printPage);
    // Without its image a page must not be printed, so the export fails here.
    if (!part) throw ExpErr(149, 1);

    // A cover in two halves counts from its spine; a sheet always from its corner.
    const OvRect centred = m_context.getExportPageRect(index);
    // Only the size is kept, and the left edge is taken off the objects' origin instead: with
    // centred.x at -200 and an origin at 5, they start at 205 plus the sheet's margin.
    const OvRect sheet(0, 0, centred.w, centred.h);
    const Point origin = m_context.document.getMarginOrigin(index);
    beginPage(sheet);
    drawImage(part->file, part->rect);
    drawPageObjects(page, {origin.x - centred.x + sheetMargin, origin.y + sheetMargin});
    decoratePage(index, sheet);
    // The cover doesn't count, as the closing pages are reckoned from page 1 on.
    if (index > 0)
        ++m_exportedPageCount;
    else
        beginPage(sheet);  // the cover's reverse
    return Answer::Continue;
}

Answer FinalPagesDocument::finish() {
    // Must precede storePart, which hands over the part as it then stands.
    addClosingPages();
    storePart(pagesEntry);
    return Answer::Continue;
}

// ---- Books

std::vector<int> closingPageNumbers(const DocType::Base& product, int pageCount) {
    // Fills up to the minimum if the book is short of it by more than one page, otherwise to whole
    // leaves. With a minimum of 24, 20 pages get 21 to 24. Without a minimum, 21 pages get 22 to
    // 24, or 22 and 23 if page one is on the left.
    if (!product.appendsBackPages()) return {};
    const bool isShort = product.isMinMaxPageCountEnabled() && pageCount < product.getMinPageCount() - 1;
    const int last =
        isShort ? product.getMinPageCount() : pageCount + pageCount % 2 + (product.isPageOneOnLeft() ? 1 : 2);
    std::vector<int> numbers;
    for (int number = pageCount + 1; number <= last; ++number) numbers.push_back(number);
    // The swatch page alone comes before page one here, so one more page is needed for an even
    // sum: 1 + 20 + 5 for 20 pages and a minimum of 24. It repeats the last number.
    if (isShort && product.isPageOneOnLeft()) numbers.push_back(last);
    return numbers;
}

bool FinalBookDocument::opensWithBlankPage() const {
    return m_context.product.insertsBlankFirstPage() && !m_context.product.isPageOneOnLeft();
}

// Shared by designed and closing pages, so that they look alike. The cover, number 0, gets the
// marks without a number.
void FinalBookDocument::drawMarksAndTag(int number, const OvRect& sheet) {
    drawFoldMarks(sheet, m_context.product.isLeftPage(number));
    drawTrimOutline(sheet);
    if (number > 0) drawPlainText(wxString::Format("%d", number), 7, {sheet.w - 4, 3});
}

void FinalBookDocument::decoratePage(int index, const OvRect& sheet) {
    drawPageNumbers(index, {sheetMargin, sheetMargin});
    drawMarksAndTag(index, sheet);
    if (index > 0) return;
    if (const auto window = findCoverWindow(m_context.document)) drawCropMarks(sheet, *window);
}

void FinalBookDocument::addClosingPages() {
    const std::vector<int> numbers = closingPageNumbers(m_context.product, m_exportedPageCount);
    if (numbers.empty()) return;
    for (const int number : numbers) {
        const OvRect sheet = m_context.getExportPageRect(number);
        beginPage(sheet);
        drawMarksAndTag(number, sheet);
    }
    // Goes onto the closing page begun last. Without closing pages the method has returned
    // already, so it can't land on a designed page.
    decorateBackPage(m_context.getExportPageRect(1));
}

// ---- Cards

void FinalGiftCardDocument::decoratePage(int index, const OvRect& sheet) {
    // The even pages end at the fold: inside left, and the back.
    drawFoldMarks(sheet, index % 2 == 0);
    drawTrimOutline(sheet);
    if (index < 1) return;
    // A copy, so that the size set here doesn't reach the settings.
    TextStyleDef style = AppSettings::getInstance().getExporterTextStyle();
    style.size = 5.25;
    drawText(style, wxString::Format("%d", index), {sheet.w - 5, 0}, 100, TextAlignment::left);
}

void FinalGiftCardDocument::addClosingPages() {
    const AppSettings& settings = AppSettings::getInstance();
    const DocType::Base& product = m_context.product;
    if (!settings.getExportLogoAndBarcodePageInPreviewPDF(product.getTypeName())) {
        if (!product.hasBackPage()) addBackPage();
        return;
    }
    const OvRect sheet = m_context.getExportPageRect(1);
    if (settings.getShowBarcodeOnGiftCard()) drawBarcode(largeBarcodeBlock, {sheet.w - 52.2, 10}, 40);
    const CoverExportData data = getExportData();
    drawCopyrightBox(data.backPageCopyrightText, data.logoPositions.onBackPage, backCoverLogo, sheet, 1);
}

void FinalGiftCardDocument::addBackPage() {
    // Follows the last page written: after three pages it is 4, an even number, so decoratePage
    // gives it the fold marks of a back.
    const int number = m_exportedPageCount + 1;
    const OvRect sheet = m_context.getExportPageRect(number);
    beginPage(sheet);
    decoratePage(number, sheet);
    drawBarcode(largeBarcode,
                wantsBarcodeAtBottom() ? Point{sheet.w - 62, sheet.h - 35} : Point{sheet.w - 67, 10}, 40);
    drawBrandingImage(
        BrandingConfig::getInstance().hasOverrideFile(backCoverLogo) ? backCoverLogo : backPageLogo, sheet,
        Column::centre, getExportData().logoPositions.onBackPage, 1, false);
}

}  // namespace Ov::Export
