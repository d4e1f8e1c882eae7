// What somebody has arranged in a month, in another size of the calendar.
#include <gtest/gtest.h>

#include "engine/media/store.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/doctypes/desktopcalendar.h"
#include "engine/model/doctypes/startscript.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/testbook.h"
#include "engine/settings/appsettings.h"
#include "engine/values/rects.h"

using namespace Ov;

namespace {

/// One month of the smaller size, without photos.
template <class Calendar>
std::unique_ptr<OvDoc> makeMonth(const wxString& style, const wxString& grid, int orientation) {
    // Has to stand before the product is created and lives until the document is finished.
    const TestBook installsProducts;
    Media::Store::instance().reloadPackageLists(AppSettings::getInstance().getSoftwareCode());
    const auto product =
        Calendar::createFromVariables(StartScript(5, 2027, 1), CalendarElement(style, grid, ""));
    // Given to the product before createDocument, which builds the pages in this format. The
    // orientation has to suit the calendar type: square for the desk calendar, portrait for the
    // wall calendar.
    product->setPageFormat(PageFormat(orientation, 2));
    return product->createDocument();
}

std::unique_ptr<OvDoc> makeDeskMonth() {
    return makeMonth<DocType::Calendar::DesktopCalendar>("Classic Desk", "0,100,190,90", PageFormat::square);
}

std::unique_ptr<OvDoc> makeWallMonth() {
    return makeMonth<DocType::Calendar::MonthPerPage>("Classic", "0,140,190,137", PageFormat::portrait);
}

}  // namespace

TEST(MonthLayout, ACompanysLogoAndThePhotoBelowItAreNotCutInALargerDeskCalendarAndComeBackAsTheyWere) {
    for (const FrameType& frame : {FrameType(), FrameType(OvColour(255, 255, 255), 2)}) {
        const auto calendar = makeDeskMonth();
        const WorkingDocument working(*calendar);
        OvPage& month = calendar->getPage(1);
        const int photo = month.addObject(makePhoto("photo", {49, 20, 90, 67.5}));
        // The logo covers 88 to 136 by 60 to 84 and so lies wholly on the photo, which ends at 139
        // and 87.5. Being added later, it is above the photo.
        const int logo = month.addObject(makePhoto("logo", {88, 60, 48, 24}));
        month.getObject(logo)->applyFrameType(frame, false);
        // Comes after the frame, so that the logo starts out uncropped in the shape the frame
        // leaves it.
        month.getObject(logo)->resetCrop();
        ASSERT_TRUE(calendar->resize(ExportSize::a3));
        for (const int index : {photo, logo}) {
            const OvRect shown = month.getObject(index)->getRect();
            const OvRect whole = month.getObject(index)->getStoredRect();
            // Compares the visible area with that of the whole picture: less than 5 percent may be
            // cut off.
            EXPECT_GT(shown.w * shown.h, 0.95 * whole.w * whole.h) << nameOf(*month.getObject(index));
        }
        // From 90 to more than 120 is growth by over a third, so leaving the photo at its old size
        // to avoid cutting it isn't enough.
        EXPECT_GT(month.getObject(photo)->getRect().w, 120);
        // Makes the page differ from what the enlargement left, so that the way back has to be
        // worked out from the present arrangement.
        month.getObject(logo)->moveHorizontally(-1);  // the former pages aren't those that come back
        ASSERT_TRUE(calendar->resize(ExportSize::a4));
        EXPECT_NEAR(month.getObject(photo)->getRect().w, 90, 1);
    }
}

TEST(MonthLayout, PhotosDontGrowOverTheWordsBesideThem) {
    const auto calendar = makeDeskMonth();
    const WorkingDocument working(*calendar);
    OvPage& month = calendar->getPage(1);
    // The box runs across both photos from the start, although the words end before the left one
    // at 60. The check below therefore uses getBoundsAt and not getRect, which would overlap in
    // any case.
    OvText text = makeText("Grandma is eighty", {0, 40, 198, 5});  // its box ends in the margin
    writeIn(16, text);
    const int words = month.addObject(text);
    const int photos[] = {month.addObject(makePhoto("left", {60, 5, 60, 90})),
                          month.addObject(makePhoto("right", {125, 5, 60, 90}))};
    ASSERT_TRUE(calendar->resize(ExportSize::a3));
    for (const int photo : photos) {
        // The photos still have to grow, from 60 to more than 85. Staying small would be an easy
        // way to keep off the words.
        EXPECT_GT(month.getObject(photo)->getRect().w, 85);
        EXPECT_FALSE(overlaps(month.getObject(photo)->getRect(), month.getObject(words)->getBoundsAt({})));
    }
    // The words have to grow along with the page as well, from 16 to more than 20.
    EXPECT_GT(month.getObject(words)->getTextStyle().getStyle().size, 20);
    month.getObject(words)->moveVertically(1);  // the former pages aren't those that come back
    ASSERT_TRUE(calendar->resize(ExportSize::a4));
    for (const int photo : photos) EXPECT_NEAR(month.getObject(photo)->getRect().w, 60, 1);
}

TEST(MonthLayout, APhotoDoesntGrowOverTheNoteBesideIt) {
    const auto calendar = makeDeskMonth();
    const WorkingDocument working(*calendar);
    OvPage& month = calendar->getPage(1);
    const int photo = month.addObject(makePhoto("photo", {62, 5, 66, 99}));
    // The note begins 5 to the right of the photo, which ends at 128. Here the box itself is
    // beside the photo, unlike the long one in the test above.
    const int note = month.addObject(makeText("Grandma is eighty", {133, 40, 50, 5}));
    ASSERT_TRUE(calendar->resize(ExportSize::a3));
    EXPECT_FALSE(overlaps(month.getObject(photo)->getRect(), month.getObject(note)->getBoundsAt({})));
    month.getObject(note)->moveVertically(1);  // the former pages aren't those that come back
    ASSERT_TRUE(calendar->resize(ExportSize::a4));
    EXPECT_NEAR(month.getObject(photo)->getRect().w, 66, 1);
}

TEST(MonthLayout, WordsBesideAPhotoKeepTheirLinesAndStayOnThePage) {
    // In both cases the box of the words ends 3 before the photo: at 46 before 49, and at 26
    // before 29. The second box starts at -9, almost at the edge of the page, so there is hardly
    // room to move away to the left.
    const struct {
        wxString design, grid;
        OvRect photo;
        wxString words;
        OvRect room;
    } cases[] = {
        {"Salamanca Desk", "8,137,190,53", {49, 3, 92, 122}, "Grandma\nand Grandpa", {5, 40, 41, 20}},
        {"Classic Desk", "0,100,190,90", {29, 5, 132, 99}, "Eighty", {-9, 45, 35, 10}}};
    for (const auto& [design, grid, photo, words, room] : cases) {
        SCOPED_TRACE(design);
        const auto calendar = makeMonth<DocType::Calendar::DesktopCalendar>(design, grid, PageFormat::square);
        const WorkingDocument working(*calendar);
        OvPage& month = calendar->getPage(1);
        month.addObject(makePhoto("photo", photo));
        OvText text = makeText(words, room);
        writeIn(20, text);
        const int index = month.addObject(text);
        // The height divided by the size of the type doesn't depend on the scale, so it stands for
        // the number of lines. A third line under the two of "Grandma and Grandpa" would raise it
        // by about half, far beyond the tenth allowed below.
        const double lines = textHeight(*month.getObject(index)) / 20;
        ASSERT_TRUE(calendar->resize(ExportSize::a3));
        const OvPageObject& note = *month.getObject(index);
        EXPECT_NEAR(textHeight(note) / note.getTextStyle().getStyle().size, lines, 0.1 * lines);
        EXPECT_GE(note.getBoundsAt({}).x, -10) << "the page's edge";
    }
}

TEST(MonthLayout, TextsDontRunIntoEachOtherInASmallerDeskCalendar) {
    const OvPicture photo = makePhoto("photo", {50, 69, 150, 70});  // below the texts, but beside them
    const PageObjects::PicturePlaceHolder place({10, 8, 257, 133});
    // The three rounds differ in what else is on the page: a photo that begins at 69, before the
    // last text ends at 71, a placeholder that encloses the texts, and nothing. The type of the
    // list is written out because the pointers are of different classes.
    for (const OvPageObject* beside : std::initializer_list<const OvPageObject*>{&photo, &place, nullptr}) {
        const auto calendar = makeDeskMonth();
        const WorkingDocument working(*calendar);
        // Enlarged first, because the texts are to be arranged on the large page and then made to
        // fit the small one.
        ASSERT_TRUE(calendar->resize(ExportSize::a3));
        OvPage& month = calendar->getPage(1);
        // The story is added before the heading that stands above it, so the order on the page
        // can't be taken from the indices.
        const int story = month.addObject(makeText("At the lake\nwith cakes\nand a boat", {10, 38, 80, 22}));
        const int heading = month.addObject(makeText("Grandma\nis eighty", {10, 20, 80, 15}));
        const int end = month.addObject(makeText("Bring a coat", {10, 63, 80, 8}));
        if (beside) month.addObject(*beside);
        ASSERT_TRUE(calendar->resize(ExportSize::a4));
        // The pairs follow the page from top to bottom. What gets higher by wrapping has to push
        // down what is below it.
        for (const auto& [above, below] : {std::pair(heading, story), {story, end}}) {
            const OvRect words = month.getObject(above)->getRect();
            EXPECT_LE(words.y + words.h, month.getObject(below)->getRect().y + 0.01);
        }
    }
}

TEST(MonthLayout, AListKeepsItsColumnsAndRowsInASmallerCalendar) {
    for (const auto& calendar : {makeDeskMonth(), makeWallMonth()}) {
        const WorkingDocument working(*calendar);
        ASSERT_TRUE(calendar->resize(ExportSize::a3));
        OvPage& month = calendar->getPage(1);
        std::vector<std::pair<int, int>> rows;
        // Only the first event has two lines, which is why the second row starts 11 below it and
        // the third just 6 below the second. The rows can't simply be spaced evenly.
        for (const auto& [date, event, y] : {std::tuple("9.", "A concert\nat the lake", 40),
                                             {"14.", "Grandma is eighty", 51},
                                             {"21.", "Sports day", 57}}) {
            rows.emplace_back(month.addObject(makeText(date, {20, double(y), 10, 5})),
                              month.addObject(makeText(event, {34, double(y), 100, 5})));
        }
        ASSERT_TRUE(calendar->resize(ExportSize::a4));
        const auto placeOf = [&](int text) { return month.getObject(text)->getBoundsAt({}); };
        double end = 0;
        for (const auto& [date, event] : rows) {
            // The columns are compared with the first row, so they may shift as a whole, but a
            // single row may not.
            EXPECT_NEAR(placeOf(date).x, placeOf(rows[0].first).x, 0.01);
            EXPECT_NEAR(placeOf(event).x, placeOf(rows[0].second).x, 0.01);
            EXPECT_NEAR(placeOf(date).y, placeOf(event).y, 0.5);
            // A row starts below the end of the event before it, so the two lines of the concert
            // must not run into the next date.
            EXPECT_GE(placeOf(date).y, end - 0.01);
            end = placeOf(event).y + placeOf(event).h;
        }
    }
}

TEST(MonthLayout, ANoteStaysOnItsDayWhenThatBesideItGetsLongerInASmallerCalendar) {
    for (const auto& calendar : {makeDeskMonth(), makeWallMonth()}) {
        const WorkingDocument working(*calendar);
        ASSERT_TRUE(calendar->resize(ExportSize::a3));
        OvPage& month = calendar->getPage(1);
        // Asks for the grid again at each call, since a resize changes the area of the days.
        const auto daysOf = [&] { return PageObjects::findGrid(month)->getDayArea(); };
        const OvRect days = daysOf();
        const double width = days.w / 7;
        month.addObject(makeText("Grandma is eighty", {days.x, days.y + 6, width, 5}));
        // Starts at 11, exactly where the box in the column before it ends (6 + 5). If that text
        // wraps and gets longer, the note would move down too if it were taken for the next line
        // of the same column.
        const int note = month.addObject(makeText("Wedding", {days.x + width, days.y + 11, width, 5}));
        // The height of the note within the days, from 0 at their top to 1 at their end, which can
        // be compared between page sizes.
        const auto middle = [&] {
            return (centreOf(month.getObject(note)->getBoundsAt({})).y - daysOf().y) / daysOf().h;
        };
        const double before = middle();
        ASSERT_TRUE(calendar->resize(ExportSize::a4));
        // Six weeks would be 1/6 high each, so a shift of 0.05 is less than a third of a week.
        EXPECT_NEAR(middle(), before, 0.05) << "a week is 0.17 high or more";
    }
}

TEST(MonthLayout, WordsBelowOthersDontGoDownOntoAPhotoInASmallerDeskCalendar) {
    const auto calendar = makeDeskMonth();
    const WorkingDocument working(*calendar);
    ASSERT_TRUE(calendar->resize(ExportSize::a3));
    OvPage& month = calendar->getPage(1);
    month.addObject(makeText("Grandma\nis eighty", {60, 10, 120, 15}));
    // The words stand 1 below the heading and 6 above the photo. If the heading needs more height
    // on the small page, pushing the words down is right only as far as this gap allows.
    const int words = month.addObject(makeText("At the lake", {60, 26, 120, 8}));
    const int photo = month.addObject(makePhoto("photo", {60, 40, 120, 90}));
    ASSERT_TRUE(calendar->resize(ExportSize::a4));
    const OvRect above = month.getObject(words)->getRect();
    EXPECT_LE(above.y + above.h, month.getObject(photo)->getRect().y + 0.01);
}

TEST(MonthLayout, ALineStaysBetweenItsTitleAndThePhotos) {
    const auto calendar = makeDeskMonth();
    const WorkingDocument working(*calendar);
    OvPage& month = calendar->getPage(1);
    month.addObject(makePhoto("left", {29, 42, 64, 48}));
    const int photo = month.addObject(makePhoto("right", {97, 42, 64, 48}));
    const int title = month.addObject(makeText("Grandma is eighty", {29, 30, 132, 5}));
    // The line, 37 to 39, lies between the title, which ends at 35, and the photos, which start at
    // 42. With gaps of just 2 and 3, a title or a photo that grows by itself would soon reach it.
    const int line = month.addObject(makePhoto("line", {45, 37, 100, 2}));
    // Marks the line as an embellishment, which sets it apart from the two photos that are to
    // grow.
    month.getObject(line)->setEmbellishment(true);
    ASSERT_TRUE(calendar->resize(ExportSize::a3));
    const OvRect words = month.getObject(title)->getRect(), below = month.getObject(line)->getRect();
    EXPECT_GE(below.y, words.y + words.h);
    EXPECT_LE(below.y + below.h, month.getObject(photo)->getRect().y);
}

TEST(MonthLayout, PhotosFillTheirPlaceAgainAlsoWithWordsOnOneOfThem) {
    std::vector<OvRect> photos;
    for (const bool hasWords : {false, true}) {
        const auto calendar = makeDeskMonth();
        const WorkingDocument working(*calendar);
        OvPage& month = calendar->getPage(1);
        const int photo = month.addObject(makePhoto("left", {26.5, 5, 66, 99}));
        month.addObject(makePhoto("right", {97.5, 5, 66, 99}));
        // Lies inside the left photo, which spans 26.5 to 92.5 by 5 to 104. Words on a photo must
        // not hold back its growth as words beside it do.
        if (hasWords) month.addObject(makeText("Easter", {30, 40, 50, 5}));
        ASSERT_TRUE(calendar->resize(ExportSize::a3));
        photos.push_back(month.getObject(photo)->getRect());
    }
    // The result has to be the same to the last digit with and without the words.
    EXPECT_EQ(photos[0], photos[1]);
}

TEST(MonthLayout, ALineAtTheEdgeKeepsItsBeginningInASmallerCalendar) {
    const wxString wide =
        "Grandma is eighty and the whole family comes to see her at the lake, from Friday to Sunday";
    for (const auto& calendar : {makeDeskMonth(), makeWallMonth()}) {
        const WorkingDocument working(*calendar);
        ASSERT_TRUE(calendar->resize(ExportSize::a3));
        OvPage& month = calendar->getPage(1);
        // One short line and one long one, both from the left edge in a box of 400. Narrowing the
        // box about its centre, or shifting it to make the long line fit, would move the beginning
        // away from 0.
        const int lines[] = {month.addObject(makeText("Grandma is eighty", {0, 50, 400, 5})),
                             month.addObject(makeText(wide, {0, 60, 400, 5}))};
        ASSERT_TRUE(calendar->resize(ExportSize::a4));
        for (const int line : lines) EXPECT_NEAR(month.getObject(line)->getBoundsAt({}).x, 0, 0.01);
    }
}

TEST(MonthLayout, WordsDontRunOffTheirPhotoInASmallerCalendar) {
    // Spans 50 to 220 by 10 to 180. The ends below are where the lower right corner of the words
    // is to be, so 216 and 176 leave 4 to the edge of the photo.
    const OvRect room(50, 10, 170, 170);
    const struct {
        wxString words;
        Point end;
    } cases[] = {{"Lake Garda, August 2026", {216, 60}},
                 {"The whole family comes to see Grandma at the lake", {216, 110}},
                 {"Anna and Ben\nClara and Jonas", {150, 176}}};
    for (const auto& calendar : {makeDeskMonth(), makeWallMonth()}) {
        const WorkingDocument working(*calendar);
        ASSERT_TRUE(calendar->resize(ExportSize::a3));
        OvPage& month = calendar->getPage(1);
        const int photo = month.addObject(makePhoto("photo", room));
        std::vector<int> texts;
        for (const auto& [words, end] : cases) {
            OvText text = makeText(words, {0, 0, 200, 5});
            // Has to precede the moves, which go by the size of the drawn words.
            fitTextHeight(text);
            // The box starts at 0, so moving by the end minus the width puts the right end of the
            // words there: words 100 wide move by 116 and span 116 to 216. The height works the
            // same way.
            text.moveHorizontally(end.x - findDrawnWords(text).w);
            text.moveVertically(end.y - findDrawnWords(text).h);
            // Checks the starting point: words already off the photo on the large page would make
            // the result on the small one meaningless.
            ASSERT_TRUE(encloses(room, findDrawnWords(text)));
            texts.push_back(month.addObject(text));
        }
        ASSERT_TRUE(calendar->resize(ExportSize::a4));
        // Widened by 0.01 so that rounding doesn't count as running off the photo.
        const OvRect now = grown(month.getObject(photo)->getRect(), 0.01);
        for (const int text : texts) {
            const OvPageObject& words = *month.getObject(text);
            EXPECT_TRUE(encloses(now, findDrawnWords(words))) << nameOf(words);
        }
    }
}
