#pragma once

#include <wx/string.h>

#include <vector>

#include "engine/values/ovrect.h"

class OvDoc;

namespace Ov::StartTab {

/// The photo that suits the cover best goes all over it. If it would lose too much there, or has few pixels,
/// it takes the right half or stands above the title. Among equals it is the last, so that the first page
/// doesn't repeat it. The folders are those that the pages were filled with. Returns the room for the title.
OvRect putPhotoOnCover(OvDoc& document, int coverPage, const std::vector<wxString>& folders);

}  // namespace Ov::StartTab
