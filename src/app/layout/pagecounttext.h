#pragma once

#include "engine/model/document/ovdoc.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

/// As it stands behind the box with the page's number.
inline wxString pageCountText(const OvDoc& document) {
    const int pages = document.getNrPages();
    return pages == 1 ? PartnerTextVariables::translate(" 1 page")
                      : PartnerTextVariables::format(" %d pages", pages);
}

}  // namespace Ov
