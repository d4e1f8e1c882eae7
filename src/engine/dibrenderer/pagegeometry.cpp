#include "engine/dibrenderer/pagegeometry.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

PageGeometry::PageGeometry(const OvDoc& document, int page) : page(page) {
    const DocType::Base& product = document.getDocType();
    const double overlap = document.getSpanOverlap(page);
    const OvRect shown = page == 0 ? document.getPageSizeWithSpine(page, true) : document.getPageRect(page);
    width = shown.w - overlap;
    height = shown.h;
    origin = document.getMarginOrigin(page);
    if (page > 0 && document.isRightPage(page)) origin.x -= overlap;
    sideBySide = product.getPageFormat().bindingEdge == 1;
    if (page > 0) return;

    spine = document.getSpineWidth(0);
    coverInHalves = product.getFirstPageNumber() < 0;
    if (!coverInHalves) return;
    coverHalf = page == 0 ? shown : document.getCoverSpreadRectShifted();
    spineStrip = product.getAutoCropNearSpine();
}

}  // namespace Ov
