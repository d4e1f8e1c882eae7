#pragma once

#include "engine/model/doctypes/calendarlabelstyle.h"

class StyleSheet;

/// Which lines of a month grid are drawn.
struct CalendarGridLines {
    bool leftEdge = false;
    bool lineUnderHeader = false;
    bool rightEdge = false;
    bool bottomEdge = false;
    bool columnLines = false;
    bool rowLines = false;
};

enum class VerticalAlignment { top, middle, bottom };

/// How a month grid looks. Lengths are millimetres, line widths points.
struct CalendarGridStyle {
    wxString name{};
    wxString dateNumberStyleId{};
    TextAlignment dateNumberAlign = TextAlignment::left;
    VerticalAlignment dateNumberVerticalAlign = VerticalAlignment::top;
    double dateNumberOffsetY = 0;
    double dateNumberOffsetX = 0;
    int dateNumberFormat = 1;   // 2: two digits
    int weekdayNameFormat = 0;  // 0 one letter, 1 short, 2 long

    OvColour gridLineColour{};  // the outer edges and the line under the header
    double gridLineWidth = 0;
    OvColour headerLineColour{};  // all others
    double headerLineWidth = 0;
    CalendarGridLines lines{};
    bool hasHeaderTopLine = false;

    bool shadesWeekendColumns = false;
    bool shadesWeekdayColumns = false;
    OvColour columnShadeColour{};
    bool hasDateNumberBand = false;
    OvColour dateNumberBandColour{};
    bool hasTitleBand = false;
    OvColour titleBandColour{};
    bool hasHeaderBar = false;
    OvColour headerBarColour{};

    double headerHeight = 38;
    double headerLineOffset = 28;
    double gridLeftInset = 0;
    double gridRightEdgeOffset = 0;
    bool fullHeightCellText = false;

    CalendarLabelStyleMap labels{};

    /// Null when the style has no such label.
    const CalendarLabelStyle* findLabel(const wxString& kind) const;
    /// The room that the date numbers take above the texts in the cells. A new calendar asks with its own
    /// styles, not with those of the document that happens to be open.
    double getCellTextInset(const StyleSheet& styles) const;
};
