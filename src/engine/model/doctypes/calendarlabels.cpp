/*
 * Builds the month, weekday and year texts of calendars and diaries. The English words in the
 * tables serve as keys for translate, and case is changed only in its result. Indexes count from
 * 0, for January and for Sunday, so callers must pass months 0 to 11 and weekdays 0 to 6.
 */
#include "engine/model/doctypes/calendarlabels.h"

#include "engine/core/texts.h"
#include "engine/model/doctypes/calendarlabelstyle.h"
#include "engine/settings/translate.h"

namespace Ov {
namespace {

constexpr const char* months[] = {"January", "February", "March",     "April",   "May",      "June",
                                  "July",    "August",   "September", "October", "November", "December"};
constexpr const char* shortMonths[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                       "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
constexpr const char* weekdays[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                    "Thursday", "Friday", "Saturday"};
constexpr const char* shortWeekdays[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
constexpr const char* weekdayLetters[] = {"S", "M", "T", "W", "T", "F", "S"};

wxString nameOf(const wxString& name, bool upperCase) {
    const wxString text = translate(name);
    return upperCase ? text.Upper() : text;
}

/// Days that share a letter in English may differ in the partner's language, whose table then names the day:
/// "Thursday letter".
wxString letterOf(int weekday, bool upperCase) {
    const wxString ofDay = wxString(weekdays[weekday]) + " letter";
    // An unchanged result is taken to mean that the day has no letter of its own. Thursday then
    // gets the translation of "T", as Tuesday does; otherwise that of "Thursday letter".
    const bool isShared = translate(ofDay) == ofDay;
    return nameOf(isShared ? wxString(weekdayLetters[weekday]) : ofDay, upperCase);
}

}  // namespace

wxString calendarMonthName(int month, bool isShort) {
    return nameOf(isShort ? shortMonths[month] : months[month], false);
}

wxString calendarDayName(int weekday, int format, bool upperCase) {
    if (format == 0) return letterOf(weekday, upperCase);
    return nameOf(format == 1 ? shortWeekdays[weekday] : weekdays[weekday], upperCase);
}

wxString diaryDayName(int weekday, int format, bool upperCase) {
    // Unknown formats fall back to the letter here, whereas calendarDayName gives the long name
    // for them: format 3 on a Monday is "M" here and "Monday" there, before translation.
    if (format != 1 && format != 2) return letterOf(weekday, upperCase);
    return nameOf(format == 1 ? shortWeekdays[weekday] : weekdays[weekday], upperCase);
}

wxString calendarMonthLabel(const CalendarLabelStyle& label, int month, int year, bool capitaliseFirst) {
    const bool hasMonth = label.kind.StartsWith("month");
    const bool hasYear =
        label.kind == "year" || label.kind == "monthYear" || label.kind == "monthAbbrYearFull";
    wxString text;
    // The kind "monthAbbrYearFull" shortens the month by itself, without the label's flag: March
    // 2025 becomes "Mar 2025", where "monthYear" gives "March 2025". A kind that names neither
    // month nor year leaves the text empty.
    if (hasMonth) text = calendarMonthName(month, label.abbreviated || label.kind == "monthAbbrYearFull");
    if (hasMonth && hasYear) text += " ";
    if (hasYear) text += wxString::Format("%d", label.abbreviated ? year % 100 : year);

    if (label.allCaps) return text.Upper();
    return capitaliseFirst ? capitaliseFirstLetter(text) : text;
}

}  // namespace Ov
