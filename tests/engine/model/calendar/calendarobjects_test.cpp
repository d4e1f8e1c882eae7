/*
 * Checks the month grid and the diary's week page: where each day lands, what is drawn for screen
 * and print, and what survives being stored. The drawing tests use recording renderers and then
 * inspect the texts, fills and lines these collected. Text styles come from the stylesheet of the
 * current document, so a test that draws desk calendars or diaries needs the matching sheet in
 * place first. Fills that belong behind the days' contents go through a background pass of their
 * own, drawBackgroundLayer on the screen and prepareRender in print.
 */
#include <set>

#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/weekperpage.h"
#include "engine/model/doctypes/calendarlabels.h"
#include "engine/model/doctypes/calendarstylepresets.h"
#include "engine/model/doctypes/diarystylepresets.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/recordingrenderer.h"
#include "engine/model/testbook.h"
#include "engine/persist/archivefixture.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/text/font.h"
#include "engine/text/pagetext.h"
#include "engine/text/stylesheet.h"
#include "engine/values/rects.h"

using Ov::PageObjects::CalendarGrid;
using Ov::PageObjects::Diary::WeekPerPage;

namespace {

const char* const designs[] = {"classic", "elegant", "sandy",     "impact",   "fresh",
                               "maroon",  "retro",   "sunkissed", "scarlett", "Salamanca"};

/// Drawing takes its text styles from this sheet.
class CalendarTest : public ArchiveTest {
protected:
    // The assignment goes through the reference into the document's own sheet. The members depend
    // on their order: the document must exist before the working document and the reference are
    // bound to it.
    CalendarTest() { sheet = StyleSheet(StyleSheet::Product::monthCalendar); }

    // Months count from 0, so 8 is September, and weekdays from 0 for Sunday. The rectangle ends
    // at 287 and 190, which later tests rely on.
    static CalendarGrid gridOf(int month, int year, const wxString& style = "classic", int firstWeekday = 0) {
        CalendarGrid grid(firstWeekday, month, year, style);
        grid.setRect({10, 20, 277, 170});
        return grid;
    }

    const std::unique_ptr<OvDoc> calendar = makeBook(0);
    const Ov::WorkingDocument working{*calendar};
    StyleSheet& sheet = calendar->getStyleSheet();
};

TEST_F(CalendarTest, EveryMonthHoldsEachDayOnceWhateverTheFirstWeekday) {
    for (int firstWeekday = 0; firstWeekday < 7; ++firstWeekday) {
        for (int month = 0; month < 12 * 70; ++month) {  // from a year on when no place has skipped a day
            const CalendarGrid grid = gridOf(month % 12, 2024 + month / 12, "classic", firstWeekday);
            std::multiset<int> days;
            for (int cell = 0; cell < 35; ++cell) {
                const auto day = grid.getCellRect(cell / 7, cell % 7).day;
                if (!day) continue;
                days.insert(*day);
                const wxDateTime date(*day, wxDateTime::Month(grid.month), grid.year);
                // A day moved up from a sixth row passes this too, because moving by 35 cells
                // leaves the weekday as it was: with Sunday first, 30 June 2024 would belong in
                // cell 35 and stands in cell 0, both under Sunday.
                ASSERT_EQ(date.GetWeekDay(), (firstWeekday + cell) % 7) << grid.year << "-" << month % 12 + 1;
            }
            const int count = wxDateTime::GetNumberOfDays(wxDateTime::Month(grid.month), grid.year);
            ASSERT_EQ(days.size(), size_t(count));
            // The count before this would let a doubled day make up for a missing one; the set
            // does not.
            ASSERT_EQ(std::set<int>(days.begin(), days.end()).size(), size_t(count));
        }
    }
}

TEST_F(CalendarTest, DaysThatDontFitFillTheCellsBeforeTheFirst) {
    // 1 January 2022 is a Saturday, so the month needs 6 + 31 = 37 places where there are 35; the
    // last two days wrap to the first two cells and the third stays empty.
    const CalendarGrid january = gridOf(0, 2022);
    EXPECT_EQ(january.getCellRect(0, 6).day, 1);
    EXPECT_EQ(january.getCellRect(4, 6).day, 29);
    EXPECT_EQ(january.getCellRect(0, 0).day, 30);
    EXPECT_EQ(january.getCellRect(0, 1).day, 31);
    EXPECT_EQ(january.getCellRect(0, 2).day, std::nullopt);
    const OvRect last = january.getCellRect(4, 6).rect;
    EXPECT_NEAR(last.x + last.w, 287, 1e-9);
    EXPECT_NEAR(last.y + last.h, 190, 1e-9);
}

TEST_F(CalendarTest, EveryDesignDrawsTheMonthWithStylesThatExist) {
    for (const bool isDesk : {false, true}) {
        sheet = StyleSheet(isDesk ? StyleSheet::Product::deskCalendar : StyleSheet::Product::monthCalendar);
        const size_t styles = sheet.styles().size();
        for (const char* design : designs) {
            const CalendarGrid grid = gridOf(8, 2024, isDesk ? wxString(design) + "Desk" : wxString(design));
            // An unknown name makes find fall back to another preset, so only an equal name shows
            // that the design has its own.
            EXPECT_EQ(CalendarStylePresets::find(grid.styleID).name, grid.styleID);
            RecordingRenderer screen;
            grid.draw(screen, {});
            RecordingPdfPage print;
            grid.drawToPdf(print, {3, 0});
            for (const Drawing* drawing : {static_cast<Drawing*>(&screen), static_cast<Drawing*>(&print)}) {
                EXPECT_GE(drawing->texts.size(), 30u + 7 + 1) << grid.styleID;
                for (const auto& text : drawing->texts)
                    EXPECT_GT(text.style.size, 0) << grid.styleID << ": " << text.text;
            }
        }
        EXPECT_EQ(sheet.styles().size(), styles) << "drawing only reads styles";
    }
}

TEST_F(CalendarTest, WhereOneDayNameIsWiderThanItsColumnAllAreShort) {
    const auto mondayAt = [](double width) {
        CalendarGrid grid = gridOf(0, 2027);
        grid.setRect({0, 135, width, 142});
        RecordingRenderer screen;
        grid.draw(screen, {});
        const auto monday =
            std::ranges::find_if(screen.texts, [](auto& text) { return text.text.StartsWith("Mon"); });
        return monday == screen.texts.end() ? wxString() : monday->text;
    };
    // Seven columns share the width: about 39.6 mm each at 277, about 27.1 mm at 190. Monday
    // stands for all seven, whichever name is the one that doesn't fit.
    EXPECT_EQ(mondayAt(277), "Monday");
    EXPECT_EQ(mondayAt(190), "Mon");
}

TEST_F(CalendarTest, NoNumberTouchesALineOfTheSmallestGrid) {
    using Ov::TextLayout;
    sheet = StyleSheet(StyleSheet::Product::deskCalendar);
    for (const wxString design : designs) {
        CalendarGrid grid = gridOf(8, 2027, design + "Desk");
        grid.setRect({0, 95, 190, 95});
        RecordingPdfPage print;
        grid.drawToPdf(print, {});
        const Drawing::Text& number = *print.find("11");
        const Ov::Font font = number.style.toOvFont();
        const double scale =
            0.95 / TextLayout::pixelsPerMm;  // texts are drawn a little smaller than they say
        // The foot is the baseline, one ascent below the top of the box. The ink of an H stands
        // for the height of the digits, its top being a negative distance from the baseline, so
        // head is the smaller number.
        const double foot = number.box.y + scale * TextLayout::measureFont(font).ascent;
        const double head = foot + scale * TextLayout::inkBounds("H", font).top;
        for (const auto& line : print.lines)
            EXPECT_TRUE(line.y1 != line.y2 || line.y1 < head - 0.7 || line.y1 > foot + 0.7) << design;
    }
}

TEST_F(CalendarTest, NoDesignHidesWhatLiesOnItsDays) {
    for (const bool isDesk : {false, true}) {
        sheet = StyleSheet(isDesk ? StyleSheet::Product::deskCalendar : StyleSheet::Product::monthCalendar);
        for (const char* design : designs) {
            const CalendarGrid grid = gridOf(8, 2024, isDesk ? wxString(design) + "Desk" : wxString(design));
            RecordingRenderer screen;
            grid.draw(screen, {});
            RecordingPdfPage print;
            grid.drawToPdf(print, {});
            for (const Drawing* above : {static_cast<Drawing*>(&screen), static_cast<Drawing*>(&print)}) {
                // Whatever is filled in these passes would cover what lies on the days, so each
                // fill must keep out of the day area.
                for (const auto& fill : above->fills)
                    EXPECT_FALSE(Ov::overlaps(fill.rect, grid.getDayArea())) << grid.styleID;
            }
        }
    }
}

TEST_F(CalendarTest, ClassicNumbersStandOnBandsThatLieBehindTheGrid) {
    const CalendarGrid grid = gridOf(8, 2024);
    const auto expectBands = [](const Drawing& behind, const Drawing& above) {
        for (const char* sunday : {"1", "8", "15", "22", "29"}) {
            const double top = above.find(sunday)->box.y;
            // A band counts if the number's top lies in it, its lower edge excluded, so that two
            // adjoining bands are not both counted.
            const auto count = std::ranges::count_if(behind.fills, [&](const Drawing::Fill& fill) {
                return fill.colour == OvColour(204, 204, 204) && fill.rect.y <= top &&
                       fill.rect.y + fill.rect.h > top;
            });
            EXPECT_EQ(count, 1) << sunday;
        }
    };
    RecordingRenderer screen;
    grid.drawBackgroundLayer(screen, {});
    grid.draw(screen, {});
    expectBands(screen, screen);
    RecordingPageImage image;
    RecordingPdfPage print;
    // In print the bands go into an image made beforehand and the numbers onto the page, so the
    // two recordings are compared with each other.
    grid.prepareRender(image);
    grid.drawToPdf(print, {});
    expectBands(image, print);
}

TEST_F(CalendarTest, TitleBandsReachTheLeftEdgeOnTheScreenToo) {
    RecordingRenderer screen;
    gridOf(1, 2024, "fresh").drawBackgroundLayer(screen, {});
    EXPECT_LT(screen.fills.back().rect.x, -13);  // the margin and the bleed
}

TEST_F(CalendarTest, AnUnknownDesignIsDrawnAsTheClassicOne) {
    RecordingRenderer classic, unknown;
    gridOf(1, 2024).draw(classic, {});
    // Names are matched with their case, so the capital letter alone makes this design unknown.
    gridOf(1, 2024, "Classic").draw(unknown, {});
    ASSERT_EQ(unknown.texts.size(), classic.texts.size());
    EXPECT_EQ(unknown.texts[0].style.styleID, "classicCalendarDateNumber");
}

TEST_F(CalendarTest, ShadesTheWeekend) {
    const OvColour shade = CalendarStylePresets::find("elegant").columnShadeColour;
    for (const auto& [firstWeekday, columns] :
         {std::pair(0, std::set<int>{0, 6}), std::pair(1, std::set<int>{5, 6})}) {
        const CalendarGrid grid = gridOf(1, 2024, "elegant", firstWeekday);
        RecordingRenderer renderer;
        grid.drawBackgroundLayer(renderer, {});
        std::set<int> shaded;
        for (const auto& fill : renderer.fills) {
            // A column is a seventh of 277 wide, about 39.57, counted from the grid's left edge at
            // 10. A fill at 207.9 gives (207.9 - 10) / 277 * 7, about 5, and rounding absorbs
            // small differences.
            if (fill.colour == shade) shaded.insert(int(std::lround((fill.rect.x - 10) / 277 * 7)));
        }
        EXPECT_EQ(shaded, columns);
    }
}

TEST_F(CalendarTest, StoresTheMonthAndRepairsNumbersOutOfRange) {
    const auto reloaded = [this](const CalendarGrid& grid) {
        store([&](auto& archive) { archive.writeObject("grid", grid); });
        CalendarGrid result;
        load([&](auto& archive) { archive.readObject("grid", result); });
        return std::tuple(result.month, result.year, result.nrOfRows, result.nrOfColumns,
                          result.firstColWeekDay);
    };
    EXPECT_EQ(reloaded(gridOf(11, 2031, "retro", 1)), std::tuple(11, 2031, 5, 7, 1));
    // Month 12, weekday -1, no rows and a million columns are all out of range and come back as 0,
    // 0, 5 and 7; the year is valid and stays.
    CalendarGrid damaged = gridOf(12, 2031, "retro", -1);
    damaged.nrOfRows = 0;
    damaged.nrOfColumns = 1000000;
    EXPECT_EQ(reloaded(damaged), std::tuple(0, 2031, 5, 7, 0));
}

TEST_F(CalendarTest, LabelsSayMonthAndYear) {
    struct Case {
        const char* kind;
        int year;
        bool abbreviated;
        bool allCaps;
        const char* text;
    };
    // Shortening takes the year's last two digits as a number, so 2007 becomes 7 without a zero,
    // while monthAbbrYearFull shortens the month alone. The kind "day" asks for neither month nor
    // year and gives an empty text.
    for (const Case& label : {Case{"monthYear", 2024, false, false, "September 2024"},
                              {"monthYear", 2024, true, false, "Sep 24"},
                              {"monthAbbrYearFull", 2024, false, false, "Sep 2024"},
                              {"year", 2007, true, false, "7"},
                              {"month", 2024, false, true, "SEPTEMBER"},
                              {"day", 2024, false, false, ""}}) {
        CalendarLabelStyle style;
        style.kind = label.kind;
        style.abbreviated = label.abbreviated;
        style.allCaps = label.allCaps;
        EXPECT_EQ(Ov::calendarMonthLabel(style, 8, label.year, true), label.text);
    }
    EXPECT_EQ(Ov::calendarDayName(0, 3, false), "Sunday");
    EXPECT_EQ(Ov::diaryDayName(0, 3, false), "S");
}

/// Lays a partner's words over those of the table.
class PartnersWords {
public:
    explicit PartnersWords(const wxString& words) {
        Ov::PartnerTextVariables::getInstance().setVariables(Ov::KeyValueFile(words));
    }
    // The words live in a shared instance; destroying it keeps them out of the tests that follow.
    ~PartnersWords() { Ov::PartnerTextVariables::destroyInstance(); }
};

TEST_F(CalendarTest, ADayMayHaveALetterOfItsOwn) {
    EXPECT_EQ(Ov::calendarDayName(4, 0, false), "T");
    const PartnersWords french("Thursday letter = \"j\"");
    EXPECT_EQ(Ov::calendarDayName(4, 0, true), "J");
    EXPECT_EQ(Ov::diaryDayName(4, 0, false), "j");
    // Tuesday and Thursday share the letter T in the table, yet the partner's letter replaces
    // Thursday's only.
    EXPECT_EQ(Ov::calendarDayName(2, 0, false), "T");
}

TEST_F(CalendarTest, AMonthsNameStaysOnOneLineInAnyLanguage) {
    sheet = StyleSheet(StyleSheet::Product::deskCalendar);
    const PartnersWords french("Feb = \"fevr.\"");
    RecordingRenderer screen;
    gridOf(1, 2027, "SalamancaDesk").draw(screen, {});
    RecordingPdfPage print;
    gridOf(1, 2027, "SalamancaDesk").drawToPdf(print, {});
    for (const Drawing* drawing : {static_cast<Drawing*>(&screen), static_cast<Drawing*>(&print)}) {
        const auto* month = drawing->find("FEVR.");
        ASSERT_TRUE(month);
        EXPECT_EQ(Ov::wrapPageText(month->text, month->style, month->box.w).size(), 1);
    }
}

TEST_F(CalendarTest, CellTextsBeginBelowTheDateNumbersOfTheirOwnDocument) {
    const StyleSheet styles(StyleSheet::Product::monthCalendar);
    // With the document's sheet emptied, a right result can only come from the styles that are
    // passed in.
    sheet = {};
    EXPECT_NEAR(CalendarStylePresets::find("classic").getCellTextInset(styles), 17 / 72.0 * 25.4 + 1, 1e-9);
    EXPECT_EQ(CalendarStylePresets::find("retro").getCellTextInset(styles), 0);
    EXPECT_EQ(CalendarStylePresets::find("impact").getCellTextInset(styles), 0);
}

class DiaryTest : public CalendarTest {
protected:
    // The base constructor runs first and sets the month calendar's sheet, which this replaces.
    DiaryTest() { sheet = StyleSheet(StyleSheet::Product::weekDiary); }
};

TEST_F(DiaryTest, NamesTheWeekAndItsDays) {
    const wxDateTime monday(30, wxDateTime::Dec, 2024);
    // The week begins in 2024 but is given the year 2025, and that is the year drawn. Salamanca
    // pads the day to two digits, classic does not.
    EXPECT_EQ(WeekPerPage(monday, 2025, "Salamanca").getDayLabel(), "DEC 30 - JAN 05");
    const WeekPerPage week(monday, 2025, "classic");
    EXPECT_EQ(week.getDayLabel(), "DEC 30 - JAN 5");

    RecordingRenderer renderer;
    week.draw(renderer, {});
    const auto* saturday = renderer.find("Saturday 4");
    const auto* sunday = renderer.find("Sunday 5");
    ASSERT_TRUE(saturday && sunday && renderer.find("Monday 30") && renderer.find("2025"));
    EXPECT_EQ(saturday->box.x, sunday->box.x);
    // Saturday and Sunday stand one above the other in a single third of the height 265, so they
    // are half of that third apart, about 44.17.
    EXPECT_NEAR(sunday->box.y - saturday->box.y, 265 / 3.0 / 2, 1e-9);
}

TEST_F(DiaryTest, EveryDayOfAYearHasItsHeading) {
    // Some days have 23 or 25 hours, depending on where the program runs.
    for (const char* zone : {"Europe/Berlin", "America/Santiago"}) {
        setenv("TZ", zone, 1);
        tzset();
        for (wxDateTime monday(1, wxDateTime::Jan, 2024); monday.GetYear() == 2024;
             monday += wxDateSpan::Week()) {
            RecordingRenderer renderer;
            WeekPerPage(monday, 2024, "classic").draw(renderer, {});
            for (int day = 0; day < 7; ++day) {
                // Calendar days are added rather than 24 hours each: in Berlin, 7 * 24 hours from
                // midnight on Monday 21 October 2024 end at 23:00 on Sunday the 27th, because that
                // day has 25 hours.
                const wxDateTime date = monday + wxDateSpan::Days(day);
                const wxString heading =
                    Ov::calendarDayName(date.GetWeekDay(), 2, false) + wxString::Format(" %d", date.GetDay());
                EXPECT_TRUE(renderer.find(heading)) << zone << " " << heading;
            }
        }
    }
    unsetenv("TZ");
    tzset();
}

TEST_F(DiaryTest, StoresDateYearAndStyleOnly) {
    WeekPerPage week(wxDateTime(5, wxDateTime::Mar, 2021, 14, 7, 9), 2021, "Salamanca");
    week.setRect({1, 2, 3, 4});
    store([&](auto& archive) { archive.writeObject("week", week); });
    EXPECT_TRUE(storedText().Contains("<value>2021-03-05 14:07:09</value>"));
    WeekPerPage loaded;
    load([&](auto& archive) { archive.readObject("week", loaded); });
    EXPECT_EQ(loaded.startDate, week.startDate);
    EXPECT_EQ(loaded.styleID, "Salamanca");
    EXPECT_EQ(loaded.getRect(), OvRect(0, -5, 185, 297));

    // A date that can't be read still loads, and the missing style falls back to classic although
    // the object held Salamanca before. A missing startDate element, as in the last case, throws
    // instead.
    craft("<week><startDate><value>no date</value></startDate><year>2020</year></week>");
    load([&](auto& archive) { archive.readObject("week", loaded); });
    EXPECT_EQ(loaded.styleID, "classic");
    EXPECT_FALSE(loaded.getDayLabel().empty());
    craft("<week><year>2020</year></week>");
    EXPECT_THROW(load([&](auto& archive) { archive.readObject("week", loaded); }), persist::exception);
}

}  // namespace
