#pragma once

#include "engine/settings/partnertextvariables.h"

namespace Ov {

/// What people read, in the partner's words.
inline wxString translate(const wxString& text) {
    return PartnerTextVariables::translate(text);
}

/// The same for a text with printf placeholders, which the values fill in.
template <typename Value, typename... Values>
wxString translate(const wxString& text, const Value& value, const Values&... values) {
    return PartnerTextVariables::format(text, value, values...);
}

}  // namespace Ov
