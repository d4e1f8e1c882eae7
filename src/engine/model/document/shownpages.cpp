/*
 * Derives from a document's product which page numbers are shown, which half of a wrapped cover an
 * object lies on, and which rectangle of a page can be seen. Rectangles start out as the page's or
 * the mask's and are then shifted or narrowed. The document is only read.
 */
#include "engine/model/document/shownpages.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/product/record.h"
#include "engine/values/rects.h"

namespace Ov {

int firstShownPage(const OvDoc& document) {
    const DocType::Base& product = document.getDocType();
    return product.hasCover() ? product.getFirstPageNumber() : 1;
}

bool isCoverHalf(const OvDoc& document, int page) {
    return page < 1 && document.getDocType().isCoverWrapAround();
}

int findCoverHalf(const OvDoc& document, int page, const OvRect& room) {
    if (!isCoverHalf(document, page)) return page;
    // With page 0 starting at x = 0, a middle at -30 gives page -1, and one at exactly 0 gives
    // page 0.
    return centreOf(room).x < document.getPageRectRelative(0).x ? -1 : 0;
}

bool hasPermanentMask(const OvDoc& document) {
    return document.getDocType().getMaskType() == int(MaskType::permanent);
}

std::optional<OvRect> findPageWindow(const OvDoc& document, int page) {
    const DocType::Base& product = document.getDocType();
    if (product.getMaskType() == int(MaskType::none)) return {};
    const MaskSpec mask = product.getMask(page);
    return mask.valid ? std::optional(mask.rect) : std::nullopt;
}

std::optional<OvRect> findWindowRelative(const OvDoc& document, int page) {
    const std::optional<OvRect> window = findPageWindow(document, page);
    if (!window) return {};
    const Point origin = document.getMarginOrigin(page);
    return movedBy(*window, -origin.x, -origin.y);
}

OvRect withoutOverlap(const OvDoc& document, int page, OvRect rect) {
    const double overlap = document.getSpanOverlap(page);
    rect.w -= overlap;
    // A right page loses its left edge: 210 wide with an overlap of 5, it becomes 205 wide from x
    // + 5.
    if (document.isRightPage(page)) rect.x += overlap;
    return rect;
}

OvRect findSeenPart(const OvDoc& document, int page) {
    return withoutOverlap(document, page, document.getPageRectRelative(page));
}

}  // namespace Ov
