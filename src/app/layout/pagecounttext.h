#pragma once

#include "engine/model/document/ovdoc.h"
#include "engine/settings/translate.h"

namespace Ov {

/// As it stands behind the box with the page's number.
inline wxString pageCountText(const OvDoc& document) {
    const int pages = document.getNrPages();
    return pages == 1 ? translate(" 1 page") : translate(" %d pages", pages);
}

}  // namespace Ov
