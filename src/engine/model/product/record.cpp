/*
 * Assembles a product's record from sections that may lie at different levels of the product
 * database. Sections looks for each by name, from the product's own element through the page size
 * up to the elements around it, and the readers turn what it finds into values. Pages and export
 * data must be there; the other sections may be absent and leave the record's defaults.
 */
#include "engine/model/product/record.h"

#include "engine/core/textlists.h"
#include "engine/core/xmlnode.h"
#include "engine/model/product/exception.h"
#include "engine/model/product/xmlreading.h"

using namespace Ov::Model::Product;

namespace {

/// Where a product's sections are looked for, each taken whole from the first element that has it.
struct Sections {
    // Both are borrowed and have to outlive this object; product is null when the page size lies
    // within the product's own element.
    const Ov::XmlNode& pageSize;
    const Ov::XmlNode* product;

    // Nothing is merged: if the product has a "layout" with one option, the options of a "layout"
    // further out are ignored. Among the surrounding elements the nearest wins, so a page size can
    // override its format, and the format its product type.
    std::shared_ptr<Ov::XmlNode> find(const char* name) const {
        if (product)
            if (auto section = product->firstChildElement(name)) return section;
        if (auto section = pageSize.firstChildElement(name)) return section;
        for (auto element = pageSize.parent(); element; element = element->parent())
            if (auto section = element->firstChildElement(name)) return section;
        return nullptr;
    }

    Ov::XmlNode require(const char* name) const {
        if (const auto section = find(name)) return *section;
        throw Exception(wxString::Format("%s not found in product db", name));
    }

    // An absent section gives an empty set, and repeated names count once.
    std::set<wxString> readTypes(const char* section, const char* name) const {
        std::set<wxString> types;
        if (const auto list = find(section))
            for (auto node = list->firstChildElement(name); node; node = node->nextSiblingElement(name))
                types.insert(node->getText());
        return types;
    }
};

// Unknown words mean no mask rather than an error.
MaskType readMaskType(const wxString& text) {
    if (text == "permanent") return MaskType::permanent;
    if (text == "dynamic") return MaskType::dynamic;
    return MaskType::none;
}

}  // namespace

ProductOptions ProductOptions::read(const Ov::XmlNode& element) {
    ProductOptions options;
    if (const auto barcodes = element.firstChildElement("barcodes"))
        options.barcodes = BarcodeSpecList::read(*barcodes);
    if (const auto width = element.firstChildElement("autoCropNearSpine"))
        options.autoCropNearSpine = width->getIntAttribute("value");
    options.doublePageView = childFlag(element, "doublePageView").value_or(false);
    if (const auto type = element.firstChildElement("maskType"))
        options.maskType = readMaskType(type->getText());
    // Kept without a default, unlike doublePageView, so that "not said" stays distinct from false.
    options.showSpineText = childFlag(element, "showSpineText");
    if (const auto overlap = element.firstChildElement("spanPagesOverlap"))
        options.spanPagesOverlap = overlap->getDoubleAttribute("value");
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
    // The limits are read when this element exists, even if it says false. Without it, minNrPages
    // and maxNrPages in the XML are ignored.
    const auto enable = element.firstChildElement("enableMinMaxNrPages");
    if (!enable) return rules;
    rules.enableMinMaxNrPages = enable->getBool();
    if (const auto least = element.firstChildElement("minNrPages")) rules.minNrPages = least->getInt();
    if (const auto most = element.firstChildElement("maxNrPages")) rules.maxNrPages = most->getInt();
    return rules;
}

Record Record::read(const XmlNode& pageSize, const XmlNode* product) {
    const Sections sections{pageSize, product};
    Record record;
    // These two throw when no level has the section.
    record.pages = ProductPageList::read(sections.require("pages"));
    record.exportData = CoverExportData::read(sections.require("exportData"));
    if (const auto layout = sections.find("layout")) record.layout = ProductOptions::read(*layout);
    // Blanks at the commas are removed before splitting, so that they don't become part of the
    // size names.
    if (const auto sizes = sections.find("availablePageSizes"))
        record.availablePageSizes = splitText(withoutBlanksAtCommas(sizes->getText()), ",");
    if (const auto decoration = sections.find("pageDecorationData"))
        record.allowToShowPageNumber = childFlag(*decoration, "allowToShowPageNumber").value_or(false);
    record.quickBookTypes = sections.readTypes("quickBookTypes", "quickBook");
    record.templateTypes = sections.readTypes("templateTypes", "template");
    record.elementTypes = sections.readTypes("elementTypes", "element");
    if (const auto rules = sections.find("pagesGlobal")) record.pageCountRules = PageCountRules::read(*rules);
    return record;
}
