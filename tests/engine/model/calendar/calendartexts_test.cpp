/*
 * Checks that what a user wrote on the days of a calendar survives a change of its pages.
 * makeCalendar builds documents whose months start at page 1 and hold a grid, a tagged cell and a
 * tagged text, at indices 0 to 2. The tests write into these objects, gather the words by date
 * with collectCalendarTexts, and hand them out again through restoreCalendarTexts or setDateTexts.
 * Collecting has to come before the pages with the words are replaced, since the objects leave
 * with them.
 */
#include <gtest/gtest.h>

#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/doctypes/monthperpage.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/clonedpageobject.h"

using Ov::PageObjects::CalendarCellText;
using Ov::PageObjects::CalendarGrid;

namespace {

/// A page for each month with a cell on its 3rd and a free text that belongs to its 4th.
std::unique_ptr<OvDoc> makeCalendar(int year, std::initializer_list<int> months) {
    auto calendar = std::make_unique<OvDoc>(std::make_unique<Ov::DocType::Calendar::MonthPerPage>());
    calendar->appendEmptyPage();
    for (const int month : months) {
        OvPage page;
        // The grid counts months from 0 and the tags from 1, so March is 2 here and "3/3" in the
        // tag. The year is given to the grid alone.
        page.addObject(CalendarGrid(0, month - 1, year, "classic"));
        CalendarCellText cell;
        cell.setTag("Date", wxString::Format("3/%d", month));
        page.addObject(cell);
        OvText text;
        text.setTag("Date", wxString::Format("4/%d", month));
        page.addObject(text);
        calendar->appendPage(page);
    }
    return calendar;
}

TEST(CalendarTexts, ComeBackWhereverTheirDayHasGone) {
    auto calendar = makeCalendar(2024, {2, 3});
    calendar->getPage(2).getObject(1)->setText("Birthday");
    calendar->getPage(2).getObject(2)->setText("Party");
    calendar->collectCalendarTexts();
    // The pages hold four tagged texts, but the two left empty make no entry.
    EXPECT_EQ(calendar->calendarTexts.size(), 2u);

    calendar->setPages(makeCalendar(2024, {3, 4})->getPages(), false);
    calendar->restoreCalendarTexts();
    // March was page 2 and is now page 1: the date decides, not the position.
    EXPECT_EQ(calendar->getPage(1).getObject(1)->getText(), "Birthday");
    EXPECT_EQ(calendar->getPage(1).getObject(2)->getText(), "Party");
    EXPECT_EQ(calendar->getPage(2).getObject(1)->getText(), "");

    // Another year has other days.
    calendar->setPages(makeCalendar(2025, {3})->getPages(), false);
    calendar->restoreCalendarTexts();
    EXPECT_EQ(calendar->getPage(1).getObject(1)->getText(), "");
}

TEST(CalendarTexts, OfOldCellsWithoutATagAreKeptToo) {
    auto calendar = makeCalendar(2024, {3});
    // Midnight of 3 March 2024 in Honolulu, London and Auckland
    for (const time_t midnight : {1709460000, 1709424000, 1709377200}) {
        CalendarCellText cell;
        cell.setText("Birthday");
        cell.calendarCellDate = wxDateTime(midnight);
        OvPage page;
        page.addObject(cell);
        // Takes away the page appended in the previous round, so that its cell can't supply the
        // text.
        calendar->setPages(makeCalendar(2024, {3})->getPages(), false);
        calendar->appendPage(page);
        calendar->collectCalendarTexts();
        calendar->restoreCalendarTexts();
        EXPECT_EQ(calendar->getPage(1).getObject(1)->getText(), "Birthday") << midnight;
    }
}

TEST(CalendarTexts, OfAnotherProjectFitAnyYear) {
    auto source = makeCalendar(2024, {3, 4});
    source->getPage(1).getObject(1)->setText("Birthday");
    source->getPage(2).getObject(1)->setText("Holiday");
    source->collectCalendarTexts();
    // The last key is the later date, 3 April, so this holds back "Holiday".
    source->calendarTexts.rbegin()->second.front().flag = false;  // not chosen for import

    auto calendar = makeCalendar(2026, {3, 4});
    calendar->getPage(2).getObject(1)->setText("Own");
    EXPECT_TRUE(calendar->setDateTexts(source->calendarTexts));
    EXPECT_EQ(calendar->getPage(1).getObject(1)->getText(), "Birthday");
    EXPECT_EQ(calendar->getPage(2).getObject(1)->getText(), "Own");
    // The second time nothing is left to fill in, and the result says so.
    EXPECT_FALSE(calendar->setDateTexts(source->calendarTexts));
}

TEST(CalendarTexts, OfTwoYearsGoToTheirOwn) {
    const auto source = makeCalendar(2027, {3}), calendar = makeCalendar(2027, {3});
    for (OvDoc* each : {source.get(), calendar.get()}) each->appendPage(makeCalendar(2028, {3})->getPage(1));
    source->getPage(1).getObject(1)->setText("Thirty");
    source->getPage(2).getObject(1)->setText("Thirty-one");
    source->collectCalendarTexts();
    calendar->setDateTexts(source->calendarTexts);
    EXPECT_EQ(calendar->getPage(1).getObject(1)->getText(), "Thirty");
    EXPECT_EQ(calendar->getPage(2).getObject(1)->getText(), "Thirty-one");
    const auto next = makeCalendar(2029, {3});
    next->setDateTexts(source->calendarTexts);
    // The source has no texts for 2029, so the day gets those of 2028, the later of its two years.
    EXPECT_EQ(next->getPage(1).getObject(1)->getText(), "Thirty-one");
}

TEST(CalendarTexts, DamagedTagStillNamesADay) {
    using namespace std::chrono;
    // A tag is day/month. A part that is missing or unreadable counts as 1, and one that is too
    // large is lowered to the last that exists, so "99/99" becomes 31 December.
    const std::pair<const char*, year_month_day> cases[] = {{"5/3", 2024y / March / 5d},
                                                            {"", 2024y / January / 1d},
                                                            {"x/y", 2024y / January / 1d},
                                                            {"7", 2024y / January / 7d},
                                                            {"99/99", 2024y / December / 31d}};
    for (const auto& [tag, date] : cases) EXPECT_EQ(OvDoc::dateOfTag(tag, 2024), date) << tag;
}

}  // namespace
