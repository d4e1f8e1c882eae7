// Texts in the PDFs: they break into the lines that the screen shows, and stay texts.
#include "engine/export/pdfdocument.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagenumber.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/objects/textink.h"
#include "engine/settings/appsettings.h"
#include "engine/text/pagetext.h"

namespace Ov::Export {
namespace {

// The factor goes onto the font and not into the style, so callers can still wrap with the
// unscaled style.
Font drawnFont(const TextStyleDef& style, double scale) {
    Font font = style.toOvFont();
    font.pointSize *= drawnTextScale * scale;
    return font;
}

double inPoints(double pixels) {
    return pixels / TextLayout::pixelsPerPoint;
}

/// How much of the room beside a line lies before it.
double shareBefore(TextAlignment alignment) {
    // A centred line with 10 points of room starts 5 points in; one that is neither left nor
    // centred starts all 10 in.
    return alignment == TextAlignment::left ? 0 : alignment == TextAlignment::centre ? 0.5 : 1;
}

// Only ASCII is covered: an accented capital such as É counts as low.
bool isTall(wchar_t letter) {
    return (letter >= '!' && letter <= '\'') || (letter >= '/' && letter <= '9') ||
           (letter >= '?' && letter <= '^') || wxString("`bdfhiklt{|}").Contains(letter);
}

/// From the middle of a line's letters to its baseline, in parts of the font's ascent.
double spineTextCentreOffset(const wxString& text) {
    const bool hasTall = std::ranges::any_of(text.ToStdWstring(), isTall);
    const bool hasDescender = text.find_first_of("gpqy") != wxString::npos;
    // Letters of both kinds, or of neither, give 1/4, as in "Holiday" or "sun". Tall ones alone
    // raise the middle to 3/8, as in "2024", and descenders alone lower it to 1/8, as in "egg".
    return hasTall == hasDescender ? 1.0 / 4 : hasTall ? 3.0 / 8 : 1.0 / 8;
}

struct SpineLine {
    wxString text;
    TextStyleDef style;
};

// Empty when the document has no spine text, when that text is empty, or when no style fits the
// width. Callers then draw nothing.
std::optional<SpineLine> fitSpineLine(const OvDoc& document, double spineWidth, double coverScale = 1) {
    const PageObjects::SpineText* object = document.getSpineText();
    if (!object || object->getText().empty()) return {};
    const auto style = object->fitStyle(spineWidth, coverScale);
    if (!style) return {};
    return SpineLine{cleanForLayout(object->getText(), true), *style};
}

}  // namespace

void PDFDocument::drawText(const TextStyleDef& style, const wxString& text, const Point& topLeft,
                           double width, TextAlignment alignment) {
    drawScaledText({text, style}, topLeft, width, alignment, 1);
}

void PDFDocument::drawWords(const OvPageObject& text, const Point& topLeft, double scale) {
    drawScaledText(getDrawnText(text), topLeft, text.getBoundingRect().w, text.getTextAlignment(), scale);
}

void PDFDocument::drawScaledText(const DrawnText& text, const Point& topLeft, double width,
                                 TextAlignment alignment, double scale) {
    const auto& [words, style] = text;
    // The negated comparison also turns away a size that is not a number.
    if (words.empty() || !(style.size > 0)) return;
    const Font font = drawnFont(style, scale);
    const PdfCanvas::Paint paint = paintOf(m_context.convertColour(style.colour));
    // The canvas wants baselines, so the first line lies one ascent below the top edge.
    double baseline = topLeft.y * pointsPerMm + font.getAscent();
    // Wrapping uses the unscaled style and width, so the lines break at the same words at any
    // scale. The scale comes in afterwards, through the font, the room and the line heights.
    for (const WrappedLine& line : wrapPageText(words, style, width)) {
        // A blank line draws nothing, but still moves the baseline down below.
        if (line.text.find_first_not_of("\n\r\t ") != wxString::npos) {
            // In points. It turns negative when a line is wider than its box: with -4, a centred
            // line starts 2 points before the box and sticks out equally at both sides.
            const double room =
                width * scale * pointsPerMm - inPoints(TextLayout::measureWidth(line.text, font));
            canvas().drawText(line.text, font, topLeft.x * pointsPerMm + room * shareBefore(alignment),
                              baseline, paint);
        }
        baseline += line.heightMm * scale * pointsPerMm;
    }
}

void PDFDocument::drawNote(const wxString& text, const Point& topLeft, double width,
                           TextAlignment alignment) {
    drawText(AppSettings::getInstance().getExporterTextStyle(), text, topLeft, width, alignment);
}

void PDFDocument::drawLabel(const TextStyleDef& style, const wxString& text, const Point& topLeft) {
    // The background has to come first, as later paint covers earlier.
    fillTextBackground(style, text, topLeft, TextAlignment::left, white, 1);
    // With 1000 mm of width, a label has practically no cause to wrap.
    drawText(style, text, topLeft, 1000, TextAlignment::left);
}

// The point is the start of the baseline, not the top left corner that drawText takes, and the
// size is used without drawnTextScale.
void PDFDocument::drawPlainText(const wxString& text, double size, const Point& point) {
    canvas().drawText(text, {.face = "Arial", .pointSize = size}, point.x * pointsPerMm,
                      point.y * pointsPerMm, paintOf(black));
}

void PDFDocument::fillTextBackground(const TextStyleDef& style, const wxString& text, const Point& topLeft,
                                     TextAlignment alignment, const OvColour& colour, double extraWidth) {
    const TextLayout::Ink ink = TextLayout::inkBounds(text, style.toOvFont());
    const double width = (ink.right - ink.left) / TextLayout::pixelsPerMm;
    const double height = (ink.bottom - ink.top) / TextLayout::pixelsPerMm;
    // The x of topLeft is the anchor of the alignment, and the extra width is added at the right
    // only. Ink 20 mm wide, centred on 50 with 1 mm extra, is backed from 40 to 61.
    fillRect({topLeft.x - width * shareBefore(alignment), topLeft.y, width + extraWidth, 1.5 * height},
             colour, 1);
}

void PDFDocument::drawPageNumbers(int page, const Point& offset) {
    if (!m_context.product.showsPageNumber(page)) return;
    const PageObjects::PageNumber numbering = m_context.product.getPageNumbering();
    using enum PageNumberPosition;
    const bool atTop = numbering.position == TopCorner || numbering.position == TopCentre;
    const bool inCorner = numbering.position == TopCorner || numbering.position == BottomCorner;
    const TextAlignment corner =
        m_context.product.endsSpread(page) ? TextAlignment::right : TextAlignment::left;
    const double distance = AppSettings::getInstance().getMarginBetweenPageNumberAndSafeAreaBorder();
    const double height = numbering.textStyle.toOvFont().getHeight() / pointsPerMm;
    for (const OvRect& area : m_context.document.getMarginRects(page)) {
        // At the bottom the number's height comes off too. For an area from 10 to 210, a distance
        // of 5 and a height of 4, the top is 201, so the number ends 5 mm above the edge.
        const double top = atTop ? area.y + distance : area.y + area.h - distance - height;
        drawText(numbering.textStyle, numbering.formatLabel(page),
                 {area.x + distance + offset.x, top + offset.y}, area.w - 2 * distance,
                 inCorner ? corner : TextAlignment::centre);
    }
}

// ---- The spine

void PDFDocument::drawRotatedLine(const TextStyleDef& style, const wxString& text, const Point& centre,
                                  std::optional<double> baselineOffset) {
    // The line is turned by 90 degrees, so its length runs along y and its letters stand across x.
    // It starts half its length above the centre.
    const Font font = drawnFont(style, 1);
    const TextLayout::Ink ink = TextLayout::inkBounds(text, font);
    // Without a given offset the middle of the ink lands on the centre. Ink from -30 to 10 pixels
    // has its middle at -10, so the baseline moves 10 pixels to the left.
    const double beside =
        baselineOffset ? *baselineOffset * pointsPerMm : -inPoints(ink.top + ink.bottom) / 2;
    const double length = inPoints(TextLayout::measureWidth(text, font));
    canvas().drawText(text, font, centre.x * pointsPerMm - beside, centre.y * pointsPerMm - length / 2,
                      paintOf(m_context.convertColour(style.colour)), 90);
}

void PDFDocument::drawSpineText(const OvRect& spine, double coverScale) {
    auto line = fitSpineLine(m_context.document, spine.w, coverScale);
    if (!line) return;
    line->style.underlined = false;
    // The offset follows from the kinds of letters and the ascent instead of the measured ink. It
    // is passed in mm, which drawRotatedLine turns back into points.
    drawRotatedLine(line->style, line->text, {spine.x + spine.w / 2, spine.y + spine.h / 2},
                    spineTextCentreOffset(line->text) * line->style.toOvFont().getAscent() / pointsPerMm);
}

// The spine only decides the size of the text; its place is the middle of the page, centred by its
// ink.
void PDFDocument::drawSpineTextInRect(const OvRect& spine, const OvRect& page, double coverScale) {
    if (const auto line = fitSpineLine(m_context.document, spine.w, coverScale))
        drawRotatedLine(line->style, line->text, {page.w / 2, page.h / 2});
}

void PDFDocument::drawSpineTextCentred() {
    const OvDoc& document = m_context.document;
    const double spine = document.getSpineWidth(0);
    const auto line = fitSpineLine(document, spine);
    if (!line) return;
    const OvRect back = document.getPageRect(m_context.product.isCoverWrapAround() ? -1 : 0);
    // The spine begins where the back ends: with a back 200 mm wide and a spine of 10, the text is
    // centred on x = 205.
    drawRotatedLine(line->style, line->text, {back.w + spine / 2, back.h / 2});
}

}  // namespace Ov::Export
