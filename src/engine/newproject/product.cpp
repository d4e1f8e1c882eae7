// From a "create-doc" element to an empty project.
#include "engine/newproject/product.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/productelement.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"

namespace Ov::StartTab {

namespace {

/// Throws with a text that has a place for the attribute's wrong value.
void require(bool isKnown, const XmlNode& element, const char* attribute, const char* error) {
    if (!isKnown) throw Script::Exception(error, element.getAttribute(attribute));
}

}  // namespace

// Checks size and shape before anything uses them, so a wrong value ends in an exception that
// names it and leaves the script's variables untouched.
std::unique_ptr<DocType::Base> docTypeFromElement(Script::Engine& engine, const XmlNode& element) {
    PageFormat format = DocType::readPageFormat(element);
    require(format.size > 0, element, "pageSize", "DocType::Base::pageSize: %s improper product size");
    require(format.orientation > 0, element, "pageFormat",
            "DocType::Base::pageFormat: %s improper product shape");
    // Has to be set before the product is made from the script, which gets the same engine and can
    // read the shape there.
    engine.getVariables().setInt("pageFormat", format.orientation);
    auto product = DocType::Base::docTypeFromScript(
        element.getAttribute("productName"), format,
        PhotoSortOrder(AppSettings::getInstance().getStartTabSortType()), engine, element);
    constexpr int boundAtTop = 2;
    // Only the finished product can tell where it is folded, so the binding edge is added
    // afterwards. The format here is a copy of its own and must be handed over again to take
    // effect.
    if (product->isFoldedAtTop()) {
        format.bindingEdge = boundAtTop;
        product->setPageFormat(format);
    }
    return product;
}

ExportSize Product::exportSize(const XmlNode& element) {
    constexpr std::pair<const char*, ExportSize> sizes[] = {{"Large", ExportSize::a3},
                                                            {"Standard", ExportSize::a4},
                                                            {"Small", ExportSize::a5},
                                                            {"Mini", ExportSize::a6}};
    const wxString name = element.getAttribute("exportSize");
    // Names must match exactly, capitals included: "Small" gives a5, while "small" is refused.
    const auto* const found =
        std::ranges::find_if(sizes, [&](const auto& size) { return name == size.first; });
    // Must come before the result is read, since an unknown name leaves it at the end of the
    // table.
    require(found != std::end(sizes), element, "exportSize",
            "Product::exportSize: %s unidentified book size");
    return found->second;
}

// The caller owns the new project. An exception on the way, even from the export size once the
// document exists, leaves nothing behind, as the document is held by a smart pointer from the
// start.
std::unique_ptr<OvDoc> Product::create(Script::Engine& engine, const XmlNode& element) {
    const auto product = docTypeFromElement(engine, element);
    product->getProductRecord();  // a format that isn't on offer fails now, not when its page is drawn
    auto document = product->createDocument();
    document->setExportSize(exportSize(element));
    document->getDocType().clearPlaceholderRects();
    return document;
}

}  // namespace Ov::StartTab
