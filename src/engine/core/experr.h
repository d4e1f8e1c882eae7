#pragma once

#include <cstdint>

#include "engine/core/basicexception.h"

namespace Ov::Export {

/// Why an export failed. The three numbers end the text for the user, who quotes them to support.
class ExpErr : public BasicException {
public:
    ExpErr(int code, int subcode, uint32_t value = 0, const wxString& text = {})
        : code(code), subcode(subcode), value(value), text(text) {}

    static constexpr int photo = 95;  ///< the code where a photo can't be had

    wxString message() const override;

    int code;
    int subcode;     ///< which check of that failure
    uint32_t value;  ///< what a library answered, or 0
    wxString text;   ///< often empty
};

}  // namespace Ov::Export
