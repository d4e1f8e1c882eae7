#pragma once

#include <wx/string.h>

class OvDoc;

namespace Ov::StartTab {

/// Where the band begins, as a part of the cover's height.
inline constexpr double titleTop = 0.68;

/// These words on the cover, on a band where a photo lies behind them. Without words it is a place for the
/// user's own, of which nothing is printed until there are any.
void putTitleOnCover(OvDoc& document, int coverPage, const wxString& words);

/// "2027", or "2026–2027" for months of two years.
wxString yearsOf(int firstYear, int firstMonth, int months);

}  // namespace Ov::StartTab
