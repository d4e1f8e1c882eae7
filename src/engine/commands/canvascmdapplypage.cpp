#include "engine/commands/canvascmdapplypage.h"

#include "engine/model/document/ovdoc.h"
#include "engine/model/document/storepage.h"
#include "engine/model/objects/ovpageobject.h"

namespace Ov {

bool CanvasCmdApplyPage::run() {
    OvDoc& document = getDocument();
    if (document.lockApplyAceToPage) return false;
    m_spread.clearSelection();
    const int page = m_spread.getCurrentPageIndex();
    if (page < 0) {
        // A layout counts from 0 and is moved onto the back as it is stored. What the layout engine has
        // carried over unchanged lies there already.
        const double width = document.getPageRectNoFlap(-1).w;
        for (OvPageObject& object : m_layout.objects()) {
            if ((object.isBackground() || object.getAceFlag() != 0) && !object.isProductStamp())
                object.moveHorizontally(width);
        }
    }
    storePage(document, m_layout, page, true, m_otherHalf.isEmpty() ? nullptr : &m_otherHalf);
    m_layout.flush();
    m_otherHalf.flush();
    return true;
}

}  // namespace Ov
