/*
 * Writes the title on a cover and later keeps it clear of what lies below it. putTitleOnCover
 * derives the letters' size from the cover and the room, the margins from that size, and the style
 * from the calendar's months if page 1 has a calendar grid. keepTitleOnCover finds the title again
 * by its class and its default text, and works out its height anew from the objects now on the
 * page. Lengths are in millimetres until makeStyle turns the size into points.
 */
#include "engine/newproject/covertitle.h"

#include "engine/model/calendar/calendargrid.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/calendarstylepresets.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/document/shownpages.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovtext.h"
#include "engine/model/objects/textheight.h"
#include "engine/model/objects/textink.h"
#include "engine/model/objects/textroom.h"
#include "engine/settings/translate.h"
#include "engine/text/textstylecustom.h"

namespace Ov::StartTab {

namespace {

constexpr OvColour ink(43, 43, 43);

struct Letters {
    double size;          // of the cover's shorter side
    double widestInRoom;  // of its width
};

constexpr Letters titleLetters{0.055, 0.11};  // of the user, who may have long words
constexpr Letters yearsLetters{0.075, 0.22};

// Parts of the letters' size
constexpr double titleHeight = 4;
constexpr double marginBeside = 0.7;
constexpr double marginAbove = 0.55;

struct Span {
    double start;
    double end;
};

// The spans have to meet; otherwise the end comes before the start and the length is negative.
Span overlapOf(const Span& a, const Span& b) {
    return {std::max(a.start, b.start), std::min(a.end, b.end)};
}

double shorterSide(const OvRect& cover) {
    return std::min(cover.w, cover.h);
}

/// How a calendar's design writes the months; letters that are light there, on a band, take its colour.
std::optional<TextStyleDef> findMonthStyle(const OvDoc& document) {
    // Luminance goes from 0 for black to 1 for white, so a colour of 0.5 or more counts as light.
    const auto isDark = [](const OvColour& colour) { return wxColour(colour).GetLuminance() < 0.5; };
    for (const OvPageObject& object : document.getPage(1).objects()) {
        const auto* grid = asExactly<PageObjects::CalendarGrid>(object);
        // The first grid on the page decides: if its label has no style in the style sheet, the
        // result is empty and no other grid is tried.
        if (!grid) continue;
        const CalendarGridStyle& design = CalendarStylePresets::find(grid->styleID);
        const CalendarLabelStyle* label = design.findLabel("monthYear");
        if (!label) label = design.findLabel("month");
        const TextStyleDef* written = label ? document.getStyleSheet().find(label->styleId) : nullptr;
        if (!written) return {};
        TextStyleDef style = *written;
        if (!isDark(style.colour)) style.colour = label->boxed ? label->colour : design.titleBandColour;
        // The colour of the box or band can be light as well, so it is tested again, and the dark
        // ink is the last resort.
        if (!isDark(style.colour)) style.colour = ink;
        return style;
    }
    return {};
}

// Takes the size in millimetres: 11 mm become 11 / 25.4 * 72, about 31.2 points. A calendar's
// months give face, flags and colour, but not the size.
TextStyleDef makeStyle(const OvDoc& document, double size) {
    TextStyleDef style("custom", "Custom", "Vollkorn", size / 25.4 * 72, 0, TextAlignment::centre, false, 0,
                       ink);
    if (const auto months = findMonthStyle(document)) {
        style.face = months->face;
        style.setStyleFlags(months->style);
        style.colour = months->colour;
    }
    const TextStyleDef* heading = document.getStyleSheet().find("title");
    // Comes after the months' face is taken over, so that it covers that face as well as the
    // preset one. Without a "title" style the face stays, installed or not.
    if (heading && !style.isFaceInstalled()) style.face = heading->face;
    return style;
}

}  // namespace

OvRect findSeenFront(const OvDoc& document, int coverPage) {
    return withoutOverlap(document, coverPage, document.getPageRectNoFlapRelative(coverPage));
}

// On a cover whose shorter side is 200 mm the title's letters are 11 mm, and four times that
// reserves 44 mm.
double leastTitleHeight(const OvRect& cover) {
    return titleHeight * titleLetters.size * shorterSide(cover);
}

void putTitleOnCover(OvDoc& document, int coverPage, const OvRect& room, const wxString& words) {
    const OvRect cover = findSeenFront(document, coverPage);
    const OvRect safe = document.getSafeRect(coverPage);
    const Span across = overlapOf({room.x, room.x + room.w}, {cover.x, cover.x + cover.w});
    const Letters& letters = words.empty() ? titleLetters : yearsLetters;
    // The cover's shorter side sets the size, and a narrow room reduces it. Without words and with
    // a shorter side of 200 mm, a room 180 wide gives 11 mm, but one 60 wide gives 6.6.
    const double size =
        std::min(shorterSide(cover) * letters.size, (across.end - across.start) * letters.widestInRoom);
    // As much on both sides, so that it stands in the middle of what is seen.
    const double beside =
        std::max({size * marginBeside, safe.x - across.start, across.end - (safe.x + safe.w)});
    // The margin is kept only above; at the bottom the title may reach the end of the room or of
    // the safe area, whichever comes first.
    const Span down = overlapOf({room.y + size * marginAbove, room.y + room.h}, {safe.y, safe.y + safe.h});
    OvText title;
    // For a span from 0 to 200, a safe area from 5 to 190 and letters of 11 mm, the margins asked
    // for are 7.7, 5 and 10. The largest, 10, applies on both sides and leaves a width of 180.
    title.setRect(
        {across.start + beside, down.start, across.end - across.start - 2 * beside, down.end - down.start});
    const TextStyleDef style = makeStyle(document, size);
    title.setTextStyle(std::make_shared<TextStyleCustom>(style));
    chooseInk(title, style.colour);  // not the user's: it follows the colour of the cover
    title.setTextAlignment(TextAlignment::centre);
    // Set even when there are words, because keepTitleOnCover recognises a title by its default
    // text.
    title.setDefaultText(translate("Your title"));
    title.setText(words);
    keepInRoom(title, {down.end - down.start, true});
    fitToShownText(title);
    title.setPlaceholder(words.empty());
    OvPage& page = document.getPage(coverPage);
    page.addObject(title);
    // Sorting has to follow addObject, or the new title would not be put in its place among the
    // other objects.
    page.sortByItemKind();
}

void keepTitleOnCover(OvDoc& document, int coverPage) {
    const OvRect safe = document.getSafeRect(coverPage);
    OvPage& cover = document.getPage(coverPage);
    for (OvPageObject& title : cover.objects()) {
        // Other classes and texts without a default text are not taken for titles and stay as they
        // are.
        if (!isExactly<OvText>(title) || title.getDefaultText().empty()) continue;
        const OvRect box = title.getRect();
        double end = safe.y + safe.h;
        for (const OvPageObject& other : cover.objects()) {
            const OvRect rect = other.getRect();
            // Only an object that starts lower than the title and shares some of its width limits
            // it; one that merely touches its side does not. With the title at 150, a barcode at
            // 180 and the safe area ending at 195, the room is 30 high.
            const bool liesBelow = rect.y > box.y && rect.x < box.x + box.w && box.x < rect.x + rect.w;
            if (&other != &title && liesBelow) end = std::min(end, rect.y);
        }
        keepInRoom(title, {end - box.y, false});
        fitToShownText(title);
    }
}

}  // namespace Ov::StartTab
