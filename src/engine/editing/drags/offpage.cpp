#include "engine/editing/drags/offpage.h"

#include <algorithm>

#include "engine/model/doctypes/base.h"
#include "engine/model/document/onpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spinetext.h"
#include "engine/settings/partnertextvariables.h"

namespace Ov {

namespace {

/// Photos are cut off in a strip on both sides of the spine.
bool isHiddenAtSpine(const OvDoc& document, int page, const OvPageObject& object) {
    const DocType::Base& docType = document.getDocType();
    if (!isCoverHalf(document, page) || !isExactly<OvPicture>(object) || !object.isRightAngleRotation())
        return false;
    const double strip = docType.getAutoCropNearSpine();
    const OvRect bounds = object.getFrameAreaOutline().getBounds();
    const double left = bounds.x + document.getMarginOrigin(page).x, right = left + bounds.w;
    return -strip < left && left < 0 && 0 < right && right < strip;
}

bool isSeenOn(const OvDoc& document, int page, const OvPageObject& object) {
    if (isExactly<PageObjects::SpineText>(object)) return true;  // beside the page is its place
    return isOnPage(document, page, object) && !isHiddenAtSpine(document, page, object);
}

}  // namespace

bool checkNotOffPage(const EditedSpread& spread) {
    OvDoc& document = spread.getDocument();
    return std::ranges::all_of(spread.getSelected(), [&](const PlacedObject& placed) {
        if (isSeenOn(document, placed.page, *placed.object)) return true;
        const int facing = placed.object->getSpan().getNeighbourPage(placed.page);
        const OvPageObject* partner = document.getSpanPartnerOf(placed.page, *placed.object);
        return partner && spread.isShown(facing) && isSeenOn(document, facing, *partner);
    });
}

void remindOfOffPage(const EditedSpread& spread) {
    spread.getView().remind(
        PartnerTextVariables::translate("Photo Off Page"), "/Canvas/DragOffDontAsk",
        PartnerTextVariables::translate("Photos and text can't be dragged entirely off the page."));
}

}  // namespace Ov
