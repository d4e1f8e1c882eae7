// The styles that a new document starts with.
#include "engine/text/builtinstyles.h"

#include "engine/values/textstyledef.h"

namespace {

using enum TextAlignment;
// With the names that the using enum brings in, these constants keep each table row to one line. A
// row's flags are a plain int32_t, and zero means that neither italic nor bold is set.
constexpr int32_t plain = 0;
// Taken from TextStyleDef rather than written as numbers, so the rows follow if the values of the
// flags change there.
constexpr int32_t italic = TextStyleDef::italicFlag;
constexpr int32_t bold = TextStyleDef::boldFlag;
// A null pointer, not an empty string: code that reads a row has to test face before it treats it
// as text. In the common table "title" leaves the face open in this way, while "ruler" names its
// own.
constexpr const char* usualFace = nullptr;

// clang-format off
constexpr BuiltInStyle commonStylesTable[] = {
    {"title", "Heading font", usualFace, 18, left, plain, {0, 0, 0}, 100, true},
    {"para", "Paragraph font", usualFace, 10, left, plain, {0, 0, 0}, 110, true},
    {"caption", "Caption font", usualFace, 8, right, plain, {0, 0, 0}, 120, true},
    {"spine", "Cover font", usualFace, 13, centre, plain, {0, 0, 0}, 130, false},
    {"ruler", "Ruler font", "Arial", 13, centre, plain, {0, 0, 0}, 0, false},
    {"pageNumber", "Page Number font", usualFace, 13, centre, plain, {0, 0, 0}, 0, false},
};

// In place of the common ones: how the templates for recipes write.
constexpr BuiltInStyle recipeStyles[] = {
    {"title", "Heading font", "Vollkorn", 19, left, plain, {43, 43, 43}, 100, true},
    {"para", "Paragraph font", "Open Sans", 11, left, plain, {43, 43, 43}, 110, true},
};

// No id here occurs among the common styles, so these rows add to those and replace none. The
// classic rows leave the face open and the Salamanca ones name theirs. Each row stops after the
// colour, so displayOrder takes its default of 0 and includeInDialog its default of false; a style
// that is to be offered in the dialog must spell out both, as the "title" row does with 100 and
// true.
constexpr BuiltInStyle weekDiaryStyles[] = {
    {"classicDiaryCell", "Classic Diary Cell Font", usualFace, 14, left, plain, {0, 0, 0}},
    {"classicDiaryHeading", "Classic Diary Heading Font", usualFace, 23, centre, plain, {0, 0, 0}},
    {"classicDiaryYearTitle", "Classic Diary Year Title Font", usualFace, 23, centre, plain, {0, 0, 0}},
    {"salamancaDiaryCell", "Salamanca Diary Cell Font", "Trebuchet MS", 15, right, bold, {0, 0, 0}},
    {"salamancaDiaryHeading", "Salamanca Diary Heading Font", "Trebuchet MS", 25, right, bold, {0, 0, 0}},
    {"salamancaDiaryYearTitle", "Salamanca Diary Year Title Font", "Trebuchet MS", 84, right, bold, {0, 0, 0}},
};

// The rows stand in groups, one for each calendar design: a style for the date numbers, one for
// the day titles, and one for month and year together. The elegant and maroon designs split the
// last into two styles of equal size, the month aligned left and the year right. Unlike the
// classic diary rows, each row names its face. Some colours rely on what lies behind the words:
// the day titles of the retro and sun-kissed designs have 254 in all three components, which is
// nearly white and would hardly show on white paper.
constexpr BuiltInStyle monthCalendarStyles[] = {
    {"classicCalendarDateNumber", "Classic Calendar Grid Numbering Font", "Arial", 17, left, plain, {0, 0, 0}},
    {"classicCalendarDayTitle", "Classic Calendar Day Title Font", "Arial", 17, left, plain, {0, 0, 0}},
    {"classicCalendarMonthYearTitle", "Classic Calendar Month-Year Title Font", "Arial", 44, centre, plain, {0, 0, 0}},
    {"elegantCalendarDateNumber", "Elegant Calendar Grid Numbering Font", "Georgia", 18, left, italic, {102, 77, 64}},
    {"elegantCalendarDayTitle", "Elegant Calendar Day Title Font", "Georgia", 17, left, italic, {102, 77, 64}},
    {"elegantCalendarMonthTitle", "Elegant Calendar Month Title Font", "Georgia", 50, left, italic, {102, 77, 64}},
    {"elegantCalendarYearTitle", "Elegant Calendar Year Title Font", "Georgia", 50, right, italic, {102, 77, 64}},
    {"sandyCalendarDateNumber", "Sandy Calendar Grid Numbering Font", "MonaKo", 19, left, plain, {94, 92, 84}},
    {"sandyCalendarDayTitle", "Sandy Calendar Day Title Font", "MonaKo", 16, left, plain, {94, 92, 84}},
    {"sandyCalendarMonthYearTitle", "Sandy Calendar Month-Year Title Font", "MonaKo", 48, centre, plain, {94, 92, 84}},
    {"impactCalendarDateNumber", "Impact Calendar Grid Numbering Font", "Impact", 36, left, plain, {157, 160, 162}},
    {"impactCalendarDayTitle", "Impact Calendar Day Title Font", "Impact", 17, left, plain, {157, 160, 162}},
    {"impactCalendarMonthYearTitle", "Impact Calendar Month-Year Title Font", "Impact", 48, centre, plain, {39, 36, 37}},
    {"freshCalendarDateNumber", "Fresh Calendar Grid Numbering Font", "Trebuchet MS", 40, left, plain, {170, 185, 180}},
    {"freshCalendarDayTitle", "Fresh Calendar Day Title Font", "Trebuchet MS", 16, left, plain, {154, 156, 158}},
    {"freshCalendarMonthYearTitle", "Fresh Calendar Month-Year Title Font", "HandmadeTypewriter", 44, right, plain, {254, 254, 254}},
    {"maroonCalendarDateNumber", "Maroon Calendar Grid Numbering Font", "Sansumi", 40, left, bold, {102, 18, 18}},
    {"maroonCalendarDayTitle", "Maroon Calendar Day Title Font", "Sansumi", 14, left, bold, {102, 18, 18}},
    {"maroonCalendarMonthTitle", "Maroon Calendar Month Title Font", "Sansumi", 48, left, bold, {102, 18, 18}},
    {"maroonCalendarYearTitle", "Maroon Calendar Year Title Font", "Sansumi", 48, right, bold, {102, 18, 18}},
    {"retroCalendarDateNumber", "Retro Calendar Grid Numbering Font", "MonaKo", 35, left, plain, {67, 66, 68}},
    {"retroCalendarDayTitle", "Retro Calendar Day Title Font", "MonaKo", 18, left, plain, {254, 254, 254}},
    {"retroCalendarMonthYearTitle", "Retro Calendar Month-Year Title Font", "MonaKo", 54, centre, plain, {94, 92, 84}},
    {"sunKissedCalendarDateNumber", "Sun Kissed Calendar Grid Numbering Font", "Barnard", 34, left, plain, {224, 146, 47}},
    {"sunKissedCalendarDayTitle", "Sun Kissed Calendar Day Title Font", "Barnard", 22, left, plain, {254, 254, 254}},
    {"sunKissedCalendarMonthYearTitle", "Sun Kissed Calendar Month-Year Title Font", "Barnard", 57, right, plain, {224, 146, 47}},
    {"scarlettCalendarDateNumber", "Scarlett Calendar Grid Numbering Font", "Sansumi", 24, left, bold, {103, 0, 42}},
    {"scarlettCalendarDayTitle", "Scarlett Calendar Day Title Font", "Sansumi", 19, left, bold, {103, 0, 42}},
    {"scarlettCalendarMonthYearTitle", "Scarlett Calendar Month-Year Title Font", "Sansumi", 43, right, bold, {254, 254, 254}},
    {"salamancaCalendarDateNumber", "Salamanca Calendar Grid Numbering Font", "Trebuchet MS", 16, centre, bold, {0, 0, 0}},
    {"salamancaCalendarDayTitle", "Salamanca Calendar Day Title Font", "Trebuchet MS", 16, centre, bold, {0, 0, 0}},
    {"salamancaCalendarMonthYearTitle", "Salamanca Calendar Month Year Title Font", "Trebuchet MS", 49, left, bold, {0, 0, 0}},
};

// The same designs as for the month calendar, under ids of their own with "Desk" in them. The
// displayed names are no key: "Classic Calendar Day Title Font" stands in both tables, for
// classicCalendarDayTitle and for classicDeskCalendarDayTitle. Nor can one table be worked out
// from the other by a common factor: the classic date numbers grow from 17 to 24, while the
// classic month and year title shrinks from 44 to 36. Alignment may differ too, as with that
// title, centred there and aligned right here. Here the Salamanca design also has separate styles
// for month and year, of sizes 116 and 49.
constexpr BuiltInStyle deskCalendarStyles[] = {
    {"classicDeskCalendarDateNumber", "Classic Calendar Grid Numbering Font", "Arial", 24, centre, plain, {0, 0, 0}},
    {"classicDeskCalendarDayTitle", "Classic Calendar Day Title Font", "Arial", 13, left, plain, {0, 0, 0}},
    {"classicDeskCalendarMonthYearTitle", "Classic Calendar Month-Year Title Font", "Arial", 36, right, plain, {0, 0, 0}},
    {"elegantDeskCalendarDateNumber", "Elegant Calendar Grid Numbering Font", "Georgia", 18, left, italic, {102, 77, 64}},
    {"elegantDeskCalendarDayTitle", "Elegant Calendar Day Title Font", "Georgia", 16, left, italic, {102, 77, 64}},
    {"elegantDeskCalendarMonthTitle", "Elegant Calendar Month Title Font", "Georgia", 36, left, italic, {102, 77, 64}},
    {"elegantDeskCalendarYearTitle", "Elegant Calendar Year Title Font", "Georgia", 36, right, italic, {102, 77, 64}},
    {"sandyDeskCalendarDateNumber", "Sandy Calendar Grid Numbering Font", "MonaKo", 24, left, plain, {94, 92, 84}},
    {"sandyDeskCalendarDayTitle", "Sandy Calendar Day Title Font", "MonaKo", 16, left, plain, {94, 92, 84}},
    {"sandyDeskCalendarMonthYearTitle", "Sandy Calendar Month-Year Title Font", "MonaKo", 48, centre, plain, {94, 92, 84}},
    {"impactDeskCalendarDateNumber", "Impact Calendar Grid Numbering Font", "Impact", 30, centre, plain, {39, 36, 37}},
    {"impactDeskCalendarDayTitle", "Impact Calendar Day Title Font", "Impact", 17, left, plain, {39, 36, 37}},
    {"impactDeskCalendarMonthYearTitle", "Impact Calendar Month-Year Title Font", "Impact", 48, centre, plain, {39, 36, 37}},
    {"freshDeskCalendarDateNumber", "Fresh Calendar Grid Numbering Font", "Trebuchet MS", 34, left, plain, {170, 185, 180}},
    {"freshDeskCalendarDayTitle", "Fresh Calendar Day Title Font", "Trebuchet MS", 15, left, plain, {154, 156, 158}},
    {"freshDeskCalendarMonthYearTitle", "Fresh Calendar Month-Year Title Font", "HandmadeTypewriter", 44, right, plain, {254, 254, 254}},
    {"maroonDeskCalendarDateNumber", "Maroon Calendar Grid Numbering Font", "Sansumi", 28, left, bold, {102, 18, 18}},
    {"maroonDeskCalendarDayTitle", "Maroon Calendar Day Title Font", "Sansumi", 14, left, bold, {102, 18, 18}},
    {"maroonDeskCalendarMonthTitle", "Maroon Calendar Month Title Font", "Sansumi", 44, left, bold, {102, 18, 18}},
    {"maroonDeskCalendarYearTitle", "Maroon Calendar Year Title Font", "Sansumi", 44, right, bold, {102, 18, 18}},
    {"retroDeskCalendarDateNumber", "Retro Desk Calendar Grid Numbering Font", "MonaKo", 32, centre, plain, {67, 66, 68}},
    {"retroDeskCalendarDayTitle", "Retro Desk Calendar Day Title Font", "MonaKo", 18, left, plain, {254, 254, 254}},
    {"retroDeskCalendarMonthYearTitle", "Retro Desk Calendar Month-Year Title Font", "MonaKo", 40, centre, plain, {194, 213, 255}},
    {"sunKissedDeskCalendarDateNumber", "Sun Kissed Desk Calendar Grid Numbering Font", "Barnard", 30, left, plain, {224, 146, 47}},
    {"sunKissedDeskCalendarDayTitle", "Sun Kissed Desk Calendar Day Title Font", "Barnard", 22, left, plain, {254, 254, 254}},
    {"sunKissedDeskCalendarMonthYearTitle", "Sun Kissed Desk Calendar Month-Year Title Font", "Barnard", 57, right, plain, {224, 146, 47}},
    {"scarlettDeskCalendarDateNumber", "Scarlett Desk Calendar Grid Numbering Font", "Sansumi", 28, centre, bold, {103, 0, 42}},
    {"scarlettDeskCalendarDayTitle", "Scarlett Desk Calendar Day Title Font", "Sansumi", 19, left, bold, {103, 0, 42}},
    {"scarlettDeskCalendarMonthYearTitle", "Scarlett Desk Calendar Month-Year Title Font", "Sansumi", 43, right, bold, {254, 254, 254}},
    {"salamancaDeskCalendarDateNumber", "Salamanca Desk Calendar Grid Numbering Font", "Trebuchet MS", 15, centre, bold, {0, 0, 0}},
    {"salamancaDeskCalendarDayTitle", "Salamanca Desk Calendar Day Title Font", "Trebuchet MS", 15, left, bold, {0, 0, 0}},
    {"salamancaDeskCalendarMonthTitle", "Salamanca Desk Calendar Month Title Font", "Trebuchet MS", 116, right, bold, {0, 0, 0}},
    {"salamancaDeskCalendarYearTitle", "Salamanca Desk Calendar Year Title Font", "Trebuchet MS", 49, right, bold, {0, 0, 0}},
};

// clang-format on

}  // namespace

// Picks the table that belongs to the product and returns a view of it without copying. The tables
// are constants at namespace scope, so the span and the strings in its rows stay valid as long as
// the program runs. The span takes its length from the array: a row added to a table is returned
// with no change here. The common styles are not part of the result; they come from
// commonStyles().
std::span<const BuiltInStyle> builtInStyles(StyleSheet::Product product) {
    // There is no default label, so compilers that check switches over enums can point out a
    // product that was added to StyleSheet::Product but not here. At run time such a product would
    // get the empty span below.
    switch (product) {
        case StyleSheet::Product::weekDiary:
            return weekDiaryStyles;
        case StyleSheet::Product::monthCalendar:
            return monthCalendarStyles;
        case StyleSheet::Product::deskCalendar:
            return deskCalendarStyles;
        // Only two rows, "title" and "para", and both ids are in the common table as well. For
        // "title" the size is 19 here against 18 there, with a dark grey instead of black.
        case StyleSheet::Product::recipes:
            return recipeStyles;
        case StyleSheet::Product::other:
            break;
    }
    // An empty span has size 0, so a loop over it does nothing, but its first element must not be
    // read. It means that the product has no styles beyond the common ones, not that something
    // failed.
    return {};
}

// The same rows for every product, in the order of the table, which need not be that of
// displayOrder: "ruler" and "pageNumber" come last but have 0. Code that joins these with
// builtInStyles() has to expect an id twice in the case of recipes, and let the product's row win.
std::span<const BuiltInStyle> commonStyles() {
    return commonStylesTable;
}
