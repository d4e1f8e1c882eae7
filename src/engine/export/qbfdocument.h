#pragma once

#include "engine/export/covergeometry.h"
#include "engine/export/pdfdocument.h"

namespace Ov::Export {

/// A PDF for the lab, which becomes an enciphered part of the Master File. Its pages are sheets with the
/// printer's marks around the trim.
class QBFDocument : public PDFDocument {
public:
    using PDFDocument::PDFDocument;

protected:
    // ---- The part and its first page: qbfdocument.cpp

    /// Ends the PDF and adds it to the Master File.
    void storePart(const wxString& entryName);
    void drawPageObjects(const OvPage& page, const Point& offset);
    /// Colours to check the press by, and what tells the lab whose job this is.
    void drawSwatchPage(const OvRect& sheet);

    // ---- Marks: printmarks.cpp. Those in two layers have a white one beneath, to be seen on dark images.

    void drawMark(const CoverMark& mark);
    void drawMarks(const std::vector<CoverMark>& marks);
    /// Where a sheet is cut, in its corners.
    void drawTrimOutline(const OvRect& sheet, bool whiteLayer = true);
    /// Where the binding takes the overlap of the pages.
    void drawFoldMarks(const OvRect& sheet, bool atRightEdge);
    /// At the edges of the sheet, in line with a window whose y counts from the bottom.
    void drawCropMarks(const OvRect& sheet, const OvRect& window);
    /// Inwards from the four corners, along the sides.
    void drawAdditionalCoverCropMarks(const OvRect& rect, double length, const Pen& pen);
    void drawSpiralCoverCropMarks(const OvRect& rect, const Pen& pen);

    static constexpr Pen underMarks{white, 1, Cap::square};
    static constexpr Pen blackMarks{black, 0.5, Cap::butt};
    static constexpr double markLength = 3;

private:
    PdfCanvas::Write getOutputStream() override;
    /// Answers the height that it takes.
    double drawSwatchImage(const wxString& name, double mostWidth, double top);
    void drawCornerMarks(const OvRect& sheet, const Pen& pen);

    wxString m_partPath;
    std::unique_ptr<QBFOutputStream> m_stream;
};

}  // namespace Ov::Export
