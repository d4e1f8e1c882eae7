// Where things stand in the days of a month's grid.
#pragma once

#include "engine/values/ovrect.h"

class OvPage;
class OvPageObject;
class StyleSheet;
class TextStyleDef;
struct CalendarGridStyle;

namespace Ov::PageObjects {

class CalendarGrid;

/// How far down a text must move, in millimetres. The designs count on capitals that stand about in the
/// middle of the font's size; in a face that stands in for theirs they would touch the line above or below.
double standInShift(const TextStyleDef& style);
/// The month of a page; null where there is none.
const CalendarGrid* findGrid(const OvPage& page);

/// From the top of a row down to the box of its numbers.
double dateNumberTop(const CalendarGridStyle& style, const TextStyleDef& numbers, double rowHeight);

/// The room of the user's texts and photos in the days of a grid, beside and below (or above) their numbers.
class DayLayout {
public:
    DayLayout(const CalendarGrid& grid, const StyleSheet& styles);

    OvRect textIn(const OvRect& cell) const;
    OvRect smallPhotoIn(const OvRect& cell) const;
    /// What the numbers can cover.
    OvRect numberIn(const OvRect& cell) const;
    /// How high the room for a line must be.
    double lineRoom() const { return m_lineRoom; }

private:
    OvRect m_text;  // in a cell at the origin
    OvRect m_smallPhoto;
    OvRect m_number;
    double m_lineRoom;
};

/// What the user has put into the days of a month or a week belongs to its date.
bool liesInDays(const OvPage& page, const OvPageObject& object);

/// The names of days take the room that their small photos leave.
void keepNamesOffPhotos(OvPage& page, const StyleSheet& styles);

/// The month has got another size, but its titles and numbers keep theirs, and so the cells have other
/// proportions. Every text and photo goes back to its day.
void layOutDaysAgain(const OvPage& before, OvPage& page, const StyleSheet& styles);

}  // namespace Ov::PageObjects
