/*
 * Draws the text of a day so that it fits into its cell, and stores its date. draw and drawToPdf
 * paint a copy made by fitted, so the text and style that serialize writes stay as the user set
 * them; on the screen an empty text skips the fitting.
 */
#include "engine/model/calendar/calendarcelltext.h"

#include <limits>

#include "engine/persist/archivecursor.h"
#include "engine/text/pagetext.h"
#include "engine/text/textstylecustom.h"

namespace Ov::PageObjects {
namespace {

/// Files hold seconds since 1970 in 32 bits; -1 is a date beyond them.
int32_t storedSeconds(const wxDateTime& date) {
    if (!date.IsValid()) return -1;
    const long long seconds = date.GetValue().GetValue() / 1000;
    // Dates before 1970 and the largest 32-bit number itself become -1 too.
    return seconds < 0 || seconds >= std::numeric_limits<int32_t>::max() ? -1 : static_cast<int32_t>(seconds);
}

}  // namespace

std::unique_ptr<OvPageObject> CalendarCellText::clone() const {
    return std::make_unique<CalendarCellText>(*this);
}

CalendarCellText CalendarCellText::fitted() const {
    CalendarCellText shown = *this;
    TextStyleDef style = getTextStyle().getStyle();
    const double room = (getRect().h - offTheLine) / drawnTextScale;
    const double largest = style.size;
    style.size = findFittingSize(getText(), style, getRect().w, room);
    if (totalLineHeight(wrapPageText(getText(), style, getRect().w)) > room) {
        // What has no room in lines of its own goes on beside the others, and stays in its day at any price.
        constexpr double tiny = 3;
        wxString words = getText();
        words.Replace("\n", ", ");
        shown.setText(words);
        // The second search begins at the full size again, as the joined words may need less
        // shrinking than the separate lines did.
        style.size = largest;
        style.size = findFittingSize(words, style, getRect().w, room, tiny);
    }
    // A text that fits as it is keeps its own style object.
    if (style.size != largest) shown.setTextStyle(std::make_shared<TextStyleCustom>(style));
    return shown;
}

void CalendarCellText::draw(Renderer& renderer, const DrawOptions& options) const {
    // The base class is named because a plain draw would be virtual and call fitted again without
    // end.
    if (!getText().empty()) return fitted().OvText::draw(renderer, options);
    OvText::draw(renderer, options);
}

bool CalendarCellText::drawToPdf(PdfPage& page, const Point& offset) const {
    return fitted().OvText::drawToPdf(page, offset);
}

void CalendarCellText::serialize(persist::ArchiveCursor& archive) {
    OvText::serialize(archive);
    if (!archive.loading()) {
        archive.write("calendarCellDate", storedSeconds(calendarCellDate));
        return;
    }
    int32_t seconds = 0;
    archive.read("calendarCellDate", seconds, 0, false);
    // -1 comes back as an invalid date, which storedSeconds writes as -1 again.
    calendarCellDate = seconds == -1 ? wxDateTime() : wxDateTime(time_t(seconds));
}

}  // namespace Ov::PageObjects
