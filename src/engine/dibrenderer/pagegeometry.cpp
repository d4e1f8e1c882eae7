/*
 * Reads the measures of one page from a document, then decides from them alone which objects half
 * of a cover shows. The constructor stops as soon as the rest doesn't apply, so a grid cell keeps
 * the default size, and an inner page keeps the defaults with which every object shows.
 */
#include "engine/dibrenderer/pagegeometry.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"

namespace Ov {

PageGeometry::PageGeometry(const OvDoc& document, int page) : page(page) {
    const DocType::Base& product = document.getDocType();
    if (page < -1) {  // the cell of a grid, which is no page of the product
        origin = document.getMarginOrigin(page);
        return;
    }
    const double overlap = document.getSpanOverlap(page);
    const OvRect shown = page == 0 ? document.getPageSizeWithSpine(page, true) : document.getPageRect(page);
    width = shown.w - overlap;
    height = shown.h;
    origin = document.getMarginOrigin(page);
    // On a right page the overlap is cut from the left edge: with a margin origin of 3 and an
    // overlap of 5 the coordinates begin at -2.
    if (page > 0 && document.isRightPage(page)) origin.x -= overlap;
    sideBySide = product.getPageFormat().bindingEdge == 1;
    if (page > 0) return;

    spine = document.getSpineWidth(0);
    coverInHalves = product.getFirstPageNumber() < 0;
    if (!coverInHalves) return;
    coverHalf = page == 0 ? shown : document.getCoverSpreadRectShifted();
    spineStrip = product.getAutoCropNearSpine();
}

bool PageGeometry::shows(const OvPageObject& object) const {
    if (page > 0 || !coverInHalves) return true;
    if (isExactly<PageObjects::SpineText>(object)) return page == 0;
    const OvRect bounds = object.getBoundsAt(origin);
    const OvRect& half = coverHalf;
    if (bounds.x >= half.x + half.w || half.x >= bounds.x + bounds.w || bounds.y >= half.y + half.h ||
        half.y >= bounds.y + bounds.h)
        return false;
    if (!isExactly<OvPicture>(object) || int(object.getRotation()) % 90 != 0 || object.hasFrame())
        return true;
    // How far the photo crosses x = 0 towards this half. With a strip of 3, a reach of 2 hides it
    // and 3 shows it; at 0 or less it doesn't cross and stays.
    const double reach = page == 0 ? bounds.x + bounds.w : -bounds.x;
    return reach <= 0 || reach >= spineStrip;
}

}  // namespace Ov
