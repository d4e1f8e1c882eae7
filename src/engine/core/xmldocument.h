#pragma once

#include <tinyxml.h>

#include "engine/core/xmlnode.h"

namespace Ov {

/// An XML text from outside. Different threads may read it at once when none changes it.
class XmlDocument : public TiXmlDocument {
public:
    enum class Blanks {
        merged,  ///< as the parser does: one between two words, none at the ends
        kept,    ///< in texts of a single line
    };

    XmlDocument() = default;
    XmlDocument(const XmlDocument&) = delete;
    XmlDocument& operator=(const XmlDocument&) = delete;

    /// Throws XmlException for a malformed text, and for one nested so deeply that it must be an attack.
    void parse(const wxString& text, Blanks blanks = Blanks::merged);

    /// Null before a successful parse.
    std::shared_ptr<XmlNode> root() const { return m_root; }
    std::shared_ptr<XmlNode> firstChildElement(const wxString& name) const;

private:
    std::shared_ptr<XmlNode> m_root;
};

}  // namespace Ov
