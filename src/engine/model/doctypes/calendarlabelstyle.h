#pragma once

#include <wx/string.h>

#include <map>

#include "engine/values/ovcolour.h"
#include "engine/values/ovrect.h"
#include "engine/values/point.h"
#include "engine/values/textalignment.h"

/// One label of a month grid: the weekday names, the month or the year. Lengths are millimetres.
struct CalendarLabelStyle {
    wxString kind = "none";  // "day", "month", "year", "monthYear" or "monthAbbrYearFull"
    wxString styleId{};
    double topOffset = 0;
    double leftInset = 0;
    double rightInset = 0;
    TextAlignment alignment = TextAlignment::left;
    bool abbreviated = false;
    bool allCaps = false;
    bool boxed = false;  // on a box of the colour
    bool usesFixedRect = false;
    OvRect fixedRect{};
    OvColour colour{};

    /// Where the text begins, ends or has its middle, as it is aligned; whole millimetres.
    Ov::Point getTextOrigin(const OvRect& grid) const;
    OvRect getTextRect(const OvRect& grid) const;
    /// Of the style in the current document.
    double getTextHeight() const;
};

/// By kind.
using CalendarLabelStyleMap = std::map<wxString, CalendarLabelStyle>;
