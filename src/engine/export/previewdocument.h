#pragma once

#include "engine/export/pdfdocument.h"

namespace Ov::Export {

/// The proof: the product as the customer will hold it, cut to the trim and with a watermark over every
/// page. It draws that into the rendered images, so it comes after the steps that print them.
class PreviewDocument : public PDFDocument {
public:
    using PDFDocument::PDFDocument;

    Answer begin() override;
    Answer processRenderedPage(int index, const OvPage& page, RenderedPage& rendered) override;
    Answer processPage(int index, const OvPage& page) override;
    Answer finish() override;

private:
    PdfCanvas::Write getOutputStream() override;
    void applyWatermark(Image& image, const wxRect& area);
    void saveCoverHalves(RenderedPage& rendered);
    /// What the binding hides of a page, and how far its content moves left for that.
    double getHiddenWidth(int index) const;
    double getShift(int index) const;
    /// Every page of the proof begins here.
    void beginProofPage(double width, double height);
    void beginInnerPage(int index);
    void drawCover(const OvPage& page);
    void drawVectorContent(int index, const OvPage& page);
    void drawProofInstructionsPage();
    void drawAroundWindow(int index);
    void addClosingPages();
    void decorateCardBack();
    void addBackPage();
    void writeProof();

    Image m_watermark;  // empty when the branding has none
    std::mutex m_watermarkMutex;
    std::shared_ptr<const Image> m_scaledWatermark;  // the last one, as most pages are alike
    std::unique_ptr<OutputFile> m_proof;
    wxString m_pagesPath;  // the proof before it has what viewers want to know
    std::unique_ptr<OutputFile> m_pages;
    int m_pagesWritten = 0;
};

}  // namespace Ov::Export
