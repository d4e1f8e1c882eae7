/*
 * Counts the objects that can't be seen on the pages shown, so that counts before and after an
 * edit can be compared, and gives the reminder about it. An object counts as seen when it, or its
 * other half on a shown facing page, is visible.
 */
#include "engine/editing/drags/offpage.h"

#include "engine/editing/selecting.h"
#include "engine/model/document/onpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/spinetext.h"
#include "engine/model/objects/textheight.h"
#include "engine/settings/translate.h"
#include "engine/values/rects.h"
#include "engine/values/shapepath.h"

namespace Ov {

namespace {

/// Of a text only its words are: its box may be much wider.
bool isSeenOn(const EditedSpread& spread, int page, const OvPageObject& object) {
    const OvDoc& document = spread.getDocument();
    if (isExactly<PageObjects::SpineText>(object)) return true;  // beside the page is its place
    if (object.isText() && !object.getText().empty()) {
        // The words are turned about the centre of the whole object, not their own, as they may
        // fill only part of it.
        ShapePath words = ShapePath::fromRect(findDrawnWords(object));
        words.rotate(object.getRotation(), centreOf(object.getRect()));
        return overlaps(words.getBounds(), getVisibleArea(document, page));
    }
    return isOnPage(document, page, object) && isObjectShown(spread, page, object);
}

// The other half helps only if there is one and its page is shown.
bool isSeen(const EditedSpread& spread, int page, const OvPageObject& object) {
    if (isSeenOn(spread, page, object)) return true;
    const int facing = object.getSpan().getNeighbourPage(page);
    const OvPageObject* partner = spread.getDocument().getSpanPartnerOf(page, object);
    return partner && spread.isShown(facing) && isSeenOn(spread, facing, *partner);
}

}  // namespace

// Each page counts its own objects, so a photo over both pages of which neither half is seen adds
// one for each half.
int countOffPage(const EditedSpread& spread) {
    int count = 0;
    for (const int page : spread.getShownPages()) {
        for (const OvPageObject& object : spread.getPage(page).objects())
            count += !isSeen(spread, page, object);
    }
    return count;
}

void remindOfOffPage(const EditedSpread& spread) {
    spread.getView().remind(translate("Photo Off Page"), "/Canvas/DragOffDontAsk",
                            translate("Photos and text can't be dragged entirely off the page."));
}

}  // namespace Ov
