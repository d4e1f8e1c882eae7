/*
 * Works out where a month grid's labels and cell texts go, from the grid's rectangle and the
 * style's insets, with text heights taken from the text styles.
 */
#include "engine/model/doctypes/calendargridstyle.h"

#include <cmath>

#include "engine/text/stylesheet.h"
#include "engine/text/textstyleid.h"

Ov::Point CalendarLabelStyle::getTextOrigin(const OvRect& grid) const {
    double x = grid.x + leftInset;
    if (alignment == TextAlignment::right) x = grid.x + grid.w - rightInset;
    if (alignment == TextAlignment::centre) x = grid.x + grid.w / 2;
    // Cuts off fractions, unlike getTextRect: a right-aligned label with x 10, width 200 and inset
    // 5.5 starts from 204, not 204.5.
    return {std::trunc(x), std::trunc(grid.y + topOffset)};
}

OvRect CalendarLabelStyle::getTextRect(const OvRect& grid) const {
    return {grid.x + leftInset, grid.y + topOffset, grid.w - leftInset - rightInset, getTextHeight()};
}

double CalendarLabelStyle::getTextHeight() const {
    return Ov::TextStyleId(styleId).getStyle().sizeInMillimetres();
}

const CalendarLabelStyle* CalendarGridStyle::findLabel(const wxString& kind) const {
    const auto found = labels.find(kind);
    return found == labels.end() ? nullptr : &found->second;
}

double CalendarGridStyle::getCellTextInset(const StyleSheet& styles) const {
    if (fullHeightCellText || dateNumberVerticalAlign != VerticalAlignment::top) return 0;
    const TextStyleDef* numbers = styles.find(dateNumberStyleId);
    // The extra millimetre stays even when the sheet lacks the style.
    return (numbers ? numbers->sizeInMillimetres() : 0) + 1;
}
