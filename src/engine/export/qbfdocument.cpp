/*
 * Writes a PDF through a cipher into a temporary file and then moves it into the Master File as a
 * part. The base class asks for the output stream and sends its bytes there; storePart ends the
 * document, then the stream, and then hands the file over. The rest draws page objects and the
 * swatch page, by which the lab checks colours and identifies the job.
 */
#include "engine/export/qbfdocument.h"

#include "engine/core/exceptiontext.h"
#include "engine/core/experr.h"
#include "engine/image/brandingimage.h"
#include "engine/image/jpegwriter.h"
#include "engine/image/magickimage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/settings/appsettings.h"

namespace Ov::Export {
namespace {

/// Its numbers are what the press is measured against: they are neither converted nor blurred.
std::vector<uint8_t> encodeSwatch(MagickImage& swatch) {
    constexpr int quality = 100;
    if (swatch.colorSpace() != Magick::CMYKColorspace) return encodeJpeg(Image(swatch), quality);
    // Four bytes for each pixel, one per ink: 100 by 50 pixels take 20000. The inks go to the
    // encoder without passing through RGB.
    std::vector<uint8_t> inks(swatch.columns() * swatch.rows() * 4);
    swatch.Magick::Image::write(0, 0, swatch.columns(), swatch.rows(), "CMYK", Magick::CharPixel,
                                inks.data());
    return encodeCmykJpeg(inks.data(), int(swatch.columns()), int(swatch.rows()), quality);
}

}  // namespace

PdfCanvas::Write QBFDocument::getOutputStream() {
    m_partPath = m_context.tempFiles.newTempFile();
    m_stream = ExportArchive::createPartStream(m_partPath);
    // The callback uses the member, so the stream has to stay until endDocument has written its
    // last bytes.
    return [this](std::span<const uint8_t> bytes) { m_stream->write(bytes); };
}

void QBFDocument::storePart(const wxString& entryName) {
    // As when the product names no cover that the partner offers.
    if (!endDocument()) throw ExpErr(131, 1, 0, entryName + " not exported correctly");
    // The last enciphered block is written only now, so the file must not be added before this.
    m_stream->finish();
    // The exchange leaves the member empty, so the path is handed over once.
    m_context.getArchive().addFile(std::exchange(m_partPath, {}), entryName,
                                   [this] { m_context.checkCancel(); });
}

void QBFDocument::drawPageObjects(const OvPage& page, const Point& offset) {
    for (const OvPageObject& object : page.objects()) object.drawToPdf(*this, offset);
}

double QBFDocument::drawSwatchImage(const wxString& name, double mostWidth, double top) {
    MagickImage swatch;
    if (!loadBrandingImage(name, swatch)) throw ExpErr(107, 1, 0, name);
    // A swatch is shrunk to fit but never enlarged, and keeps its proportions: 200 by 100 pixels
    // limited to a width of 50 become 25 high. The height is answered even when the swatch is left
    // out.
    const double width = std::min(double(swatch.columns()) * mmPerPixel, mostWidth);
    const double height = width * double(swatch.rows()) / double(swatch.columns());
    // The lab then puts in its own.
    if (swatch.colorSpace() == Magick::CMYKColorspace &&
        AppSettings::getInstance().getExportCMYKSwatchProperly())
        return height;

    std::vector<uint8_t> jpeg;
    try {
        jpeg = encodeSwatch(swatch);
    } catch (const std::exception& failure) {
        throw ExpErr(107, 2, 0, textOf(failure));
    }
    drawJpeg(std::move(jpeg), {sheetMargin, top, width, height});
    return height;
}

void QBFDocument::drawSwatchPage(const OvRect& sheet) {
    constexpr double top = 7, gap = 3;
    const double width = sheet.w - 2 * sheetMargin;
    // The second swatch is placed below the first: if that is 40 high, it starts at 7 + 40 + 3 =
    // 50.
    const double height = drawSwatchImage("swatch-rgb.jpg", width, top);
    drawSwatchImage("swatch-cmyk.tif", width, top + height + gap);

    drawNote("Book title: " + m_context.document.bookTitle + "\nUnique ID: " + m_context.getUniqueId(),
             {10, sheet.h - 17});
    drawNote("Do not bind this page, return it with the completed job", {0, sheet.y + sheet.h - 13}, sheet.w,
             TextAlignment::centre);
    if (AppSettings::getInstance().getExportBarcodes())
        drawBarcode(barcodeBlock, {sheet.w - 47, sheet.h - 20}, 28);
    drawTrimOutline(sheet);
    drawFoldMarks(sheet, true);
}

}  // namespace Ov::Export
