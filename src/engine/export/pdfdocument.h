#pragma once

#include "engine/export/pageprocessor.h"
#include "engine/model/pdfpage.h"
#include "engine/platform/pdfcanvas.h"

class CopyrightTextStyle;
class CoverExportData;
class OvPageObject;

namespace Ov {
struct DrawnText;
}

namespace Ov::Export {

/// The lab puts the number of the order in its place.
inline constexpr char barcodePlaceholderText[] = "*C999999*";
inline constexpr char backCoverLogo[] = "cover-centre-back.png";
inline constexpr char backPageLogo[] = "logo-backpage-centre.png";
inline constexpr OvColour black{0, 0, 0};
inline constexpr OvColour white{255, 255, 255};

/// A step that writes one PDF. Lengths are millimetres from the top left corner of the current page, sizes of
/// fonts points. One thread at a time draws; the rendered parts are for all.
///
/// Each group below has its source file in this folder.
class PDFDocument : public PageProcessor, public PdfPage {
public:
    using PageProcessor::PageProcessor;

    // What page objects draw; the colours are the document's, and are converted.
    void drawText(const TextStyleDef& style, const wxString& text, const Point& topLeft, double width,
                  TextAlignment alignment) override;
    void drawLine(double x1, double y1, double x2, double y2, const OvColour& colour, double points) override;
    void fillRect(const OvRect& rect, const OvColour& colour, double opacity) override;
    void fillTextBackground(const TextStyleDef& style, const wxString& text, const Point& topLeft,
                            TextAlignment alignment, const OvColour& colour, double extraWidth) override;

protected:
    using Cap = PdfCanvas::Cap;
    static constexpr double pointsPerMm = 72 / mmPerInch;
    /// Of the branding's pictures.
    static constexpr double mmPerPixel = mmPerInch / 300;

    // ---- Pages, shapes and images: pdfdocument.cpp

    /// Asked once, when the first page begins.
    virtual PdfCanvas::Write getOutputStream() = 0;
    /// Only the size counts.
    void beginPage(const OvRect& rect);
    /// False when no page was begun, and so nothing is written.
    bool endDocument();
    const OvRect& getPageRect() const { return m_pageRect; }
    CoverExportData getExportData() const;

    /// In a colour as it stands.
    struct Pen {
        OvColour colour;
        double width;
        Cap cap;
    };
    void drawLine(const Point& from, const Point& to, const Pen& pen);
    void fillWithCoverColour(const OvRect& rect);

    /// Stretched into the rectangle. Without a path nothing is drawn; a file that can't be read throws
    /// ExpErr.
    void drawImage(const ImageFile& file, const OvRect& rect);
    void drawJpeg(std::vector<uint8_t> jpeg, const OvRect& rect);
    /// Large areas of the cover's colour go into the PDF the way photos do, so that both print alike.
    const ImageFile& getCoverColourImage();

    enum class Column { left, centre, right };
    /// The rows are those of LogoPositions. A missing picture draws nothing.
    void drawBrandingImage(const wxString& name, const OvRect& area, Column column, int row, double scale,
                           bool onCoverColour);
    /// The light box for the copyrights of the packages in use, above or below a logo in that row of the
    /// area.
    void drawCopyrightBox(const CopyrightTextStyle& style, int row, const wxString& logo, const OvRect& area,
                          double scale);
    /// The same for a text that is set in the second style.
    void drawCopyrightBackground(const CopyrightTextStyle& style, const CopyrightTextStyle& setIn, int row,
                                 const wxString& logo, const OvRect& area, double scale);
    /// Barcode, logo and copyrights, on the last page of a book. The sheet lies around its trim.
    void decorateBackPage(const OvRect& sheet);

    enum class PartNumber { proofPage, printPage, backCover, frontCover };
    struct RenderedPart {
        ImageFile file;
        OvRect rect;
    };
    void addRenderedPart(int page, PartNumber number, const RenderedPart& part);
    std::optional<RenderedPart> findRenderedPart(int page, PartNumber number) const;

    // ---- Texts: pdftext.cpp

    /// A text of the cover. It breaks as on the screen, and then the scale enlarges all of it.
    void drawWords(const OvPageObject& text, const Point& topLeft, double scale);
    /// A note for the lab or the customer, in the exporter's style.
    void drawNote(const wxString& text, const Point& topLeft, double width = 1000,
                  TextAlignment alignment = TextAlignment::left);
    /// One line on the white ground that barcodes have, too: it can be read on any cover.
    void drawLabel(const TextStyleDef& style, const wxString& text, const Point& topLeft);
    /// In black Arial of just that size; the point is the start of the baseline.
    void drawPlainText(const wxString& text, double size, const Point& point);
    void drawPageNumbers(int page, const Point& offset);

    // The cover's spine text, running down as the screen shows it. The spine's rectangle can reach around the
    // boards, where no text may stand: only its width and its middle count.
    /// With its baseline a little beside the middle of the spine, by the kinds of its letters.
    void drawSpineText(const OvRect& spine, double coverScale);
    /// With its ink around the middle of the page.
    void drawSpineTextInRect(const OvRect& spine, const OvRect& page, double coverScale);
    /// Between the halves of a cover that begins at (0, 0).
    void drawSpineTextCentred();

    // ---- Barcodes, in the partner's colour, with their text to read: pdfbarcodes.cpp

    /// Where the parts of a barcode lie, counted from the point that it is drawn at.
    struct BarcodeLayout {
        std::optional<OvRect> box;  ///< white
        Point baseline;
        Point caption;
        double captionSize = 0;  ///< 0: that of the partner's style
    };
    static const BarcodeLayout barcodeBlock, wideBarcodeBlock, largeBarcodeBlock, largeBarcode;
    /// The size is that of a font whose letters are the bars.
    void drawBarcode(const BarcodeLayout& layout, const Point& at, double size,
                     const wxString& text = barcodePlaceholderText);

private:
    static PdfCanvas::Box toPoints(const OvRect& rect);
    static PdfCanvas::Paint paintOf(const OvColour& colour);
    /// Throws before the first page and after the end.
    PdfCanvas& canvas();
    void drawScaledText(const DrawnText& text, const Point& topLeft, double width, TextAlignment alignment,
                        double scale);
    /// The middle of the ink lies at the point, or the middle of the baseline so far left of it.
    void drawRotatedLine(const TextStyleDef& style, const wxString& text, const Point& centre,
                         std::optional<double> baselineOffset = {});

    std::unique_ptr<PdfCanvas> m_canvas;
    OvRect m_pageRect;
    ImageFile m_coverColourImage;
    int m_unnamedImages = 0;

    mutable std::mutex m_partsMutex;
    std::map<std::pair<int, PartNumber>, RenderedPart> m_parts;
};

}  // namespace Ov::Export
