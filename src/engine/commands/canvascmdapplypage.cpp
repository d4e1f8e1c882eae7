/*
 * Clears the selection and stores the given layout as the current page, or changes nothing when
 * the document's lock forbids it.
 */
#include "engine/commands/canvascmdapplypage.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/document/storepage.h"

namespace Ov {

bool CanvasCmdApplyPage::run() {
    OvDoc& document = getDocument();
    if (document.lockApplyAceToPage) return false;
    m_spread.clearSelection();
    storePage(document, m_layout, m_spread.getCurrentPageIndex());
    m_layout.flush();
    return true;
}

}  // namespace Ov
