/*
 * Finds the gutter between two facing pages and carries an x from one to the other, each page
 * counting from its own margin origin.
 */
#include "engine/model/document/gutter.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/values/point.h"

namespace Ov {

int facingPage(const OvDoc& document, int page) {
    const int facing = document.isLeftPage(page) ? page + 1 : page - 1;
    // A first page on the right would face page 0, a last one on the left a page past the end:
    // both give 0.
    return page > 0 && facing <= document.getNrPages() ? facing : 0;
}

double gutterOn(const OvDoc& document, int page) {
    const double overlap = document.getDocType().getSpanPagesOverlap();
    const double fromEdge = document.isLeftPage(page) ? document.getPageSizeRect(page).w - overlap : overlap;
    return fromEdge - document.getMarginOrigin(page).x;
}

double shiftAcrossGutter(const OvDoc& document, int page, int otherPage) {
    // With the gutter at 200 here and at -5 there it is -205, so 190 becomes -15: 10 before the
    // gutter on both.
    return page == otherPage ? 0 : gutterOn(document, otherPage) - gutterOn(document, page);
}

}  // namespace Ov
