// Barcodes in the PDFs, drawn bar by bar.
#include "engine/export/code39.h"
#include "engine/export/pdfdocument.h"
#include "engine/settings/appsettings.h"

namespace Ov::Export {

const PDFDocument::BarcodeLayout PDFDocument::barcodeBlock{OvRect(0, 0, 34, 14), {1.75, 7.5}, {1.75, 9.85}};
// The caption stands beside the bars here, not under them: the box spans 3 to 54 mm, the bars
// start at 4.75 and the caption at 35.
const PDFDocument::BarcodeLayout PDFDocument::wideBarcodeBlock{OvRect(3, 0, 51, 11), {4.75, 7.5}, {35, -0.5}};
const PDFDocument::BarcodeLayout PDFDocument::largeBarcodeBlock{
    OvRect(0, 0, 42, 20), {1.75, 11}, {1.75, 14.775}, 12};
// Without a box there is no white ground, and the bars aren't narrowed to fit.
const PDFDocument::BarcodeLayout PDFDocument::largeBarcode{std::nullopt, {4.75, 10.5}, {4.75, 14.775}, 12};

void PDFDocument::drawBarcode(const BarcodeLayout& layout, const Point& at, double size,
                              const wxString& text) {
    const AppSettings& settings = AppSettings::getInstance();
    if (layout.box)
        fillRect({at.x + layout.box->x, at.y + layout.box->y, layout.box->w, layout.box->h}, white, 1);

    const std::vector<Bar> bars = code39Bars(text);
    // The bars stand on the baseline as letters would. Size 28 makes them 19.6 points high and a
    // character up to 8.4 points wide.
    const double height = 0.7 * size, top = (at.y + layout.baseline.y) * pointsPerMm - height;
    double characterWidth = 0.3 * size, left = (at.x + layout.baseline.x) * pointsPerMm;
    if (layout.box && !bars.empty()) {  // a photo may lie around it
        const double length = bars.back().left + bars.back().width;
        // Bars and both quiet zones must fit into the box, of which 34 mm are 96.4 points. The
        // width is settled first, since the left edge below depends on it.
        characterWidth = std::min(characterWidth, layout.box->w * pointsPerMm / (length + 2 * quietZone));
        left = std::max(left, (at.x + layout.box->x) * pointsPerMm + quietZone * characterWidth);
    }
    std::vector<PdfCanvas::Box> boxes;
    for (const Bar& bar : bars)
        boxes.push_back({left + bar.left * characterWidth, top, bar.width * characterWidth, height});
    canvas().fillRects(boxes, paintOf(settings.getBarcodeColour()));

    TextStyleDef style = settings.getBarcodeCorrespondingTextStyle();
    // A size of 0 keeps the one from the settings.
    if (layout.captionSize > 0) style.size = layout.captionSize;
    drawText(style, text, {at.x + layout.caption.x, at.y + layout.caption.y}, 200, TextAlignment::left);
}

}  // namespace Ov::Export
