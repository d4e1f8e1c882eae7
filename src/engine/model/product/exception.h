#pragma once

#include "engine/core/basicexception.h"

namespace Ov::Model::Product {

/// The product database lacks something that a product needs.
class Exception : public BasicException {
public:
    explicit Exception(const wxString& message) : m_message(message) {}
    wxString message() const override { return m_message; }

private:
    wxString m_message;
};

}  // namespace Ov::Model::Product
