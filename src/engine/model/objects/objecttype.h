#pragma once

#include <cstdint>

namespace Ov {

/// Whose place an object has on the page. The numbers are stored.
enum class ObjectType : int32_t {
    free = 0,        // the user's own
    fixed = 1,       // the product's: a logo, the spine's text
    day = 2,         // a photo that fills the cell of a day in a month's grid
    smallPhoto = 3,  // a photo in such a cell, beside the number
    emptyCell = 4,   // a photo that fills a cell without a day
};

constexpr bool isCalendarCell(ObjectType type) {
    return type == ObjectType::day || type == ObjectType::emptyCell;
}

constexpr bool isCalendarSlot(ObjectType type) {
    return isCalendarCell(type) || type == ObjectType::smallPhoto;
}

}  // namespace Ov
