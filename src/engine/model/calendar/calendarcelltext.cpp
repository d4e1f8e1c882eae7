#include "engine/model/calendar/calendarcelltext.h"

#include <limits>

#include "engine/persist/archivecursor.h"

namespace Ov::PageObjects {
namespace {

/// Files hold seconds since 1970 in 32 bits; -1 is a date beyond them.
int32_t storedSeconds(const wxDateTime& date) {
    if (!date.IsValid()) return -1;
    const long long seconds = date.GetValue().GetValue() / 1000;
    return seconds < 0 || seconds >= std::numeric_limits<int32_t>::max() ? -1 : static_cast<int32_t>(seconds);
}

}  // namespace

std::unique_ptr<OvPageObject> CalendarCellText::clone() const {
    return std::make_unique<CalendarCellText>(*this);
}

void CalendarCellText::serialize(persist::ArchiveCursor& archive) {
    OvText::serialize(archive);
    if (!archive.loading()) {
        archive.write("calendarCellDate", storedSeconds(calendarCellDate));
        return;
    }
    int32_t seconds = 0;
    archive.read("calendarCellDate", seconds, 0, false);
    calendarCellDate = seconds == -1 ? wxDateTime() : wxDateTime(time_t(seconds));
}

}  // namespace Ov::PageObjects
