#pragma once

#include <wx/colour.h>
#include <wx/string.h>

#include <cstdint>
#include <memory>

#include "engine/core/xmlexception.h"

class TiXmlElement;
class TiXmlNode;

namespace Ov {

/// Reads one node of a parsed document, which must outlive it. What is missing or malformed throws
/// XmlException; navigation that finds nothing answers null.
class XmlNode {
public:
    enum Type { document = 0, element = 1, comment = 2, unknown = 3, text = 4, declaration = 5 };

    explicit XmlNode(const TiXmlNode* node) : m_node(node) {}

    wxString getAttribute(const wxString& name) const;
    wxString getAttributeOrDefault(const wxString& name, const wxString& defaultValue) const;
    /// "t", "true", "f" or "false".
    bool getBoolAttribute(const wxString& name) const;
    /// The default also stands in for a text that is no bool.
    bool getBoolAttributeOrDefault(const wxString& name, bool defaultValue) const;
    int32_t getIntAttribute(const wxString& name) const;
    double getDoubleAttribute(const wxString& name) const;
    wxColour getColourAttribute(const wxString& name) const;

    wxString getText() const;
    int32_t getInt() const;
    double getDouble() const;
    /// "true" or "false" only.
    bool getBool() const;

    std::shared_ptr<XmlNode> firstChild() const;
    std::shared_ptr<XmlNode> nextSibling() const;
    std::shared_ptr<XmlNode> parent() const;
    std::shared_ptr<XmlNode> firstChildElement(const wxString& name) const;
    std::shared_ptr<XmlNode> nextSiblingElement(const wxString& name) const;
    /// The first child element of that name with that attribute value. Each one passed must have the
    /// attribute.
    std::shared_ptr<XmlNode> findByAttribute(const wxString& elementName, const wxString& attributeName,
                                             const wxString& value) const;

    wxString getName() const;
    Type type() const;
    /// "line 2 column 3"
    wxString getLocationText() const;

private:
    const TiXmlElement& asElement() const;

    const TiXmlNode* m_node;
};

}  // namespace Ov
