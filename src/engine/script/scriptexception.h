#pragma once

#include "engine/core/basicexception.h"

namespace Ov::Script {

/// A script asks for something that isn't there, or isn't what it should be.
class Exception : public BasicException {
public:
    explicit Exception(const wxString& text) : m_text(text) {}
    template <class First, class... Others>
    Exception(const wxString& format, const First& first, const Others&... others)
        : m_text(wxString::Format(format, first, others...)) {}

    wxString message() const override { return m_text; }

private:
    wxString m_text;
};

}  // namespace Ov::Script
