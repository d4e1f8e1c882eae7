#pragma once

#include "engine/core/basicexception.h"

namespace Ov {

/// A text's face is not installed.
class FontException : public BasicException {
public:
    explicit FontException(wxString text) : text_(std::move(text)) {}
    wxString message() const override { return text_; }

private:
    wxString text_;
};

}  // namespace Ov
