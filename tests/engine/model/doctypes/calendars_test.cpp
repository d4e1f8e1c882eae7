// The pages of new calendars and diaries.
#include <gtest/gtest.h>

#include "engine/core/textexception.h"
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/weekperpage.h"
#include "engine/model/doctypes/calendarelement.h"
#include "engine/model/doctypes/calendarstylepresets.h"
#include "engine/model/doctypes/desktopcalendar.h"
#include "engine/model/doctypes/weekperpage.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/work/parallel.h"
#include "startscript.h"
#include "support/shippedproducts.h"

using namespace Ov::DocType;
using Ov::ObjectType;
using Ov::PageObjects::CalendarCellText;
using Ov::PageObjects::CalendarGrid;
using Ov::PageObjects::PicturePlaceHolder;
using DiaryWeek = Ov::PageObjects::Diary::WeekPerPage;

namespace {

// The database is installed once for all tests here, which is enough because none of them changes
// it. Tests build a calendar or diary from a start script and a calendar element, then look at the
// objects on its pages.
class Calendars : public testing::Test {
protected:
    static void SetUpTestSuite() { ProductDatabase::install(shippedProducts()); }
};

// The month counts from 1, as in the start script, while the grid and wxDateTime count from 0.
std::unique_ptr<OvDoc> wallCalendar(int month, int year, int months, const wxString& style = "Classic") {
    return Calendar::MonthPerPage::createFromVariables(StartScript(month, year, months),
                                                       CalendarElement(style))
        ->createDocument();
}

// Keeps the objects in the order of the page, so front() is the lowest one of its kind. The
// pointers lead into the page and are good only while the document lives and the page keeps its
// objects.
template <class T>
std::vector<const T*> objectsOf(const OvPage& page) {
    std::vector<const T*> found;
    for (const OvPageObject& object : page.objects())
        if (const T* wanted = Ov::asExactly<const T>(object)) found.push_back(wanted);
    return found;
}

// Begins with page 0, so the cover's name comes first.
wxString namesOf(const OvDoc& document) {
    wxString names;
    for (int page = 0; page <= document.getNrPages(); ++page)
        names << document.getDocType().getPageName(page) << " ";
    return names;
}

/// What a call throws as a text.
template <class Call>
wxString failureOf(const Call& call) {
    try {
        call();
    } catch (const Ov::TextException& error) {
        return error.message();
    }
    // Stands for success, so that a test can compare both outcomes as texts. Exceptions of other
    // kinds pass through and fail the test.
    return "nothing";
}

}  // namespace

TEST_F(Calendars, aWallCalendarHasAPageForEachMonth) {
    // December is the start so that the second page has to move on to the next year.
    const auto calendar = wallCalendar(12, 2020, 3);
    EXPECT_EQ(namesOf(*calendar), "Cover Dec Jan Feb ");
    EXPECT_TRUE(calendar->getPage(0).isEmpty());

    const OvPage& january = calendar->getPage(2);
    const auto grids = objectsOf<CalendarGrid>(january);
    ASSERT_EQ(grids.size(), 1u);
    EXPECT_EQ(grids[0]->month, 0);
    EXPECT_EQ(grids[0]->year, 2021);
    EXPECT_EQ(grids[0]->getRect(), OvRect(10, 200.5, 257, 180));

    // From the bottom to the top: the product's photos, the grid, the days' photos, small photos and texts.
    wxString order;
    // Lower than any kind, so the first object starts the record.
    int previous = -1;
    for (const OvPageObject& object : january.objects()) {
        // Kinds may not fall from the bottom to the top. Each is noted once where it begins, so a
        // page with many objects shrinks to five digits.
        EXPECT_GE(object.getItemKind(), previous);
        if (object.getItemKind() != previous) order << object.getItemKind();
        previous = object.getItemKind();
    }
    EXPECT_EQ(order, "12346");

    std::map<ObjectType, int> slots;
    for (const auto* place : objectsOf<PicturePlaceHolder>(january)) {
        ++slots[place->getObjectType()];
        // Only the free photo places are locked against deletion, not those that belong to a day.
        EXPECT_EQ(place->lockDeletePlaceholder, place->getObjectType() == ObjectType::free);
    }
    // The grid has five rows of seven cells, and 31 days leave 4 of the 35 empty.
    EXPECT_EQ(slots, (std::map<ObjectType, int>{{ObjectType::free, 2},
                                                {ObjectType::day, 31},
                                                {ObjectType::smallPhoto, 31},
                                                {ObjectType::emptyCell, 4}}));

    // 1 January 2021 is a Friday, and the 31st has to go before it.
    const auto* first = objectsOf<CalendarCellText>(january).at(1);
    ASSERT_TRUE(first->getTagTable().find("Date"));
    EXPECT_EQ(first->getTagTable().find("Date")->value, "1/1");
    EXPECT_EQ(first->calendarCellDate, wxDateTime(1, wxDateTime::Jan, 2021));
    EXPECT_FALSE(first->isMovable());
    // The left edge of the grid, five columns of a seventh of its width each, and an inset of 1.
    EXPECT_NEAR(first->getRect().x, 10 + 5 * 257 / 7.0 + 1, 1e-4);
}

TEST_F(Calendars, textsLieBelowTheNumbersWhateverProjectIsOpen) {
    const auto open = Base::docType("Photobook", PageFormat(), PhotoSortOrder::none)->createDocument();
    // Another project is the working one while the calendar is made. Sizes have to come from the
    // calendar's own style sheet, and no style may end up in the open project's.
    const Ov::WorkingDocument working(*open);
    const size_t styles = open->getStyleSheet().styles().size();
    const auto calendar = wallCalendar(1, 2024, 1);
    const OvPage& january = calendar->getPage(1);
    const double numbers = calendar->getStyleSheet().find("classicCalendarDateNumber")->sizeInMillimetres();
    // January 2024 begins on a Monday, so its first text belongs in row 0, column 1, next to the
    // empty Sunday.
    const OvRect cell = objectsOf<CalendarGrid>(january).front()->getCellRect(0, 1).rect;
    const OvRect text = objectsOf<CalendarCellText>(january).front()->getRect();
    // The text starts 2 below the height of the day's number and reaches down to the bottom of the
    // cell.
    EXPECT_NEAR(text.y, cell.y + numbers + 2, 1e-4);
    EXPECT_NEAR(text.y + text.h, cell.y + cell.h, 1e-4);
    EXPECT_EQ(open->getStyleSheet().styles().size(), styles);
}

TEST_F(Calendars, everyMonthHoldsEachOfItsDaysOnce) {
    constexpr int years = 70;
    // One entry for each year, made in advance. Each task writes only to its own entry, so the
    // threads need no lock, and the checks wait until all are done.
    std::vector<wxString> wrong(years);
    Ov::forEachParallel(years, [&](size_t i) {
        const int year = 1990 + int(i);
        const auto calendar = wallCalendar(1, year, 12, i % 2 ? "Salamanca" : "Elegant");
        for (int month = 0; month < 12; ++month) {
            // A plain set would hide a day that appears twice.
            std::multiset<wxString> found, expected;
            for (const auto* text : objectsOf<CalendarCellText>(calendar->getPage(month + 1)))
                found.insert(text->getTagTable().find("Date")->value);
            // Takes leap years into account, so February 2024 is expected to have 29 days.
            const int days = wxDateTime::GetNumberOfDays(wxDateTime::Month(month), year);
            for (int day = 1; day <= days; ++day) expected.insert(wxString::Format("%d/%d", day, month + 1));
            if (found != expected) wrong[i] << month + 1 << "/" << year << " ";
        }
    });
    for (const wxString& months : wrong) EXPECT_EQ(months, "");
}

TEST_F(Calendars, aDeskCalendarLeavesItsDaysEmpty) {
    const auto calendar = Calendar::DesktopCalendar::createFromVariables(StartScript(11, 2023, 14),
                                                                         CalendarElement("Sun Kissed Desk"))
                              ->createDocument();
    // Fourteen months pass two ends of a year, and November and December come round again.
    EXPECT_EQ(namesOf(*calendar), "Cover Nov Dec Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec ");
    EXPECT_FALSE(calendar->getDocType().hasCalendarDates());
    for (int page = 1; page <= 14; ++page) {
        // Two photo places and the grid on top of them; there are no texts or photo places for
        // single days.
        EXPECT_EQ(calendar->getPage(page).getObjectCount(), 3);
        EXPECT_EQ(calendar->getPage(page).getObject(2)->getItemKind(), 2);
    }
    EXPECT_EQ(objectsOf<CalendarGrid>(calendar->getPage(14)).front()->styleID, "sunkissedDesk");
}

TEST_F(Calendars, wrongDescriptionsAreRefused) {
    const auto make = [](const StartScript& script, const CalendarElement& element) {
        return failureOf([&] { Calendar::MonthPerPage::createFromVariables(script, element); });
    };
    const StartScript good(1, 2024);
    EXPECT_EQ(make(good, CalendarElement()), "nothing");
    // Design names are matched with their case.
    EXPECT_EQ(make(good, CalendarElement("classic")),
              "DocType::Base::calendarStyle: classic improper calendar style");
    EXPECT_EQ(make(good, CalendarElement("Classic", "1,2,3")),
              "DocType::Base::rectFromString: 1,2,3 improper calendar grid rect");
    // Placeholders are a list parted by spaces. The first rectangle is complete, so the message
    // names only the faulty second one.
    EXPECT_EQ(make(good, CalendarElement("Classic", "1,2,3,4", "1,2,3,4 5")),
              "DocType::Base::rectFromString: 5 improper calendar placeholder rect");
    // An XML element of another kind is refused as well, with an exception of its own.
    EXPECT_THROW(Calendar::MonthPerPage::createFromVariables(good, *shippedProducts()->root()),
                 Ov::XmlException);
    for (const auto& wrong :
         {StartScript(0, 2024), StartScript(13, 2024), StartScript(1, 0), StartScript(1, 2024, 1000000000)})
        EXPECT_NE(make(wrong, CalendarElement()), "nothing");
    // A negative number of months is no error, but gives a calendar without month pages.
    EXPECT_EQ(wallCalendar(1, 2024, -1)->getNrPages(), 0);
}

TEST_F(Calendars, rectanglesAreFourNumbers) {
    // Empty pieces and pieces that are no numbers are skipped, and a space before a number does no
    // harm, as long as four numbers remain.
    for (const char* text : {"1,2,3.5,4", "1,2,,3.5,4", "1,x,2,3.5,4", "1, 2, 3.5, 4"})
        EXPECT_EQ(rectFromString(text, ""), OvRect(1, 2, 3.5, 4)) << text;
    // Five numbers are as wrong as three. In "1 ,2,3,4" the space after the 1 spoils that piece,
    // which leaves three, and "nan" does not count as a number.
    for (const char* text : {"", "1,2,3", "1,2,3,4,5", "a,b,c,d", "1 ,2,3,4", "1,2,3,nan"})
        EXPECT_NE(failureOf([&] { rectFromString(text, "wrong"); }), "nothing") << text;
}

TEST_F(Calendars, everyDesignCanBeNamed) {
    for (const char* name : {"Classic", "Elegant", "Sandy", "Impact", "Fresh", "Maroon", "Retro",
                             "Sun Kissed", "Scarlett", "Salamanca"}) {
        for (const char* kind : {"", " Desk"}) {
            // The preset found has to carry the id itself, so a design without a preset cannot
            // slip by with a substitute.
            const wxString id = calendarStyle(CalendarElement(wxString(name) + kind));
            EXPECT_EQ(CalendarStylePresets::find(id).name, id);
        }
    }
}

TEST_F(Calendars, aDiaryStartsOnTheMondayOnOrBeforeItsFirstDay) {
    constexpr int years = 47;  // from 2038 on the toolkit counts local time otherwise
    std::vector<wxString> wrong(years);
    Ov::forEachParallel(years, [&](size_t i) {
        for (const int month : {1, 3, 8}) {
            const int year = 1990 + int(i);
            const auto diary =
                Diary::WeekPerPage::createFromVariables(StartScript(month, year), CalendarElement())
                    ->createDocument();
            std::vector<const DiaryWeek*> weeks;
            for (const OvPage& page : diary->getPages())
                for (const auto* week : objectsOf<DiaryWeek>(page)) weeks.push_back(week);

            // The comparison with the weeks is exact, so these dates need the same hour as theirs,
            // which is noon.
            const wxDateTime first(1, wxDateTime::Month(month - 1), year, 12);
            const wxDateTime end(1, wxDateTime::Month(month - 1), year + 1, 12);
            wxDateTime expected = first;
            while (expected.GetWeekDay() != wxDateTime::Mon) expected -= wxDateSpan::Day();
            // The first week belongs to the diary's year even if it begins in the one before: the
            // diary for January 2021 starts on 28 December 2020.
            bool right = weeks.front()->year == year;
            for (const auto* week : weeks) {
                right = right && week->startDate == expected;
                expected += wxDateSpan::Week();
            }
            // After the loop this is the Monday after the last week. It may not lie before the end
            // of the year, or days would be missing, and the last week must begin before that end,
            // or it would be one too many. For 2021 it is 3 January 2022, after 53 weeks.
            if (!right || expected < end || expected - wxDateSpan::Week() >= end)
                wrong[i] << month << "/" << year << " ";
        }
    });
    for (const wxString& months : wrong) EXPECT_EQ(months, "");
}

TEST_F(Calendars, aDiaryHasAPhotoPageBeforeEverySoManyWeeks) {
    const auto kinds = [](int interval) {
        const auto diary =
            Diary::WeekPerPage::createFromVariables(StartScript(1, 2021, 0, interval), CalendarElement())
                ->createDocument();
        wxString text;
        for (const OvPage& page : diary->getPages()) text << (page.isEmpty() ? "-" : "w");
        return text;
    };
    // The first three are the cover, the opening page and the first photo page. After that each
    // two weeks are followed by a photo page.
    EXPECT_TRUE(kinds(2).StartsWith("---ww-ww-ww-"));
    // The cover, the opening page, and a photo page with a week page for each of 53 weeks.
    EXPECT_EQ(kinds(1).length(), 1u + 1 + 2 * 53);
    // An interval of 0 counts as 1.
    EXPECT_EQ(kinds(0), kinds(1));
}
