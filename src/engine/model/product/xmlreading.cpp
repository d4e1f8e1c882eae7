/*
 * Reads single children of an XML element: a missing required child throws, while a missing flag
 * comes back empty, so that callers can tell "not given" from false.
 */
#include "engine/model/product/xmlreading.h"

#include "engine/core/xmlexception.h"
#include "engine/core/xmlnode.h"

namespace Ov::Model::Product {

std::shared_ptr<XmlNode> requiredChild(const XmlNode& element, const wxString& name) {
    if (auto child = element.firstChildElement(name)) return child;
    throw XmlException(element, wxString::Format("can't find element '%s'", name));
}

std::optional<bool> childFlag(const XmlNode& element, const wxString& name) {
    const auto child = element.firstChildElement(name);
    return child ? std::optional(child->getBoolAttribute("value")) : std::nullopt;
}

// Gets its child through requiredChild, so a missing one throws and never yields an empty
// rectangle.
OvRect childRect(const XmlNode& element, const wxString& name) {
    OvRect rect;
    rect.fromText(requiredChild(element, name)->getText());
    return rect;
}

}  // namespace Ov::Model::Product
