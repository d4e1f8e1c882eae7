#include "engine/newproject/covertitle.h"

#include "engine/model/calendar/calendargrid.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/doctypes/calendarstylepresets.h"
#include "engine/model/document/ovdoc.h"
#include "engine/model/objects/exactclass.h"
#include "engine/model/objects/ovtext.h"
#include "engine/settings/partnertextvariables.h"
#include "engine/text/font.h"
#include "engine/text/textstylecustom.h"

namespace Ov::StartTab {

namespace {

constexpr OvColour ink(43, 43, 43);

struct Letters {
    double size;          // of the cover's shorter side
    double widestInRoom;  // of its width
    int lines;            // that find room
};

constexpr Letters titleLetters{0.055, 0.11, 2};  // of the user, who may have long words, and many
constexpr Letters yearsLetters{0.075, 0.14, 1};

// Parts of the letters' size
constexpr double titleHeight = 4;
constexpr double titleMargin = 0.7;
constexpr double marginBelow = 0.3;

double shorterSide(const OvRect& cover) {
    return std::min(cover.w, cover.h);
}

/// How a calendar's design writes the months; letters that are light there, on a band, take its colour.
std::optional<TextStyleDef> findMonthStyle(const OvDoc& document) {
    const auto isDark = [](const OvColour& colour) { return wxColour(colour).GetLuminance() < 0.5; };
    for (const OvPageObject& object : document.getPage(1).objects()) {
        const auto* grid = asExactly<PageObjects::CalendarGrid>(object);
        if (!grid) continue;
        const CalendarGridStyle& design = CalendarStylePresets::find(grid->styleID);
        const CalendarLabelStyle* label = design.findLabel("monthYear");
        if (!label) label = design.findLabel("month");
        const TextStyleDef* written = label ? document.getStyleSheet().find(label->styleId) : nullptr;
        if (!written) return {};
        TextStyleDef style = *written;
        if (!isDark(style.colour)) style.colour = label->boxed ? label->colour : design.titleBandColour;
        if (!isDark(style.colour)) style.colour = ink;
        return style;
    }
    return {};
}

TextStyleDef makeStyle(const OvDoc& document, double size) {
    TextStyleDef style("custom", "Custom", "Vollkorn", size / 25.4 * 72, 0, TextAlignment::centre, false, 0,
                       ink);
    if (const auto months = findMonthStyle(document)) {
        style.face = months->face;
        style.setStyleFlags(months->style);
        style.colour = months->colour;
    }
    const TextStyleDef* heading = document.getStyleSheet().find("title");
    if (heading && !style.isFaceInstalled()) style.face = heading->face;
    return style;
}

}  // namespace

double leastTitleHeight(const OvRect& cover) {
    return titleHeight * titleLetters.size * shorterSide(cover);
}

void putTitleOnCover(OvDoc& document, int coverPage, const OvRect& room, const wxString& words) {
    const OvRect cover = document.getPageRectRelative(coverPage, false);
    const double left = std::max(room.x, cover.x);
    const double width = std::min(room.x + room.w, cover.x + cover.w) - left;
    const Letters& letters = words.empty() ? titleLetters : yearsLetters;
    const double size = std::min(shorterSide(cover) * letters.size, width * letters.widestInRoom);
    const TextStyleDef style = makeStyle(document, size);
    const double line = style.toOvFont().getHeight() / 72 * 25.4;
    const OvRect safe = document.getSafeRect(coverPage);
    const double safeEnd = safe.y + safe.h;
    const double end = std::min(room.y + room.h, cover.y + cover.h);
    const double lowest = std::min(end - letters.lines * line - size * marginBelow, safeEnd - line);
    const double top = std::min((room.y + end - line) / 2, lowest);
    const double lines = std::clamp(std::floor((std::min(end, safeEnd) - top) / line), 1.0, 3.0);
    const double margin = size * titleMargin;
    OvText title;
    title.setRect({left + margin, top, width - 2 * margin, lines * line});
    title.setTextStyle(std::make_shared<TextStyleCustom>(style));
    title.setTextAlignment(TextAlignment::centre);
    title.setDefaultText(PartnerTextVariables::translate("Your title"));
    title.setText(words);
    OvPage& page = document.getPage(coverPage);
    page.addObject(title);
    page.sortByItemKind();
}

}  // namespace Ov::StartTab
