#include "engine/model/document/gutter.h"

#include <algorithm>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/values/point.h"

namespace Ov {

int facingPage(const OvDoc& document, int page) {
    const int facing = document.isLeftPage(page) ? page + 1 : page - 1;
    return page > 0 && facing <= document.getNrPages() ? facing : 0;
}

double shiftAcrossGutter(const OvDoc& document, int page, int otherPage) {
    if (page == otherPage) return 0;
    const double width = document.getPageSizeRect(std::min(page, otherPage)).w;
    const double overlap = document.getDocType().getSpanPagesOverlap();
    const double origins = document.getMarginOrigin(page).x - document.getMarginOrigin(otherPage).x;
    return otherPage > page ? origins - width + 2 * overlap : origins + width - 2 * overlap;
}

}  // namespace Ov
