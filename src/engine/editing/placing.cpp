/*
 * Puts copies of objects on pages, takes objects off and exchanges them, and keeps selection,
 * backgrounds and photos over two pages in step. Objects are addressed by their index in the
 * page's list, which shifts with a removal or a sort, so addObject and replaceWithObject answer
 * the index that holds afterwards. An exchange runs in a fixed order: unspan parts the old object
 * from its other half and remembers where that lay, the new object goes in, alignWords settles its
 * words, and spanAgain lays it over both pages once more. Removals go through removeObject.
 */
#include "engine/editing/placing.h"

#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/editing/texts.h"
#include "engine/media/imageitem.h"
#include "engine/media/store.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/calendar/monthlayout.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/captionalignment.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/objectroom.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/page/photoorder.h"
#include "engine/platform/guithread.h"
#include "engine/settings/appsettings.h"
#include "engine/settings/translate.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

// A picture whose item isn't found in the store counts as not CMYK, so it raises no warning.
bool isCmyk(const OvPicture& picture) {
    constexpr int cmyk = 1;
    const auto item = Media::Store::instance().getImageItem(picture.getImageReference().location);
    return item && item->getColourSpace() == cmyk;
}

// A background belongs to the half that holds its centre, since one page of a wrapped cover can
// carry two. With an area from x 210 to 410, a background at 210 and 200 wide has its centre at
// 310 and matches; one at 0 has it at 100 and doesn't. The index counts the other objects too, so
// it is a position in the page's list; -1 means none.
int findBackground(const OvDoc& document, int page) {
    const OvRect area = isCoverHalf(document, page) ? document.getPageRectNoFlapRelative(page)
                                                    : document.getPageRectRelative(page);
    int index = 0;
    for (const OvPageObject& object : document.getPage(page).objects()) {
        if (object.isBackground()) {
            const OvRect bounds = object.getBoundsAt({});
            if (clipOutcode(bounds.x + bounds.w / 2, bounds.y + bounds.h / 2, area.x, area.y, area.x + area.w,
                            area.y + area.h) == 0)
                return index;
        }
        ++index;
    }
    return -1;
}

// A picture loses its frame before it is fitted. The flap is left out only for pages below 1 in
// products whose numbering doesn't start at 0; where it does, page 0 is treated like the rest.
void coverPage(const OvDoc& document, int page, OvPageObject& background) {
    if (background.isPicture()) background.setFrameType({});
    const OvRect area = page < 1 && document.getDocType().getFirstPageNumber() != 0
                            ? document.getPageRectNoFlapRelative(page, true)
                            : document.getPageRectRelative(page, true);
    background.fitToRect(area.snapRotatedBounds(background.getRotation()));
}

/// One stands upright and the other lies on its side.
bool liesAcross(const OvPageObject& a, const OvPageObject& b) {
    const double difference = std::abs(a.getRotation() - b.getRotation());
    const double pastQuarter = std::fmod(difference, 90);
    const int threshold = AppSettings::getInstance().getRotationThreshold();
    // Half turns make no difference, hence the remainder by 180. With a threshold of 45, a
    // difference of 60 lies across (60 > 45) and so does 100 (10 < 45), while 30 and 170 don't (30
    // and 80 fail their tests). A difference of exactly the threshold doesn't count as across.
    return std::fmod(difference, 180) < 90 ? pastQuarter > threshold : pastQuarter < threshold;
}

/// A photo over both pages leaves a place on each when its project is opened as a template. In another size
/// or binding the two no longer match to the millimetre.
int findOtherPlace(const OvDoc& document, int page, const OvPageObject& place) {
    // Both shares must exceed this, so a small place inside a large one is no match: if one is
    // wholly hidden but hides only half of the other, the smaller share is 0.5.
    constexpr double nearlyAll = 0.8;
    const int facing = facingPage(document, page);
    if (facing == 0 || !isExactly<PageObjects::PicturePlaceHolder>(place) || place.isBackground()) return -1;
    // The place is moved into the facing page's coordinates first; otherwise the two rectangles
    // couldn't be compared.
    const OvRect rect = movedBy(place.getRect(), shiftAcrossGutter(document, page, facing), 0);
    const OvPage& others = document.getPage(facing);
    for (int i = 0; i < others.getObjectCount(); ++i) {
        const OvRect other = others.getObject(i)->getRect();
        if (isExactly<PageObjects::PicturePlaceHolder>(*others.getObject(i)) &&
            std::min(hiddenShare(rect, other), hiddenShare(other, rect)) > nearlyAll)
            return i;
    }
    return -1;
}

/// Answers where the other half lay, or the other place, if there was one.
SpanRecord unspan(EditedSpread& spread, int page, int index, const OvPageObject& coming) {
    OvDoc& document = spread.getDocument();
    const OvPageObject& object = *spread.getPage(page).getObject(index);
    // A copy, taken before the span is dissolved, because the caller needs the old direction and
    // index after the exchange.
    const SpanRecord former = object.getSpan();
    if (former.direction != SpanRecord::none) document.unSpanPicture(page, index, true);
    // When the coming object is itself a placeholder, a matching place on the facing page stays
    // where it is.
    const int place = coming.isPlaceholder() ? -1 : findOtherPlace(document, page, object);
    if (place < 0) return former;
    const int facing = facingPage(document, page);
    removeObject(spread, facing, place);
    // Two matching places are reported as if they had been one span, so spanAgain lays the photo
    // over both. The removed place was on the facing page, so the caller's index on this page
    // still holds.
    return {facing > page ? SpanRecord::right : SpanRecord::left, place};
}

/// The other half comes into the former one's layer, so that what lay on that isn't hidden.
void spanAgain(EditedSpread& spread, int page, int index, const SpanRecord& former) {
    OvPageObject& object = *spread.getObject(page, index);
    // It may have taken over a lock, which is against the user's commands: a place over both pages stays one.
    const bool fits = isExactly<OvPicture>(object) && object.isMovable() && !object.isBackground();
    if (former.direction == SpanRecord::none || !fits) return;
    // The direction is cleared but the old index stays in the record, as that is how the layer for
    // the new half is handed to spanObject. It has to be set before that call.
    object.setSpan({SpanRecord::none, former.pointsToIndex});
    spread.getDocument().spanObject(page, index, false, true);
}

/// Of a photo that has come to another place. Where it lies over both pages, or will, all of them have room.
void alignWords(EditedSpread& spread, int page, int index, const SpanRecord& former) {
    OvPageObject& photo = *spread.getObject(page, index);
    const OvDoc& document = spread.getDocument();
    // On a wrapped cover the words are aligned to the half in which the photo lies.
    const OvRect area = document.getPageRectRelative(findCoverHalf(document, page, photo.getRect()));
    const bool liesOverBoth = former.direction != SpanRecord::none ||
                              (document.getDocType().canSpanPages() && facingPage(document, page) != 0 &&
                               !liesOnPageAlone(document, page, photo));
    // A photo without words takes this way too; only words on a photo that stays on one page are
    // turned.
    if (liesOverBoth || photo.getText().empty()) {
        alignComingWords(photo, area);
    } else {
        turnWords(photo, area);
    }
}

}  // namespace

int addObject(EditedSpread& spread, int page, const OvPageObject& object) {
    spread.getView().leaveTextTool();
    const auto copy = object.clone();
    fitTextHeight(*copy);
    // The old background goes before the new one is added, so that the index from the insertion
    // below isn't shifted by the removal.
    if (copy->isBackground()) {
        removeBackground(spread, page);
        coverPage(spread.getDocument(), page, *copy);
    }
    OvPage& objects = spread.getPage(page);
    const int index = objects.addObject(*copy);
    // Sorting can change the index but the pointer still finds the object, so the answer is looked
    // up from it at the end. An object added at 5 and sorted down to 1 is answered as 1.
    const OvPageObject* added = objects.getObject(index);
    spread.selectIndex(page, index);
    if (added->isPicture() || added->isBackground()) sortObjectsByKind(spread, page);

    if (const auto* picture = dynamic_cast<const OvPicture*>(added)) {
        bool needsWarning = false;
        spread.getView().whileBusy([&] {  // its file may lie on a slow disk
            spread.getView().pictureAdded(*picture);
            needsWarning = isCmyk(*picture);
        });
        // The notice waits until the busy state is over, so the user isn't asked to answer it
        // under a busy pointer.
        if (needsWarning) {
            postNotice(translate("This image is in CMYK. RGB is recommended for best colour results."),
                       translate("Warning"), NoticeKind::warning);
        }
    }
    return indexOf(objects, added);
}

bool checkRoomForPhotos(const EditedSpread& spread, int page, int count) {
    const int maximum = AppSettings::getInstance().getMaxPhotosPerPage();
    // Adding nothing is accepted even on a page that is already over the limit. With a maximum of
    // 20 and 18 photos there, 2 more pass and 3 are refused.
    if (count <= 0 || spread.getPage(page).countPictures(true, true, false) + count <= maximum) return true;
    postNotice(translate("There are too many photos on the page. The maximum number allowed is %d", maximum),
               translate("Photos"), NoticeKind::error);
    return false;
}

void removeObject(EditedSpread& spread, int page, int index) {
    spread.getDocument().deleteObjectWithPartner(page, index);
}

OvPageObject* getBackground(const EditedSpread& spread, int page) {
    const OvDoc& document = spread.getDocument();
    // A cover half has to be searched by position. On other pages the background is expected at
    // index 0, the lowest layer, so sorting must keep it there.
    if (isCoverHalf(document, page)) return spread.getObject(page, findBackground(document, page));
    return spread.getPage(page).hasBackground() ? spread.getObject(page, 0) : nullptr;
}

bool isBackgroundLocked(const EditedSpread& spread, int page) {
    const OvPageObject* background = getBackground(spread, page);
    // Either lock is enough. A page without a background counts as unlocked.
    return background && (background->lockSetOrClearBackground || background->lockDelete);
}

bool removeBackground(EditedSpread& spread, int page) {
    const int index = findBackground(spread.getDocument(), page);
    if (index < 0) return false;
    removeObject(spread, page, index);
    // With what was selected here go the other halves of it.
    for (const PlacedObject& placed : spread.getSelected(page)) {
        const SpanRecord& span = placed.object->getSpan();
        if (isSpanned(*placed.object)) spread.deselectIndex(span.getNeighbourPage(page), span.pointsToIndex);
    }
    // The removal has shifted the indexes of later objects, so a selection kept by index would
    // point to the wrong ones.
    spread.setSelection(page, {});
    return true;
}

void replaceObject(EditedSpread& spread, int page, int index, const OvPageObject& object, bool keepRotation) {
    // Nothing happens when no object stands at the index.
    if (!spread.getObject(page, index)) return;
    // The old object is parted from its other half first, or that half would be left pointing to
    // an object that is gone.
    if (isSpanned(*spread.getObject(page, index))) spread.getDocument().unSpanPicture(page, index, true);
    spread.getPage(page).replaceObject(index, object, keepRotation);
    PageObjects::keepNamesOffPhotos(spread.getPage(page), spread.getDocument().getStyleSheet());
    spread.selectIndex(page, index);
}

int replaceWithObject(EditedSpread& spread, int page, int targetIndex, const OvPageObject& object,
                      int sourceIndex, bool othersFollow) {
    // This refers to the object on the page, so everything taken from it must be read before
    // replaceObject puts the copy in its place.
    const OvPageObject& target = *spread.getPage(page).getObject(targetIndex);
    const SpanRecord span = unspan(spread, page, targetIndex, object);
    const auto copy = object.clone();
    // The clone brings along the span of its source, whose index names a partner that isn't the
    // copy's.
    copy->setSpan({});
    const auto room = othersFollow
                          ? std::nullopt
                          : findRoomForNext(spread.getDocument(), spread.getPage(page), target, object);
    if (room) {
        giveRoomWithFrame(*copy, *room, target.getFrameType());
    } else {
        copy->setFrameType(target.getFrameType());
        const OvRect former = target.getFramedRect();
        // Where one stands and the other lies, the sides are exchanged about the centre. A
        // rectangle of 300 by 200 at 0, 0 becomes 200 by 300 at 50, -50, so the centre stays at
        // 150, 100.
        copy->fitToRect(liesAcross(*copy, target) ? former.swapSizeAboutCentre() : former);
    }
    copy->setBackground(target.isBackground());
    copy->setObjectType(target.getObjectType());
    copy->copyLocks(target);
    takePhotoNumber(*copy, target);
    replaceObject(spread, page, targetIndex, *copy, true);
    alignWords(spread, page, targetIndex, span);
    spanAgain(spread, page, targetIndex, span);
    selectObject(spread, page, targetIndex);

    if (sourceIndex < 0) return targetIndex;
    removeObject(spread, page, sourceIndex);
    // The source goes last, so targetIndex holds for all steps before. Removing one that lay lower
    // moves the copy down: source 2 and target 5 give 4, source 7 and target 5 give 5.
    return sourceIndex < targetIndex ? targetIndex - 1 : targetIndex;
}

void swapObjects(EditedSpread& spread, int page, int first, int second) {
    // Both are parted before the swap. A span record belongs to the place and not to the object:
    // what arrives at first is laid over both pages if the object that stood there was.
    const SpanRecord firstSpan = unspan(spread, page, first, *spread.getObject(page, second));
    const SpanRecord secondSpan = unspan(spread, page, second, *spread.getObject(page, first));
    spread.getPage(page).swapObjects(first, second);
    alignWords(spread, page, first, firstSpan);
    alignWords(spread, page, second, secondSpan);
    spanAgain(spread, page, second, secondSpan);  // in turn, for the layers that they have seen
    spanAgain(spread, page, first, firstSpan);
}

}  // namespace Ov
