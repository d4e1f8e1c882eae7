/*
 * Draws pages, shapes and images into one PDF, taking millimetres and handing points to a
 * PdfCanvas. The first beginPage creates the canvas, the drawing methods reach it through
 * canvas(), and endDocument finishes and drops it. Colours of the document are converted on the
 * way, while those in a Pen go in as they stand. The workers' rendered parts wait in a map behind
 * a mutex until they are looked up by page and part.
 */
#include "engine/export/pdfdocument.h"

#include <wx/filename.h>

#include "engine/export/layers.h"
#include "engine/image/jpegwriter.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/product/record.h"
#include "engine/platform/utf8.h"
#include "engine/settings/appsettings.h"
#include "engine/text/pagetext.h"

namespace Ov::Export {
namespace {

// Unscoped, so that it compares with the plain int in which callers pass a row.
enum Row { top = 0, middle = 1, bottom = 2 };

// Takes only face and size from the style. The lines serve to measure the box; nothing is drawn
// from them.
std::vector<WrappedLine> wrapCopyright(const wxString& text, const CopyrightTextStyle& style, double width) {
    TextStyleDef font;
    font.face = style.face;
    font.size = style.size;
    return wrapPageText(text, font, width);
}

}  // namespace

// ---- Pages

PdfCanvas::Box PDFDocument::toPoints(const OvRect& rect) {
    // An inch of 25.4 mm is 72 points, so a width of 210 mm becomes about 595.3.
    return {rect.x * pointsPerMm, rect.y * pointsPerMm, rect.w * pointsPerMm, rect.h * pointsPerMm};
}

PdfCanvas::Paint PDFDocument::paintOf(const OvColour& colour) {
    // The alpha goes from 0..255 to 0..1: 51 becomes 0.2.
    return {{colour.r, colour.g, colour.b}, colour.a / 255.0};
}

PdfCanvas& PDFDocument::canvas() {
    if (!m_canvas) throw std::logic_error("no page has been begun");
    return *m_canvas;
}

void PDFDocument::beginPage(const OvRect& rect) {
    m_context.checkCancel();
    // The output is asked for only here, so an export without pages never opens it.
    if (!m_canvas) {
        const OvDoc& document = m_context.document;
        // An untitled book gets the name of its file, without folder and extension.
        const wxString title =
            document.bookTitle.empty() ? wxFileName(document.getFilePath()).GetName() : document.bookTitle;
        m_canvas = std::make_unique<PdfCanvas>(getOutputStream(), toUtf8(title), "Orvela Pro");
        // The callback holds this object, which is fine as the canvas is its own member and goes
        // first.
        m_canvas->convertLetters([this](std::span<uint32_t> pixels) { m_context.convertPixels(pixels); });
    }
    m_canvas->beginPage(rect.w * pointsPerMm, rect.h * pointsPerMm);
    // Keeps the position too, for getPageRect, though the canvas got only the size.
    m_pageRect = rect;
}

bool PDFDocument::endDocument() {
    if (!m_canvas) return false;
    m_canvas->finish();
    // From here on canvas() throws again, so nothing can be drawn into the finished PDF.
    m_canvas.reset();
    return true;
}

CoverExportData PDFDocument::getExportData() const {
    return m_context.product.getProductRecord()->exportData;
}

// ---- Shapes

void PDFDocument::drawLine(const Point& from, const Point& to, const Pen& pen) {
    PdfCanvas::Paint paint = paintOf(pen.colour);
    paint.lineWidth = pen.width * pointsPerMm;
    paint.cap = pen.cap;
    canvas().drawLine(from.x * pointsPerMm, from.y * pointsPerMm, to.x * pointsPerMm, to.y * pointsPerMm,
                      paint);
}

void PDFDocument::drawLine(double x1, double y1, double x2, double y2, const OvColour& colour,
                           double points) {
    constexpr double hairline = 0.1;  // a line without width would vanish here, and doesn't on the screen
    // A Pen's width is in millimetres, hence the division; the other drawLine multiplies it back
    // to points.
    drawLine({x1, y1}, {x2, y2},
             {m_context.convertColour(colour), std::max(points, hairline) / pointsPerMm, Cap::butt});
}

void PDFDocument::fillRect(const OvRect& rect, const OvColour& colour, double opacity) {
    PdfCanvas::Paint paint = paintOf(m_context.convertColour(colour));
    // An opacity below 1 replaces the colour's own alpha and isn't multiplied with it: alpha 51
    // stays 0.2 at opacity 1, but becomes 0.5 at opacity 0.5.
    if (opacity < 1) paint.opacity = opacity;
    canvas().fillRect(toPoints(rect), paint);
}

void PDFDocument::fillWithCoverColour(const OvRect& rect) {
    fillRect(rect, m_context.document.coverColour, 1);
}

// ---- Images

void PDFDocument::drawImage(const ImageFile& file, const OvRect& rect) {
    if (!file.path.empty())
        canvas().drawJpeg(m_context.readImageFile(file), toUtf8(file.path), toPoints(rect));
}

void PDFDocument::drawJpeg(std::vector<uint8_t> jpeg, const OvRect& rect) {
    // No two of these images get the same name: the counter gives 1, 2, 3 and so on.
    canvas().drawJpeg(std::move(jpeg), std::to_string(++m_unnamedImages), toPoints(rect));
}

const ImageFile& PDFDocument::getCoverColourImage() {
    // Made at the first call and kept; the path tells whether it exists. One plain square is
    // enough, as drawImage stretches it to any rectangle.
    if (m_coverColourImage.path.empty()) {
        Image image(500, 500);
        image.fill(m_context.getCoverColour());
        // In the quality of the cover's image, or the two would round the colour differently where they meet.
        m_coverColourImage = m_context.saveImageFile(encodeJpeg(image, m_context.jpegQuality), true);
    }
    return m_coverColourImage;
}

void PDFDocument::drawBrandingImage(const wxString& name, const OvRect& area, Column column, int row,
                                    double scale, bool onCoverColour) {
    const Image picture = m_context.loadBrandingPicture(name);
    if (!picture.isOk()) return;
    // JPEG has no transparency, so the picture is laid on the colour that will surround it.
    Image flat(picture.width(), picture.height());
    flat.fill(onCoverColour ? m_context.getCoverColour() : white);
    drawLayer(flat, picture, {});

    const double width = picture.width() * mmPerPixel * scale, height = picture.height() * mmPerPixel * scale;
    // A side of 0 makes the area a mere point or line in that direction: no room is shared out,
    // and the picture starts at the area's edge.
    const double roomBeside = area.w == 0 ? 0 : area.w - width, roomBelow = area.h == 0 ? 0 : area.h - height;
    constexpr double belowTop = 2;
    // A picture of 300 pixels is 25.4 mm wide at scale 1. In an area of 210 mm that leaves 184.6,
    // and the centre column starts at 92.3.
    const double x = column == Column::left ? 0 : column == Column::centre ? roomBeside / 2 : roomBeside;
    const double y = row == top ? belowTop : row == middle ? roomBelow / 2 : roomBelow;
    drawJpeg(encodeJpeg(flat, m_context.jpegQuality), {area.x + x, area.y + y, width, height});
}

void PDFDocument::drawCopyrightBox(const CopyrightTextStyle& style, int row, const wxString& logo,
                                   const OvRect& area, double scale) {
    // One style for both: the text that sets the place is also the text that sets the size.
    drawCopyrightBackground(style, style, row, logo, area, scale);
}

// The first style decides whether there is a box and where it starts, the second how large it is.
void PDFDocument::drawCopyrightBackground(const CopyrightTextStyle& style, const CopyrightTextStyle& setIn,
                                          int row, const wxString& logo, const OvRect& area, double scale) {
    if (!style.enabled) return;
    const wxString text = m_context.document.collectPackageCopyrights("\n");
    const Image picture = text.empty() ? Image() : m_context.loadBrandingPicture(logo);
    if (!picture.isOk()) return;

    const double logoHeight = picture.height() * mmPerPixel * scale;
    const double distance =
        scale * AppSettings::getInstance().getCopyrightTextToLogoDistance(m_context.product.getTypeName());
    // Below a logo in the top row. With an area 200 high, a logo of 20, a distance of 5 and a text
    // of 10, the box starts at 25, in the middle row at 115, and in the bottom row at 165, above
    // the logo.
    double y = logoHeight + distance;
    if (row == middle) y = (area.h + logoHeight) / 2 + distance;
    if (row == bottom)
        y = area.h - logoHeight - distance - totalLineHeight(wrapCopyright(text, style, area.w));

    const auto lines = wrapCopyright(text, setIn, area.w);
    double width = 0;
    for (const WrappedLine& line : lines) {
        if (line.widthMm > width) width = line.widthMm + 4;
    }
    // Centred across the area, and light enough to let the ground show through.
    fillRect({area.x + (area.w - width) / 2, area.y + y, width, totalLineHeight(lines)}, white, 0.68);
}

void PDFDocument::decorateBackPage(const OvRect& sheet) {
    const AppSettings& settings = AppSettings::getInstance();
    const CoverExportData data = getExportData();
    const int row = data.logoPositions.onBackPage;
    // The block is 34 by 14 mm, so it ends 33 mm from the sheet's right edge and 11 mm above its
    // bottom.
    if (settings.getExportBarcodes())
        drawBarcode(barcodeBlock, {sheet.x + sheet.w - 67, sheet.y + sheet.h - 25}, 28);
    if (settings.getLogoOnLastPage()) drawBrandingImage(backPageLogo, sheet, Column::centre, row, 1, false);
    drawCopyrightBox(data.backPageCopyrightText, row, backPageLogo, sheet, 1);
}

// ---- What the workers have rendered

void PDFDocument::addRenderedPart(int page, PartNumber number, const RenderedPart& part) {
    // Workers can add parts while the drawing thread looks for others, so both methods lock.
    const std::lock_guard lock(m_partsMutex);
    // A second part with the same page and number replaces the first.
    m_parts[{page, number}] = part;
}

std::optional<PDFDocument::RenderedPart> PDFDocument::findRenderedPart(int page, PartNumber number) const {
    const std::lock_guard lock(m_partsMutex);
    const auto found = m_parts.find({page, number});
    if (found == m_parts.end()) return {};
    // A copy, made while the lock is held, so the caller can use it after the map has changed.
    return found->second;
}

}  // namespace Ov::Export
