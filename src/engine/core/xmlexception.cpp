#include "engine/core/xmlexception.h"

#include "engine/core/xmlnode.h"

namespace Ov {

XmlException::XmlException(const XmlNode& node, const wxString& message)
    : m_message(node.getLocationText() + ": " + message) {}

}  // namespace Ov
