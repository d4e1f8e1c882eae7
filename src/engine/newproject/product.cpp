// From a "create-doc" element to an empty project.
#include "engine/newproject/product.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"

namespace Ov::StartTab {

namespace {

/// The place of the attribute's value among the names, from 1. The error has a place for the value.
int numberOf(const XmlNode& element, const char* attribute, std::initializer_list<const char*> names,
             const char* error) {
    const wxString value = element.getAttribute(attribute);
    const auto found = std::ranges::find_if(names, [&](const char* name) { return value == name; });
    if (found == names.end()) throw Script::Exception(error, value);
    return int(found - names.begin()) + 1;
}

int pageSize(const XmlNode& element) {
    return numberOf(element, "pageSize", {"a3", "a4", "a5"},
                    "DocType::Base::pageSize: %s improper product size");
}

int pageFormat(Script::Engine& engine, const XmlNode& element) {
    const int orientation = numberOf(element, "pageFormat", {"Landscape", "Portrait", "Square"},
                                     "DocType::Base::pageFormat: %s improper product shape");
    engine.getVariables().setInt("pageFormat", orientation);
    return orientation;
}

}  // namespace

std::unique_ptr<DocType::Base> docTypeFromElement(Script::Engine& engine, const XmlNode& element) {
    const int size = pageSize(element);
    PageFormat format(pageFormat(engine, element), size);
    auto product = DocType::Base::docTypeFromScript(
        element.getAttribute("productName"), format,
        PhotoSortOrder(AppSettings::getInstance().getStartTabSortType()), engine, element);
    constexpr int boundAtTop = 2;
    if (product->isFoldedAtTop()) {
        format.bindingEdge = boundAtTop;
        product->setPageFormat(format);
    }
    return product;
}

ExportSize Product::exportSize(const XmlNode& element) {
    constexpr ExportSize sizes[] = {ExportSize::a3, ExportSize::a4, ExportSize::a5, ExportSize::a6};
    return sizes[numberOf(element, "exportSize", {"Large", "Standard", "Small", "Mini"},
                          "Product::exportSize: %s unidentified book size") -
                 1];
}

std::unique_ptr<OvDoc> Product::create(Script::Engine& engine, const XmlNode& element) {
    const auto product = docTypeFromElement(engine, element);
    product->getProductRecord();  // a format that isn't on offer fails now, not when its page is drawn
    auto document = product->createDocument();
    document->setExportSize(exportSize(element));
    document->getDocType().clearPlaceholderRects();
    return document;
}

}  // namespace Ov::StartTab
