/*
 * Gives every page, from page 0 to the last, the same picture as background, except where a photo
 * or placeholder already serves as one or the background is locked. Nothing is changed when the
 * document forbids it.
 */
#include "engine/commands/bookbackgroundscmd.h"

#include "engine/editing/placing.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/covering.h"
#include "engine/model/document/ovdoc.h"

namespace Ov {

bool BookBackgroundsCmd::run() {
    OvDoc& document = getDocument();
    if (document.lockApplyBackgroundToPage) return false;
    // Done once before the loop, because this one picture is used for all pages.
    m_picture.setBackground(true);
    m_picture.setFrameType({});
    m_picture.setSpan({});
    for (int page = 0; page <= document.getNrPages(); ++page) {
        const OvPageObject* own = getBackground(m_spread, page);
        const bool isPhoto = own && (isPhotoAsBackground(*own) || own->placeholderFlag());
        if (isPhoto || document.getPage(page).hasLockedBackground()) continue;
        if (page == 0 && document.getDocType().isCoverWrapAround()) {
            addObject(m_spread, page, m_picture);  // the lowest object may be the back's background
        } else {
            document.getPage(page).replaceBackground(m_picture, page);
        }
    }
    m_spread.clearSelection();
    return true;
}

}  // namespace Ov
