// Photos over both pages, and round the spine of a cover, stay where they are when a page is laid out. A
// layout keeps clear of them, and of the photos that it has no place for.
#pragma once

#include <optional>
#include <vector>

#include "engine/model/document/pagearea.h"

namespace Ov::Template {

/// The largest part of the area beside the photos that stay; the whole area without any. Nothing when so many
/// others would get too small there. `otherHalf` holds the rest of a cover in two halves.
std::optional<PageArea> findRoomBeside(const PageArea& area, const OvPage& page, const OvPage& otherHalf,
                                       int photos);

/// Where a layout of so many photos goes. Without room beside those that stay it lies on them, as on paper
/// that is seen all around it, unless it would hide one.
PageArea findRoom(const PageArea& area, const OvPage& page, const OvPage& otherHalf, int photos);

struct SharedRoom {
    PageArea layout;
    OvRect rest;  ///< beside it or below it
};
/// For a layout with places for some of the photos, and the rest of them.
SharedRoom shareRoom(const PageArea& area, int placed, int rest);

/// The part of the room that has nearly the proportions of the area: a design that is squeezed into a strip
/// would cut its photos in half.
PageArea keepProportions(const PageArea& room, const PageArea& area);

/// If the words of a layout lie on the maker's logo, the part of its place beside that; else, or where that
/// isn't half of it, all of it.
PageArea keepOffLogos(const PageArea& place, const OvPage& page);

/// Whole and upright, in rows.
void standInRows(const std::vector<OvPageObject*>& photos, const OvRect& room);

}  // namespace Ov::Template
