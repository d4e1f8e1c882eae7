/*
 * Builds a diary as one list of pages: cover, a photo page, then the weeks with photo pages in
 * between. Creating a document, filling it automatically and adding photos all end in buildPages,
 * which differs only in the photo pages it is given. The weeks come from the start month and year
 * each time, so these must be set before any of the calls.
 */
#include "engine/model/doctypes/weekperpage.h"

#include <algorithm>
#include <chrono>

#include "engine/model/calendar/weekperpage.h"
#include "engine/model/doctypes/calendarelement.h"
#include "engine/model/doctypes/diarystylepresets.h"
#include "engine/model/doctypes/photofolderlist.h"
#include "engine/model/doctypes/scriptnumbers.h"
#include "engine/model/document/currentdocument.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/appsettings.h"

namespace Ov::DocType::Diary {

namespace {

/// Noon, so that no change of the clocks moves the date.
wxDateTime noonOf(const std::chrono::year_month_day& date) {
    // The month is one less because wxDateTime counts months from 0 and chrono from 1.
    return wxDateTime(wxDateTime::wxDateTime_t(unsigned(date.day())),
                      wxDateTime::Month(unsigned(date.month()) - 1), int(date.year()), 12);
}

/// Of all weeks with a day of the year that begins with this month: 53 or 54.
std::vector<std::chrono::sys_days> listMondays(int startYear, int startMonth) {
    using namespace std::chrono;
    const auto firstOfMonth = [&](int ofYear) {
        return sys_days(year(ofYear) / month(unsigned(startMonth)) / day(1));
    };
    const sys_days start = firstOfMonth(startYear);
    std::vector<sys_days> mondays;
    // The difference of weekdays is 0 to 6, so this goes back to the Monday on or before the first
    // day. For January 2012, which began on a Sunday, the list runs from 26 December 2011 to 31
    // December 2012: 54 weeks.
    for (sys_days monday = start - (weekday(start) - Monday); monday < firstOfMonth(startYear + 1);
         monday += days(7))
        mondays.push_back(monday);
    return mondays;
}

}  // namespace

std::unique_ptr<WeekPerPage> WeekPerPage::createFromVariables(const ScriptNumbers& numbers, const XmlNode&) {
    auto diary = std::make_unique<WeekPerPage>();
    diary->setPhotoSortOrder(PhotoSortOrder(AppSettings::getInstance().getStartTabSortType()));
    const FirstMonth first = readFirstMonth(numbers);
    diary->m_startMonth = first.month;
    diary->m_startYear = first.year;
    // At least 1, since buildPages divides by it to place the photo pages.
    diary->m_photoPageInterval = std::max(1, numbers.getInt("photoPageInterval"));
    diary->m_diaryStyle = "Salamanca";
    return diary;
}

std::unique_ptr<OvDoc> WeekPerPage::createDocument() const {
    auto document = std::make_unique<OvDoc>(clone());
    // Without photo pages to hand out, each place for one gets an empty page.
    buildPages({}, *document);
    return document;
}

int WeekPerPage::getNonPhotoPageCount() const {
    return static_cast<int>(listMondays(m_startYear, m_startMonth).size());
}

void WeekPerPage::buildPages(const PageList& photoPages, OvDoc& document) const {
    // Collected apart from the document, because its old cover is still read before setPages
    // replaces the pages.
    PageList pages;
    // The cover may hold a design already.
    pages.push_back(document.getPages().empty() ? OvPage() : document.getPage(0));
    if (document.getPages().empty() && getFirstPageNumber() < 0) decorateCover(pages.at(0), document, true);

    auto nextPhotos = photoPages.begin();
    const auto appendPhotoPage = [&] {
        // An empty page stands in when the photos run out, so the weeks keep their places.
        pages.push_back(nextPhotos == photoPages.end() ? OvPage() : *nextPhotos++);
    };
    appendPhotoPage();

    const wxString style = DiaryStylePresets::find(m_diaryStyle).name;
    int week = 0;
    for (const std::chrono::year_month_day date : listMondays(m_startYear, m_startMonth)) {
        // True for week 0 as well, so two photo pages precede the first week. With an interval of
        // 4, others come before weeks 4, 8 and so on.
        if (week % m_photoPageInterval == 0) appendPhotoPage();
        OvPage page;
        // The first Monday may lie in the year before, so that week gets the start year: 2012 for
        // the one of 26 December 2011.
        page.addObject(
            PageObjects::Diary::WeekPerPage(noonOf(date), week == 0 ? m_startYear : int(date.year()), style));
        pages.push_back(std::move(page));
        ++week;
    }
    // The photos that the year had no place for follow it.
    while (nextPhotos != photoPages.end()) appendPhotoPage();

    document.setPages(pages, false);
    document.checkSpineAndMargins();
}

void WeekPerPage::autoFill(const Texts& folders) const {
    const auto document = currentDocument();
    if (!document) return;
    const PhotoFolderList photos(folders, PhotoSortOrder::byName);
    PageList photoPages;
    addPhotosFixed(photoPages, photos.files, 1);
    buildPages(photoPages, *document);
    document->setModified(true);
    photos.reportLeftOut();
}

void WeekPerPage::addPhotosToDocument(const Texts& folders, int pageCount, int minPerPage,
                                      int maxPerPage) const {
    const auto document = currentDocument();
    if (!document) return;
    const PhotoFolderList photos(folders, getPhotoSortOrder());
    PageList photoPages;
    addPhotos(photoPages, photos.files, pageCount, minPerPage, maxPerPage);
    buildPages(photoPages, *document);
    document->setModified(true);
    photos.reportLeftOut();
}

}  // namespace Ov::DocType::Diary
