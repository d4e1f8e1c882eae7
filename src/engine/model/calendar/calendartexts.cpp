// Texts at the dates of a calendar, kept while its pages are made anew or taken from another project.
#include "engine/core/texts.h"
#include "engine/model/calendar/calendarcelltext.h"
#include "engine/model/calendar/calendargrid.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/clonedpageobject.h"
#include "engine/model/objects/exactclass.h"

using Ov::asExactly;
using Ov::isExactly;
using Ov::PageObjects::CalendarCellText;
using Ov::PageObjects::CalendarGrid;

namespace {

int yearOf(const OvPage& page) {
    for (const OvPageObject& object : page.objects()) {
        if (const auto* grid = asExactly<CalendarGrid>(object)) return grid->year;
    }
    return 0;
}

/// A cell of an old file has no tag, only the moment its day began where it was made. From Hawaii to New
/// Zealand that day has begun in UTC too after 13 hours, and hasn't ended.
std::optional<OvDoc::Date> dateOfOldCell(const OvPageObject& object) {
    using namespace std::chrono;
    const auto* cell = asExactly<CalendarCellText>(object);
    if (!cell || !cell->calendarCellDate.IsValid() || cell->calendarCellDate.GetTicks() <= 0) return {};
    const sys_seconds later{seconds(cell->calendarCellDate.GetTicks()) + 13h};
    return OvDoc::Date(floor<days>(later));
}

std::optional<OvDoc::Date> dateOf(const OvPageObject& object, int year) {
    if (!isExactly<CalendarCellText>(object) && !isExactly<OvText>(object)) return {};
    const TagEntry* tag = object.getTagTable().find("Date");
    return tag ? OvDoc::dateOfTag(tag->value, year) : dateOfOldCell(object);
}

/// Calls back for every text that has a date, with the date.
template <class Action>
void forEachDatedText(OvDoc& document, Action action) {
    for (int page = 1; page <= document.getNrPages(); ++page) {
        const int year = yearOf(document.getPage(page));
        for (OvPageObject& object : document.getPage(page).objects()) {
            if (const auto date = dateOf(object, year)) action(object, *date);
        }
    }
}

}  // namespace

OvDoc::Date OvDoc::dateOfTag(const wxString& tag, int year) {
    int32_t day = 1;
    int32_t month = 1;
    Ov::stringToInt(tag.BeforeFirst('/'), day);
    Ov::stringToInt(tag.AfterFirst('/'), month);
    return {std::chrono::year(year), std::chrono::month(std::clamp(month, 1, 12)),
            std::chrono::day(std::clamp(day, 1, 31))};
}

void OvDoc::collectCalendarTexts() {
    calendarTexts.clear();
    if (!m_docType->hasCalendarDates()) return;
    forEachDatedText(*this, [this](const OvPageObject& object, const Date& date) {
        if (!object.getText().empty()) calendarTexts[date].emplace_back(object);
    });
}

void OvDoc::restoreCalendarTexts() {
    forEachDatedText(*this, [this](OvPageObject& object, const Date& date) {
        const auto kept = calendarTexts.find(date);
        if (kept == calendarTexts.end()) return;
        const auto text = std::ranges::find_if(kept->second, [](const ClonedPageObject& text) {
            return text.object && !text.object->getText().empty();
        });
        if (text != kept->second.end()) object.setText(text->object->getText());
    });
}

bool OvDoc::setDateTexts(const CalendarTexts& texts) {
    bool changed = false;
    forEachDatedText(*this, [&](OvPageObject& object, const Date& date) {
        wxString text;
        for (const auto& [otherDate, kept] : texts) {
            if (otherDate.month() != date.month() || otherDate.day() != date.day()) continue;
            const auto chosen = std::ranges::find_if(kept, &ClonedPageObject::flag);
            if (chosen == kept.end() || !chosen->object) continue;
            // A calendar of two years has a text of its own for the day in each; later ones take the newer.
            if (text.empty() || otherDate <= date) text = chosen->object->getText();
        }
        if (text.empty() || text == object.getText()) return;
        object.setText(text);
        changed = true;
    });
    return changed;
}
