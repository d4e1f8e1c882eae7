/*
 * Turns the numbers of a start script and its product element into a wall calendar, with a cover
 * and then one month to a page. createFromVariables() must fill the fields before createDocument()
 * builds the pages from them. For an opened calendar, learnFromPages() takes the start from the
 * grid on page 1 instead, so that getPageName() can name the months.
 */
#include "engine/model/doctypes/monthperpage.h"

#include "engine/core/textexception.h"
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/calendar/daycells.h"
#include "engine/model/doctypes/calendarelement.h"
#include "engine/model/doctypes/scriptnumbers.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/pictureplaceholder.h"
#include "engine/settings/appsettings.h"
#include "engine/text/textstyleid.h"

using Ov::PageObjects::CalendarCellText;
using Ov::PageObjects::CalendarGrid;
using Ov::PageObjects::PicturePlaceHolder;

namespace Ov::DocType::Calendar {

namespace {

constexpr int longest = 120;  // months: no binding holds more, and a wrong number must not fill the memory

}  // namespace

std::unique_ptr<MonthPerPage> MonthPerPage::createFromVariables(const ScriptNumbers& numbers,
                                                                const XmlNode& element) {
    auto calendar = std::make_unique<MonthPerPage>();
    calendar->readVariables(numbers, element);
    return calendar;
}

void MonthPerPage::readVariables(const ScriptNumbers& numbers, const XmlNode& element) {
    setPhotoSortOrder(PhotoSortOrder(AppSettings::getInstance().getStartTabSortType()));
    const FirstMonth first = readFirstMonth(numbers);
    setStart(first.month, first.year);
    m_months = numbers.getInt("months");
    if (m_months > longest)
        throw TextException(
            wxString::Format("DocType::Calendar::MonthPerPage: %d improper number of months", m_months));
    m_calendarStyle = calendarStyle(element);
    m_gridRect = readGridRect(element);
    m_placeholderRects = readPlaceholderRects(element);
}

void MonthPerPage::setStart(int month, int year) {
    m_startMonth = month;
    m_startYear = year;
}

std::unique_ptr<OvDoc> MonthPerPage::createDocument() const {
    auto document = std::make_unique<OvDoc>(clone());
    PageList pages;
    pages.push_back(OvPage());
    for (int i = 0; i < m_months; ++i) {
        // Counts from 0 and runs on past the end of the year: a start in month 11 of 2024 gives 10
        // for i = 0, and 12 for i = 2, which the next line turns into month 0 of 2025.
        const int month = m_startMonth - 1 + i;
        CalendarGrid grid(0, month % 12, m_startYear + month / 12, m_calendarStyle);
        // The grid needs its final size before it goes on the page and before addDays() takes the
        // cells from it.
        grid.resizeTo(m_gridRect);
        OvPage page;
        page.addObject(grid);
        for (const OvRect& rect : m_placeholderRects) {
            PicturePlaceHolder place(rect);
            place.lockDeletePlaceholder = true;
            page.addObject(place);
        }
        addDays(page, grid, document->getStyleSheet());
        page.sortByItemKind();
        pages.push_back(std::move(page));
    }
    document->setPages(pages, false);
    return document;
}

void MonthPerPage::addDays(OvPage& page, const CalendarGrid& grid, const StyleSheet& styles) const {
    const PageObjects::DayLayout layout(grid, styles);
    for (int row = 0; row < grid.nrOfRows; ++row) {
        for (int column = 0; column < grid.nrOfColumns; ++column) {
            const auto [cell, day] = grid.getCellRect(row, column);
            // A cell without a day lies outside the month: it gets this one place, marked as
            // empty, and neither a small photo nor a text.
            page.addObject(PicturePlaceHolder(cell, day ? ObjectType::day : ObjectType::emptyCell));
            if (!day) continue;

            page.addObject(PicturePlaceHolder(layout.smallPhotoIn(cell), ObjectType::smallPhoto));
            CalendarCellText text;
            text.setRect(layout.textIn(cell));
            text.setMovable(false);
            text.setTextStyle(std::make_shared<TextStyleId>("para"));
            // The tag counts months from 1, while grid.month and wxDateTime::Month count from 0:
            // the 5th of March is tagged 5/3, but its date is made with month 2.
            text.setTag("Date", wxString::Format("%d/%d", *day, grid.month + 1));
            text.calendarCellDate =
                wxDateTime(wxDateTime::wxDateTime_t(*day), wxDateTime::Month(grid.month), grid.year);
            page.addObject(text);
        }
    }
}

void MonthPerPage::fixLoadedPages(PageList& pages, OvDoc&) const {
    // Whatever kind the embellishments were loaded with, they get the one that new embellishments
    // have in this product.
    for (OvPage& page : pages)
        for (OvPageObject& object : page.objects())
            if (object.isEmbellishment()) object.setEmbellishmentKind(getNewEmbellishmentKind());
}

void MonthPerPage::learnFromPages(const PageList& pages) {
    // Page 0 is the cover, so the first month can be read only if there is a second page.
    if (pages.getPageCount() < 2) return;
    for (const OvPageObject& object : pages.at(1).objects()) {
        if (const auto* grid = asExactly<CalendarGrid>(object)) {
            // The grid counts months from 0 and setStart() from 1. If page 1 holds no grid, the
            // start stays as it was.
            setStart(grid->month + 1, grid->year);
            return;
        }
    }
}

wxString MonthPerPage::getPageName(int page) const {
    if (page == 0) return translate("Cover");
    const char* const months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                  "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    // Page 1 has the start month and the table begins at 0, hence the 2: start 11 and page 3 give
    // 12 % 12 = 0, Jan. While the start is still 0, page 1 gives -1; C++ keeps the sign of a
    // remainder, so the next line adds 12 and arrives at 11, Dec.
    const int month = (m_startMonth + page - 2) % 12;
    return translate(months[month < 0 ? month + 12 : month]);
}

}  // namespace Ov::DocType::Calendar
