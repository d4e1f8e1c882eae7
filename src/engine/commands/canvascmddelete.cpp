/*
 * Removes the selected objects or puts placeholders where photos were, and clears the selection
 * only after the loop that reads it. Objects with lockDelete stay as they are.
 */
#include "engine/commands/canvascmddelete.h"

#include "engine/editing/placing.h"
#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/page/ovpage.h"

namespace Ov {

bool CanvasCmdDelete::leavesPlaceholder(const OvPageObject& object) const {
    // Even when placeholders are to go, one remains if the object's own flags demand it or the
    // object can't be moved.
    return isExactly<OvPicture>(object) && object.isUserPhoto() && object.canBePlaceholder() &&
           (!m_deletePlaceholders || object.lockDeletePlaceholder || object.neverDeletePlaceholder ||
            !object.isMovable());
}

bool CanvasCmdDelete::run() {
    for (const PlacedObject& placed : getSelectedOnce(m_spread)) {
        const OvPageObject& object = *placed.object;
        if (object.lockDelete) continue;
        // The index is looked up for each object in turn, because earlier removals can shift those
        // on the same page.
        const int index = indexOf(m_spread.getPage(placed.page), &object);
        if (leavesPlaceholder(object)) {
            const PageObjects::PicturePlaceHolder placeholder(object, object.getObjectType());
            replaceObject(m_spread, placed.page, index, placeholder, true);
        } else if (object.canDelete()) {
            removeObject(m_spread, placed.page, index);
        }
    }
    m_spread.clearSelection();
    return true;
}

}  // namespace Ov
