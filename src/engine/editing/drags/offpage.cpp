#include "engine/editing/drags/offpage.h"

#include <algorithm>

#include "engine/editing/drags/pageview.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

/// What can be seen of the page, as its objects count.
OvRect getVisibleArea(const OvDoc& document, int page) {
    if (page == 0 && hasPermanentMask(document) && document.getDocType().getMask(page).valid) {
        const OvRect window = document.getMaskRect(page, true);
        const Point origin = document.getMarginOrigin(page);
        return {window.x - origin.x, window.y - origin.y, window.w, window.h};
    }
    return withoutOverlap(document, page, document.getPageRectRelative(page));
}

/// Photos are cut off in a strip on both sides of the spine.
bool isHiddenAtSpine(const OvDoc& document, int page, const OvPageObject& object, const OvRect& bounds) {
    const DocType::Base& docType = document.getDocType();
    if (!isCoverHalf(document, page) || !isExactly<OvPicture>(object) || !object.isRightAngleRotation())
        return false;
    const double strip = docType.getAutoCropNearSpine();
    const double left = bounds.x + document.getMarginOrigin(page).x, right = left + bounds.w;
    return -strip < left && left < 0 && 0 < right && right < strip;
}

bool isOnPage(const OvDoc& document, int page, const OvPageObject& object) {
    if (isExactly<PageObjects::SpineText>(object)) return true;  // beside the page is its place
    const OvRect bounds = object.getFrameAreaOutline().getBounds();
    return overlaps(bounds, getVisibleArea(document, page)) &&
           !isHiddenAtSpine(document, page, object, bounds);
}

}  // namespace

bool checkNotOffPage(const EditedSpread& spread) {
    OvDoc& document = spread.getDocument();
    return std::ranges::all_of(spread.getSelected(), [&](const PlacedObject& placed) {
        if (isOnPage(document, placed.page, *placed.object)) return true;
        const int facing = placed.object->getSpan().getNeighbourPage(placed.page);
        const OvPageObject* partner = document.getSpanPartnerOf(placed.page, *placed.object);
        return partner && spread.isShown(facing) && isOnPage(document, facing, *partner);
    });
}

void remindOfOffPage(const EditedSpread& spread) {
    spread.getView().remind(
        PartnerTextVariables::translate("Photo Off Page"), "/Canvas/DragOffDontAsk",
        PartnerTextVariables::translate("Photos and text can't be dragged entirely off the page."));
}

}  // namespace Ov
