#pragma once

#include "engine/export/qbfdocument.h"

namespace Ov::Export {

/// The part "cover.qbp" of products whose front alone is designed: a sheet for each of the product's cover
/// codes. All of it is drawn by the worker that rendered the cover.
class FinalCoverDocument : public QBFDocument {
public:
    using QBFDocument::QBFDocument;

    Answer processRenderedPage(int index, const OvPage& page, RenderedPage& rendered) override;

private:
    void drawRegularCoverPart(const OvPage& cover, const CoverPartSpec& part, const CoverGeometry& geometry);
    void drawSpiralCoverPart(const OvPage& cover, const CoverPartSpec& part, const CoverGeometry& geometry);
    void drawFrontCoverTexts(const OvPage& cover, const CoverGeometry& geometry);
    void drawLogos(CoverFamily family, const CoverGeometry& geometry);
    void drawCoverMarks(CoverFamily family, const CoverGeometry& geometry);
    void drawCoverBarcode(CoverFamily family, const CoverGeometry& geometry);

    ImageFile m_coverImage;
};

}  // namespace Ov::Export
