#pragma once

#include <wx/string.h>

struct CalendarLabelStyle;

namespace Ov {

// Names for calendars and diaries in the user's language. Months count from 0 (January), weekdays from 0
// (Sunday).

wxString calendarMonthName(int month, bool isShort);
/// Format 0 is one letter, 1 short, any other long.
wxString calendarDayName(int weekday, int format, bool upperCase);
/// Format 1 is short, 2 long, any other one letter.
wxString diaryDayName(int weekday, int format, bool upperCase);
/// What the label says of the month; nothing for the weekday names.
wxString calendarMonthLabel(const CalendarLabelStyle& label, int month, int year, bool capitaliseFirst);

}  // namespace Ov
