/*
 * Derives the desk calendar from the one with a month on each page and switches off what belongs
 * to single days: it reports no calendar dates, and the step that would add the days to a grid
 * does nothing.
 */
#pragma once

#include "engine/model/doctypes/monthperpage.h"

namespace Ov::DocType::Calendar {

/// A calendar that stands on a desk: its days hold nothing but their numbers.
class DesktopCalendar : public Product<DesktopCalendar, MonthPerPage> {
public:
    static constexpr const char* typeName = "Calendar::DesktopCalendar";
    static constexpr const char* productName = "DesktopCalendar";

    using Product::Product;
    DesktopCalendar() : Product(PageFormat(PageFormat::square, 2, 2), PhotoSortOrder::none) {}

    static std::unique_ptr<DesktopCalendar> createFromVariables(const ScriptNumbers& numbers,
                                                                const XmlNode& element) {
        // Starts from the default square format, then lets the saved variables set the rest; the
        // caller owns the result.
        auto calendar = std::make_unique<DesktopCalendar>();
        calendar->readVariables(numbers, element);
        return calendar;
    }

    int getBindingPatternStyle() const override { return 2; }
    StyleSheet::Product getOwnTextStyles() const override { return StyleSheet::Product::deskCalendar; }
    bool hasCalendarDates() const override { return false; }

protected:
    void addDays(OvPage&, const PageObjects::CalendarGrid&, const StyleSheet&) const override {}
};

}  // namespace Ov::DocType::Calendar
