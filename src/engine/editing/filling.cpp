/*
 * Fits or fills pages and safe areas with what is selected, page by page. A single picture that
 * may be sized goes through fillOrFit, which picks the target area, places the photo, and then
 * brings its caption and its other half into line. Several objects can only be fitted into the
 * safe area: they are grouped by region, and each group is scaled as one block, centred, and its
 * texts pulled inside. Areas are looked for in a fixed order: the window of a ready-made cover,
 * then the region of a divided page, then the page itself.
 */
#include "engine/editing/filling.h"

#include "engine/editing/arranging.h"
#include "engine/editing/regions.h"
#include "engine/editing/spans.h"
#include "engine/editing/texts.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/gutter.h"
#include "engine/model/document/onpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/pagearea.h"
#include "engine/model/document/photocut.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/ovpicture.h"
#include "engine/settings/appsettings.h"
#include "engine/values/printmeasures.h"
#include "engine/values/rects.h"

namespace Ov {

namespace {

bool mayBeSized(const OvPageObject& object) {
    return !object.isBackground() && object.isMovable() && !object.lockResize;
}

bool canFillOrFit(const std::vector<PlacedObject>& selected) {
    return selected.size() == 1 && selected.front().object->isPicture() &&
           mayBeSized(*selected.front().object);
}

// One such picture is enough; the rest of the selection may be texts. Halves of a photo across the
// gutter don't count.
bool hasPictureForBlock(const std::vector<PlacedObject>& selected) {
    return std::ranges::any_of(selected, [](const PlacedObject& placed) {
        return placed.object->isPicture() && mayBeSized(*placed.object) && !isSpanned(*placed.object);
    });
}

/// Without the strip that a spread loses in the binding, where the branding wants that.
OvRect lessOverlap(const OvDoc& document, int page, OvRect rect) {
    if (page < 1 || !AppSettings::getInstance().getCropOverlapWidthForFillFitPageAndSetAsBkg()) return rect;
    return withoutOverlap(document, page, rect);
}

/// In a ready-made cover. Backgrounds lie below its board, too, and keep to none.
std::optional<PageArea> findWindowFor(const OvDoc& document, int page, const OvPageObject& object) {
    if (object.isBackground() || !findPageWindow(document, page)) return {};
    return PageArea::of(document, page);
}

/// None where the page isn't divided, or the box lies beside all its regions.
std::optional<ProductRegion> regionAt(const OvDoc& document, int page, const OvRect& box) {
    const ProductRegionList regions = getRegions(document, page);
    try {
        // Both lookups throw NoRegion for a box beside the regions. Callers here read only the two
        // rects, so the other members are just filled in.
        return ProductRegion{0, regions.layoutRectAt(box), regions.bleedRectAt(box), {}};
    } catch (const ProductRegionList::NoRegion&) {
        return {};
    }
}

OvRect areaToFit(const OvDoc& document, int page, const OvPageObject& object) {
    if (const auto window = findWindowFor(document, page, object)) return window->bleed;
    const OvRect bounds = object.getBoundsAt({});
    const auto region = regionAt(document, page, bounds);
    if (!region) return document.getPageRectNoFlapRelative(page, true);
    OvRect area = lessOverlap(document, page, region->layoutRectWithBleed);
    // The photo is at least as wide in shape as the area, so its width is the limit and no room is
    // left at the sides.
    if (area.w / area.h <= bounds.w / bounds.h) return area;

    // A photo that leaves room at its sides looks best in the middle of the safe area.
    const OvRect& layout = region->layoutRect;
    const OvRect safe = getLayoutRegionRect(document, page, object);
    // The smaller of the gaps between the safe area and the region's sides. With a region from 0
    // to 200 and a safe area from 20 to 190 it is 10.
    const double margin = std::min(layout.x + layout.w - (safe.x + safe.w), safe.x - layout.x);
    // The left side is the photo's width at full height. Below 2 * 10 + 170 = 190 it can be
    // centred on the safe area without passing the region's sides. An area 206 wide then moves to
    // 20 + (170 - 206) / 2 = 2, and both middles lie at 105.
    if (bounds.w * area.h / bounds.h < 2 * margin + safe.w) area.x = safe.x + (safe.w - area.w) / 2;
    return area;
}

/// Of the window or the region that the object lies in.
OvRect safeRegionOf(const OvDoc& document, int page, const OvPageObject& object) {
    const auto window = findWindowFor(document, page, object);
    return window ? window->safe : getLayoutRegionRect(document, page, object);
}

OvRect safeAreaFor(const OvDoc& document, int page, const OvPageObject& object) {
    if (const auto window = findWindowFor(document, page, object)) return window->safe;
    // A cover takes its layout region, unless the product counts its pages from 0.
    return page > 0 || document.getDocType().getFirstPageNumber() == 0
               ? document.getMarginRectOnPage(page, 0)
               : getLayoutRegionRect(document, page, object);
}

/// Both pages, or both safe areas with the gutter between them, as this page counts.
OvRect areaOfSpread(const OvDoc& document, int page, bool safe) {
    // The page must have a facing one; fillOrFit asks for this only with a spanned object.
    const int facing = facingPage(document, page);
    const auto areaOf = [&](int side) {
        const OvRect rect = safe ? document.getSafeRect(side) : document.getPageRectRelative(side, true);
        // The facing page's rect is shifted into this page's coordinates before the two are
        // united.
        return movedBy(rect, shiftAcrossGutter(document, side, page), 0);
    };
    return unite(areaOf(page), areaOf(facing));
}

bool hasCaption(const PlacedObject& placed) {
    return placed.object->isPicture() && !placed.object->getText().empty();
}

bool staysSafe(Filling filling) {
    return filling == Filling::fitSafeArea || filling == Filling::fillSafeArea;
}

void place(OvPage& page, int index, const OvRect& area, Filling filling) {
    if (filling == Filling::fillPage || filling == Filling::fillSafeArea) {
        page.fillRectWithObject(area, index, staysSafe(filling));
    } else {
        page.fitObjectInside(area, index);
    }
}

/// What remains for the photo when the words below it are to lie in the area, too.
OvRect lessCaption(const OvPageObject& object, const OvRect& area, Filling filling) {
    OvRect room = area;
    for (int i = 0; i < 2; ++i) {  // below a smaller photo they may take more lines
        // The placing is tried on a page of its own, so the real object stays untouched.
        OvPage trial;
        trial.addObject(object);
        place(trial, 0, room, filling);
        OvPageObject& placed = *trial.getObject(0);
        fitTextHeight(placed);
        // Reckoned from the whole area each time, so the second pass replaces the first: in a
        // height of 200, words of 30 leave 170, and if they then need 36, 164. The photo keeps at
        // least half, here 100.
        room.h = std::max(area.h / 2, area.h - placed.getBoundingRect().h);
    }
    return room;
}

void fillOrFit(EditedSpread& spread, const PlacedObject& placed, Filling filling) {
    OvDoc& document = spread.getDocument();
    const auto [page, index, object] = placed;
    if (filling == Filling::fillPage && hasThinLine(*object)) {
        // The line goes from both halves before the photo is placed.
        if (OvPageObject* partner = document.getSpanPartnerOf(page, *object)) partner->setFrameType({});
        object->setFrameType({});
    }
    const bool safe = staysSafe(filling);
    const bool spanned = isSpanned(*object);
    // Returns early: without a span there is no partner to match.
    if (filling == Filling::fillPage && !spanned) return fillPageWith(spread, placed);

    const OvRect area = spanned ? areaOfSpread(document, page, safe)
                        : safe  ? safeAreaFor(document, page, *object)
                                : areaToFit(document, page, *object);
    const bool leavesRoom = safe && hasCaption(placed);
    place(spread.getPage(page), index, leavesRoom ? lessCaption(*object, area, filling) : area, filling);
    // Placing changes the photo's size, so the lines of the caption are fitted afterwards, and the
    // partner is matched last to take over the result.
    if (hasCaption(placed)) fitTextHeight(*object);
    matchSpanPartner(document, page, *object);
}

/// Texts keep the size of their letters, so the block that they belong to may not hold them.
void pullTextIntoRegion(EditedSpread& spread, const PlacedObject& placed) {
    const OvDoc& document = spread.getDocument();
    const OvPageObject& text = *placed.object;
    if (!isCloseToEdge(document, placed.page, text)) return;
    const OvRect region = safeRegionOf(document, placed.page, text);
    const OvRect bounds = text.getBoundsAt({});
    const double overhang = std::max(0.0, bounds.x + bounds.w - (region.x + region.w));
    // Sideways only, and the left edge goes first. For a region from 10 to 110, a text from 90 to
    // 120 has an overhang of 10 and moves by -10; one that lies inside moves by 0.
    moveObjectBy(spread, placed, region.x > bounds.x ? region.x - bounds.x : -overhang, 0);
}

/// Where the block touches one edge of its region and leaves room at the opposite one.
void centreOnFreeAxis(EditedSpread& spread, const RegionGroup& group) {
    constexpr double touching = 0.01;
    const OvRect& region = group.region;
    const OvRect block = getGroupExtent(group.objects);
    const double freeWidth = region.w - block.w;
    const double freeHeight = region.h - block.h;
    Point shift;
    // With 20 free, a block at the left edge moves 10 to the right, and one at the right edge 10
    // to the left. The height is looked at only if neither holds, so a block moves along one axis
    // at most.
    if (freeWidth > touching && std::abs(region.x - block.x) < touching) {
        shift.x = freeWidth / 2;
    } else if (freeWidth > touching && std::abs(region.x + freeWidth - block.x) < touching) {
        shift.x = -freeWidth / 2;
    } else if (freeHeight > touching && std::abs(region.y - block.y) < touching) {
        shift.y = freeHeight / 2;
    }
    for (const PlacedObject& placed : group.objects) moveObjectBy(spread, placed, shift.x, shift.y);
}

void scaleIntoRegion(const RegionGroup& group) {
    const OvRect block = getGroupExtent(group.objects);
    // The factor below divides by the block's width.
    if (!(block.w > 0 && block.h > 0)) return;
    const OvRect fitted = group.region.rotatedSize(block, 0);
    const double factor = fitted.w / block.w;
    for (const PlacedObject& placed : group.objects) {
        // The offset brings the block's corner to that of the fitted rect and keeps the objects'
        // places within the block. A block at 20, 100 wide, fitted to 10 with 50, has factor 0.5
        // and offset 0; an object at 40 lands at 20, so its distance from the corner shrinks from
        // 20 to 10.
        placed.object->scaleThenOffset(factor, fitted.x - block.x * factor, fitted.y - block.y * factor);
        if (hasCaption(placed)) fitTextHeight(*placed.object);
    }
}

void fitBlocksIntoSafeAreas(EditedSpread& spread, int page) {
    for (RegionGroup& group : groupSelectionByRegion(spread, page, true)) {
        // The safe region of the group's first object stands for the whole group.
        group.region = safeRegionOf(spread.getDocument(), page, *group.objects.front().object);
        // Captions keep the size of their letters, so it takes some tries to find room for them.
        for (int tries = std::ranges::any_of(group.objects, hasCaption) ? 4 : 1; tries > 0; --tries)
            scaleIntoRegion(group);
        centreOnFreeAxis(spread, group);
        for (const PlacedObject& placed : group.objects) {
            // After the centring, which may itself carry a text towards an edge.
            if (placed.object->isText()) pullTextIntoRegion(spread, placed);
        }
    }
}

}  // namespace

bool hasThinLine(const OvPageObject& photo) {
    const FrameType frame = photo.getFrameType();
    // A wider line, or one that the photo doesn't let go, doesn't count as thin, and fillOrFit
    // leaves it on.
    return frame.style == FrameType::keyline && frame.width < 2 * bleed && photo.canAddOrDeleteFrame();
}

void fillPageWith(EditedSpread& spread, const PlacedObject& placed) {
    const OvDoc& document = spread.getDocument();
    const auto window = findWindowFor(document, placed.page, *placed.object);
    const auto region = regionAt(document, placed.page, placed.object->getRect());
    const OvRect area = window   ? window->bleed
                        : region ? region->layoutRectWithBleed
                                 : document.getPageRectNoFlapRelative(placed.page, true);
    coverPage(*placed.object, [&] {
        // The strip in the binding is taken off whichever area was chosen; covers, with pages
        // below 1, keep theirs whole.
        spread.getPage(placed.page)
            .fillRectWithObject(lessOverlap(document, placed.page, area), placed.index, true);
    });
}

bool canFillWithSelection(const EditedSpread& spread, Filling filling) {
    return std::ranges::any_of(spread.getShownPages(), [&](int page) {
        const std::vector<PlacedObject> selected = spread.getSelected(page);
        // The same two tests as in fillWithSelection. They must change together, or a command
        // would be offered that does nothing.
        return canFillOrFit(selected) || (filling == Filling::fitSafeArea && hasPictureForBlock(selected));
    });
}

void fillWithSelection(EditedSpread& spread, Filling filling) {
    for (const int page : spread.getShownPages()) {
        const std::vector<PlacedObject> selected = spread.getSelected(page);
        // Judged for each page by itself, so one picture on the left and a block on the right are
        // each treated in their own way.
        if (canFillOrFit(selected)) {
            fillOrFit(spread, selected.front(), filling);
        } else if (filling == Filling::fitSafeArea && hasPictureForBlock(selected)) {
            fitBlocksIntoSafeAreas(spread, page);
        }
    }
}

}  // namespace Ov
