// The parts of a page that are laid out on their own, such as the front of a cover and its flap.
#pragma once

#include "engine/editing/editedspread.h"
#include "engine/model/product/productregionlist.h"

namespace Ov {

/// Empty where the product doesn't divide the page.
ProductRegionList getRegions(const OvDoc& document, int page);

/// Of a text what its lines cover, of all else the rectangle with its frame.
OvRect getLayoutBox(const OvPageObject& object);
/// The safe area of the region that the object lies in.
OvRect getLayoutRegionRect(const OvDoc& document, int page, const OvPageObject& object);

struct RegionGroup {
    OvRect region;
    std::vector<PlacedObject> objects;
};
/// What is selected on the page and may be dragged, from left to right. With `resizableOnly` what may be
/// resized, and no group of texts alone.
std::vector<RegionGroup> groupSelectionByRegion(const EditedSpread& spread, int page, bool resizableOnly);

/// The box around the bounds of objects of one page; there must be one.
OvRect getGroupExtent(const std::vector<PlacedObject>& objects);

}  // namespace Ov
