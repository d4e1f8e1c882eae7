/*
 * Has Point or OvRect parse the attribute's text, and turns a failed parse into an XmlException
 * that names the node and quotes the text.
 */
#include "engine/values/xmlvalues.h"

namespace Ov {

Point getPointAttribute(const XmlNode& node, const wxString& name) {
    const wxString text = node.getAttribute(name);
    Point value;
    if (Point::fromText(text, value)) return value;
    throw XmlException(node, wxString::Format("attribute '%s' isn't a Ov::Point", text));
}

OvRect getRectAttribute(const XmlNode& node, const wxString& name) {
    const wxString text = node.getAttribute(name);
    OvRect value;
    if (value.fromText(text)) return value;
    throw XmlException(node, wxString::Format("attribute %s='%s' isn't a OvRect", name, text));
}

}  // namespace Ov
