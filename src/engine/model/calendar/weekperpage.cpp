/*
 * Draws one diary week, on the screen and into a PDF, through the same routine drawWeek, so that
 * both show the same layout. The two callers differ only in the sheet they hand over, the
 * rectangle and a set of Measures. The style is looked up by styleID on each call and not kept, so
 * a changed styleID takes effect with the next drawing. The frame comes from the constructors,
 * which is why loading restores just date, style and year.
 */
#include "engine/model/calendar/weekperpage.h"

#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/calendarsheet.h"
#include "engine/model/doctypes/calendarlabels.h"
#include "engine/model/doctypes/diarystylepresets.h"
#include "engine/persist/archivecursor.h"
#include "engine/settings/translate.h"
#include "engine/text/textstyleid.h"
#include "engine/values/rects.h"

namespace Ov::PageObjects::Diary {
namespace {

// Begins 5 above the origin. It isn't saved, so a change here also moves the weeks of documents
// that are stored already.
const OvRect place(0, -5, 185, 297);

/// What differs between the week on the screen and in print.
struct Measures {
    // Shifts the title and the year sideways, but not headings or lines.
    double titleOffset;
    // Taken off half the width to get a heading's box. As the box begins 3 inside its column, 4
    // lets it end 1 before the column's edge, and 5 lets it end 2 before it.
    double headingGap;
    double underline;  // points; 0 draws none
    double bottomLine;
    double separator;
    // Also the width of the two short lines at the bottom.
    double centreLine;
};

/// By the calendar, since a day isn't always 24 hours long.
wxDateTime dayAfter(const wxDateTime& date, int days) {
    return date + wxDateSpan::Days(days);
}

// Two columns of three rows: days 0 to 2 on the left, 3 to 5 on the right, and day 6 in the lower
// half of the last cell on the right. All positions derive from `rect`, so moving it moves the
// whole week.
void drawWeek(const WeekPerPage& week, const DiaryCellStyle& style, const OvRect& rect,
              const Measures& measures, CalendarSheet& sheet) {
    // The height comes from the font, so callers leave it at 0.
    const auto drawText = [&sheet](const wxString& text, OvRect box, const wxString& styleId) {
        const TextStyleDef& font = TextStyleId(styleId).getStyle();
        box.h = font.sizeInMillimetres();
        sheet.drawText(text, box, font, font.defaultAlign);
        return font.defaultAlign;
    };
    const OvColour black(0, 0, 0);
    const double middle = rect.x + rect.w / 2;
    const double right = rect.x + rect.w;
    const double top = rect.y + style.dayAreaTop;
    const double rowHeight = style.dayAreaHeight / 3;

    drawText(week.getDayLabel(), {rect.x + measures.titleOffset, rect.y + style.titleTop, rect.w, 0},
             style.titleStyleId);

    const auto drawHeading = [&](int day, double x, double y) {
        const wxDateTime date = dayAfter(week.startDate, day);
        const wxString text = diaryDayName(date.GetWeekDay(), style.dayNameFormat, style.dayNameUpperCase) +
                              " " + CalendarGrid::dayNumberText(style.dayNumberFormat, date.GetDay());
        drawText(text, {x + 3, y + 2, rect.w / 2 - measures.headingGap, 0}, style.dayHeadingStyleId);
    };
    for (int row = 0; row < 3; ++row) {
        drawHeading(row, rect.x, top + row * rowHeight);
        drawHeading(row + 3, middle, top + row * rowHeight);
    }
    // With rows 80 high, the last cell begins at 160 and this heading at 200, level with the
    // separator drawn from the middle below.
    drawHeading(6, middle, top + 2.5 * rowHeight);

    const auto drawAcross = [&](double x1, double x2, double y, double points) {
        if (points > 0) sheet.drawLine(x1, y, x2, y, black, points);
    };
    drawAcross(rect.x, right, top, measures.underline);
    drawAcross(rect.x, right, top + 3 * rowHeight, measures.bottomLine);
    drawAcross(rect.x, right, top + rowHeight, measures.separator);
    drawAcross(rect.x, right, top + 2 * rowHeight, measures.separator);
    drawAcross(middle, right, top + 2.5 * rowHeight, measures.separator);
    // Drawn without the check for 0 that drawAcross makes, so centreLine has to be above 0.
    sheet.drawLine(middle, top, middle, top + 3 * rowHeight, black, measures.centreLine);

    // A right-aligned year gets a box that is 2 wider, which moves its end 2 to the right; with
    // another alignment the box keeps the width of the frame.
    const bool isRightAligned =
        TextStyleId(style.yearStyleId).getStyle().defaultAlign == TextAlignment::right;
    drawText(wxString::Format("%d", week.year),
             {rect.x + measures.titleOffset, rect.y + style.yearTop, rect.w + (isRightAligned ? 2 : 0), 0},
             style.yearStyleId);
    if (!style.hasShortBottomLines) return;
    // Both lines are 11 long and mirror each other: in a frame 185 wide the middle is 92.5, and
    // each begins 12 away from it and ends 23 away. Their height is fixed and doesn't follow the
    // style's day area.
    drawAcross(rect.x + 69.5, rect.x + 80.5, rect.y + 287, measures.centreLine);
    drawAcross(rect.x + 104.5, rect.x + 115.5, rect.y + 287, measures.centreLine);
}

}  // namespace

// The year can be taken from startDate because that member is declared before it and so is already
// initialized.
WeekPerPage::WeekPerPage() : year(startDate.GetYear()) {
    resizeTo(place);
}

// The year is passed separately, since a week such as December 30 to January 5 lies in two years
// and its first day can't tell which one to print.
WeekPerPage::WeekPerPage(const wxDateTime& startDate, int year, const wxString& style)
    : startDate(startDate), year(year), styleID(style) {
    resizeTo(place);
}

std::unique_ptr<OvPageObject> WeekPerPage::clone() const {
    return std::make_unique<WeekPerPage>(*this);
}

// The last day is the first plus 6, as both ends belong to the week. Upper case is applied to the
// joined text, so it covers translated month names as well.
wxString WeekPerPage::getDayLabel() const {
    const int format = DiaryStylePresets::find(styleID).dayNumberFormat;
    const auto label = [format](const wxDateTime& date) {
        return calendarMonthName(date.GetMonth(), true) + " " +
               CalendarGrid::dayNumberText(format, date.GetDay());
    };
    return (label(startDate) + " - " + label(dayAfter(startDate, 6))).Upper();
}

OvRect WeekPerPage::getDayArea() const {
    const DiaryCellStyle& style = DiaryStylePresets::find(styleID);
    const OvRect rect = getFramedRect();
    return {rect.x, rect.y + style.dayAreaTop, rect.w, style.dayAreaHeight};
}

// The upper edge counts as inside, the lower one doesn't. Only the height is checked: a point left
// of the area still gets the left column, one beyond the right edge the right column. The middle
// itself belongs to the right: with an area 185 wide from x = 0, that is x = 92.5.
std::optional<OvRect> WeekPerPage::findColumnAt(const Point& point) const {
    OvRect column = getDayArea();
    if (point.y < column.y || point.y >= column.y + column.h) return {};
    column.w /= 2;
    if (point.x >= column.x + column.w) column.x += column.w;
    return column;
}

wxString WeekPerPage::getEdgeWarningTitle() const {
    return translate("Item close to page edge");
}

void WeekPerPage::draw(Renderer& renderer, const DrawOptions& options) const {
    const DiaryCellStyle& style = DiaryStylePresets::find(styleID);
    ScreenCalendarSheet sheet(renderer, options);
    drawWeek(*this, style, getFramedRect(),
             {.titleOffset = 0,
              .headingGap = 4,
              .underline = style.hasHeadingUnderline ? style.headingUnderlineWidth : 0,
              .bottomLine = style.hasBottomLine ? style.bottomLineWidth : 0,
              .separator = 0.75,
              .centreLine = 0.5},
             sheet);
}

// The offset moves a copy of the frame, so the object stays where it is. The bottom line and
// separators have a third of their width on the screen, for instance 0.25 instead of 0.75 points.
bool WeekPerPage::drawToPdf(PdfPage& page, const Point& offset) const {
    const DiaryCellStyle& style = DiaryStylePresets::find(styleID);
    const OvRect rect = movedBy(getFramedRect(), offset);
    PrintCalendarSheet sheet(page);
    drawWeek(*this, style, rect,
             {.titleOffset = style.pdfOffsetX,
              .headingGap = 5,
              .underline = style.headingUnderlineWidth / 3,
              .bottomLine = style.hasBottomLine ? style.bottomLineWidth / 3 : 0,
              .separator = 0.25,
              .centreLine = 0.25},
             sheet);
    return true;
}

// One method for both directions, so names and nesting must agree in its two halves. A missing
// date makes loading fail with an exception, whereas one that can't be parsed becomes the start of
// 1970 in UTC.
void WeekPerPage::serialize(persist::ArchiveCursor& archive) {
    // Nothing of the base: the place is always the same, and the user can't change the rest.
    if (!archive.loading()) {
        archive.make_branch("startDate");
        archive.write("value", startDate.Format("%Y-%m-%d %H:%M:%S"));
        archive.leave_current_branch();
        archive.write("styleID", styleID);
        archive.write("year", year);
        return;
    }
    if (!archive.hasChild("startDate")) throw persist::exception("Can't load key");
    archive.enter_branch("startDate");
    if (!archive.hasChild("value")) throw persist::exception("Can't load key");
    wxString date;
    archive.read("value", date);
    // Has to come before the next reads: style and year lie beside the date's branch, not in it.
    archive.leave_current_branch();
    if (!startDate.ParseFormat(date, "%Y-%m-%d %H:%M:%S")) startDate = wxDateTime(time_t(0));
    // Set first, so that an object that had another style before loading doesn't keep it when the
    // archive has none.
    styleID = "classic";
    archive.read("styleID", styleID, 0, false);
    archive.read("year", year);
}

wxString WeekPerPage::dump() const {
    return wxString::Format("PageObjects::Diary::WeekPerPage: outerRect %s date %s %d",
                            getFramedRect().toText(), calendarDayName(startDate.GetWeekDay(), 2, false),
                            int(startDate.GetDay()));
}

}  // namespace Ov::PageObjects::Diary
