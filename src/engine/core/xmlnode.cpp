/*
 * Wraps TinyXML nodes so that callers work with wxString and shared pointers, turning names into
 * UTF-8 on the way in and texts back on the way out. The typed readers build on getAttribute and
 * getText, which throw when there is nothing to read, and throw themselves when the text doesn't
 * convert. Navigation goes through wrap, which passes TinyXML's null on as a null pointer. Errors
 * carry the node, so their messages begin with its position.
 */
#include "engine/core/xmlnode.h"

#include <tinyxml.h>

#include "engine/core/texts.h"

namespace Ov {

namespace {

// Each call makes a new wrapper, so two pointers to the same node don't compare equal. The wrapper
// doesn't own the node.
std::shared_ptr<XmlNode> wrap(const TiXmlNode* node) {
    return node ? std::make_shared<XmlNode>(node) : nullptr;
}

}  // namespace

const TiXmlElement& XmlNode::asElement() const {
    const TiXmlElement* element = m_node->ToElement();
    if (!element) throw XmlException(*this, "attributes not supported");
    return *element;
}

wxString XmlNode::getAttribute(const wxString& name) const {
    const char* text = asElement().Attribute(name.utf8_str());
    if (!text) throw XmlException(*this, wxString::Format("can't find attribute '%s'", name));
    return wxString::FromUTF8(text);
}

// The default covers only a missing attribute: on a node that is no element, asElement still
// throws.
wxString XmlNode::getAttributeOrDefault(const wxString& name, const wxString& defaultValue) const {
    const char* text = asElement().Attribute(name.utf8_str());
    return text ? wxString::FromUTF8(text) : defaultValue;
}

bool XmlNode::getBoolAttribute(const wxString& name) const {
    const wxString text = getAttribute(name);
    if (text == "t" || text == "true") return true;
    if (text == "f" || text == "false") return false;
    throw XmlException(*this, wxString::Format("attribute '%s' is not a bool", name));
}

// Whatever the strict reader throws ends in the default, also when the node is no element. With a
// default of true, "f" gives false, while "no" gives true.
bool XmlNode::getBoolAttributeOrDefault(const wxString& name, bool defaultValue) const {
    try {
        if (!asElement().Attribute(name.utf8_str())) return defaultValue;  // too common for an exception
        return getBoolAttribute(name);
    } catch (const XmlException&) {
        return defaultValue;
    }
}

int32_t XmlNode::getIntAttribute(const wxString& name) const {
    int32_t value = 0;
    if (stringToInt(getAttribute(name), value)) return value;
    throw XmlException(*this, wxString::Format("attribute '%s' is not an int", name));
}

double XmlNode::getDoubleAttribute(const wxString& name) const {
    double value = 0;
    if (stringToDouble(getAttribute(name), value)) return value;
    throw XmlException(*this, wxString::Format("attribute '%s' is not a double", name));
}

wxColour XmlNode::getColourAttribute(const wxString& name) const {
    wxColour value;
    if (value.Set(getAttribute(name))) return value;
    throw XmlException(*this, wxString::Format("attribute '%s' is not a colour", name));
}

wxString XmlNode::getText() const {
    // Only the first child counts: "a<b/>c" gives "a", and an element that begins with a comment
    // or another element throws as an empty one does.
    const TiXmlNode* child = m_node->FirstChild();
    if (!child || !child->ToText()) throw XmlException(*this, "can't get text, element is empty");
    return wxString::FromUTF8(child->Value());
}

int32_t XmlNode::getInt() const {
    int32_t value = 0;
    if (stringToInt(getText(), value)) return value;
    throw XmlException(*this, "XmlNode::getInt: element is not an int");
}

double XmlNode::getDouble() const {
    double value = 0;
    if (stringToDouble(getText(), value)) return value;
    throw XmlException(*this, "XmlNode::getDouble: element is not a double");
}

bool XmlNode::getBool() const {
    const wxString text = getText();
    if (text == "true") return true;
    if (text == "false") return false;
    throw XmlException(*this, "XmlNode::getBool: element is not a bool");
}

std::shared_ptr<XmlNode> XmlNode::firstChild() const {
    return wrap(m_node->FirstChild());
}
std::shared_ptr<XmlNode> XmlNode::nextSibling() const {
    return wrap(m_node->NextSibling());
}
// The root element's parent is the document node; the document's own is null.
std::shared_ptr<XmlNode> XmlNode::parent() const {
    return wrap(m_node->Parent());
}

std::shared_ptr<XmlNode> XmlNode::firstChildElement(const wxString& name) const {
    return wrap(m_node->FirstChildElement(name.utf8_str()));
}

std::shared_ptr<XmlNode> XmlNode::nextSiblingElement(const wxString& name) const {
    return wrap(m_node->NextSiblingElement(name.utf8_str()));
}

std::shared_ptr<XmlNode> XmlNode::findByAttribute(const wxString& elementName, const wxString& attributeName,
                                                  const wxString& value) const {
    // A child without the attribute throws at once, even if a later one would match. Unlike the
    // other searches, this one never answers null.
    for (auto child = firstChildElement(elementName); child; child = child->nextSiblingElement(elementName)) {
        if (child->getAttribute(attributeName) == value) return child;
    }
    throw XmlException(
        *this, wxString::Format("XmlNode::findByAttribute (%s, %s) can't find", attributeName, value));
}

// TinyXML keeps one value for each node: an element's is its tag, a text's is the text itself.
wxString XmlNode::getName() const {
    return wxString::FromUTF8(m_node->Value());
}

XmlNode::Type XmlNode::type() const {
    const int type = m_node->Type();
    // The enum has the same numbers as TinyXML's node types, so the cast holds within this range.
    if (type < document || type > declaration) {
        throw XmlException(*this, wxString::Format("XmlNode::type: unhandled type %d", type));
    }
    return Type(type);
}

wxString XmlNode::getLocationText() const {
    return wxString::Format("line %d column %d", m_node->Row(), m_node->Column());
}

}  // namespace Ov
