/*
 * Keeps a fixed row of recent colours in order of use by rotating the array in place.
 */
#include "app/dialogs/colour/customcolourtable.h"

#include <algorithm>

CustomColourTable& CustomColourTable::instance() {
    static CustomColourTable table;
    return table;
}

CustomColourTable::CustomColourTable() {
    m_colours.fill({213, 213, 213});
}

void CustomColourTable::addColour(const wxColour& colour) {
    const auto isSame = [&](const wxColour& other) { return other == colour; };
    // The search stops short of the last slot, so an unknown colour yields that slot and
    // overwrites the oldest.
    const auto place = std::find_if(m_colours.begin(), m_colours.end() - 1, isSame);
    *place = OvColour(colour);
    std::rotate(m_colours.begin(), place, place + 1);
}
