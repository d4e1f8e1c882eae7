// The months that the start of a calendar is chosen from.
#include "engine/script/startdates.h"

#include "engine/model/doctypes/calendarlabels.h"
#include "engine/settings/translate.h"

namespace Ov::Script {

std::vector<StartDate> listStartDates(int month, int year) {
    constexpr int count = 24;
    const int proposed = year * 12 + (month - 1 + 5) / 6 * 6;  // in months since the year 0
    std::vector<StartDate> dates;
    for (int i = proposed - proposedStartDate; std::ssize(dates) < count; ++i) {
        dates.push_back({i % 12 + 1, i / 12,
                         translate("%s", calendarMonthName(i % 12, true)) + " " + translate("%d", i / 12)});
    }
    return dates;
}

}  // namespace Ov::Script
