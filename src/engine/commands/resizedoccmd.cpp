/*
 * Resizes the whole document and notes whether fewer photos fill their spread afterwards than
 * before, which the caller can ask for once the command has run.
 */
#include "engine/commands/resizedoccmd.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/templates/freewords.h"

namespace Ov {

namespace {

int countFullSpreads(const OvDoc& document) {
    int count = 0;
    for (int page = 1; page <= document.getNrPages(); ++page) {
        for (const OvPageObject& object : document.getPage(page).objects()) {
            // Only the half whose span points right is counted, so a photo across two pages counts
            // once.
            if (object.getSpan().direction == SpanRecord::right && document.isFullSpreadPicture(object, page))
                ++count;
        }
    }
    return count;
}

}  // namespace

ResizeDocCmd::ResizeDocCmd(EditedSpread& spread, ExportSize size) : BookCmd(spread), m_size(size) {
    keepProduct();
}

bool ResizeDocCmd::run() {
    OvDoc& document = getDocument();
    const int before = countFullSpreads(document);
    document.resize(m_size, makeRoomForWords);
    // Counts are compared, not photos: 3 before and 2 after sets the flag.
    m_spansNeedAttention = countFullSpreads(document) < before;
    m_spread.goToPage(m_spread.getCurrentPageIndex());
    return true;
}

}  // namespace Ov
