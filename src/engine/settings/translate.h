#pragma once

#include "engine/settings/partnertextvariables.h"

namespace Ov {

/// In the partner's words: the short form for files that show many texts.
inline wxString translate(const wxString& text) {
    return PartnerTextVariables::translate(text);
}

}  // namespace Ov
