/*
 * Makes a selected photo the background of each shown page, or lifts a page's background to the
 * front. The pages meant are settled before the loop, because each conversion rewrites the
 * selection they are read from. Both conversions select their object alone before changeLayer,
 * which is told only the page and not the object.
 */
#include "engine/commands/canvascmdsetbackground.h"

#include <algorithm>
#include <set>

#include "engine/editing/arranging.h"
#include "engine/editing/filling.h"
#include "engine/editing/placing.h"
#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"

namespace Ov {

namespace {

/// Answers where it stands.
PlacedObject selectAlone(EditedSpread& spread, int page, OvPageObject* object) {
    // Leaves the facing page's own selection for its turn in the loop, but drops spanned photos
    // there too, since they also reach into this page.
    for (const PlacedObject& placed : getSelectedWithPartners(spread)) {
        if (placed.page == page || isSpanned(*placed.object)) spread.deselectIndex(placed.page, placed.index);
    }
    // Looked up afresh from the pointer, as removing a background or changing layers can shift the
    // indices.
    const int index = indexOf(spread.getPage(page), object);
    spread.selectIndex(page, index);
    return {page, index, object};
}

/// Null where there is none, or where it must stay.
OvPageObject* getClearableBackground(const EditedSpread& spread, int page) {
    OvPageObject* background = getBackground(spread, page);
    return background && !background->lockSetOrClearBackground ? background : nullptr;
}

/// Those whose backgrounds are selected, else the current one.
std::set<int> findMeantPages(const EditedSpread& spread) {
    std::set<int> pages;
    for (const PlacedObject& placed : spread.getSelected()) {
        if (placed.object->isBackground()) pages.insert(placed.page);
    }
    if (pages.empty()) pages.insert(spread.getCurrentPageIndex());
    return pages;
}

bool hasPaper(const EditedSpread& spread, int page) {
    const OvPageObject* background = getBackground(spread, page);
    return background && background->isPackageImage() && !isSpanned(*background);
}

}  // namespace

bool CanvasCmdSetBackground::run() {
    const std::set<int> meant = findMeantPages(m_spread);
    // Protects the facing paper only if a meant page has something to clear. With page 4 current
    // and bare, the paper of page 5 is cleared instead.
    const bool clearsMeant = m_mode == Mode::clear && std::ranges::any_of(meant, [&](int page) {
                                 return getClearableBackground(m_spread, page);
                             });
    bool changed = false;
    for (const int page : m_spread.getShownPages()) {
        // Nobody means the paper of the facing page, which would come to lie on the photos there.
        const bool staysPaper = clearsMeant && !meant.contains(page) && hasPaper(m_spread, page);
        const bool isDone =
            !staysPaper && (m_mode == Mode::set ? setBackground(page) : clearBackground(page));
        // Who deletes what was cleared deletes nothing else.
        if (!isDone && m_mode == Mode::clear) m_spread.setSelection(page, {});
        changed |= isDone;
    }
    return changed;
}

bool CanvasCmdSetBackground::setBackground(int page) {
    if (isBackgroundLocked(m_spread, page)) return false;
    const std::vector<PlacedObject> selected = m_spread.getSelected(page);
    // Takes the first fitting photo of the page; further selected ones stay photos. Derived
    // picture classes don't count.
    const auto found = std::ranges::find_if(selected, [](const PlacedObject& placed) {
        const OvPageObject& object = *placed.object;
        return isExactly<OvPicture>(object) && object.canSetAsBackground() && !isSpanned(object) &&
               !object.lockSetOrClearBackground;
    });
    // Must come before removeBackground, so that a page without a fitting photo keeps its
    // background.
    if (found == selected.end()) return false;

    OvPageObject* picture = found->object;
    removeBackground(m_spread, page);
    picture->setFrameType({});
    picture->setBackground(true);  // before it is fitted: behind a window it takes the whole cover
    fillPageWith(m_spread, selectAlone(m_spread, page, picture));
    changeLayer(m_spread, page, Layering::sendToBack);
    // Sending it to the back gives it another index, so it is selected again by pointer.
    selectAlone(m_spread, page, picture);
    return true;
}

bool CanvasCmdSetBackground::clearBackground(int page) {
    OvPageObject* background = getClearableBackground(m_spread, page);
    if (!background) return false;
    const int photos = m_spread.getPage(page).countPictures(false, true, false);
    // The background would count as one photo more, so a full page is refused: with a maximum of
    // 20, 19 photos pass and 20 don't.
    if (photos >= AppSettings::getInstance().getMaxPhotosPerPage()) {
        postNotice(translate("Clearing this background would result in too many photos on the page."),
                   translate("Clear Background"), NoticeKind::error);
        // False also makes run() empty this page's selection.
        return false;
    }
    selectAlone(m_spread, page, background);
    changeLayer(m_spread, page, Layering::bringToFront);
    return true;
}

}  // namespace Ov
