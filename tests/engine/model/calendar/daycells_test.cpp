// Where the user's texts and photos stand in the days of a wall calendar.
#include <gtest/gtest.h>

#include "engine/media/store.h"
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/doctypes/desktopcalendar.h"
#include "engine/model/doctypes/startscript.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/page/photoplace.h"
#include "engine/model/recordingrenderer.h"
#include "engine/model/testbook.h"
#include "engine/settings/appsettings.h"
#include "engine/text/font.h"
#include "engine/text/pagetext.h"
#include "engine/values/rects.h"
#include "support/shippedproducts.h"

using namespace Ov;
using PageObjects::CalendarCellText;
using PageObjects::CalendarGrid;

namespace {

// The wall designs. With " Desk" added to a name, start makes a desk calendar instead.
const char* const designs[] = {"Classic", "Elegant", "Sandy",      "Impact",   "Fresh",
                               "Maroon",  "Retro",   "Sun Kissed", "Scarlett", "Salamanca"};
// Where the month stands on the page, as start hands it to CalendarElement. The title test
// measures from 135, the second number of monthOnA4, so the two have to change together.
const char* const monthOnA3 = "0,205,277,195";
const char* const monthOnA4 = "0,135,190,142";

/// Its months stand where each test puts them. With installed content, another page size would move them to
/// where their design has them.
class DayCells : public testing::Test {
protected:
    // The products and the package setting are shared by the whole process, so they are set once
    // for the suite, and the setting is turned on again at its end for the suites that follow.
    static void SetUpTestSuite() {
        ProductDatabase::install(shippedProducts());
        loadContent(false);
    }
    static void TearDownTestSuite() { loadContent(true); }
    static void loadContent(bool isWanted) {
        // The setting has to be written before the rescan, which would otherwise still go by the
        // old value.
        AppSettings::getInstance().setBool("/LoadPackages", isWanted);
        Media::Store::instance().rescanPackages();
    }

    /// November 2027, which begins on a Monday.
    OvPage& start(const wxString& design, const char* month) {
        using namespace DocType::Calendar;
        const StartScript script(11, 2027, 1);
        const CalendarElement element(design, month);
        // The assignments to calendar below free the previous document, so the WorkingDocument
        // made from it has to end first. The new one is made once the new document exists.
        working.reset();
        if (design.EndsWith(" Desk")) {
            const auto desk = DesktopCalendar::createFromVariables(script, element);
            // The format belongs to the product and has to be set before createDocument builds the
            // pages from it.
            desk->setPageFormat(PageFormat(PageFormat::square, 1, 2));
            calendar = desk->createDocument();
        } else {
            calendar = MonthPerPage::createFromVariables(script, element)->createDocument();
        }
        working.emplace(*calendar);
        // The month is page 1, behind the page at index 0. The reference belongs to calendar:
        // tests go on using it after a resize, but the next start ends it.
        return calendar->getPage(1);
    }
    // Looks the grid up at each call instead of keeping it, so that after a resize cellOf and
    // numberOf measure the grid as it stands then.
    const CalendarGrid& grid() const {
        for (const OvPageObject& object : calendar->getPage(1).objects())
            if (const auto* found = asExactly<const CalendarGrid>(object)) return *found;
        throw std::logic_error("no grid");
    }
    OvRect cellOf(int day) const {
        // Five weeks of seven days are enough: the 30 days of November 2027 would fit into 35
        // cells even if the first stood in the sixth column. With weeks that begin on Monday, the
        // 10th is cell 9, so row 1 and column 2. A day that isn't found gives an empty rectangle.
        for (int cell = 0; cell < 35; ++cell) {
            const auto [rect, found] = grid().getCellRect(cell / 7, cell % 7);
            if (found == day) return rect;
        }
        return {};
    }
    // Finds the text by its tag and not by its place, so a test can ask whether it still stands in
    // its day. The tag has no leading zeros: the 5th is "5/11". The first object with the tag is
    // taken.
    OvPageObject& textOf(int day) const {
        for (OvPageObject& object : calendar->getPage(1).objects()) {
            const TagEntry* date = object.getTagTable().find("Date");
            if (date && date->value == wxString::Format("%d/11", day)) return object;
        }
        throw std::logic_error("no text");
    }
    /// What the digits of a day cover in print.
    OvRect numberOf(int day) const {
        // Draws the grid into a recording and searches that for the number, so the result follows
        // what is really printed. A design may write the number in either of two forms, hence the
        // second search.
        RecordingPdfPage print;
        grid().drawToPdf(print, {});
        const auto* plain = print.find(CalendarGrid::dayNumberText(1, day));
        const Drawing::Text& number = plain ? *plain : *print.find(CalendarGrid::dayNumberText(2, day));
        const Font font = number.style.toOvFont();
        // Turns the pixels of the text layout into millimetres on the page, at the size in which
        // texts are drawn.
        const double scale = drawnTextScale / TextLayout::pixelsPerMm;
        const auto ink = TextLayout::inkBounds(number.text, font);
        const double width = scale * TextLayout::measureWidth(number.text, font);
        // The box of a number may be wider than its digits. With a box of 10 and digits of 4, 6
        // are free: the digits start at 0 when aligned left, at 6 when right and at 3 when
        // centred.
        const double free = number.box.w - width;
        const double left = number.alignment == TextAlignment::left    ? 0
                            : number.alignment == TextAlignment::right ? free
                                                                       : free / 2;
        // The ink is measured from the baseline, which lies one ascent below the top of the box.
        // Adding ink.top gives the top of the digits themselves, so the empty strip above them
        // doesn't count as covered.
        return {number.box.x + left, number.box.y + scale * (TextLayout::measureFont(font).ascent + ink.top),
                width, scale * (ink.bottom - ink.top)};
    }

    std::unique_ptr<OvDoc> calendar;
    std::optional<WorkingDocument> working;
};

TEST_F(DayCells, TextsAndSmallPhotosKeepOffTheNumbersOfEveryDesign) {
    for (const char* design : designs) {
        for (const char* month : {monthOnA3, monthOnA4}) {
            const OvPage& page = start(design, month);
            // The 28th is a Sunday and has two digits, so its number is among the wider ones.
            const OvRect cell = cellOf(28), number = numberOf(28);
            int smallPhotos = 0;
            for (const OvPageObject& object : page.objects()) {
                const OvRect rect = object.getRect();
                const bool isSmallPhoto = object.getObjectType() == ObjectType::smallPhoto;
                // The centre decides which day an object belongs to. The grid and other objects
                // whose centre happens to fall into the cell are left out by their type.
                if (!isInside(cell, centreOf(rect)) || !(isSmallPhoto || isExactly<CalendarCellText>(object)))
                    continue;
                EXPECT_FALSE(overlaps(rect, number)) << design << " " << month << " " << rect.toText();
                // Uniting with the cell gives the cell itself just when the object sticks out on
                // no side.
                EXPECT_EQ(unite(rect, cell).toText(), cell.toText()) << design << " " << month;
                EXPECT_GT(rect.h, 6.5) << design << " " << month;
                smallPhotos += isSmallPhoto;
            }
            // Also makes sure that the loop has met the photo of this day, as the checks above
            // would pass without any object.
            EXPECT_EQ(smallPhotos, 1);
        }
    }
}

TEST_F(DayCells, LongWordsAreSetSmallerUntilTheyStayInTheirDay) {
    start("Fresh", monthOnA4);
    OvPageObject& text = textOf(10);
    // Gives the height of the words as drawn, not of their box. The text is drawn on screen and in
    // print, which have to agree on the size, and is then wrapped in the printed style at the
    // width of the box to add up its lines.
    const auto drawnHeight = [&] {
        RecordingRenderer screen;
        text.draw(screen, {});
        RecordingPdfPage print;
        text.drawToPdf(print, {});
        EXPECT_EQ(screen.texts.at(0).style.size, print.texts.at(0).style.size);
        const auto lines = wrapPageText(text.getText(), print.texts.at(0).style, text.getRect().w);
        return drawnTextScale * totalLineHeight(lines);
    };
    text.setText("Anna");
    EXPECT_NEAR(drawnHeight(), 4, 1);  // in its own size
    text.setText("Johanna and Christopher's golden wedding anniversary");
    // In its own size this would need more room than the day has, so the style has to come out
    // smaller when drawn.
    EXPECT_LE(drawnHeight(), text.getRect().h);
}

TEST_F(DayCells, FiveLinesStayInTheirDay) {
    for (const char* design : designs) {
        for (const char* month : {monthOnA3, monthOnA4}) {
            start(design, month);
            OvPageObject& text = textOf(10);
            // The first list is narrow and tests the height alone; the second has longer lines,
            // which could wrap and so become more than five.
            for (const wxString words : {"Anna\nBen\nClara\nDavid\nEmma",
                                         "Dentist\nTrain at 9\nCall the school\nCinema\nBirthday of Jo"}) {
                text.setText(words);
                RecordingPdfPage print;
                text.drawToPdf(print, {});
                const auto& drawn = print.texts.at(0);
                const auto lines = wrapPageText(drawn.text, drawn.style, text.getRect().w);
                EXPECT_LE(drawnTextScale * totalLineHeight(lines), text.getRect().h)
                    << design << " " << month;
                // Without a lower bound, the check of the height would also pass with words too
                // small to read.
                EXPECT_GE(drawn.style.size, 4.5) << design << " " << month;
                // The last line, such as "Emma", must still be there: fitting the day by cutting
                // the text off doesn't count.
                EXPECT_TRUE(drawn.text.Contains(words.AfterLast('\n')));
            }
        }
    }
}

TEST_F(DayCells, ANameOfTwoLinesLeavesRoomForThePhotoOfItsDay) {
    for (const char* design : designs) {
        const OvPage& page = start(design, monthOnA4);
        OvPageObject& text = textOf(10);
        text.setText("Grandmother's birthday");
        RecordingPdfPage print;
        text.drawToPdf(print, {});
        const OvRect box = text.getRect();
        const auto lines = wrapPageText(text.getText(), print.texts.at(0).style, box.w);
        // The lines are indexed below, and the test is about a name that takes exactly two.
        ASSERT_EQ(lines.size(), 2u) << design;
        const double height = lines[0].heightMm * drawnTextScale;
        // Covers the second line as far as its words reach, not the whole width of the box. A
        // photo may therefore stand inside the box, to the right of a short second line.
        const OvRect second(box.x, box.y + height, lines[1].widthMm * drawnTextScale, height);
        for (const OvPageObject& object : page.objects()) {
            if (object.getObjectType() == ObjectType::smallPhoto) {
                EXPECT_FALSE(overlaps(second, object.getRect())) << design;
            }
        }
    }
}

TEST_F(DayCells, LongNamesStandBesideThePhotoOfTheirDay) {
    for (const char* design : designs) {
        OvPage& page = start(design, monthOnA4);
        OvRect photo;
        // Goes by index because putPhotoInPlace needs it to fill the slot. The rectangle of the
        // slot is read before that and kept as the place of the photo.
        for (int i = 0; i < page.getObjectCount(); ++i) {
            const OvRect place = page.getObject(i)->getRect();
            if (page.getObject(i)->getObjectType() != ObjectType::smallPhoto) continue;
            if (!isInside(cellOf(10), centreOf(place))) continue;
            putPhotoInPlace(page, i, makePhoto("a", {0, 0, 30, 30}));
            photo = place;
        }
        // Has to follow the placing of the photo, as it makes room for the photos it finds. The
        // names are written afterwards, so the room must do for a short name as well as a long
        // one.
        PageObjects::keepNamesOffPhotos(page, calendar->getStyleSheet());
        for (const wxString name : {"Grandmother's birthday", "Joan & Peggy's wedding anniversary",
                                    "Grandmother's and Jonathan's wedding anniversary"}) {
            textOf(10).setText(name);
            RecordingPdfPage print;
            textOf(10).drawToPdf(print, {});
            const OvRect box = textOf(10).getRect();
            double y = box.y;
            wxString words;
            // Follows the lines down from the top of the box and checks the ink of each against
            // the photo, so a line that ends before the photo may stand beside it.
            for (const auto& line : wrapPageText(name, print.texts.at(0).style, box.w)) {
                const OvRect ink(box.x, y, line.widthMm * drawnTextScale, line.heightMm * drawnTextScale);
                EXPECT_FALSE(overlaps(ink, photo)) << design;
                y += ink.h;
                // Joins the lines with single spaces. A word broken in two would come back with a
                // space inside, as "Grand mother's", and differ from the name.
                words += line.text.Strip() + " ";
            }
            EXPECT_EQ(words, name + " ") << design;  // none is broken
            // After the loop, y is the lower end of the last line, which has to stay more than 0.5
            // above the end of the box.
            EXPECT_LT(y, box.y + box.h - 0.5) << design << " " << name;
        }
    }
}

TEST_F(DayCells, NamesStayReadableBesideAPhotoWhereEarlierVersionsPutIt) {
    for (const char* design : designs) {
        for (const char* month : {monthOnA3, monthOnA4}) {
            OvPage& page = start(design, month);
            const OvRect cell = cellOf(10);
            // The photo is a square of half the height of the cell, centred, with its lower edge 3
            // above that of the cell. In a cell 40 wide and 30 high it would be 15 wide and start
            // 12.5 from the left and 12 from the top.
            const double side = cell.h / 2;
            OvPicture photo = makePhoto("a", {0, 0, side, side});
            // The picture is added freely and not put into a slot, so it has to be given the type
            // of the day photos itself.
            photo.setObjectType(ObjectType::smallPhoto);
            photo.setRect({cell.x + (cell.w - side) / 2, cell.y + cell.h - side - 3, side, side});
            page.addObject(photo);
            PageObjects::keepNamesOffPhotos(page, calendar->getStyleSheet());
            textOf(10).setText("Grandmother's birthday");
            RecordingPdfPage print;
            textOf(10).drawToPdf(print, {});
            EXPECT_GE(print.texts.at(0).style.size, 7) << design << " " << month;
            EXPECT_EQ(unite(textOf(10).getRect(), cell).toText(), cell.toText()) << design << " " << month;
        }
    }
}

TEST_F(DayCells, AnotherPageSizeLeavesTextsAndPhotosAtTheirDates) {
    for (const char* design : designs) {
        OvPage& page = start(design, monthOnA3);
        // Tells the document that it is already A3, the size for which monthOnA3 is meant, so that
        // the resize to A4 below is a real change.
        calendar->setExportSize(ExportSize::a3);
        textOf(10).setText("Anna");
        std::map<int, int> dayOf;  // of photos, by their index
        for (int i = 0; i < page.getObjectCount(); ++i) {
            if (!isCalendarSlot(page.getObject(i)->getObjectType())) continue;
            for (int day = 1; day <= 30; ++day)
                if (isInside(cellOf(day), centreOf(page.getObject(i)->getRect()))) dayOf[i] = day;
        }
        // Two slots for each of the 30 days. A slot whose centre lies in no day would be missing
        // here, and the loops below would pass over it.
        ASSERT_EQ(dayOf.size(), 60u);
        for (const auto& [index, day] : dayOf)
            if (day == 10) putPhotoInPlace(page, index, makePhoto("a", {0, 0, 40, 30}));

        // Goes down to A4 and back. The days were noted by index before, so the objects must keep
        // their indices, while cellOf asks for the cells at their new places.
        for (const ExportSize size : {ExportSize::a4, ExportSize::a3}) {
            ASSERT_TRUE(calendar->resize(size));
            EXPECT_EQ(textOf(10).getText(), "Anna");
            for (const int day : {1, 10, 30}) {
                const OvRect text = textOf(day).getRect();
                EXPECT_TRUE(isInside(cellOf(day), centreOf(text))) << design << " " << day;
                EXPECT_FALSE(overlaps(text, numberOf(day))) << design << " " << day;
            }
            for (const auto& [index, day] : dayOf) {
                const OvRect photo = page.getObject(index)->getRect();
                EXPECT_EQ(unite(photo, cellOf(day)).toText(), cellOf(day).toText()) << design << " " << day;
            }
        }
    }
}

TEST_F(DayCells, AnotherPageSizeLeavesWhatLiesFreelyOnADayThere) {
    std::vector<wxString> all(std::begin(designs), std::end(designs));
    // Runs over designs and not over all, which grows here: ten wall calendars and their ten desk
    // calendars make 20 rounds.
    for (const wxString design : designs) all.push_back(design + " Desk");
    for (const wxString& design : all) {
        OvPage& page = start(design, monthOnA3);
        calendar->setExportSize(ExportSize::a3);
        std::map<int, int> dayOf;  // by the object's index
        for (int day = 1; day <= 30; ++day) {
            // Both objects are centred on the day: the sticker reaches 5 to each side, the text
            // 15. The text may be wider than its cell, which is why its centre is checked later
            // and not its edges.
            const auto [x, y] = centreOf(cellOf(day));
            OvPicture sticker = makePhoto("cake", {x - 5, y - 5, 10, 10});
            sticker.setEmbellishment(true);
            dayOf[page.addObject(sticker)] = day;
            dayOf[page.addObject(makeText("Tom 40", {x - 15, y - 3, 30, 6}))] = day;
        }
        for (const ExportSize size : {ExportSize::a4, ExportSize::a3}) {
            ASSERT_TRUE(calendar->resize(size));
            for (const auto& [index, day] : dayOf) {
                const OvPageObject& object = *page.getObject(index);
                EXPECT_TRUE(isInside(cellOf(day), centreOf(object.getRect())))
                    << design << " " << day << " " << nameOf(object);
                // Guards the measure itself: if cellOf and the printed numbers moved apart, the
                // check above would prove nothing.
                EXPECT_TRUE(isInside(cellOf(day), centreOf(numberOf(day)))) << design << " " << day;
            }
        }
    }
}

TEST_F(DayCells, ALargerPageLeavesWhatLiesOnTheNamesOfTheWeekdaysAboveTheDays) {
    for (const char* design : designs) {
        OvPage& page = start(design, monthOnA3);
        calendar->setExportSize(ExportSize::a3);
        // The heart is laid on the smaller page, so that the following resize is one that
        // enlarges.
        ASSERT_TRUE(calendar->resize(ExportSize::a4));
        const OvRect days = grid().getDayArea();
        // With its top 6 above the days and a height of 5, it ends 1 above them. Its centre, 3.5
        // above, has to stay on that side although the place is so close to the first week.
        const int heart = page.addObject(makePhoto("heart", {days.x, days.y - 6, 5, 5}));
        ASSERT_TRUE(calendar->resize(ExportSize::a3));
        EXPECT_LT(centreOf(page.getObject(heart)->getRect()).y, grid().getDayArea().y) << design;
    }
}

TEST_F(DayCells, WhatLiesOnAMonthsNameBesideTheDaysGetsOntoNone) {
    OvPage& page = start("Salamanca Desk", monthOnA3);
    calendar->setExportSize(ExportSize::a3);
    ASSERT_TRUE(calendar->resize(ExportSize::a4));
    const OvRect days = grid().getDayArea();
    // Stands 15 to 10 left of the days, but within their height.
    const int heart = page.addObject(makePhoto("heart", {days.x - 15, days.y + 20, 5, 5}));
    // liesInDays counts this place as part of the days although it is outside getDayArea. The
    // resize must not conclude from this that the heart belongs into a cell.
    EXPECT_TRUE(PageObjects::liesInDays(page, *page.getObject(heart))) << "so mirroring leaves it there";
    ASSERT_TRUE(calendar->resize(ExportSize::a3));
    EXPECT_LT(centreOf(page.getObject(heart)->getRect()).x, grid().getDayArea().x);
}

TEST_F(DayCells, TheTitleStandsClearOfTheBarBelowIt) {
    start("Sun Kissed", monthOnA4);
    RecordingPdfPage print;
    grid().drawToPdf(print, {});
    const Drawing::Text& title = *print.find("November 2027");
    const Font font = title.style.toOvFont();
    // "November 2027" has no letter that reaches below the baseline, but "July" does. Its depth is
    // used, so that the result holds for such months too.
    const double depth = TextLayout::measureFont(font).ascent + TextLayout::inkBounds("July", font).bottom;
    EXPECT_LT(title.box.y + depth * drawnTextScale / TextLayout::pixelsPerMm, 135 + 28);
}

}  // namespace
