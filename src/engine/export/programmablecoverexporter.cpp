/*
 * Lets the product's cover scripts, which are XML documents, draw the cover's PDF by calling
 * functions that are bound to methods here. The rendered page with index 0 starts them: it is kept
 * for the run, and the scripts go over it one after the other. An "exportPage" element sets spine
 * width, scale and crop for its part and saves the cover's images, and then runs its children,
 * whose drawing functions read that state. "newPage" has to come before "finishAndSavePDF", which
 * stores the PDF in the Master File. What the scripts leave behind goes into the meta lines at the
 * end.
 */
#include "engine/export/programmablecoverexporter.h"

#include "engine/core/exceptiontext.h"
#include "engine/core/experr.h"
#include "engine/core/textexception.h"
#include "engine/core/xmldocument.h"
#include "engine/export/covertexts.h"
#include "engine/export/renderedpage.h"
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/product/coverexportdata.h"
#include "engine/model/product/xmlreading.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/values/xmlvalues.h"

namespace Ov::Export {
namespace {

/// Runs the reading up to the first attribute that is missing or malformed; false when there was one.
bool readAsFarAsGiven(const std::function<void()>& read) {
    // What was assigned before the exception stays assigned, so the order of the reads inside a
    // callback decides which values a caller keeps. Exceptions of other types pass through.
    try {
        read();
        return true;
    } catch (const XmlException&) {
        return false;
    }
}

/// The toolkit's colours are only made and read here, never shared.
OvColour colourOf(const XmlNode& element) {
    return OvColour(element.getColourAttribute("colour"));
}

Point positionOf(const XmlNode& element) {
    return {element.getDoubleAttribute("x"), element.getDoubleAttribute("y")};
}

// There is no default: a name other than these three ends the script with error 129.
TextAlignment alignmentOf(const XmlNode& element) {
    const wxString name = element.getAttribute("align");
    if (name == "left") return TextAlignment::left;
    if (name == "right") return TextAlignment::right;
    if (name == "centre") return TextAlignment::centre;
    throw ExpErr(129, 1, 0, name);
}

}  // namespace

ProgrammableCoverExporter::ProgrammableCoverExporter(ExportContext& context) : QBFDocument(context) {
    using Self = ProgrammableCoverExporter;
    // These take the element by reference; "exportPage" is registered apart from them because it
    // hands its node pointer on to runChildren.
    const std::pair<const char*, void (Self::*)(const XmlNode&)> functions[] = {
        {"newPage", &Self::onNewPage},
        {"drawImage", &Self::onDrawImage},
        {"drawCoverText", &Self::onDrawCoverText},
        {"drawSpine", &Self::onDrawSpine},
        {"drawBarcode", &Self::onDrawBarcode},
        {"drawVerticalTrimMark", &Self::onDrawVerticalTrimMark},
        {"drawAdditionalCoverCropMarks", &Self::onDrawAdditionalCoverCropMarks},
        {"drawCropMarks", &Self::onDrawCropMarks},
        {"drawSpiralCoverCropMarks", &Self::onDrawSpiralCoverCropMarks},
        {"drawFlapMarks", &Self::onDrawFlapMarks},
        {"drawPlcMarks", &Self::onDrawPlcMarks},
        {"drawText", &Self::onDrawText},
        {"drawCopyrightText", &Self::onDrawCopyrightText},
        {"finishAndSavePDF", &Self::onFinishAndSavePDF},
    };
    registerStatement("exportPage", [this](const Script::NodePtr& element) { onExportPage(element); });
    // The method pointer is copied into the lambda, since the table is gone when the constructor
    // returns and the scripts run later.
    for (const auto& entry : functions)
        registerStatement(entry.first,
                          [this, function = entry.second](const auto& node) { (this->*function)(*node); });
    addVariable(std::make_shared<Script::VariableBool>(context.product.getTypeName(), true));
}

// ---- Running the scripts

PageProcessor::Answer ProgrammableCoverExporter::processRenderedPage(int index, const OvPage& page,
                                                                     RenderedPage& rendered) {
    // Other pages pass untouched. The two pointers refer to the caller's objects, and the script
    // functions read them while this call lasts.
    if (index != 0) return Answer::Continue;
    m_coverPage = &page;
    m_renderedCover = &rendered;
    const CoverExportData data = getExportData();
    // The scripts share one state: pages, images, scale and the stored flag carry over from one to
    // the next.
    for (const wxString& path : data.scripts) runScript(path);
    return Answer::Continue;
}

void ProgrammableCoverExporter::runScript(const wxString& path) {
    try {
        const auto item = Media::Store::instance().getXmlItem(path);
        const auto script = item ? item->getDocument() : nullptr;
        if (!script || !script->root()) throw TextException(translate("The cover script can't be read."));
        setRoot(script->root());
        run();
    } catch (const ExpErr&) {
        throw;
    } catch (const std::exception& error) {
        throw ExpErr(127, 1, 0, translate("Script error") + "\n" + path + "\n" + textOf(error));
    }
}

PageProcessor::Answer ProgrammableCoverExporter::finish() {
    if (isDeclared("coverString")) m_context.appendMetaLine(getString("coverString"));
    // Each part has appended its width and a comma, so the last character goes: "spineWidthList =
    // 12,0," becomes "spineWidthList = 12,0". Without any part it is the trailing space that goes.
    // As the list itself is changed, this must run once.
    m_context.appendMetaLine(m_spineWidthList.RemoveLast());
    return Answer::Continue;
}

// ---- Parts and their sheets

void ProgrammableCoverExporter::onExportPage(const Script::NodePtr& element) {
    const wxString typeName = element->getAttribute("type");
    const auto type = coverPartType(typeName);
    if (!type) throw XmlException(element, "unknown type of cover '" + typeName + "'");
    // Read for the exception that a missing one raises; the values aren't used.
    for (const char* required : {"layoutRect", "id"}) element->getAttribute(required);

    // Spine width and crop start from zero for each part, but the scale does not. Without
    // "addSpine" nothing further is read, so the part has no spine and keeps the former scale;
    // without "cover.scale" the spine is set already and the crop stays zero.
    m_spineWidth = 0;
    double crop = 0;
    readAsFarAsGiven([&] {
        element->getBoolAttribute("addSpine");
        m_spineWidth = m_context.document.getSpineWidth(int(*type));
        m_scale = element->getDoubleAttribute("cover.scale");
        crop = element->getDoubleAttribute("cover.crop");
    });
    // Written as a negation so that a scale that is not a number is refused too. The division
    // below relies on a scale above zero.
    if (!(m_scale > 0 && m_scale < 100)) throw XmlException(element, "'cover.scale' is no usable scale");
    // The attribute measures the scaled cover, and the division brings it back to the designed
    // one: a crop of 6 at a scale of 2 takes 3 from the design.
    m_crop = crop / m_scale;
    // More than 1 of the height must remain after both cuts: a cover 200 high allows a crop below
    // 99.5. A negative crop, which adds height, has the same limit.
    if (!(2 * std::abs(m_crop) < m_renderedCover->getPageRect().h - 1))
        throw XmlException(element, "'cover.crop' is larger than the cover");

    // With "saveImage" false the images of an earlier part stay in use. The back cover is saved
    // only on request, as "splitCoverExport" is false by default.
    if (element->getBoolAttributeOrDefault("saveImage", true))
        saveCoverImages(element->getBoolAttributeOrDefault("splitCoverExport", false));
    // Noted before the children run, so that the list follows the order of the parts.
    m_spineWidthList << roundHalfUp(m_spineWidth) << ",";
    runChildren(element);
}

void ProgrammableCoverExporter::saveCoverImages(bool split) {
    std::optional<RenderedPage> cropped;
    // The crop is made in a copy, because the next part may ask for another crop of the same
    // rendered cover.
    if (m_crop != 0) cropped.emplace(*m_renderedCover).cropTopAndBottom(m_crop);
    const RenderedPage& cover = cropped ? *cropped : *m_renderedCover;
    // Each half has its bleed at three sides, and none at the spine.
    const auto save = [&](int page, double leftBleed) {
        // Regions count from the image's edge, where the bleed begins. The front half is therefore
        // moved by one bleed to start at the spine, while the back half starts with its own bleed.
        // The height follows the cropped image: a page 200 high, with a bleed of 3 and a crop of
        // 1, gives 204.
        const OvRect half = m_context.product.getPageRect(page);
        return cover.saveRegion({half.x + leftBleed, half.y, half.w + bleed, half.h + 2 * (bleed - m_crop)},
                                true);
    };
    m_frontCoverImage = save(0, bleed);
    if (split) m_backCoverImage = save(-1, 0);
}

OvRect ProgrammableCoverExporter::withSpine(OvRect rect, bool addSpine) const {
    if (addSpine) rect.w += m_spineWidth;
    return rect;
}

void ProgrammableCoverExporter::onNewPage(const XmlNode& element) {
    const OvRect sheet =
        withSpine(getRectAttribute(element, "rect"), element.getBoolAttributeOrDefault("addSpine", false));
    constexpr double largest = 5080;  // that a PDF can have
    // Checked with the spine included: a width of 5075 passes alone but not with a spine of 10.
    // Exactly 5080 is allowed.
    if (!(std::min(sheet.w, sheet.h) > 0 && std::max(sheet.w, sheet.h) <= largest))
        throw XmlException(element, "'rect' is no usable page");
    // The flag is never reset, so this also holds for a later script of the same cover.
    if (m_isStored) throw XmlException(element, "the cover has been saved already");
    beginPage(sheet);
}

void ProgrammableCoverExporter::onFinishAndSavePDF(const XmlNode&) {
    // This throws when the PDF can't be ended or stored; the flag is set only after it has
    // succeeded.
    storePart(coverEntry);
    m_isStored = true;
}

// ---- Images and texts

void ProgrammableCoverExporter::onDrawImage(const XmlNode& element) {
    const wxString name = element.getAttribute("path");
    OvRect rect;
    // Here x is the distance between the right edges of page and image: on a page that starts at 0
    // and is 400 wide, an x of 10 and a width of 50 give 340. The spine is added after this, so it
    // widens the image to the right. Without a usable "rectFromRight", "rect" is required.
    if (readAsFarAsGiven([&] { rect = getRectAttribute(element, "rectFromRight"); }))
        rect.x = getPageRect().x + getPageRect().w - rect.x - rect.w;
    else
        rect = getRectAttribute(element, "rect");
    rect = withSpine(rect, element.getBoolAttributeOrDefault("addSpine", false));

    if (name == "backgroundImagePath") return drawImage(getCoverColourImage(), rect);
    if (name == "frontCoverImage") return drawImage(m_frontCoverImage, rect);
    if (name == "backCoverImage") return drawImage(m_backCoverImage, rect);
    // That is the image of covers without scripts: there is none here.
    if (name != "coverImage") throw ExpErr(128, 1, 0, name);
}

void ProgrammableCoverExporter::onDrawCoverText(const XmlNode& element) {
    // These and the spine's rectangle must be there and well formed, but their values aren't used;
    // the scale comes from "exportPage".
    for (const char* required : {"pageScale", "cover.coverBleedWidth", "cover.xoffset"})
        element.getDoubleAttribute(required);
    getRectAttribute(element, "cover.spineRect");
    const Point offset = getPointAttribute(element, "offset");
    const bool addSpine = element.getBoolAttribute("addSpine") && m_context.product.hasSpineInCoverSpread();

    const OvDoc& document = m_context.document;
    const OvRect full = m_context.product.getFullPageRectRelative(0);
    for (const OvPageObject& designed : m_coverPage->objects()) {
        if (!hasPrintedText(designed)) continue;
        // Pictures are snapped with the same call when the cover is rendered, so the words keep
        // their place relative to them.
        const auto object = designed.cloneSnappedToPage(0, document.getMarginOrigin(0),
                                                        m_context.product.getAutoCropNearSpine());
        const OvRect box = object->getBoundingRect();
        // Text on the front moves right by the spine, which is added after scaling because its
        // width is already that of the sheet. With a bleed of 3, a scale of 2 and a spine of 10, a
        // box 20 from the left comes to 23 * 2 + 10 = 56, plus offset and slug.
        const double spine = addSpine && isTextOnFront(*object, document) ? m_spineWidth : 0;
        drawWords(*object,
                  {(box.x - full.x + bleed) * m_scale + spine + offset.x + slug,
                   (box.y - full.y + bleed) * m_scale - m_crop + offset.y + slug},
                  m_scale);
    }
}

void ProgrammableCoverExporter::onDrawSpine(const XmlNode& element) {
    OvRect spine = getRectAttribute(element, "coverSpineRect");
    // The document's spine width replaces the one in the script; only the place and the height are
    // taken from there.
    spine.w = m_spineWidth;
    const OvRect page = withSpine(getRectAttribute(element, "coverPageRect"), true);
    // The fill takes its height from the page and not from the spine's rectangle: 300 with a slug
    // of 5 is filled from 5 to 295. It must come before the text, which it would cover.
    if (element.getBoolAttribute("useCoverColourAsBkgColour"))
        fillWithCoverColour({spine.x, slug, spine.w, getPageRect().h - 2 * slug});
    drawSpineTextInRect(spine, page, m_scale);
}

void ProgrammableCoverExporter::onDrawBarcode(const XmlNode& element) {
    const Point at = positionOf(element);
    wxString text;
    BarcodeLayout own;
    double size = 0;
    bool isConfigured = false;
    // The text is read first, so that it survives when something after it is missing and the
    // standard layout is used.
    const bool isComplete = readAsFarAsGiven([&] {
        text = element.getAttribute("str");
        const OvRect box = getRectAttribute(element, "rect");
        // The script gives the box on the sheet, while the layout holds it relative to the
        // barcode's position: 110 with a position of 100 becomes 10. The positions of bars and
        // caption are taken as they stand.
        own.box = OvRect(box.x - at.x, box.y - at.y, box.w, box.h);
        isConfigured = element.getBoolAttribute("configure");
        const XmlNode bars = *Model::Product::requiredChild(element, "Barcode");
        const XmlNode caption = *Model::Product::requiredChild(element, "BarcodeText");
        own.baseline = positionOf(bars);
        size = bars.getDoubleAttribute("font");
        own.caption = positionOf(caption);
        // Not used, but without it the layout counts as incomplete.
        caption.getDoubleAttribute("font");
    });
    if (isComplete && isConfigured) return drawBarcode(own, at, size, text);
    drawBarcode(barcodeBlock, at, 28, text);
}

void ProgrammableCoverExporter::onDrawText(const XmlNode& element) {
    const TextAlignment alignment = alignmentOf(element);
    TextStyleDef style = AppSettings::getInstance().getExporterTextStyle();
    // Sizes are cut to whole points. The small addend keeps a quotient such as 11.9999999999,
    // which stands for 12, from becoming 11.
    style.size = std::trunc(element.getIntAttribute("size") / TextLayout::pixelsPerPoint + 1e-9);
    style.face = element.getAttribute("font");
    style.colour = colourOf(element);
    const Point at = getPointAttribute(element, "loc");
    // A label takes no alignment, yet "align" must be valid here too, as it has been read above.
    if (element.getBoolAttributeOrDefault("whiteBackground", false))
        return drawLabel(style, element.getText(), at);
    drawText(style, element.getText(), at, 1000, alignment);
}

void ProgrammableCoverExporter::onDrawCopyrightText(const XmlNode& element) {
    const CoverExportData data = getExportData();
    // Read before the test, so a script without it fails even when the text is switched off.
    const OvRect area = getRectAttribute(element, "rect");
    if (!data.backCoverCopyrightText.enabled) return;
    double scale = m_scale;
    if (m_context.product.getPageFormat().size == 2)
        scale *= AppSettings::getInstance().getCoverLogoScale(m_context.product.getTypeName());
    const CopyrightTextStyle setIn{true, element.getAttribute("font"), element.getIntAttribute("size"),
                                   colourOf(element)};
    drawCopyrightBackground(data.backCoverCopyrightText, setIn, data.logoPositions.onBackCover, backCoverLogo,
                            area, scale);
}

// ---- Marks

PDFDocument::Pen ProgrammableCoverExporter::readPen(const XmlNode& element) {
    const wxString cap = element.getAttribute("lineCap");
    // An unknown cap is an error and doesn't fall back to butt.
    if (cap != "square" && cap != "butt") throw ExpErr(130, 1, 0, cap);
    return {colourOf(element), element.getDoubleAttribute("width"),
            cap == "square" ? Cap::square : Cap::butt};
}

void ProgrammableCoverExporter::onDrawVerticalTrimMark(const XmlNode& element) {
    const Point at = positionOf(element);
    // The script's x is where the spine begins, and half the spine leads to its middle: 200 with a
    // spine of 10 gives 205.
    drawMark({CoverMark::vertical, at.x + m_spineWidth / 2, at.y, element.getDoubleAttribute("length"),
              colourOf(element)});
}

void ProgrammableCoverExporter::onDrawAdditionalCoverCropMarks(const XmlNode& element) {
    const OvRect rect = getRectAttribute(element, "rect");
    const Pen pen = readPen(element);
    drawAdditionalCoverCropMarks(rect, element.getDoubleAttribute("length"), pen);
}

void ProgrammableCoverExporter::onDrawCropMarks(const XmlNode& element) {
    // Both flags are required here, while "newPage" takes a missing "addSpine" for false.
    const OvRect sheet = withSpine(getRectAttribute(element, "rect"), element.getBoolAttribute("addSpine"));
    drawTrimOutline(sheet, element.getBoolAttribute("whiteBackground"));
}

void ProgrammableCoverExporter::onDrawSpiralCoverCropMarks(const XmlNode& element) {
    const Pen pen = readPen(element);
    drawSpiralCoverCropMarks(getRectAttribute(element, "rect"), pen);
}

void ProgrammableCoverExporter::onDrawFlapMarks(const XmlNode& element) {
    const OvRect rect = withSpine(getRectAttribute(element, "rect"), true);
    const double length = element.getDoubleAttribute("length");
    // Each side gets a mark at either end, and both lie within the rectangle: from 0 to 300 with a
    // length of 5 they start at 0 and 295.
    for (const double x : {rect.x, rect.x + rect.w}) {
        for (const double y : {rect.y, rect.y + rect.h - length})
            drawMark({CoverMark::vertical, x, y, length, colourOf(element)});
    }
}

void ProgrammableCoverExporter::onDrawPlcMarks(const XmlNode& element) {
    const double width = element.getDoubleAttribute("width") + m_spineWidth;
    const double height = element.getDoubleAttribute("height");
    const double distance = element.getDoubleAttribute("distance") + sheetMargin;
    const double length = element.getDoubleAttribute("length");
    // The marks touch the left and right edges of the width with the spine, at equal distances
    // from top and bottom: a height of 300 and a distance of 20, margin included, give 20 and 280.
    for (const double x : {0.0, width - length}) {
        for (const double y : {distance, height - distance})
            drawMark({CoverMark::horizontal, x, y, length, colourOf(element)});
    }
}

}  // namespace Ov::Export
