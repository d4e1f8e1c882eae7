#pragma once

#include <wx/string.h>

#include <memory>
#include <optional>

#include "engine/values/ovrect.h"

namespace Ov {
class XmlNode;
}

/// What the readers of the product database's sections share.
namespace Ov::Model::Product {

/// Throws, with the place in the file, when there is no such child.
std::shared_ptr<XmlNode> requiredChild(const XmlNode& element, const wxString& name);
/// The attribute "value" of a child that may be missing.
std::optional<bool> childFlag(const XmlNode& element, const wxString& name);
/// The four numbers in a child's text.
OvRect childRect(const XmlNode& element, const wxString& name);

}  // namespace Ov::Model::Product
