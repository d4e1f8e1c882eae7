// What is put right before every save: photos over two pages, objects that got off their page, crops.
#include "engine/media/store.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/mainwindowview.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/spanned.h"
#include "engine/values/rects.h"

namespace {

/// What of an inner page shows in the open book.
OvRect visibleArea(const OvDoc& document, int page) {
    return Ov::withoutOverlap(document, page, document.getFullPageRectRelative(page));
}

/// Asks the question of what the object covers. The turn that a photo brings along is unknown while its file
/// is missing: then it may as well lie across.
template <class Question>
bool mayHold(const OvPageObject& object, Question question) {
    const OvRect bounds = object.getBoundsAt({});
    if (!Ov::isFinite(bounds) || question(bounds)) return true;
    const auto* picture = dynamic_cast<const OvPicture*>(&object);
    return picture && picture->getImageReference().isFile() &&
           !Ov::Media::Store::instance().hasItem(picture->getImageReference().location) &&
           question(bounds.swapSizeAboutCentre());
}

bool reachesGutter(const OvDoc& document, int page, const OvRect& bounds, const OvRect& area) {
    return document.isLeftPage(page) ? bounds.x + bounds.w > area.x + area.w : bounds.x < area.x;
}

}  // namespace

bool OvDoc::repairBeforeSave() {
    bool changed = repairSpans();
    for (int page = isLeftPage(1) ? 1 : 2; page <= getNrPages(); ++page) {
        const OvRect area = visibleArea(*this, page);
        // A damaged page format has no size: everything would count as off the page.
        if (!(area.w > 0 && area.h > 0)) continue;
        for (int i = 0; i < getPage(page).getObjectCount();) {
            const OvPageObject& object = *getPage(page).getObject(i);
            if (!mayHold(object, [&](const OvRect& bounds) { return Ov::overlaps(bounds, area); })) {
                // Half of a photo that was moved over to the facing page: there it stays.
                if (OvPageObject* partner = getSpanPartnerObject(page, i)) partner->setSpan({});
                getPage(page).deleteObject(i);
                relinkSpans(page, -1);
                Ov::MainWindowView::of(*this).objectRemoved(page, i);
                changed = true;
                continue;
            }
            if (Ov::isSpanned(object) && !mayHold(object, [&](const OvRect& bounds) {
                    return reachesGutter(*this, page, bounds, area);
                })) {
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
