// Where things stand in the days of a month's grid.
#pragma once

#include "engine/values/ovrect.h"

class OvPage;
class StyleSheet;
class TextStyleDef;
struct CalendarGridStyle;

namespace Ov::PageObjects {

class CalendarGrid;

/// How far down a text must move, in millimetres. The designs count on capitals that stand about in the
/// middle of the font's size; in a face that stands in for theirs they would touch the line above or below.
double standInShift(const TextStyleDef& style);
/// From the top of a row down to the box of its numbers.
double dateNumberTop(const CalendarGridStyle& style, const TextStyleDef& numbers, double rowHeight);

/// The room of the user's texts and photos in the days of a grid, beside and below (or above) their numbers.
class DayLayout {
public:
    DayLayout(const CalendarGrid& grid, const StyleSheet& styles);

    OvRect textIn(const OvRect& cell) const;
    OvRect smallPhotoIn(const OvRect& cell) const;

private:
    OvRect m_text;  // in a cell at the origin
    OvRect m_smallPhoto;
};

/// The names of days take the room that their small photos leave.
void keepNamesOffPhotos(OvPage& page, const StyleSheet& styles);

/// The page has been scaled, but its titles and numbers keep their size, and so the cells have other
/// proportions. Every text and photo goes back to its day.
void layOutDaysAgain(const OvPage& before, OvPage& scaled, const StyleSheet& styles);

}  // namespace Ov::PageObjects
