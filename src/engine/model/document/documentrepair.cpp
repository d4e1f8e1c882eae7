// What is put right before every save: photos over two pages, objects that got off their page, crops.
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/onpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/mainwindowview.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"

bool OvDoc::repairBeforeSave() {
    bool changed = repairSpans();
    for (int page = isLeftPage(1) ? 1 : 2; page <= getNrPages(); ++page) {
        const OvRect area = Ov::getVisibleArea(*this, page);
        // A damaged page format has no size: everything would count as off the page.
        if (!(area.w > 0 && area.h > 0)) continue;
        for (int i = 0; i < getPage(page).getObjectCount();) {
            const OvPageObject& object = *getPage(page).getObject(i);
            if (!Ov::isOnPage(*this, page, object)) {
                // Half of a photo that was moved over to the facing page: there it stays.
                if (OvPageObject* partner = getSpanPartnerObject(page, i)) partner->setSpan({});
                getPage(page).deleteObject(i);
                relinkSpans(page, -1);
                Ov::MainWindowView::of(*this).objectRemoved(page, i);
                changed = true;
                continue;
            }
            if (Ov::isSpanned(object) && !Ov::reachesGutter(*this, page, object)) {
                unSpanPicture(page, i, true);
                changed = true;
            }
            ++i;
        }
    }
    return changed;
}

bool OvDoc::clampCrops() {
    bool changed = false;
    for (OvPage& page : m_pages) {
        for (OvPageObject& object : page.objects()) {
            if (auto* picture = dynamic_cast<OvPicture*>(&object)) changed |= picture->clampCrop();
        }
    }
    return changed;
}

void OvDoc::repairAndFlag() {
    const Ov::WorkingDocument working(*this);  // its styles say how far its texts reach
    const bool repaired = repairBeforeSave();
    if (clampCrops() || repaired) setModified(true);
}
