/*
 * Converts pixels to ruler places, and finds, stores and removes the user's guides. A drag of an
 * old guide begins with grabGuide, which makes the document remember the guide, and ends with
 * dropGuide, which removes that one before it adds another. Both go through onRulers, so they
 * measure from the same origin.
 */
#include "engine/editing/drags/guides.h"

#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"

namespace Ov {

namespace {

Point onRulers(const OvDoc& document, const PageView& page, const Point& pixel) {
    const Point origin = getRulerOrigin(document, page.getRenderer());
    const OvRect area = page.getArea();
    // With the area at pixel 100, a zoom of 2 and an origin of 10, pixel 160 is (160 - 100) / 2 -
    // 10 = 20.
    return {(pixel.x - area.x) / page.getZoom() - origin.x, (pixel.y - area.y) / page.getZoom() - origin.y};
}

}  // namespace

Point getRulerOrigin(const OvDoc& document, const CanvasDibRenderer& page) {
    Point origin = page.pageToDevice({}, 1);
    if (page.getPageIndex() < 0) origin.x = document.getPageRect(-1).w + document.getMarginRect(-1, 0).x;
    return origin;
}

bool takesGuides(const OvDoc& document, int page) {
    return !isCoverHalf(document, page);
}

Hit::Kind grabGuide(OvDoc& document, const PageView& page, const Point& pixel) {
    const Point place = onRulers(document, page, pixel);
    // Where two guides cross, the horizontal one is taken.
    if (document.hasGuideAt(place.y, page.getZoom(), page.getPageIndex())) return Hit::Kind::horizontalGuide;
    if (document.hasVerticalGuideAt(place.x, page.getZoom(), page.getPageIndex()))
        return Hit::Kind::verticalGuide;
    return Hit::Kind::none;
}

bool dropGuide(OvDoc& document, const PageView& page, const Point& pixel, bool horizontal, bool isNew) {
    const int pageIndex = page.getPageIndex();
    const bool isOnPage = page.contains(pixel);
    // Nothing has changed at this point, so the document isn't marked as modified, and an old
    // guide dropped on a page that takes none stays where it was.
    if (!takesGuides(document, pageIndex) || (isNew && !isOnPage)) return false;
    document.setModified(true);
    if (!isNew) horizontal ? document.removeHorizontalGuide() : document.removeVerticalGuide();
    // An old guide has been removed by now, so leaving here is what deletes it.
    if (!isOnPage) return false;
    const Point place = onRulers(document, page, pixel);
    if (horizontal) {
        document.addHorizontalGuide({place.y, pageIndex > 0});
    } else {
        document.addVerticalGuide(
            {pageIndex < 0 ? -place.x : place.x, pageIndex > 0});  // negative: on the back
    }
    return true;
}

}  // namespace Ov
