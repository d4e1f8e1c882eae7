/*
 * Finds the part of a page that an object lies in and gathers the selection by those parts. The
 * regions come from the product record, the layout box decides which one an object hits, and that
 * region's margin rectangle becomes the rectangle of its group. Nothing is kept between calls.
 */
#include "engine/editing/regions.h"

#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/ovpageobject.h"
#include "engine/model/product/record.h"
#include "engine/values/rects.h"

namespace Ov {

ProductRegionList getRegions(const OvDoc& document, int page) {
    try {
        return document.getDocType().getProductRecord()->pages.findPage(page).regions;
    } catch (const std::exception&) {
        return {};  // the database lacks the product or the page
    }
}

OvRect getLayoutBox(const OvPageObject& object) {
    return object.isText() ? object.getBoundsAt({}) : object.getFramedRect();
}

OvRect getLayoutRegionRect(const OvDoc& document, int page, const OvPageObject& object) {
    const int region = getRegions(document, page).layoutHitTest(getLayoutBox(object));
    // Hits count from 1 and margin rectangles from 0: a hit of 3 takes rectangle 2, while 1 and 0
    // both take rectangle 0.
    return document.getMarginRectOnPage(page, std::max(region - 1, 0));
}

std::vector<RegionGroup> groupSelectionByRegion(const EditedSpread& spread, int page, bool resizableOnly) {
    // The map sorts by left edge, which gives the order from left to right. Regions with the same
    // left edge share one group, which keeps the rectangle found for its first object.
    std::map<double, RegionGroup> byLeftEdge;
    for (const PlacedObject& placed : spread.getSelected(page)) {
        if (!(resizableOnly ? placed.object->canResizeFreely() : placed.object->canDrag())) continue;
        const OvRect region = getLayoutRegionRect(spread.getDocument(), page, *placed.object);
        byLeftEdge.try_emplace(region.x, RegionGroup{region, {}}).first->second.objects.push_back(placed);
    }
    std::vector<RegionGroup> groups;
    const auto isText = [](const PlacedObject& placed) { return placed.object->isText(); };
    for (auto& [x, group] : byLeftEdge) {
        if (!resizableOnly || !std::ranges::all_of(group.objects, isText)) groups.push_back(std::move(group));
    }
    return groups;
}

OvRect getGroupExtent(const std::vector<PlacedObject>& objects) {
    OvRect extent = objects.front().object->getBoundsAt({});
    for (const PlacedObject& placed : objects) extent = unite(extent, placed.object->getBoundsAt({}));
    return extent;
}

}  // namespace Ov
