#pragma once

#include <wx/string.h>

#include <vector>

namespace Ov::Script {

/// A month in which a calendar or diary may begin.
struct StartDate {
    int month;  ///< 1 to 12
    int year;
    wxString title;  ///< "Jul 2025"
};

/// Two years of months around the next January or July, seen from a month (1 to 12) and year.
std::vector<StartDate> listStartDates(int month, int year);
/// Where that January or July stands in the list.
constexpr int proposedStartDate = 6;

}  // namespace Ov::Script
