#pragma once

#include "engine/export/qbfdocument.h"
#include "engine/script/scriptengine.h"

namespace Ov::Export {

/// The part "cover.qbp" as the product's cover scripts draw it. They run on the worker that rendered the
/// cover, and find a variable declared that is named as the product, such as "Photobook".
class ProgrammableCoverExporter : public QBFDocument, private Script::Engine {
public:
    explicit ProgrammableCoverExporter(ExportContext& context);

    Answer processRenderedPage(int index, const OvPage& page, RenderedPage& rendered) override;
    Answer finish() override;

private:
    void runScript(const wxString& path);
    void saveCoverImages(bool split);
    OvRect withSpine(OvRect rect, bool addSpine) const;

    // The functions of the scripts
    void onExportPage(const Script::NodePtr& element);
    void onNewPage(const XmlNode& element);
    void onDrawImage(const XmlNode& element);
    void onDrawCoverText(const XmlNode& element);
    void onDrawSpine(const XmlNode& element);
    void onDrawBarcode(const XmlNode& element);
    void onDrawVerticalTrimMark(const XmlNode& element);
    void onDrawAdditionalCoverCropMarks(const XmlNode& element);
    void onDrawCropMarks(const XmlNode& element);
    void onDrawSpiralCoverCropMarks(const XmlNode& element);
    void onDrawFlapMarks(const XmlNode& element);
    void onDrawPlcMarks(const XmlNode& element);
    void onDrawText(const XmlNode& element);
    void onDrawCopyrightText(const XmlNode& element);
    void onFinishAndSavePDF(const XmlNode& element);
    static Pen readPen(const XmlNode& element);

    const OvPage* m_coverPage = nullptr;
    const RenderedPage* m_renderedCover = nullptr;
    bool m_isStored = false;
    wxString m_spineWidthList = "spineWidthList = ";

    // Of the present "exportPage"; scale and images stay until another one brings its own.
    double m_spineWidth = 0;
    double m_crop = 0;  // at the top and the bottom of the cover as it was designed
    double m_scale = 1;
    ImageFile m_frontCoverImage;
    ImageFile m_backCoverImage;
};

}  // namespace Ov::Export
