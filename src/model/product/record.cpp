/*
 * Builds a product's record from its page size element in the product database. Record::read looks
 * up each section at the page size and then outwards through its parents, so that shared settings
 * can stand once on an outer element. It hands the section found to the reader for that part. Only
 * "pages" and "exportData" are required; without the others the record keeps its defaults.
 */
#include "model/product/record.h"

#include "core/textlists.h"
#include "core/xmlnode.h"
#include "model/product/exception.h"
#include "model/product/xmlreading.h"

using namespace Ov::Model::Product;

namespace {

/// A section is taken whole from the nearest element that has it.
std::shared_ptr<Ov::XmlNode> findSection(const Ov::XmlNode& pageSize, const char* name) {
    // The page size's own section wins and nothing is merged into it: if it has a "layout" with
    // only a maskType, the other options of an outer "layout" are not seen and stay at their
    // defaults.
    if (auto section = pageSize.firstChildElement(name)) return section;
    for (auto element = pageSize.parent(); element; element = element->parent())
        if (auto section = element->firstChildElement(name)) return section;
    // Null means that not even the outermost element has the section; callers decide whether that
    // is an error.
    return nullptr;
}

// Never returns null, so callers may dereference the result directly.
std::shared_ptr<Ov::XmlNode> requiredSection(const Ov::XmlNode& pageSize, const char* name) {
    if (auto section = findSection(pageSize, name)) return section;
    throw Exception(wxString::Format("%s not found in product db", name));
}

// A missing section and an empty one both give an empty set, and repeated names count once. Other
// child elements are passed over.
std::set<wxString> readTypes(const Ov::XmlNode& pageSize, const char* section, const char* name) {
    std::set<wxString> types;
    if (const auto list = findSection(pageSize, section))
        for (auto node = list->firstChildElement(name); node; node = node->nextSiblingElement(name))
            types.insert(node->getText());
    return types;
}

// The match is exact; unknown text, or "Permanent" with a capital, counts as no mask.
MaskType readMaskType(const wxString& text) {
    if (text == "permanent") return MaskType::permanent;
    if (text == "dynamic") return MaskType::dynamic;
    return MaskType::none;
}

}  // namespace

// Reads direct children only, since the search through the parents has already been done for the
// whole section. A missing child leaves the default of its option.
ProductOptions ProductOptions::read(const Ov::XmlNode& element) {
    ProductOptions options;
    if (const auto barcodes = element.firstChildElement("barcodes"))
        options.barcodes = BarcodeSpecList::read(*barcodes);
    if (const auto width = element.firstChildElement("autoCropNearSpine"))
        options.autoCropNearSpine = width->getIntAttribute("value");
    // Absent counts as false here, whereas showSpineText and disableCoverBackgroundButton below
    // keep absent apart from false.
    options.doublePageView = childFlag(element, "doublePageView").value_or(false);
    if (const auto type = element.firstChildElement("maskType"))
        options.maskType = readMaskType(type->getText());
    options.showSpineText = childFlag(element, "showSpineText");
    if (const auto overlap = element.firstChildElement("spanPagesOverlap"))
        options.spanPagesOverlap = overlap->getDoubleAttribute("value");
    // A list separated by commas, such as "24,36,48".
    if (const auto counts = element.firstChildElement("startTabAllowedNrPagesList"))
        options.startTabAllowedNrPagesList = Ov::parseIntList(counts->getText(), ",");
    options.disableCoverBackgroundButton = childFlag(element, "disableCoverBackgroundButton");
    return options;
}

PageCountRules PageCountRules::read(const Ov::XmlNode& element) {
    PageCountRules rules;
    if (const auto multiple = element.firstChildElement("pageCountMultiple"))
        rules.pageCountMultiple = multiple->getInt();
    if (const auto prevent = element.firstChildElement("preventExportForIncorrectPageCount"))
        rules.preventExportForIncorrectPageCount = prevent->getBool();
    // Without this element the limits are not read at all, even if minNrPages or maxNrPages is
    // present. When it is there but false, they are still read and the flag alone tells that they
    // don't apply.
    const auto enable = element.firstChildElement("enableMinMaxNrPages");
    if (!enable) return rules;
    rules.enableMinMaxNrPages = enable->getBool();
    if (const auto least = element.firstChildElement("minNrPages")) rules.minNrPages = least->getInt();
    if (const auto most = element.firstChildElement("maxNrPages")) rules.maxNrPages = most->getInt();
    return rules;
}

// Throws when a required section is missing, so a caller never gets a half-filled record.
Record Record::read(const XmlNode& pageSize) {
    Record record;
    record.pages = ProductPageList::read(*requiredSection(pageSize, "pages"));
    record.exportData = CoverExportData::read(*requiredSection(pageSize, "exportData"));
    if (const auto layout = findSection(pageSize, "layout")) record.layout = ProductOptions::read(*layout);
    if (const auto sizes = findSection(pageSize, "availablePageSizes"))
        record.availablePageSizes = splitText(sizes->getText(), ",");
    // Absent at either level, section or flag, means that page numbers may not be shown.
    if (const auto decoration = findSection(pageSize, "pageDecorationData"))
        record.allowToShowPageNumber = childFlag(*decoration, "allowToShowPageNumber").value_or(false);
    // These three are looked up separately, so each may come from a different level of the
    // database.
    record.quickBookTypes = readTypes(pageSize, "quickBookTypes", "quickBook");
    record.templateTypes = readTypes(pageSize, "templateTypes", "template");
    record.elementTypes = readTypes(pageSize, "elementTypes", "element");
    if (const auto rules = findSection(pageSize, "pagesGlobal"))
        record.pageCountRules = PageCountRules::read(*rules);
    return record;
}
