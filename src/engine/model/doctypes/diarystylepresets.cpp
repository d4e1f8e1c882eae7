/*
 * Holds the two diary designs as constants that are created on the first call and shared by
 * reference from then on.
 */
#include "engine/model/doctypes/diarystylepresets.h"

const DiaryCellStyle& DiaryStylePresets::find(const wxString& name) {
    static const DiaryCellStyle classic{
        .name = "classic",
        .dayHeadingStyleId = "classicDiaryCell",
        .titleStyleId = "classicDiaryHeading",
        .yearStyleId = "classicDiaryYearTitle",
        .hasShortBottomLines = true,
        .yearTop = 282,
        .titleTop = 5,
        .hasHeadingUnderline = true,
        .headingUnderlineWidth = 3,
        .hasBottomLine = true,
        .bottomLineWidth = 3,
        .dayAreaTop = 16,
        .dayAreaHeight = 265,
        .dayNameFormat = 2,
        .dayNumberFormat = 1,
    };
    // Members left out keep their defaults, so there is no line at the bottom although its width
    // is set.
    static const DiaryCellStyle salamanca{
        .name = "Salamanca",
        .dayHeadingStyleId = "salamancaDiaryCell",
        .titleStyleId = "salamancaDiaryHeading",
        .yearStyleId = "salamancaDiaryYearTitle",
        .pdfOffsetX = -2,
        .titleTop = 33,
        .hasHeadingUnderline = true,
        .headingUnderlineWidth = 0.5,
        .bottomLineWidth = 0.5,
        .dayAreaTop = 43,
        .dayAreaHeight = 249,
        .dayNameFormat = 1,
        .dayNumberFormat = 2,
        .dayNameUpperCase = true,
    };
    // The comparison is exact, so "Classic" or an empty name gives the other design.
    return name == classic.name ? classic : salamanca;
}
