#include "engine/editing/drags/offpage.h"

#include <algorithm>

#include "engine/editing/selecting.h"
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

bool isSeen(const EditedSpread& spread, int page, const OvPageObject& object) {
    const OvDoc& document = spread.getDocument();
    if (isSeenOn(document, page, object)) return true;
    const int facing = object.getSpan().getNeighbourPage(page);
    const OvPageObject* partner = document.getSpanPartnerOf(page, object);
    return partner && spread.isShown(facing) && isSeenOn(document, facing, *partner);
}

}  // namespace

bool checkNotOffPage(const EditedSpread& spread) {
    return std::ranges::all_of(spread.getSelected(), [&](const PlacedObject& placed) {
        return isSeen(spread, placed.page, *placed.object);
    });
}

int countOffPage(const EditedSpread& spread) {
    int count = 0;
    for (const int page : spread.getShownPages()) {
        for (const OvPageObject& object : spread.getPage(page).objects())
            count += isObjectShown(spread, page, object) && !isSeen(spread, page, object);
    }
    return count;
}

void remindOfOffPage(const EditedSpread& spread) {
    spread.getView().remind(
        PartnerTextVariables::translate("Photo Off Page"), "/Canvas/DragOffDontAsk",
        PartnerTextVariables::translate("Photos and text can't be dragged entirely off the page."));
}

}  // namespace Ov
