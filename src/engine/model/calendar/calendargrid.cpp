/*
 * Lays out one calendar month and paints it on the screen and in print. The style preset found by
 * styleID gives the measures; monthOf and dayAt turn year, month and first weekday into the day of
 * each cell. The tints behind the grid come from tintsOf and are painted by drawBackgroundLayer or
 * prepareRender, while draw and drawToPdf put numbers, lines, day names and labels on top through
 * a shared GridDrawing. Loading ends in repair, because the layout divides by the numbers of rows
 * and columns.
 */
#include "engine/model/calendar/calendargrid.h"

#include <wx/datetime.h>

#include <chrono>
#include <cmath>

#include "engine/model/calendar/calendarsheet.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/calendarlabels.h"
#include "engine/model/doctypes/calendarstylepresets.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/pageimage.h"
#include "engine/persist/archivecursor.h"
#include "engine/text/font.h"
#include "engine/text/pagetext.h"
#include "engine/text/textstyleid.h"
#include "engine/values/rects.h"

namespace Ov::PageObjects {
namespace {

const TextStyleDef& documentStyle(const wxString& id) {
    return TextStyleId(id).getStyle();
}

int currentYear() {
    return wxDateTime::Now().GetYear();
}

/// How far down the month's title moves from this place below the grid's top. It stands clear of the bar
/// below it in all months, whether their letters reach down or not.
double titleShift(const CalendarGridStyle& style, const TextStyleDef& font, double top) {
    // Without a header bar the title only takes the usual shift of its font.
    const double shift = standInShift(font);
    if (!style.hasHeaderBar) return shift;
    constexpr double gap = 0.5;
    const Font face = font.toOvFont();
    // The sample has a capital and letters that reach down, so the result depends on the font and
    // not on the month's name, and the title keeps its height from month to month.
    const double depth = TextLayout::measureFont(face).ascent + TextLayout::inkBounds("Jpy", face).bottom;
    const double foot = top + shift + depth * drawnTextScale / TextLayout::pixelsPerMm;
    // Moves the title up only as far as needed: with the bar at 10 mm and the foot of the letters
    // at 10.2, it rises by 0.7 mm, which leaves the gap of 0.5.
    return shift - std::max(0.0, foot + gap - style.headerLineOffset);
}

/// A month's name that is wider than its place would break into the year below it: it gets smaller letters.
TextStyleDef onOneLine(const wxString& label, TextStyleDef font, double width) {
    if (wrapPageText(label, font, width).size() <= 1) return font;  // the search is slow for every repaint
    // The search may use the height of a single line at the original size.
    font.size = findFittingSize(label, font, width, totalLineHeight(wrapPageText("X", font, width)));
    return font;
}

/// Where the month's first and last day lie, counted in cells from the top left one.
struct Month {
    int first;
    int days;
};

Month monthOf(const CalendarGrid& grid) {
    using namespace std::chrono;
    // The grid counts months from 0, chrono from 1.
    const year_month_day firstDay(year(grid.year), std::chrono::month(grid.month + 1), day(1));
    const int weekday = int(std::chrono::weekday(sys_days(firstDay)).c_encoding());
    // The week may start on any day.
    const int first = (weekday - grid.firstColWeekDay + 7) % 7;
    return {first, int(unsigned((firstDay.year() / firstDay.month() / last).day()))};
}

/// The day in a cell. What doesn't fit into the rows goes into the free cells before the first.
std::optional<int> dayAt(const CalendarGrid& grid, const Month& month, int row, int column) {
    // With 31 days, 5 rows and the first day in column 6, the last cell holds 34 - 6 + 1 = 29. The
    // top left cell gives -5, plus 35 is 30, and its neighbour holds 31; the next one gives 32 and
    // stays empty. With 6 rows 42 is added, so these cells come out above 31 and stay empty.
    int day = row * grid.nrOfColumns + column - month.first + 1;
    if (row == 0 && column < month.first) day += grid.nrOfRows * grid.nrOfColumns;
    if (day < 1 || day > month.days) return std::nullopt;
    return day;
}

struct DayNames {
    double y;
    bool allCaps;
    const TextStyleDef& style;
};

// A style without a "day" label still gets day names, at the top edge of the box. The top is cut
// to a whole millimetre on the page, not within the grid.
DayNames dayNamesOf(const CalendarGridStyle& style, const OvRect& box) {
    const CalendarLabelStyle* label = style.findLabel("day");
    if (!label) return {std::trunc(box.y), false, documentStyle({})};
    return {std::trunc(label->topOffset + box.y), label->allCaps, documentStyle(label->styleId)};
}

/// The top of the white backing, below the grid's own top: at the highest label without a box of its own.
double backingTop(const CalendarGridStyle& style, const OvRect& rect) {
    double top = std::trunc(dayNamesOf(style, rect).y - rect.y);
    bool isFirst = true;
    for (const auto& [kind, label] : style.labels) {
        const double offset = std::trunc(label.topOffset);
        // Two unboxed labels at 12.4 and 3.7 mm give 3, in either order.
        if (!label.boxed && (isFirst || offset < top)) top = offset;
        isFirst = false;
    }
    return top;
}

// Expects a weekday counted from Sunday as 0, not a column, so a caller has to add the first
// weekday of the grid before asking.
bool isShaded(const CalendarGridStyle& style, int weekday) {
    const bool isWeekend = weekday == 0 || weekday == 6;
    return isWeekend ? style.shadesWeekendColumns : style.shadesWeekdayColumns;
}

double pageWidth(const OvRect& grid) {
    const auto document = currentDocument();
    // With no document open, the right edge of the grid stands in for the page's.
    return document ? document->getDocType().getPageFormat().getPageSize().w : grid.x + grid.w;
}

/// What differs between the grid on the screen and in print, in millimetres.
struct Measures {
    // How far lines across the grid start to the right of its left side; this goes for header
    // lines and grid lines alike.
    double lineStart;
    // How far before the right side the grid's own lines end; header lines run up to it.
    double lineEnd;
    // Left free at both ends of a line between columns.
    double columnLineGap;
    // How far the left side line starts above the top it is given.
    double leftEdgeAbove;
};
constexpr Measures onScreen{0, 0, 0.3, 0.2};
constexpr Measures inPrint{0.5, 0.3, 0.7, 0};
// Lines across run from side to side here, as wide as the bands behind the day numbers.
constexpr Measures inPrintWithBands{0, 0, 0.7, 0};

/// Without the room that a design has beside its columns, where the month's name stands.
OvRect columnsOf(const CalendarGridStyle& style, const OvRect& rect) {
    // The right offset is added to the width, so a negative one narrows the columns: a width of
    // 180 with 40 at the left and -5 at the right leaves 135.
    return {rect.x + style.gridLeftInset, rect.y, rect.w - style.gridLeftInset + style.gridRightEdgeOffset,
            rect.h};
}

/// The top of the first row, a whole millimetre.
double topOfDays(const CalendarGridStyle& style, const OvRect& rect) {
    return std::trunc(style.headerHeight + rect.y);
}

double rowHeightOf(const CalendarGrid& grid, const CalendarGridStyle& style, const OvRect& rect,
                   bool forPrint) {
    // In print the rows divide what lies below the truncated top, so the last one ends exactly at
    // the grid's foot. With y 10.8, header 22.5 and height 150 the top is 33, and five rows of
    // 25.56 reach 160.8. On the screen the header is taken off untruncated: five rows of 25.5 end
    // at 160.5.
    const double days = forPrint ? rect.y + rect.h - topOfDays(style, rect) : rect.h - style.headerHeight;
    return days / grid.nrOfRows;
}

/// Draws one month in the cells, lines and names that screen and print share.
class GridDrawing {
public:
    // Grid, style, measures and sheet are held by reference and have to outlive this object, which
    // is made for a single drawing call.
    GridDrawing(const CalendarGrid& grid, const CalendarGridStyle& style, const OvRect& rect,
                const Measures& measures, CalendarSheet& sheet)
        : m_grid(grid),
          m_style(style),
          m_measures(measures),
          m_sheet(sheet),
          m_box(columnsOf(style, rect)),
          m_top(topOfDays(style, rect)),
          m_bottom(rect.y + rect.h),
          m_columnWidth(m_box.w / grid.nrOfColumns) {}

    // Labels are placed within these columns, not within the whole frame.
    const OvRect& box() const { return m_box; }

    // The row height is handed in because screen and print work it out differently. offsetX moves
    // the numbers only; the lines stay on the cell borders.
    void drawDays(double rowHeight, double offsetX) {
        const TextStyleDef& numbers = documentStyle(m_style.dateNumberStyleId);
        const double height = numbers.sizeInMillimetres();
        const double offsetY = dateNumberTop(m_style, numbers, rowHeight);
        const Month month = monthOf(m_grid);
        for (int row = 0; row < m_grid.nrOfRows; ++row) {
            const double y = m_top + row * rowHeight;
            // The first row has no line here, since its upper edge is the line under the header.
            // The line comes before the search for days, so it also crosses cells without one.
            if (row > 0 && m_style.lines.rowLines) drawAcross(y, false);
            for (int column = 0; column < m_grid.nrOfColumns; ++column) {
                const auto day = dayAt(m_grid, month, row, column);
                if (!day) continue;
                const OvRect cell(m_box.x + column * m_columnWidth + offsetX, y + offsetY, m_columnWidth,
                                  height);
                m_sheet.drawText(CalendarGrid::dayNumberText(m_style.dateNumberFormat, *day), cell, numbers,
                                 m_style.dateNumberAlign);
            }
        }
    }

    // Lines at the edges of the day area take the grid line's colour and width; the one above the
    // header and those between the columns take the header line's.
    void drawLines() {
        const CalendarGridLines& lines = m_style.lines;
        if (m_style.hasHeaderTopLine) drawAcross(m_box.y + m_style.headerLineOffset, false);
        if (lines.lineUnderHeader) drawAcross(m_top, true);
        if (lines.bottomEdge) drawAcross(m_bottom, true);
        // Starts at 1 and stops before the last border, because the outer sides are left to
        // drawSides.
        for (int column = 1; lines.columnLines && column < m_grid.nrOfColumns; ++column) {
            const double x = m_box.x + column * m_columnWidth;
            m_sheet.drawLine(x, m_top + m_measures.columnLineGap, x, m_bottom - m_measures.columnLineGap,
                             m_style.headerLineColour, m_style.headerLineWidth);
        }
    }

    // The tops are parameters because in print the sides start higher when there is a header bar.
    void drawSides(double leftTop, double rightTop) {
        const auto draw = [this](double x, double top) {
            m_sheet.drawLine(x, top, x, m_bottom, m_style.gridLineColour, m_style.gridLineWidth);
        };
        if (m_style.lines.leftEdge) draw(m_box.x, leftTop - m_measures.leftEdgeAbove);
        if (m_style.lines.rightEdge) draw(m_box.x + m_box.w, rightTop);
    }

    void drawDayNames() {
        const DayNames names = dayNamesOf(m_style, m_box);
        const int format = chooseNameFormat(names);
        const double y = names.y + standInShift(names.style);
        for (int column = 0; column < m_grid.nrOfColumns; ++column) {
            // With Monday as first weekday, column 6 gives (1 + 6) % 7 = 0, so Sunday closes the
            // row.
            const int weekday = (m_grid.firstColWeekDay + column) % 7;
            m_sheet.drawText(
                calendarDayName(weekday, format, names.allCaps),
                {m_box.x + column * m_columnWidth, y, m_columnWidth, names.style.sizeInMillimetres()},
                names.style, TextAlignment::centre);
        }
    }

    double top() const { return m_top; }

private:
    /// A name wider than its column would break into the first week: then the whole row takes the short ones.
    int chooseNameFormat(const DayNames& names) const {
        constexpr int shortNames = 1;
        const int wanted = m_style.weekdayNameFormat;
        if (wanted <= shortNames) return wanted;
        const Font font = names.style.toOvFont();
        // Checks all seven names, whatever the order of the columns, so the whole row keeps a
        // single format. Text is measured in pixels, so the column's millimetres are converted for
        // the comparison.
        for (int weekday = 0; weekday < 7; ++weekday) {
            const wxString name = calendarDayName(weekday, wanted, names.allCaps);
            if (TextLayout::measureWidth(name, font) > m_columnWidth * TextLayout::pixelsPerMm)
                return shortNames;
        }
        return wanted;
    }

    /// The grid's own lines end a little before its sides, so that corners don't stick out.
    void drawAcross(double y, bool isGridLine) {
        const double end = isGridLine ? m_measures.lineEnd : 0;
        m_sheet.drawLine(m_box.x + m_measures.lineStart, y, m_box.x + m_box.w - end, y,
                         isGridLine ? m_style.gridLineColour : m_style.headerLineColour,
                         isGridLine ? m_style.gridLineWidth : m_style.headerLineWidth);
    }

    const CalendarGrid& m_grid;
    const CalendarGridStyle& m_style;
    const Measures& m_measures;
    CalendarSheet& m_sheet;
    // Has to stay declared before m_columnWidth, which is computed from it: members are
    // initialised in the order of their declaration.
    const OvRect m_box;
    const double m_top;
    const double m_bottom;
    const double m_columnWidth;
};

/// A tinted area behind the grid.
struct Tint {
    OvRect rect;
    OvColour colour;
    // Below 1 the area is blended with what lies under it in print.
    double opacity = 1;
};

// The order of the list is the order of painting: the white backing comes first, so that the
// column shades, header bar, number bands and title bands lie over it and keep their colours.
std::vector<Tint> tintsOf(const CalendarGrid& grid, const CalendarGridStyle& style, bool forPrint) {
    const OvRect rect = grid.getFramedRect();
    const double offset = style.headerLineOffset;
    const double backing = backingTop(style, rect);
    std::vector<Tint> tints{{{rect.x, rect.y + backing, rect.w, rect.h - backing}, {255, 255, 255}, 0.8}};

    const double columnWidth = rect.w / grid.nrOfColumns;
    for (int column = 0; column < grid.nrOfColumns; ++column) {
        if (!isShaded(style, (grid.firstColWeekDay + column) % 7)) continue;
        // Neighbours overlap a little, so that no gap shows between them.
        tints.push_back(
            {{rect.x + column * columnWidth, rect.y + offset, columnWidth + 0.32, rect.h - offset},
             style.columnShadeColour});
    }
    // The bar covers the shaded columns behind it. On the screen it is 1 mm wider and its height
    // goes up to the next whole millimetre, so 7.4 becomes 8; print takes the exact size.
    if (style.hasHeaderBar) {
        const double height = style.headerHeight - offset;
        tints.push_back({{rect.x, rect.y + offset, forPrint ? rect.w : rect.w + 1,
                          forPrint ? height : std::trunc(height + 1)},
                         style.headerBarColour});
    }
    if (style.hasDateNumberBand) {
        // Uses the same row height as the day numbers for this medium, so that each band stays
        // behind its row of numbers.
        const double rowHeight = rowHeightOf(grid, style, rect, forPrint);
        OvRect band = columnsOf(style, rect);
        band.h = documentStyle(style.dateNumberStyleId).sizeInMillimetres() + (forPrint ? 1 : 0.5);
        for (int row = 0; row < grid.nrOfRows; ++row) {
            band.y = topOfDays(style, rect) + row * rowHeight;
            tints.push_back({band, style.dateNumberBandColour});
        }
    }
    // The upper band takes its place and height from this label, so without it neither band is
    // drawn, not even the one below the grid.
    const CalendarLabelStyle* title = style.findLabel("monthYear");
    if (style.hasTitleBand && title) {
        // From edge to edge, whatever the margins.
        const double x = std::trunc(rect.x - 40);
        // On a page 210 mm wide with the grid at x 20, the band runs from -20 for 273 mm and ends
        // at 253, past both edges.
        const double width = std::trunc(pageWidth(rect) + 63);
        const double foot = rect.y + rect.h + 4;
        tints.push_back(
            {{x, std::trunc(rect.y + title->topOffset), width, std::trunc(title->getTextHeight() + 4.5)},
             style.titleBandColour});
        tints.push_back({{x, forPrint ? foot : std::trunc(foot), width, 10}, style.titleBandColour});
    }
    return tints;
}

}  // namespace

CalendarGrid::CalendarGrid() : year(currentYear()) {}

// month counts from 0 and firstWeekday from Sunday as 0. The values are stored as given; repair
// isn't called here.
CalendarGrid::CalendarGrid(int firstWeekday, int month, int year, const wxString& style)
    : styleID(style), month(month), year(year), firstColWeekDay(firstWeekday) {}

std::unique_ptr<OvPageObject> CalendarGrid::clone() const {
    return std::make_unique<CalendarGrid>(*this);
}

// Uses the exact header height, while the drawn rows start at a whole millimetre, so the two can
// differ by less than a millimetre. The day is empty for a cell that holds none.
CalendarGrid::Cell CalendarGrid::getCellRect(int row, int column) const {
    const CalendarGridStyle& style = CalendarStylePresets::find(styleID);
    const OvRect rect = columnsOf(style, getFramedRect());
    const double header = style.headerHeight;
    const double rowHeight = (rect.h - header) / nrOfRows;
    const double columnWidth = rect.w / nrOfColumns;
    return {{rect.x + column * columnWidth, rect.y + header + row * rowHeight, columnWidth, rowHeight},
            dayAt(*this, monthOf(*this), row, column)};
}

// The two opposite corner cells span all others, so the header and the room beside the columns
// stay outside.
OvRect CalendarGrid::getDayArea() const {
    return unite(getCellRect(0, 0).rect, getCellRect(nrOfRows - 1, nrOfColumns - 1).rect);
}

wxString CalendarGrid::dayNumberText(int format, int day) {
    // Format 2 pads with a zero, so day 5 reads "05"; other formats give "5".
    return wxString::Format(format == 2 ? "%02d" : "%d", day);
}

void CalendarGrid::drawBackgroundLayer(Renderer& renderer, const DrawOptions&) const {
    for (const Tint& tint : tintsOf(*this, CalendarStylePresets::find(styleID), false))
        renderer.fillRectangle(tint.rect, tint.colour, tint.opacity);
}

bool CalendarGrid::prepareRender(PageImage& page) const {
    for (const Tint& tint : tintsOf(*this, CalendarStylePresets::find(styleID), true)) {
        // Opaque areas take the plain fill and need no blending with the page.
        if (tint.opacity < 1)
            page.blendRect(tint.rect, tint.colour, tint.opacity);
        else
            page.fillRect(tint.rect, tint.colour);
    }
    return true;
}

void CalendarGrid::draw(Renderer& renderer, const DrawOptions& options) const {
    const CalendarGridStyle& style = CalendarStylePresets::find(styleID);
    const OvRect rect = getFramedRect();
    ScreenCalendarSheet sheet(renderer, options);
    GridDrawing grid(*this, style, rect, onScreen, sheet);
    grid.drawDays(rowHeightOf(*this, style, rect, false), style.dateNumberOffsetX);
    grid.drawLines();
    // On the screen both sides start at the top of the days, even when there is a header bar
    // above.
    grid.drawSides(grid.top(), grid.top());
    grid.drawDayNames();

    // Labels come last and so lie over the lines and day names.
    for (const auto& [kind, label] : style.labels) {
        const wxString text = calendarMonthLabel(label, month, year, true);
        if (text.empty()) continue;
        OvRect box = label.usesFixedRect ? label.fixedRect : label.getTextRect(grid.box());
        // The font is settled before the shift, because titleShift measures the letters at the
        // size they are drawn in.
        const TextStyleDef font = onOneLine(text, documentStyle(label.styleId), box.w);
        box.y += titleShift(style, font, box.y - rect.y);
        if (label.boxed)
            renderer.drawTextInBox(text, box, font, label.alignment, options.zoom, options.clip, label.colour,
                                   1);
        else
            sheet.drawText(text, box, font, label.alignment);
    }
}

bool CalendarGrid::drawToPdf(PdfPage& page, const Point& offset) const {
    const CalendarGridStyle& style = CalendarStylePresets::find(styleID);
    // The offset goes into the frame once, and the drawing derives its positions from it; only
    // fixed label rectangles have to be moved on their own.
    const OvRect rect = movedBy(getFramedRect(), offset);
    PrintCalendarSheet sheet(page);
    GridDrawing grid(*this, style, rect, style.hasDateNumberBand ? inPrintWithBands : inPrint, sheet);
    grid.drawDays(rowHeightOf(*this, style, rect, true), style.dateNumberOffsetX);
    grid.drawLines();
    const OvRect& box = grid.box();
    if (style.hasHeaderBar) {
        // The sides take in the bar, which gets an edge of its own.
        const double top = rect.y + style.headerLineOffset + 0.58;
        grid.drawSides(top, top);
        // This edge is drawn only together with the left side. It stops 0.18 mm short of both
        // sides and has the bar's own colour.
        if (style.lines.leftEdge)
            page.drawLine(box.x + 0.18, top, box.x + box.w - 0.18, top, style.headerBarColour, 1);
    } else {
        grid.drawSides(grid.top(), grid.top());
    }
    grid.drawDayNames();

    for (const auto& [kind, label] : style.labels) {
        const wxString text = calendarMonthLabel(label, month, year, true);
        if (text.empty()) continue;
        OvRect place = label.usesFixedRect ? movedBy(label.fixedRect, offset)
                                           : OvRect(box.x + label.leftInset, box.y + label.topOffset + 1,
                                                    box.w - label.leftInset - label.rightInset, 0);
        const TextStyleDef font = onOneLine(text, documentStyle(label.styleId), place.w);
        if (label.boxed) {
            // Room at both sides of the text.
            Point origin = label.getTextOrigin(box);
            double extra = 0;
            // A centred text asks for 4 extra and an origin 2 further left, which splits the
            // surplus evenly. A right-aligned one asks for 2, and its text moves left by 2 as well
            // unless its rectangle is fixed. Other alignments get nothing extra.
            if (label.alignment == TextAlignment::centre) extra = 4;
            if (label.alignment == TextAlignment::right) extra = 2;
            if (extra > 0) origin.x -= 2;
            page.fillTextBackground(font, text, origin, label.alignment, label.colour, extra);
            if (label.alignment == TextAlignment::right && !label.usesFixedRect) place.x -= 2;
        }
        // Follows the background, so that the text is drawn over it.
        place.y += titleShift(style, font, place.y - rect.y);
        page.drawText(font, text, {place.x, place.y}, place.w, label.alignment);
    }
    return true;
}

void CalendarGrid::serialize(persist::ArchiveCursor& archive) {
    OvPageObject::serialize(archive);
    if (!archive.loading()) {
        archive.write("styleID", styleID);
        archive.write("year", year);
        archive.write("nrOfRows", nrOfRows);
        archive.write("nrOfColumns", nrOfColumns);
        archive.write("month", month);
        archive.write("firstColWeekDay", firstColWeekDay);
        return;
    }
    // Loading fails without these three keys. Year, rows and columns aren't demanded; whatever
    // values they end up with go through repair.
    for (const char* key : {"styleID", "month", "firstColWeekDay"}) {
        if (!archive.hasChild(key)) throw persist::exception("Can't load key");
    }
    archive.read("styleID", styleID);
    archive.read("month", month);
    archive.read("firstColWeekDay", firstColWeekDay);
    archive.read("year", year);
    archive.read("nrOfRows", nrOfRows);
    archive.read("nrOfColumns", nrOfColumns);
    // Has to come after the last read, as it checks all the numbers together.
    repair();
}

// Rows and columns are divisors in the layout, so a 0 from a file must not get through. Five rows
// of seven give 35 cells, enough for 31 days because dayAt moves the overflow into the free cells
// at the start.
void CalendarGrid::repair() {
    // Only these hold every day of any month.
    if (nrOfRows < 5 || nrOfRows > 6) nrOfRows = 5;
    if (nrOfColumns != 7) nrOfColumns = 7;
    // A month out of range becomes January, and a weekday out of range becomes Sunday.
    if (month < 0 || month > 11) month = 0;
    if (firstColWeekDay < 0 || firstColWeekDay > 6) firstColWeekDay = 0;
    // Years outside 1 to 9999 become the current one, the same as in a new grid.
    if (year < 1 || year > 9999) year = currentYear();
}

}  // namespace Ov::PageObjects
