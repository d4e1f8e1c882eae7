#include "engine/model/document/storepage.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/page/ovpage.h"
#include "engine/values/ovrect.h"

namespace Ov {

void storePage(OvDoc& document, const OvPage& page, int index, bool moveEmbellishments,
               const OvPage* otherHalf) {
    const bool isHalf = index <= 0 && document.getDocType().getFirstPageNumber() < 0;
    if (!isHalf) {
        document.getPage(index) = page;
        document.relinkSpans(index, -1);
        return;
    }

    OvPage half = page;
    // The page holds both halves and counts from the front one; the back lies to its left.
    if (index < 0) half.moveUnfixedHorizontally(-document.getPageRectNoFlap(-1).w, moveEmbellishments);

    OvPage cover;
    if (!otherHalf) {
        cover = document.getCoverCopyWithoutHalf(index);
        cover.addObjectsOf(half);
    } else {
        cover = half;
        cover.addObjectsOf(*otherHalf);
    }
    document.getPage(0) = cover;
}

}  // namespace Ov
