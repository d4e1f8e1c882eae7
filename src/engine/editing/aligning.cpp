/*
 * Moves selected objects into line, either with the page or with each other. Aligning to the page
 * works on single objects, on groups within their regions, or on one block across an open spread.
 * Aligning to each other first takes the extent of the movable objects and then moves each of them
 * to its edge or middle. Boxes from both pages are brought into the left page's coordinates before
 * they are compared. Moves that can carry an object across the gutter are followed by a new
 * spanning of the selection and the handover to the facing page.
 */
#include "engine/editing/aligning.h"

#include <numbers>
#include <optional>

#include "engine/editing/arranging.h"
#include "engine/editing/queries.h"
#include "engine/editing/regions.h"
#include "engine/editing/spans.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/objects/textheight.h"
#include "engine/settings/appsettings.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

using Objects = std::vector<PlacedObject>;

// Tells the alignments that leave the horizontal position alone; corners and the full centre don't
// belong to them.
bool isVerticalOnly(PageAlignment alignment) {
    using enum PageAlignment;
    return alignment == top || alignment == bottom || alignment == verticalCentre;
}

bool centresSideways(PageAlignment alignment) {
    return alignment == PageAlignment::centre || alignment == PageAlignment::horizontalCentre;
}

bool isAtBottom(PageAlignment alignment) {
    using enum PageAlignment;
    return alignment == bottom || alignment == bottomLeft || alignment == bottomRight;
}

/// Moves the objects as far as it takes to align the box around them.
void alignBlock(EditedSpread& spread, const Objects& objects, const OvRect& box, const OvRect& area,
                PageAlignment alignment) {
    // The enum's number is passed on as a command, so the values of PageAlignment have to agree
    // with what `alignByCommand` expects.
    const OvRect aligned = box.alignByCommand(int(alignment), area);
    for (const PlacedObject& placed : objects)
        moveObjectBy(spread, placed, aligned.x - box.x, aligned.y - box.y);
}

// For objects that lie across the gutter, all on the page of the first one; the list must not be
// empty. Alignments to a side or a corner leave them where they are, since following them would
// pull the objects off the gutter.
void alignSpanned(EditedSpread& spread, const Objects& objects, const OvRect& box, const OvRect& region,
                  PageAlignment alignment) {
    if (!isVerticalOnly(alignment) && !centresSideways(alignment)) return;
    // An area of no width puts the middle of the box on the gutter when centring: with the gutter
    // at 200, a box 300 wide goes to x = 50. The height is that of the region, so top and bottom
    // work as usual.
    const OvRect gutter(gutterOn(spread.getDocument(), objects.front().page), region.y, 0, region.h);
    alignBlock(spread, objects, box, gutter, alignment);
}

/// What the object covers as it is turned, without its caption.
OvRect turnedBox(const OvPageObject& object) {
    const OvRect box = getLayoutBox(object);
    const double angle = object.getRotation() * std::numbers::pi / 180;
    const double cosine = std::abs(std::cos(angle));
    const double sine = std::abs(std::sin(angle));
    // The upright box around the turned one, about the same centre: 100 x 50 turned by 90 degrees
    // becomes 50 x 100, and its corner moves by +25 and -25.
    const double width = box.w * cosine + box.h * sine;
    const double height = box.h * cosine + box.w * sine;
    return {box.x + (box.w - width) / 2, box.y + (box.h - height) / 2, width, height};
}

// Each object is aligned by itself within its own region, and those that can't be dragged stay.
void alignEachToRegion(EditedSpread& spread, PageAlignment alignment) {
    for (const PlacedObject& placed : getSelectedOnce(spread)) {
        const OvPageObject& object = *placed.object;
        if (!object.canDrag()) continue;
        const OvRect region = getLayoutRegionRect(spread.getDocument(), placed.page, object);
        // The words below a photo need room at the bottom of the page, and only there.
        const OvRect box =
            object.isPicture() && isAtBottom(alignment) ? object.getBoundsAt({}) : turnedBox(object);
        (isSpanned(object) ? alignSpanned : alignBlock)(spread, {placed}, box, region, alignment);
    }
}

void alignGroupsToRegions(EditedSpread& spread, int page, PageAlignment alignment) {
    for (const auto& [region, all] : groupSelectionByRegion(spread, page, false)) {
        // Spanned objects leave the group unless it moves only up or down. When two photos and a
        // spanned one are aligned left, the two photos move together and the third stays.
        Objects moved = all;
        if (!isVerticalOnly(alignment))
            std::erase_if(moved, [](const PlacedObject& placed) { return isSpanned(*placed.object); });
        // Only spanned objects were in this region, so the whole group is aligned about the gutter
        // instead.
        if (moved.empty()) {
            alignSpanned(spread, all, getGroupExtent(all), region, alignment);
        } else {
            alignBlock(spread, moved, getGroupExtent(moved), region, alignment);
        }
    }
}

/// The box around one rectangle of each object, across the gutter; there must be an object.
OvRect extentInSpread(const EditedSpread& spread, const Objects& objects,
                      OvRect (*rectOf)(const OvPageObject&)) {
    std::optional<OvRect> extent;
    for (const PlacedObject& placed : objects) {
        const OvRect rect = toSpread(spread, placed.page, rectOf(*placed.object));
        extent = extent ? unite(*extent, rect) : rect;
    }
    // Holds a value only because callers make sure that the list isn't empty.
    return *extent;
}

OvRect boundsOf(const OvPageObject& object) {
    return object.getBoundsAt({});
}

/// Of a text its words; without any, the box where they will be typed.
OvRect seenBoxOf(const OvPageObject& object) {
    return object.isText() && !object.getText().empty() ? findDrawnWords(object) : object.getFramedRect();
}

void alignBlockInSpread(EditedSpread& spread, PageAlignment alignment) {
    Objects objects = getSelectedOnce(spread);
    std::erase_if(objects, [](const PlacedObject& placed) { return !placed.object->canDrag(); });
    if (objects.empty()) return;
    const OvDoc& document = spread.getDocument();
    const int left = spread.getLeftPageIndex();
    // Twice the gutter's position makes the gutter the middle of the area: at 205 the area is 410
    // wide. Coordinates begin at the margin origin, which is taken off at top and bottom: a height
    // of 297 with an origin of 3 leaves 291.
    const OvRect area(0, 0, 2 * gutterOn(document, left),
                      document.getPageRect(left).h - 2 * document.getMarginOrigin(left).y);
    alignBlock(spread, objects, extentInSpread(spread, objects, boundsOf), area, alignment);
    // Only after the move is it known which objects cross the gutter or lie on the other page, so
    // both steps follow it.
    respanSelection(spread);
    handOverToFacingPage(spread);
}

PageAlignment edgeOf(RelativeAlignment alignment) {
    using enum PageAlignment;
    // The entries follow the order of RelativeAlignment from `top` on: `verticalCentre` must be
    // the fifth there to find index 4. A new value in between would shift the rest.
    constexpr PageAlignment edges[] = {top, left, right, bottom, verticalCentre, horizontalCentre};
    return edges[int(alignment) - int(RelativeAlignment::top)];
}

}  // namespace

OvRect toSpread(const EditedSpread& spread, int page, const OvRect& rect) {
    // Only x changes between the pages of a spread; heights are the same on both.
    return movedBy(rect, shiftAcrossGutter(spread.getDocument(), page, spread.getLeftPageIndex()), 0);
}

// As a group, an open spread is treated as one area, and otherwise each region of the page by
// itself. A single selected object falls through to the last case even when a group is asked for.
void alignSelectionAbsolute(EditedSpread& spread, bool asGroup, PageAlignment alignment) {
    const int page = spread.getCurrentPageIndex();
    if (asGroup && spread.isCurrentPageSpread()) {
        alignBlockInSpread(spread, alignment);
    } else if (asGroup && spread.getSelection(page).size() > 1) {
        alignGroupsToRegions(spread, page, alignment);
    } else {
        alignEachToRegion(spread, alignment);
    }
}

void alignToPage(EditedSpread& spread, PageAlignment alignment) {
    const bool asGroup =
        AppSettings::getInstance().getAdjustSelectionAsGroup() && selectionHasSeveralInOneRegion(spread);
    alignSelectionAbsolute(spread, asGroup, alignment);
}

void alignSelectionRelative(EditedSpread& spread, RelativeAlignment alignment) {
    using enum RelativeAlignment;
    // The full selection is kept beside the movable objects, because its first one may be fixed
    // and still sets the middle.
    const Objects selected = getSelectedOnce(spread);
    Objects movable = selected;
    std::erase_if(movable, [](const PlacedObject& placed) { return !placed.object->isMovable(); });
    if (movable.empty()) return;

    // Centring goes by what the eye sees, such as the words of a text, while edges go by the full
    // bounds.
    const auto rectOf =
        alignment == verticalCentre || alignment == horizontalCentre ? seenBoxOf : boundsOf;
    OvRect extent = extentInSpread(spread, movable, rectOf);
    // The first one counts for the middle even when it is fixed.
    if (alignment == verticalCentre) extent = unite(extent, seenBoxOf(*selected.front().object));
    // The extent was fixed before the first move, so the target doesn't shift: tops at 10, 30 and
    // 50 all end at 10.
    for (const PlacedObject& placed : movable)
        alignBlock(spread, {placed}, toSpread(spread, placed.page, rectOf(*placed.object)), extent,
                   edgeOf(alignment));

    const bool onBothPages = spread.getSelection().countPages() > 1;
    // Only sideways moves can take an object over the gutter. Left and right within one page stay
    // inside the extent of objects already there, so they need no new spanning.
    if (alignment == horizontalCentre || (onBothPages && (alignment == left || alignment == right))) {
        respanSelection(spread);
        handOverToFacingPage(spread);
    }
}

}  // namespace Ov
