#pragma once

#include <wx/string.h>

#include "engine/values/ovrect.h"

class OvDoc;

namespace Ov::StartTab {

/// Where the title stands without a photo, or below a small one.
OvRect titleBandOf(const OvDoc& document, int coverPage);

/// The same on a photo that goes all over the cover: its foot, below the people that stand in it.
OvRect titleFootOf(const OvDoc& document, int coverPage);

/// These words in the middle of the room, on a band where a photo lies behind them. Without words it is a
/// place for the user's own, of which nothing is printed until there are any.
void putTitleOnCover(OvDoc& document, int coverPage, const OvRect& room, const wxString& words);

/// "2027", or "2026–2027" for months of two years.
wxString yearsOf(int firstYear, int firstMonth, int months);

}  // namespace Ov::StartTab
