#pragma once

#include "engine/core/basicexception.h"

namespace Ov {

/// An error that is all said by its text.
class TextException : public BasicException {
public:
    explicit TextException(const wxString& text) : m_text(text) {}
    wxString message() const override { return m_text; }

private:
    const wxString m_text;
};

}  // namespace Ov
