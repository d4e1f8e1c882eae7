/*
 * Writes an edited page back into the document, either as a whole or, for half a cover, joined
 * with the other half into page 0.
 */
#include "engine/model/document/storepage.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/page/ovpage.h"

namespace Ov {

OvPage joinHalves(const OvPage& half, const OvPage& otherHalf) {
    OvPage cover = otherHalf;
    cover.addObjectsOf(half);
    cover.sortByItemKind();  // both have a background
    return cover;
}

void storePage(OvDoc& document, const OvPage& page, int index) {
    if (isCoverHalf(document, index)) {
        OvPage before, otherHalf;
        document.copyPageRange(index, before, otherHalf);
        document.getPage(0) = joinHalves(page, otherHalf);
        return;
    }
    document.getPage(index) = page;
    // Objects may have changed places, so their partners' records are renewed.
    document.relinkSpans(index, -1);
}

}  // namespace Ov
