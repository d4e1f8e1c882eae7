/*
 * Finds what lies under a pixel: its kind, page, object index and, for handles, the edges they
 * move. hitTest asks the page number and the guides first, then the selection, then the texts of
 * all objects where wanted, and last the objects themselves from the top down. On a double click a
 * text may still take the place of what was found, such as that of a calendar day. Handles and
 * guides are compared in pixels, what lies on the page in page units, so the point is converted by
 * the PageView it belongs to. The object search also serves objectAt and, through it,
 * replaceTargetAt.
 */
#include "engine/editing/drags/hittest.h"

#include <optional>
#include <ranges>

#include "engine/dibrenderer/canvasdibrenderer.h"
#include "engine/editing/captionwarning.h"
#include "engine/editing/drags/guides.h"
#include "engine/editing/drags/handles.h"
#include "engine/editing/selecting.h"
#include "engine/editing/spans.h"
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/document/onpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/model/objects/pointhits.h"
#include "engine/model/objects/printquality.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

using Kind = Hit::Kind;

bool isOnText(const OvPageObject& object, const Point& point) {
    return object.canEditText() && isInside(object.getBoundingRect(), point);
}

/// The words that ask for the caption of a selected photo are higher than the caption will be.
bool isOnCaptionHint(const OvPageObject& object, const Point& point, double zoom) {
    // Divided by the zoom, as the box is in page units: at a zoom of 0.5 it is 30 units high, and
    // still 15 pixels on the screen.
    constexpr double hintHeight = 15;  // pixels
    OvRect box = object.getBoundingRect();
    box.h = hintHeight / zoom;
    return isExactly<OvPicture>(object) && object.isMovable() && object.canEditText() &&
           object.getText().empty() && isInside(box, point);
}

/// A photo that is still being read, or can't be, is no hole in the page.
bool isOpaqueAt(const OvPicture& picture, CanvasDibRenderer& renderer, const Point& point) {
    // The checks for a missing or bad image come first, since isOpaque needs one that it can read.
    const auto image = renderer.getPictureImage(picture, false);
    return !image || !image->isOk() || isOpaque(*image, picture.getStoredRect(), picture.toLocalPoint(point));
}

// Called only where the photo itself was hit, so the answer is the body when no sign applies. To
// hit the place of a sign isn't enough: the photo must also have the trouble that the sign tells
// of, else the next one is tried.
Kind hitSigns(const OvDoc& document, const OvPicture& picture, const PageView& page, const Point& point) {
    CanvasDibRenderer& renderer = page.getRenderer();
    if (renderer.hitResolutionWarningIcon(picture, point)) {
        const PrintQuality quality = getPrintQuality(picture);
        if (quality == PrintQuality::cutShort) return Kind::cutPhotoIcon;
        if (quality != PrintQuality::good) return Kind::lowResolutionIcon;
    }
    // Both warnings share one place; which of them it is depends on whether only the caption is
    // too close.
    if (renderer.hitEdgeWarningIcon(picture, point) &&
        isCloseToEdge(document, page.getPageIndex(), picture)) {
        return isOnlyCaptionClose(document, picture, page.getPageIndex()) ? Kind::captionWarningIcon
                                                                          : Kind::edgeWarningIcon;
    }
    if (picture.getAutoColourCorrection() && renderer.hitEnhanceIcon(picture, point))
        return Kind::enhanceIcon;
    return Kind::body;
}

/// Nothing: the objects below have their turn. Kind::none ends the search.
std::optional<Kind> hitPicture(const OvDoc& document, const OvPicture& picture, const PageView& page,
                               const Point& point, bool spaceDown, bool isSelectedAlone) {
    // A locked photo answers Kind::none, not nullopt: the press does nothing, and doesn't reach
    // through to an object below.
    const Kind pan = picture.lockMovingCroppedArea ? Kind::none : Kind::croppedArea;
    // A transparent spot isn't a hit here, and goes on to the frame, the cropped area and the
    // caption.
    if (picture.hitsPicture(point) && isOpaqueAt(picture, page.getRenderer(), point))
        return spaceDown ? pan : hitSigns(document, picture, page, point);
    if (isInside(picture.getFramedRect(), picture.toLocalPoint(point)) && picture.hitsFrame(point))
        return Kind::frameBorder;
    // Reached only beside the visible photo and its frame. The parts cropped away can be grabbed
    // without the space key, but only while this photo alone is selected, so that they don't cover
    // other objects.
    if (isSelectedAlone && !picture.isUncropped() && picture.getOutline().containsPoint(point)) return pan;
    if (isOnText(picture, point)) return Kind::textArea;
    return std::nullopt;
}

// Goes down from the highest index, which is the topmost object. Objects that are fixed, can't be
// selected or aren't visible let the point through, and so do selected ones with skipSelected.
Hit hitTestObjects(const EditedSpread& spread, const PageView& page, const Point& point, bool spaceDown,
                   bool skipSelected) {
    const int pageIndex = page.getPageIndex();
    const IndexSet& selection = spread.getSelection(pageIndex);
    for (int index = spread.getPage(pageIndex).getObjectCount() - 1; index >= 0; --index) {
        const OvPageObject& object = *spread.getObject(pageIndex, index);
        const bool isSelected = selection.contains(index);
        if ((skipSelected && isSelected) || object.isFixed() || !object.canSelect() ||
            !page.getRenderer().isObjectVisible(object))
            continue;
        if (const auto* picture = dynamic_cast<const OvPicture*>(&object)) {
            const auto kind = hitPicture(spread.getDocument(), *picture, page, point, spaceDown,
                                         isSelected && selection.size() == 1);
            // With Kind::none the index is -1, so callers that look only at the object find none,
            // though others may lie below.
            if (kind) return {*kind, pageIndex, *kind == Kind::none ? -1 : index};
        } else if (object.containsPoint(point.x, point.y)) {
            return {Kind::body, pageIndex, index};
        }
    }
    return {Kind::none, pageIndex};
}

// Looks at texts alone, so one that is covered by a photo is found as well. The topmost text wins.
std::optional<Hit> hitTextAreas(const EditedSpread& spread, int page, const Point& point) {
    for (int index = spread.getPage(page).getObjectCount() - 1; index >= 0; --index) {
        const OvPageObject& object = *spread.getObject(page, index);
        if (object.canSelect() && isObjectShown(spread, page, object) && isOnText(object, point))
            return Hit{Kind::textArea, page, index};
    }
    return std::nullopt;
}

/// The number of a day is no object, and leads to its text; so does all of a day that waits for a photo.
std::optional<Hit> hitDay(const EditedSpread& spread, int page, const Point& point, const Hit& above) {
    const PageObjects::CalendarGrid* grid = PageObjects::findGrid(spread.getPage(page));
    const OvPageObject* object = spread.getObject(above.page, above.object);
    // Free means that no object or a placeholder is there; then the whole day leads to its text.
    // On an object of type day only the number does, and any other object keeps the hit.
    const bool isFree = !object || object->isPlaceholder();
    if (!grid || (!isFree && object->getObjectType() != ObjectType::day)) return {};
    const PageObjects::DayLayout layout(*grid, spread.getDocument().getStyleSheet());
    // Counts through the grid row by row: with 7 columns, cell 9 is row 1, column 2.
    for (int cell = 0; cell < grid->nrOfRows * grid->nrOfColumns; ++cell) {
        const auto [day, number] = grid->getCellRect(cell / grid->nrOfColumns, cell % grid->nrOfColumns);
        // Cells without a number are no days, and are passed over.
        if (!number || !isInside(isFree ? day : layout.numberIn(day), point)) continue;
        for (int index = spread.getPage(page).getObjectCount() - 1; index >= 0; --index) {
            const OvPageObject& text = *spread.getObject(page, index);
            // The centre decides to which day a text belongs, as its box may reach into the next
            // one.
            if (isExactly<PageObjects::CalendarCellText>(text) && text.canEditText() &&
                isInside(day, centreOf(text.getBoundingRect())))
                return Hit{Kind::textArea, page, index};
        }
    }
    return {};
}

/// Handles, and the texts of selected objects even where others cover them. Handles lie over the words that
/// ask for a double click, and have no use for one.
std::optional<Hit> hitSelection(const EditedSpread& spread, const PageView& page, const Point& pixel,
                                bool isNearest, bool isDoubleClick) {
    const int pageIndex = page.getPageIndex();
    const Point point = page.toPage(pixel);
    // The topmost selected object is asked first. For each, the order is: texts on a double click,
    // rotate handle, bottom sizing handle, words, other handles, caption hint.
    for (const int index : spread.getSelection(pageIndex).members() | std::views::reverse) {
        const OvPageObject& object = *spread.getObject(pageIndex, index);
        if (!isNearest && isSpanned(object)) continue;  // its other half has the handles on this side
        // Words count only on the page, while handles are also found beside it.
        const bool isOnWords = page.contains(pixel) && isOnText(object, point);
        const bool isOnHint = page.contains(pixel) && isOnCaptionHint(object, point, page.getZoom());
        if (isDoubleClick && (isOnWords || isOnHint)) return Hit{Kind::textArea, pageIndex, index};

        // The point is turned back instead of the handles, whose zones are given as if the object
        // weren't turned.
        const Point local = page.toPixel(object.toLocalPoint(point));
        const auto isGrabbed = [&](const Handle& handle) {
            // Whole pixels, to suit zones that include their edges: 10.4 still hits a zone that
            // ends at 10.
            return isInside(handle.zone, {std::round(local.x), std::round(local.y)});
        };
        if ((object.canRotate() || object.canRotateObjectType3()) &&
            isGrabbed(placeRotateHandle(object, page, true)))
            return Hit{Kind::rotateHandle, pageIndex, index};

        // Handles exist only for a sole selected object, so when there are any, they belong to the
        // object of this round.
        const auto handles =
            getObjectWithHandles(spread, pageIndex) ? placeHandles(object, page) : std::vector<Handle>();
        // The first match wins. Sizing handles are placed before those for cropping, and so win
        // where the two overlap.
        const auto grabbed = std::ranges::find_if(handles, isGrabbed);
        // This one lies in the middle of the caption.
        const bool isBeforeText = grabbed != handles.end() && grabbed->kind == Kind::resizeHandle &&
                                  grabbed->edges == Edges::bottom;
        if (!isBeforeText && isOnWords) return Hit{Kind::textArea, pageIndex, index};
        if (grabbed != handles.end()) return Hit{grabbed->kind, pageIndex, index, grabbed->edges};
        if (isOnHint) return Hit{Kind::textArea, pageIndex, index};
    }
    return std::nullopt;
}

}  // namespace

Hit hitTest(const EditedSpread& spread, const PageViews& pages, const Point& pixel,
            const HitOptions& options) {
    // Also set when the pointer is beside the pages, so that each answer names a page.
    const PageView& page = nearestPage(pages, pixel);
    const int pageIndex = page.getPageIndex();
    const Point point = page.toPage(pixel);
    const bool isOnPage = page.contains(pixel);
    if (isOnPage && options.isDoubleClick && page.getRenderer().hitPageNumber(spread.getDocument(), point))
        return {Kind::pageNumber, pageIndex};
    if (isOnPage && options.withGuides) {
        if (const Kind guide = grabGuide(spread.getDocument(), page, pixel); guide != Kind::none)
            return {guide, pageIndex};
    }

    // The nearest page has the first say; the others are asked only when it has no hit, and leave
    // out objects that span two pages.
    std::optional<Hit> hit = hitSelection(spread, page, pixel, true, options.isDoubleClick);
    for (const PageView& other : pages) {
        if (!hit && &other != &page) hit = hitSelection(spread, other, pixel, false, options.isDoubleClick);
    }
    // Beside the page only handles can have been hit, and nothing further is looked for.
    if (!isOnPage) return hit.value_or(Hit{Kind::none, pageIndex});
    // A text of the selection gives way to the topmost text at this point. Other hits, such as
    // handles, give way only on a double click.
    if (options.withTextAreas && (!hit || hit->kind == Kind::textArea || options.isDoubleClick)) {
        if (const auto text = hitTextAreas(spread, pageIndex, point)) return *text;
    }
    if (!hit) hit = hitTestObjects(spread, page, point, options.spaceDown, false);
    // If no text of a day is found, the earlier hit stands.
    if (options.isDoubleClick && hit->kind != Kind::textArea)
        return hitDay(spread, pageIndex, point, *hit).value_or(*hit);
    return *hit;
}

// The index is also given for hits on a sign, frame or caption, not just on the body.
int objectAt(const EditedSpread& spread, const PageView& page, const Point& pixel, bool skipSelected) {
    return page.contains(pixel) ? hitTestObjects(spread, page, page.toPage(pixel), false, skipSelected).object
                                : -1;
}

// A placeholder always takes the photo. Another object must be replaceable, and either replace
// mode is on or the object can't be moved. Index -1 yields no object, and so -1 again.
int replaceTargetAt(const EditedSpread& spread, const PageView& page, const Point& pixel, bool skipSelected,
                    const ObjectSet& excluded) {
    const int index = objectAt(spread, page, pixel, skipSelected);
    const OvPageObject* object = spread.getObject(page.getPageIndex(), index);
    if (!object || excluded.contains(object)) return -1;
    const bool givesWay = object->canReplace() && (spread.isReplaceMode() || !object->isMovable());
    return object->isPlaceholder() || givesWay ? index : -1;
}

// Takes objects at every depth, not just the topmost, and on each page with the point in its own
// units. Backgrounds are left out, so they remain targets for the dragged photo.
ObjectSet collectObjectsUnderPoint(const EditedSpread& spread, const PageViews& pages, const Point& pixel) {
    ObjectSet objects;
    for (const PageView& page : pages) {
        for (const OvPageObject& object : std::as_const(spread.getPage(page.getPageIndex())).objects()) {
            if (!object.isBackground() &&
                isInside(object.getFramedRect(), object.toLocalPoint(page.toPage(pixel))))
                objects.insert(&object);
        }
    }
    return objects;
}

}  // namespace Ov
