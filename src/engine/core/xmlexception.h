#pragma once

#include <memory>

#include "engine/core/basicexception.h"

namespace Ov {

class XmlNode;

/// An XML document, or something in it, isn't what its reader needs.
class XmlException : public BasicException {
public:
    explicit XmlException(const wxString& message) : m_message(message) {}
    /// The message begins with the node's line and column.
    XmlException(const XmlNode& node, const wxString& message);
    XmlException(const std::shared_ptr<XmlNode>& node, const wxString& message)
        : XmlException(*node, message) {}

    wxString message() const override { return m_message; }

private:
    wxString m_message;
};

}  // namespace Ov
