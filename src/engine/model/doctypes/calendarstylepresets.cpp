/*
 * Builds a table of calendar designs once and answers lookups in it by name. A design is put
 * together from two lists, one of grid styles and one of labels, which have nothing in common but
 * the design's name. The ids of the text styles aren't written in either list: they are made from
 * that name and the role of the text. So a new name has to agree in both lists, and it also
 * decides which text styles are asked for. Callers get a reference into the one shared table,
 * where a desk design is an entry of its own and inherits nothing from the wall design.
 */
#include "engine/model/doctypes/calendarstylepresets.h"

#include <vector>

namespace {

using enum TextAlignment;
using enum VerticalAlignment;

// clang-format off

/// Text styles and labels follow below. The lines are: left edge, under the header, right edge, bottom edge,
/// between columns, between rows.
std::vector<CalendarGridStyle> gridStyles() {
    // These stand for true and false so that the six positional flags of lines can be read as a
    // row. For "elegant" {off, on, off, on, on, on} leaves out the left and right edges and keeps
    // the line under the header, the bottom edge and the lines between columns and rows;
    // "maroonDesk" leaves out just those between columns. Members that an entry doesn't name keep
    // the defaults of CalendarGridStyle, and those it does name must stand in the order in which
    // the struct declares them, or the list doesn't compile. The name becomes the key of the
    // lookup, so its case counts.
    constexpr bool on = true, off = false;
    return {
        {.name = "classic",
         .dateNumberAlign = right, .dateNumberVerticalAlign = top, .dateNumberOffsetY = 0.5, .dateNumberOffsetX = -1.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 2,
         .gridLineColour = {0, 0, 0}, .gridLineWidth = 0.5, .headerLineColour = {153, 153, 153}, .headerLineWidth = 0.5,
         .lines = {on, on, on, on, on, on},
         .hasDateNumberBand = on, .dateNumberBandColour = {204, 204, 204}},
        {.name = "elegant",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = top, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {193, 176, 153}, .gridLineWidth = 1, .headerLineColour = {193, 176, 153}, .headerLineWidth = 0.5,
         .lines = {off, on, off, on, on, on},
         .hasHeaderTopLine = on, .shadesWeekendColumns = on, .columnShadeColour = {239, 232, 223}},
        {.name = "sandy",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = top, .dateNumberOffsetY = 2, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 2,
         .gridLineColour = {254, 254, 254}, .gridLineWidth = 1, .headerLineColour = {254, 254, 254}, .headerLineWidth = 1,
         .lines = {on, on, on, on, on, on},
         .shadesWeekendColumns = on, .shadesWeekdayColumns = on, .columnShadeColour = {223, 217, 197},
         .headerLineOffset = 38},
        {.name = "impact",
         .dateNumberAlign = right, .dateNumberVerticalAlign = top, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -1.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 2,
         .gridLineColour = {39, 36, 37}, .gridLineWidth = 0.75, .headerLineColour = {39, 36, 37}, .headerLineWidth = 0.75,
         .lines = {on, on, on, on, on, on},
         .fullHeightCellText = on},
        {.name = "fresh",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = top, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 2,
         .gridLineColour = {154, 156, 158}, .gridLineWidth = 1, .headerLineColour = {154, 156, 158}, .headerLineWidth = 1,
         .lines = {on, on, on, on, on, on},
         .hasTitleBand = on, .titleBandColour = {106, 127, 120}, .fullHeightCellText = on},
        {.name = "maroon",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = top, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 2,
         .gridLineColour = {63, 52, 57}, .gridLineWidth = 1, .headerLineColour = {63, 52, 57}, .headerLineWidth = 1,
         .lines = {on, on, on, on, on, on},
         .fullHeightCellText = on},
        {.name = "retro",
         .dateNumberAlign = right, .dateNumberVerticalAlign = bottom, .dateNumberOffsetY = 0, .dateNumberOffsetX = -1.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 2,
         .gridLineColour = {67, 66, 68}, .gridLineWidth = 1, .headerLineColour = {67, 66, 68}, .headerLineWidth = 1,
         .lines = {on, on, on, on, on, on},
         .shadesWeekendColumns = on, .columnShadeColour = {194, 213, 255}, .hasHeaderBar = on,
         .headerBarColour = {67, 66, 68}},
        {.name = "sunkissed",
         .dateNumberAlign = left, .dateNumberVerticalAlign = bottom, .dateNumberOffsetY = 0, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {224, 146, 47}, .gridLineWidth = 1, .headerLineColour = {224, 146, 47}, .headerLineWidth = 1,
         .lines = {off, off, off, on, off, on},
         .hasHeaderBar = on, .headerBarColour = {224, 146, 47}},
        {.name = "scarlett",
         .dateNumberAlign = right, .dateNumberVerticalAlign = bottom, .dateNumberOffsetY = 1.5, .dateNumberOffsetX = -1.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {39, 36, 37}, .gridLineWidth = 1, .headerLineColour = {39, 36, 37}, .headerLineWidth = 1,
         .lines = {on, on, on, on, on, on}},
        {.name = "Salamanca",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = bottom, .dateNumberOffsetY = 0, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 2, .weekdayNameFormat = 0,
         .gridLineColour = {0, 0, 0}, .gridLineWidth = 0.25, .headerLineColour = {0, 0, 0}, .headerLineWidth = 0.25,
         .lines = {off, on, off, on, off, on},
         .headerHeight = 48},
        {.name = "classicDesk",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = top, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {0, 0, 0}, .gridLineWidth = 0.5, .headerLineColour = {153, 153, 153}, .headerLineWidth = 0.5,
         .lines = {off, off, off, off, off, off},
         .hasDateNumberBand = on, .dateNumberBandColour = {204, 204, 204}},
        {.name = "elegantDesk",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = middle, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {193, 176, 153}, .gridLineWidth = 1, .headerLineColour = {193, 176, 153}, .headerLineWidth = 0.5,
         .lines = {off, on, off, on, on, on},
         .hasHeaderTopLine = on, .shadesWeekendColumns = on, .columnShadeColour = {239, 232, 223}},
        {.name = "sandyDesk",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = middle, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {254, 254, 254}, .gridLineWidth = 1, .headerLineColour = {254, 254, 254}, .headerLineWidth = 1,
         .lines = {on, on, on, on, on, on},
         .shadesWeekendColumns = on, .shadesWeekdayColumns = on, .columnShadeColour = {223, 217, 197},
         .headerLineOffset = 38},
        {.name = "impactDesk",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = middle, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {39, 36, 37}, .gridLineWidth = 0.75, .headerLineColour = {39, 36, 37}, .headerLineWidth = 0.75,
         .lines = {on, on, on, on, on, on},
         .fullHeightCellText = on},
        {.name = "freshDesk",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = middle, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {154, 156, 158}, .gridLineWidth = 0.5, .headerLineColour = {154, 156, 158}, .headerLineWidth = 0.5,
         .lines = {on, on, on, on, on, on},
         .hasTitleBand = on, .titleBandColour = {106, 127, 120}, .fullHeightCellText = on},
        {.name = "maroonDesk",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = middle, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {63, 52, 57}, .gridLineWidth = 0.5, .headerLineColour = {63, 52, 57}, .headerLineWidth = 0.5,
         .lines = {on, on, on, on, off, on},
         .fullHeightCellText = on},
        {.name = "retroDesk",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = middle, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {67, 66, 68}, .gridLineWidth = 0.5, .headerLineColour = {67, 66, 68}, .headerLineWidth = 0.5,
         .lines = {on, on, on, on, on, on},
         .shadesWeekendColumns = on, .columnShadeColour = {194, 213, 255}, .hasHeaderBar = on,
         .headerBarColour = {67, 66, 68}},
        {.name = "sunkissedDesk",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = middle, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {224, 146, 47}, .gridLineWidth = 1, .headerLineColour = {224, 146, 47}, .headerLineWidth = 1,
         .lines = {off, off, off, on, off, on},
         .hasHeaderBar = on, .headerBarColour = {224, 146, 47}},
        {.name = "scarlettDesk",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = middle, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 1, .weekdayNameFormat = 1,
         .gridLineColour = {39, 36, 37}, .gridLineWidth = 0.5, .headerLineColour = {39, 36, 37}, .headerLineWidth = 0.5,
         .lines = {on, on, on, on, on, on}},
        {.name = "SalamancaDesk",
         .dateNumberAlign = centre, .dateNumberVerticalAlign = top, .dateNumberOffsetY = -0.5, .dateNumberOffsetX = -0.5,
         .dateNumberFormat = 2, .weekdayNameFormat = 0,
         .gridLineColour = {39, 36, 37}, .gridLineWidth = 0.5, .headerLineColour = {39, 36, 37}, .headerLineWidth = 0.5,
         .lines = {off, off, off, off, off, off},
         .headerHeight = 0, .gridLeftInset = 90, .gridRightEdgeOffset = -10},
    };
}

// Ties a label to its design while both lists are still separate. It isn't kept: makePresets
// copies the label into the design and drops the pair.
struct PresetLabel {
    // Must be spelled exactly like the name of a grid style, as it is turned into a wxString and
    // used as the key of the same map.
    const char* preset;
    // Comes from the list with an empty styleId, which makePresets fills in before it copies the
    // label.
    CalendarLabelStyle label;
};

// Says which texts a design shows around its grid. Each design has a "day" label for the weekday
// names and then either one label for month and year together or one for the month and another for
// the year. No design has two labels of one kind, and it must stay so, because they are stored by
// kind and the later one would replace the earlier. Offsets and insets that aren't named are 0,
// and the flags are off.
std::vector<PresetLabel> labelStyles() {
    // The colour of the labels without a box. The four boxed ones, in "scarlett", "sandyDesk",
    // "retroDesk" and "scarlettDesk", name a colour of their own, since there it is the box that
    // is painted with it. In "sandyDesk" it equals the shade of the columns (223, 217, 197) and in
    // "retroDesk" the header bar (67, 66, 68); the values are written out in both lists, so a
    // change to one has to be repeated in the other.
    const OvColour white(255, 255, 255);
    // The order of the entries doesn't matter, as each is filed under its design and kind. Month
    // and year of "SalamancaDesk" differ from the rest in having a fixed rectangle: the month's
    // reaches down to 128.5 + 41 = 169.5 and the year's starts at 169, so they sit one below the
    // other and should be moved together. The weekday names of that design have a negative top
    // offset, -8, so code that reads the offsets can't take them to be 0 or more.
    return {
        {"classic", {.kind = "day", .topOffset = 30, .leftInset = 10, .rightInset = 10, .alignment = right,
             .colour = white}},
        {"classic", {.kind = "monthYear", .topOffset = 8, .alignment = centre, .colour = white}},
        {"elegant", {.kind = "day", .topOffset = 30, .alignment = right, .colour = white}},
        {"elegant", {.kind = "month", .topOffset = 7, .leftInset = 5, .alignment = left, .colour = white}},
        {"elegant", {.kind = "year", .topOffset = 7, .rightInset = 5, .alignment = right, .colour = white}},
        {"sandy", {.kind = "day", .topOffset = 30, .alignment = right, .colour = white}},
        {"sandy", {.kind = "monthYear", .topOffset = 8, .alignment = centre, .allCaps = true, .colour = white}},
        {"impact", {.kind = "day", .topOffset = 30, .alignment = right, .colour = white}},
        {"impact", {.kind = "monthYear", .topOffset = 8, .alignment = centre, .colour = white}},
        {"fresh", {.kind = "day", .topOffset = 30, .alignment = right, .colour = white}},
        {"fresh", {.kind = "monthYear", .topOffset = 8, .rightInset = 5, .alignment = right, .colour = white}},
        {"maroon", {.kind = "day", .topOffset = 30, .alignment = right, .colour = white}},
        {"maroon", {.kind = "month", .topOffset = 8, .leftInset = 5, .alignment = left, .colour = white}},
        {"maroon", {.kind = "year", .topOffset = 8, .rightInset = 5, .alignment = right, .colour = white}},
        {"retro", {.kind = "day", .topOffset = 30, .alignment = centre, .allCaps = true, .colour = white}},
        {"retro", {.kind = "monthYear", .topOffset = 5, .leftInset = 5, .alignment = centre, .allCaps = true,
             .colour = white}},
        {"sunkissed", {.kind = "day", .topOffset = 30, .alignment = centre, .abbreviated = true,
             .allCaps = true, .colour = white}},
        {"sunkissed", {.kind = "monthYear", .topOffset = 8, .leftInset = 5, .alignment = right,
             .colour = white}},
        {"scarlett", {.kind = "day", .topOffset = 30, .alignment = centre, .abbreviated = true,
             .allCaps = true, .colour = white}},
        {"scarlett", {.kind = "monthYear", .alignment = right, .allCaps = true, .boxed = true,
             .colour = {103, 0, 42}}},
        {"Salamanca", {.kind = "day", .topOffset = 40, .alignment = centre, .abbreviated = true,
             .allCaps = true, .colour = white}},
        {"Salamanca", {.kind = "monthAbbrYearFull", .topOffset = 10, .alignment = left, .allCaps = true,
             .colour = white}},
        {"classicDesk", {.kind = "day", .topOffset = 30, .alignment = centre, .abbreviated = true,
             .colour = white}},
        {"classicDesk", {.kind = "monthYear", .topOffset = 8, .alignment = right, .colour = white}},
        {"elegantDesk", {.kind = "day", .topOffset = 30, .alignment = right, .colour = white}},
        {"elegantDesk", {.kind = "month", .topOffset = 11, .leftInset = 5, .alignment = left, .colour = white}},
        {"elegantDesk", {.kind = "year", .topOffset = 11, .rightInset = 5, .alignment = right, .colour = white}},
        {"sandyDesk", {.kind = "day", .topOffset = 30, .alignment = right, .colour = white}},
        {"sandyDesk", {.kind = "monthYear", .topOffset = 3, .alignment = centre, .allCaps = true,
             .boxed = true, .colour = {223, 217, 197}}},
        {"impactDesk", {.kind = "day", .topOffset = 30, .alignment = right, .colour = white}},
        {"impactDesk", {.kind = "monthYear", .topOffset = 8, .alignment = centre, .colour = white}},
        {"freshDesk", {.kind = "day", .topOffset = 30, .alignment = right, .colour = white}},
        {"freshDesk", {.kind = "monthYear", .topOffset = 8, .rightInset = 5, .alignment = right,
             .colour = white}},
        {"maroonDesk", {.kind = "day", .topOffset = 30, .alignment = right, .colour = white}},
        {"maroonDesk", {.kind = "month", .topOffset = 8, .leftInset = 5, .alignment = left, .colour = white}},
        {"maroonDesk", {.kind = "year", .topOffset = 8, .rightInset = 5, .alignment = right, .colour = white}},
        {"retroDesk", {.kind = "day", .topOffset = 30, .alignment = centre, .abbreviated = true,
             .allCaps = true, .colour = white}},
        {"retroDesk", {.kind = "monthYear", .alignment = centre, .allCaps = true, .boxed = true,
             .colour = {67, 66, 68}}},
        {"sunkissedDesk", {.kind = "day", .topOffset = 30, .alignment = centre, .abbreviated = true,
             .allCaps = true, .colour = white}},
        {"sunkissedDesk", {.kind = "monthYear", .topOffset = 8, .leftInset = 5, .alignment = right,
             .colour = white}},
        {"scarlettDesk", {.kind = "day", .topOffset = 30, .alignment = centre, .abbreviated = true,
             .allCaps = true, .colour = white}},
        {"scarlettDesk", {.kind = "monthYear", .alignment = right, .allCaps = true, .boxed = true,
             .colour = {103, 0, 42}}},
        {"SalamancaDesk", {.kind = "day", .topOffset = -8, .alignment = centre, .abbreviated = true,
             .allCaps = true, .colour = white}},
        {"SalamancaDesk", {.kind = "month", .alignment = right, .abbreviated = true, .allCaps = true,
             .usesFixedRect = true, .fixedRect = {5, 128.5, 88, 41}, .colour = white}},
        {"SalamancaDesk", {.kind = "year", .alignment = right, .allCaps = true, .usesFixedRect = true,
             .fixedRect = {5, 169, 88, 17}, .colour = white}},
    };
}

// clang-format on

wxString textStyleOf(const wxString& preset, const wxString& role) {
    // Works on a copy, so the design keeps its own spelling as the key of the map and just the
    // style id is changed.
    wxString prefix = preset;
    // The style ids write these two names with other capitals than the designs do. Replace looks
    // for the text anywhere in the name, so the desk designs are covered too: "SalamancaDesk" with
    // "DateNumber" gives "salamancaDeskCalendarDateNumber", and "sunkissed" gives
    // "sunKissedCalendarDateNumber". Other names pass through unchanged, as in
    // "classicCalendarDateNumber".
    prefix.Replace("sunkissed", "sunKissed");
    prefix.Replace("Salamanca", "salamanca");
    return prefix + "Calendar" + role;
}

// Translates the kind of a label into the last part of its style id; textStyleOf puts the design's
// name in front.
const char* roleOf(const wxString& labelKind) {
    if (labelKind == "day") return "DayTitle";
    if (labelKind == "month") return "MonthTitle";
    if (labelKind == "year") return "YearTitle";
    // Takes "monthYear" as well as "monthAbbrYearFull", so the short form needs no text style of
    // its own: the label of "Salamanca" gets "salamancaCalendarMonthYearTitle". A kind that is new
    // or misspelt also ends here without any notice.
    return "MonthYearTitle";
}

// Joins the two lists in two passes, whose order matters: the first assigns whole grid styles,
// which would wipe out labels that had been put in before.
std::map<wxString, CalendarGridStyle> makePresets() {
    std::map<wxString, CalendarGridStyle> presets;
    for (auto& style : gridStyles()) {
        // Has to come before the copy into the map on the next line, since later changes to the
        // list's element wouldn't reach the stored design.
        style.dateNumberStyleId = textStyleOf(style.name, "DateNumber");
        presets[style.name] = style;
    }
    // The names are bound by reference to the elements of the temporary list, which lives until
    // the loop ends, so the style id can be written straight into the label before it is copied.
    for (auto& [preset, label] : labelStyles()) {
        label.styleId = textStyleOf(preset, roleOf(label.kind));
        // The first index creates an entry if there is none. A label whose design is misspelt
        // therefore raises no error but adds a design with default values and that label, which
        // find would then return under the misspelt name.
        presets[preset].labels[label.kind] = label;
    }
    return presets;
}

}  // namespace

// Compares the whole name and its case, so "salamanca" or an empty name gives "classic". To the
// caller this looks the same as a hit; whoever needs to know the difference can compare the name
// in the result with the one asked for.
const CalendarGridStyle& CalendarStylePresets::find(const wxString& name) {
    // Built on the first call; the language makes other threads wait until that is done.
    // Afterwards the map is const and lives until the program ends, so the references handed out
    // stay valid and may be kept.
    static const std::map<wxString, CalendarGridStyle> presets = makePresets();
    const auto found = presets.find(name);
    // Relies on the list of grid styles having an entry named "classic". If that were renamed or
    // removed, at would throw std::out_of_range for each unknown name.
    return found == presets.end() ? presets.at("classic") : found->second;
}
