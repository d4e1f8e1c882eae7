#pragma once

#include <wx/string.h>

/// How a diary's week looks. Lengths are millimetres from the top of the week, line widths points.
struct DiaryCellStyle {
    wxString name;
    wxString dayHeadingStyleId;
    wxString titleStyleId;
    wxString yearStyleId;
    bool hasShortBottomLines = false;
    double yearTop = 0;
    double pdfOffsetX = 0;  // moves title and year in print
    double titleTop = 0;
    bool hasHeadingUnderline = false;
    double headingUnderlineWidth = 0;
    bool hasBottomLine = false;
    double bottomLineWidth = 0;
    double dayAreaTop = 0;
    double dayAreaHeight = 0;
    int dayNameFormat = 0;    // 1 short, 2 long, otherwise one letter
    int dayNumberFormat = 1;  // 2: two digits
    bool dayNameUpperCase = false;
};
