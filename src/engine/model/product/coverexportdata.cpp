#include "engine/model/product/coverexportdata.h"

#include "engine/core/textlists.h"
#include "engine/core/xmlnode.h"
#include "engine/model/product/exception.h"
#include "engine/model/product/xmlreading.h"

using namespace Ov::Model::Product;

namespace {

// Spine text flags are looked up by these names alone, so a further kind of cover must be added
// here to be read.
const char* const coverKinds[] = {"DustJacket", "DustJacket1", "DustJacket2", "DustJacket3", "DustJacket4",
                                  "PLC",        "PLC1",        "PLC2",        "PLC3",        "PLC4"};

// The complaint becomes the exception's message, so callers can use the result without a null
// check.
std::shared_ptr<Ov::XmlNode> childOr(const Ov::XmlNode& element, const char* name, const char* complaint) {
    if (auto child = element.firstChildElement(name)) return child;
    throw Exception(complaint);
}

CoverExporterType readExporterType(const Ov::XmlNode& cover) {
    const wxString type = childOr(cover, "exporterType", "cover export type unavailable")->getText();
    if (type == "regular") return CoverExporterType::regular;
    if (type == "programmable-cover") return CoverExporterType::programmableCover;
    throw Exception(wxString::Format("unknown cover export type '%s'", type));
}

// At least one script is required. The siblings after the first are taken as scripts too, in
// document order.
std::vector<wxString> readScripts(const Ov::XmlNode& cover) {
    const char* const missing = "cover export scripts unavailable";
    std::vector<wxString> scripts;
    for (auto node = childOr(*childOr(cover, "scripts", missing), "script", missing); node;
         node = node->nextSibling())
        scripts.push_back(node->getAttribute("path"));
    return scripts;
}

}  // namespace

CoverExportData CoverExportData::read(const Ov::XmlNode& element) {
    CoverExportData data;
    const auto cover = childOr(element, "cover", "cover export data unavailable");
    data.exporterType = readExporterType(*cover);
    // A regular cover may lack scripts, since they aren't looked for.
    if (data.exporterType == CoverExporterType::programmableCover) data.scripts = readScripts(*cover);
    if (const auto codes = cover->firstChildElement("exportCodes"))
        data.exportCodes = Ov::splitTextToSet(Ov::withoutBlanksAtCommas(codes->getText()), ",");
    data.exportInPages = childFlag(*cover, "exportInPages").value_or(false);
    // A kind without a flag gets no entry, which keeps "not said" apart from "false" for
    // spineTextFlag.
    if (const auto flags = cover->firstChildElement("exportSpineText"))
        for (const char* kind : coverKinds)
            if (const auto flag = childFlag(*flags, kind)) data.exportSpineText[kind] = *flag;
    if (const auto position = cover->firstChildElement("exportPLCBarcodePosition")) {
        const wxString text = position->getText();
        // Other words leave the position unset rather than throw, unlike an unknown exporter type.
        if (text == "topLeft") data.plcBarcodePosition = PlcBarcodePosition::topLeft;
        if (text == "flushBottom") data.plcBarcodePosition = PlcBarcodePosition::flushBottom;
    }
    if (const auto values = cover->firstChildElement("spineConfigValues"))
        data.spineConfigValues = Ov::parseDoubleList(values->getText(), ",");

    if (const auto style = element.firstChildElement("backPageCopyrightText"))
        data.backPageCopyrightText = CopyrightTextStyle::read(*style);
    if (const auto style = element.firstChildElement("backCoverCopyrightText"))
        data.backCoverCopyrightText = CopyrightTextStyle::read(*style);
    if (const auto positions = element.firstChildElement("logoPositions"))
        data.logoPositions = LogoPositions::read(*positions);
    data.pdfTwoPageView = childFlag(element, "pdfTwoPageView").value_or(false);
    data.gutterGradient = childFlag(element, "gutterGradient").value_or(false);
    return data;
}

// Looks the kind up with find, as the index operator would add an entry and turn "not said" into
// false.
std::optional<bool> CoverExportData::spineTextFlag(const wxString& coverKind) const {
    const auto flag = exportSpineText.find(coverKind);
    return flag == exportSpineText.end() ? std::nullopt : std::optional(flag->second);
}
